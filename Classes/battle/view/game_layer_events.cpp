// What is told of the field, as pictures and sounds.

#include "Classes/battle/rules/skill_logic.h"
#include "Classes/battle/view/building_view.h"
#include "Classes/battle/view/chest_view.h"
#include "Classes/battle/view/field_view.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/map_picture.h"
#include "Classes/battle/view/missiles.h"
#include "Classes/battle/view/pop_ups.h"
#include "Classes/battle/view/skill_view.h"
#include "Classes/battle/view/soldier_view.h"
#include "Classes/battle/view/squad_view.h"
#include "Classes/battle/view/talk_bubble.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_vol.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"

using namespace engine;

// The address of the thing is the key, and null means it has no view. The cast is unchecked, so
// View must be the type that was added for this thing.
template <class View>
View* GameLayer::find(const Object& thing) const {
    const auto found = views_.find(&thing);
    return found == views_.end() ? nullptr : static_cast<View*>(found->second.get());
}

SquadView* GameLayer::viewOf(const Squad& squad) const { return find<SquadView>(squad); }
BuildingView* GameLayer::viewOf(const Building& building) const { return find<BuildingView>(building); }

void GameLayer::add(const Object& thing, FieldView* view) {
    views_[&thing] = view;
    map_->addChild(view);
}

void GameLayer::remove(const Object& thing) {
    const auto found = views_.find(&thing);
    if (found == views_.end()) return;
    // views_ still holds a reference here, so the view outlives its removal from the map until the
    // erase.
    found->second->removeFromParent();
    views_.erase(found);
}

void GameLayer::squadCame(Squad& squad) { add(squad, SquadView::create(squad, map_)); }
void GameLayer::squadGone(Squad& squad) {
    // Must come before remove(), after which the squad's view can no longer be found.
    viewOf(squad)->removeFigures();
    remove(squad);
}
void GameLayer::squadChanged(Squad& squad, int hitPoints) { viewOf(squad)->showChange(hitPoints); }

void GameLayer::buildingCame(Building& building) {
    // The view is registered before the HUD hears of the building, so viewOf() already finds it.
    // When the building goes, the order is reversed for the same reason.
    add(building, BuildingView::create(building));
    hud_->buildingCame(building);
}
void GameLayer::buildingGone(Building& building) {
    hud_->buildingGone(building);
    remove(building);
}

void GameLayer::chestCame(MapChest& chest) { add(chest, ChestView::create(chest)); }
void GameLayer::chestOpened(MapChest& chest) {
    find<ChestView>(chest)->open();
    // A squad from the chest needs its view by now, so squadCame() has to precede this.
    if (chest.squad()) viewOf(*chest.squad())->jumpOutOfChest();
}
void GameLayer::chestFinished(MapChest& chest) {
    find<ChestView>(chest)->finish();
    hud_->chestFinished(chest);
}
void GameLayer::chestGone(MapChest& chest) { remove(chest); }

void GameLayer::unitHurt(Soldier& soldier, const HurtNumber& number) {
    flyNumber(map_, soldier.getPosition(), numberOfSoldier, number);
}

void GameLayer::unitFell(Soldier& soldier, int effect) {
    // A negative effect means that nothing is shown for this death.
    if (effect >= 0) viewOf(soldier.squad())->viewOf(soldier)->showDeadEffect(effect);
}

void GameLayer::unitEffect(Soldier& soldier, UnitEffect effect) {
    SoldierView* view = viewOf(soldier.squad())->viewOf(soldier);
    if (effect == UnitEffect::morale)
        view->playMoraleAnim();
    else
        view->playAvatarAnim();
}

void GameLayer::missileFlies(Soldier& soldier, Missile missile, Vec2 from, Vec2 to) {
    flyMissile(map_, soldier, missile, from, to);
}

void GameLayer::stoneLanded(Vec2 at) { showImpact(map_, at); }

void GameLayer::skillCame(SkillLogic& skill) {
    SkillView* view = SkillView::create(skill, map_);
    // Registered and on the map before it opens, so later calls for this skill find it.
    add(skill, view);
    view->open();
}

void GameLayer::skillBegins(SkillLogic& skill) { find<SkillView>(skill)->begin(); }
void GameLayer::skillEnds(SkillLogic& skill) { remove(skill); }
void GameLayer::skillStrikes(SkillLogic& skill, Vec2 at, float after) {
    find<SkillView>(skill)->strike(at, after);
}

// Only remembers the place in GameGlobal; nothing moves here.
void GameLayer::somethingHappened(Vec2 where) { GameGlobal::instance()->gFocusPoint = where; }

void GameLayer::squadSpeaks(Squad& squad, const std::string& text, float seconds) {
    viewOf(squad)->speak(text, seconds);
}

void GameLayer::buildingHurt(Building& building, const HurtNumber& number) {
    flyNumber(map_, building.getPosition(), numberOfBuilding, number);
}

void GameLayer::ownerChanged(Building& building) {
    // Reads the player's key buildings afresh, so the ground shows the new owner before the HUD is
    // told.
    composeMap();
    hud_->ownerChanged(building);
}

void GameLayer::recruited(Building& building) { viewOf(building)->showRecruitEffect(); }
void GameLayer::repairing(Building& building, bool running) { viewOf(building)->setRepairing(running); }
void GameLayer::built(Building& building) { viewOf(building)->showGain(); }

// Stills the map and shows the bubble, whose callback asks the battle to close the dialog. It is
// the battle's answer, heroTalkEnded(), that takes the bubble away. The guide's layer is hidden
// for as long as the bubble stands.
void GameLayer::heroTalks(const std::string& text, const std::string& image, int side) {
    halt(true);
    talk_ = TalkBubble::create(text, image, side, [this] { battle_->closeHeroDialog(); });
    // While the battle is being made this layer has no parent; the bubble then hangs on the layer
    // until onEnter() moves it to the scene.
    Node* scene = parent() ? parent() : this;
    scene->addChild(talk_, talkZ);
    // One at a time.
    QX2GuideManager::getInstance()->setLayerShown(false);
}

void GameLayer::heroTalkEnded() {
    if (!talk_) return;
    talk_->removeFromParent();
    // Cleared because pauseForGuide() refuses to resume while talk_ is set.
    talk_ = nullptr;
    QX2GuideManager::getInstance()->setLayerShown(true);
    // If the battle is paused for another reason the map stays still. battle_ is null while the
    // battle is still being made, and then the map is let go.
    halt(battle_ && battle_->isPaused());
}

void GameLayer::sound(VOL_TYPE type, bool loop) { QXVol::playEffect(type, loop); }
void GameLayer::soundEnds(VOL_TYPE type) { QXVol::stopEffect(type); }
void GameLayer::voice(const std::string& file) { QXVol::playEffect(file); }

void GameLayer::paused(bool paused) {
    halt(paused);
    hud_->paused(paused);
}

namespace {

// Each value is at once an index into openings, the id the animation reports back and the tag it
// is removed by, so the order here must match the table.
enum { toBattle, withFullForce };
struct Opening {
    int folder;
    const char *file, *section;
};
constexpr Opening openings[] = {{110, "start_fight.sam", "kz"}, {115, "pvp_ql.sam", "jc2"}};

}  // namespace

// A battle against the boss of all players begins with a call.
void GameLayer::playOpening(int part) {
    const Opening& opening = openings[part];
    Animation* call = Animation::create(QXResouce_GetResoucePath(opening.folder) + opening.file, part, this);
    // If the pictures or the section are missing the call is skipped, so the battle does not wait
    // for an end that never comes.
    if (!call || !call->playSection(opening.section)) return battle_->switchStage(BATTLE_OPENING);
    call->setPosition(windowCentre());
    addChild(call, wordsZ, part);
}

void GameLayer::onSectionEnd(int id, const std::string&) {
    constexpr float fullForce = 1.99f;
    removeChildByTag(id);
    // With an attack buff of 1.99 or more a second call follows the first. It ends with the id
    // withFullForce, fails the first test and so moves the battle on.
    if (id == toBattle && GameGlobal::instance()->players[OWNER_PLAYER].getAtkBuff() >= fullForce)
        playOpening(withFullForce);
    else
        battle_->switchStage(BATTLE_OPENING);
}

// The HUD hears of each state first, since the cases below may switch the stage again at once.
void GameLayer::stateChanged(BattleState state) {
    hud_->stateChanged(state);
    switch (state) {
        case BATTLE_OPENING:
            // Against the world boss the stage is switched only when the call has ended, in
            // onSectionEnd(); otherwise right away.
            if (isMode(PVE_MODE_WORLD_BOSS))
                playOpening(toBattle);
            else
                battle_->switchStage(state);
            break;
        case BATTLE_RUNNING:
            notices().post("start_game_layer");
            tellLesson(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO);
            break;
        case BATTLE_OVER:
            QX2GuideManager::getInstance()->battleEnded(battle_->hasWon());
            QXVol::stopBackgroundMusic();
            // A lost battle takes the colour out of the ground.
            if (!battle_->hasWon()) ground_->setGrey();
            break;
        case BATTLE_WON:
        case BATTLE_LOST:
            // What follows the battle runs at normal speed again, before the layer is left.
            scheduler().setTimeScale(1);
            break;
        default:
            break;
    }
}
