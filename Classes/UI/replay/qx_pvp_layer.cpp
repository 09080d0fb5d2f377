/*
 * Plays back a decided fight and builds the screen around it. init() lays out the header, the
 * heads and the skip button, then waits for the pictures. initEx() makes the fight and its views,
 * plays the opening and leads to startRun(). From then on update() moves the fight on, and the
 * fight reports blows, falls, sounds and its end through the ReplayEvents methods. finished() puts
 * up the result, from which the player watches again through initEx() or goes away through
 * leave().
 */
#include "Classes/UI/replay/qx_pvp_layer.h"

#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/UI/icons/qx_remote_sprite.h"
#include "Classes/UI/replay/qx_pvp_icon_info_layer.h"
#include "Classes/UI/replay/qx_pvp_result_layer.h"
#include "Classes/battle/view/field_view.h"
#include "Classes/battle/view/pop_ups.h"
#include "Classes/config/qx_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/util/qx_vol.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/render/progress_bar.h"

using namespace engine;

namespace {

constexpr float width = FightReplay::field.width, height = FightReplay::field.height;
constexpr float headerHeight = 124, headerMiddle = height - headerHeight / 2;
enum Tag { resultTag = 2, loadingTag, openingTag = 5 };
// Over the general in the spotlight.
enum Z { headsZ = 2100, openingZ, resultZ };

// Of all that fight: figures, heads and voices.
std::vector<unsigned> groupsOf(const PVPReplay& record) {
    // A fight is built without a listener and never run, merely to learn which generals take part.
    // Ids of 0 or less are left out, and the same id may be listed more than once.
    std::vector<unsigned> groups;
    const FightReplay rehearsal(record);
    for (const auto& general : rehearsal.getEntitys()) {
        const CardModel& card = *general->card();
        for (const int id : {card.getCardAnimID(), card.getResIdToDownload(), card.getVolDie(),
                             card.getVolWin(), card.getVolSP()})
            if (id > 0) groups.push_back(static_cast<unsigned>(id));
    }
    return groups;
}

// What is told of the left side, as it stands on the right.
Vec2 onSide(PVPOWNER side, Vec2 left) { return {side == PVP_ATTACKER ? left.x : width - left.x, left.y}; }

// Icons up to 100 are built-in heads. Higher ones are remote pictures: icon 101 becomes resource
// 17001.
Sprite* portraitOf(const CombatStatistics& player) {
    constexpr int lastHead = 100, firstPicture = 16900;
    if (player.iconid() <= lastHead) return RoleHead::createWithHeadId(player.iconid());
    return QXRemoteSprite::createWithResId(player.iconid() + firstPicture);
}

}  // namespace

bool QXPVPLayer::init(const PVPReplay& record, REPLAY_CLOSEBACK back) {
    constexpr int backgrounds = 3;
    // Kept for the whole life of the layer, because each viewing builds its fight from it again.
    record_ = record;
    back_ = back;
    // The remainder 0 to 2 becomes 1 to 3, the number in the picture's file name.
    const int number = global().rand() % backgrounds + 1;
    global().setScreenDesign();
    addSides(this, "QXPVPLayer", number);
    ground_ = addPicture(this, {("ui/pvp/pvp" + std::to_string(number) + ".jpg").c_str(), windowCentre()});
    field_ = Node::create();
    addChild(field_);
    shade_ = ColourLayer::create({0, 0, 0, 200});
    shade_->setVisible(false);
    // A general's order is the field's height less his y, so the shade at the full height covers
    // those who stand on the field. The one in the spotlight gets 2000, which must stay above that
    // height.
    field_->addChild(shade_, static_cast<int>(height));

    addPicture(this, {"ui/pvp/pvpbg_hd.png", {width / 2, headerMiddle}});
    addPicture(this, {"ui/pvp/pvpvs.png", {width / 2, headerMiddle}});
    addPlayer(record.attkcombat(), PVP_ATTACKER);
    addPlayer(record.defcombat(), PVP_DEFENDER);
    heads_ = QXPVPIconInfoLayer::create();
    addChild(heads_, headsZ);
    addSkipButton();
    setTouchPriority(0);
    setTouchEnabled(true);
    addPicture(this, {"ui/loading/tip_loading_pvp.png", windowCentre(), loadingTag});
    // Until initEx() runs there is no fight, so update(), touches and the skip button have to bear
    // a null fight_.
    whenLoaded(
        this, groupsOf(record), [this] { initEx(); }, LoadingUI::ShowType::spinner);
    return true;
}

// Places are given for the attacker on the left; onSide() mirrors them for the defender. Anchors
// are mirrored too, so that texts grow in the opposite direction.
void QXPVPLayer::addPlayer(const CombatStatistics& player, PVPOWNER side) {
    constexpr float headerOfPortraits = 152, room = 220;
    constexpr Vec2 portraitAt = {62, headerMiddle}, nameAt = {116, headerMiddle + 30},
                   levelAt = {430, headerMiddle + 30}, barAt = {276, headerMiddle - 14},
                   titleAt = {346, headerMiddle + 30}, rageAt = {424, headerMiddle - 46};
    const bool mirrored = side == PVP_DEFENDER;
    Sprite* portrait = portraitOf(player);
    portrait->setFlipX(mirrored);
    portrait->setScale(headerHeight / headerOfPortraits);
    portrait->setPosition(onSide(side, portraitAt));
    addChild(portrait);

    Label* name = addText(this, player.name(), onSide(side, nameAt), look::heading.sized(22));
    // The name grows from the portrait towards the middle and the level the other way, which is
    // why the name is shrunk to 220: the two share one line.
    name->setAnchor({mirrored ? 1.0f : 0, 0.5f});
    shrinkToFit(name, room);
    Label* level = addText(this, levelText(player.level()), onSide(side, levelAt), look::body);
    level->setAnchor({mirrored ? 0 : 1.0f, 0.5f});
    if (back_ == FIGHT_BACK_POINTS_ARENA) {
        if (const ArenaTitleModel* title = titleOf(player.titleid()))
            addPicture(this, {title->picture().c_str(), onSide(side, titleAt)})->setScale(0.6f);
    }

    constexpr Colour lifeOf[] = {{96, 220, 96}, {236, 72, 52}};
    addPicture(this, {"ui/pvp/xuetiao_bg.png", onSide(side, barAt)});
    // The bar stays null if it cannot be made, and update() checks for that.
    if ((bars_[side] = ProgressBar::create(Sprite::create("ui/pvp/xuetiao.png")))) {
        bars_[side]->setKind(ProgressKind::bar);
        // On both sides the midpoint is the end nearer the middle of the screen.
        bars_[side]->setMidpoint({mirrored ? 0 : 1.0f, 0.5f});
        bars_[side]->setChangeRate({1, 0});
        bars_[side]->setPercentage(100);
        bars_[side]->setColour(lifeOf[side]);
        bars_[side]->setPosition(onSide(side, barAt));
        addChild(bars_[side]);
    }
    rage_[side] = Node::create();
    rage_[side]->setPosition(onSide(side, rageAt));
    addChild(rage_[side]);
    addPicture(rage_[side], {"ui/pvp/shiqi.png", {}});
    addText(rage_[side], gameText("PVP_TXT_RAGE"), {mirrored ? 24.0f : -24.0f, 0},
            look::body.coloured(look::golden))
        ->setAnchor({mirrored ? 0 : 1.0f, 0.5f});
    // Hidden until update() finds this side winning and enraged.
    rage_[side]->setVisible(false);
}

// The button starts disabled and tinted, and is visible from the start only if the VIP level
// grants skipping. The config switch overrides both and frees it at once.
void QXPVPLayer::addSkipButton() {
    constexpr Vec2 at = {width * 0.85f, 36};
    constexpr Colour notYet = {20, 50, 50};
    skip_ = addButton(this, {"ui/pvp/tiaoguo.png", at, noTag, headsZ}, [this] {
        if (fight_) fight_->replayFinish();
    });
    skip_->setHandlerPriority(touchPriority());
    skipAllowed_ = models().getVIP()->getPVPSkipConfig();
    skip_->setEnabled(false);
    skip_->setVisible(skipAllowed_);
    skip_->getBackgroundSprite()->setColour(notYet);
    if (!QXConfig::instance()->getPVPSkipButton()) return;
    skipAllowed_ = true;
    allowSkipping();
}

// Called when the wait is over as well as by the config switch. Where skipping is not granted, it
// hides the button.
void QXPVPLayer::allowSkipping() {
    skip_->setEnabled(skipAllowed_);
    skip_->setVisible(skipAllowed_);
    if (skipAllowed_) skip_->getBackgroundSprite()->setColour({});
}

// Runs for the first viewing and for each repeat, so it first clears what an earlier run left: the
// result, the views, the grey ground and the shade. The skip permission is kept.
void QXPVPLayer::initEx() {
    constexpr int folder = 110;
    for (const int tag : {loadingTag, resultTag, openingTag}) removeChildByTag(tag);
    for (GeneralView* view : views_) view->removeFromParent();
    views_.clear();
    setGrey(ground_, false);
    shade_->setVisible(false);
    // The cast is made here because ReplayEvents is a private base: inside make_unique the
    // conversion would not be allowed.
    fight_ = std::make_unique<FightReplay>(record_, static_cast<ReplayEvents*>(this));
    for (const auto& general : fight_->getEntitys()) {
        // viewOf() finds a view by its index, so the views must keep the order of getEntitys().
        views_.push_back(GeneralView::create(*general));
        field_->addChild(views_.back());
    }
    heads_->setFight(*fight_);
    QXVol::playEffect(VOL_PVP_START);
    Animation* opening =
        Animation::create(QXResouce_GetResoucePath(folder) + "start_fight.sam", openingTag, this);
    // Without the opening no section end would ever be reported, so the fight has to start right
    // here.
    if (!opening || !opening->playSection("kz")) return startRun();
    opening->setPosition(windowCentre());
    addChild(opening, openingZ, openingTag);
}

// The opening has played out; this is the other way to startRun().
void QXPVPLayer::onSectionEnd(int, const std::string&) {
    removeChildByTag(openingTag);
    startRun();
}

void QXPVPLayer::startRun() {
    constexpr float patience = 5;
    fight_->startRun();
    // Whoever may skip waits 5 seconds from the start of the run. For others the delay is 0, and
    // allowSkipping() merely hides the button.
    scheduleOnce("skip", skipAllowed_ ? patience : 0, [this](float) { allowSkipping(); });
}

void QXPVPLayer::onEnter() {
    Layer::onEnter();
    scheduleUpdate();
    QXVol::playBackgroundMusic("vol/pvpbg.mp3", true);
}

void QXPVPLayer::onLeave() {
    unscheduleUpdate();
    QXVol::playBackgroundMusic("vol/LOADING_MUSIC.mp3", true);
    Layer::onLeave();
}

void QXPVPLayer::update(float seconds) {
    if (!fight_) return;
    // The fight moves first, so the views, bars and rage signs show the state of this same frame.
    fight_->update(seconds);
    for (GeneralView* view : views_) view->follow(seconds);
    for (const PVPOWNER side : {PVP_ATTACKER, PVP_DEFENDER}) {
        if (bars_[side]) bars_[side]->setPercentage(fight_->hpPercent(side));
        rage_[side]->setVisible(side == fight_->winner() && fight_->isWinnerEnraged());
    }
}

// Attackers come first in views_, then defenders, each side by position. With 5 attackers, the
// defender at position 2 has view 5 + 2 = 7. This holds only while getEntitys() lists them in that
// order.
GeneralView& QXPVPLayer::viewOf(const QXPVPEntity& general) const {
    const size_t before = general.getPVPOwner() == PVP_ATTACKER ? 0 : fight_->getSide(PVP_ATTACKER).size();
    return *views_[before + static_cast<size_t>(general.getPosID())];
}

void QXPVPLayer::hit(QXPVPEntity& by, QXPVPEntity& whom, int damage) {
    constexpr NumberLook small = {"ui/arena/num.png", 0.6f, 0.45f, 0.5f, 0.3f};
    constexpr float aside = 30;
    viewOf(whom).flinch();
    // The number flies away from the striker: a blow from the right sends it 30 to the left.
    const bool fromRight = by.getPosition().x > whom.getPosition().x;
    flyNumber(field_, whom.getPosition(), small, {damage, 0, fromRight ? -aside : aside});
}

// One after the other.
void QXPVPLayer::superHit(QXPVPEntity& whom, const std::vector<FlyingNumber>& numbers) {
    constexpr NumberLook large = {"ui/arena/num.png", 0.9f, 0.6f, 0.7f, 0.4f, 100};
    // The numbers start apart so that they can be read: three of them come after 0.6, 0.8 and 1.0
    // seconds.
    float after = 0.6f;
    for (const FlyingNumber& number : numbers) {
        flyNumber(field_, whom.getPosition(), large, {number.value, 0, number.aside}, after);
        after += 0.2f;
    }
}

// Who strikes with all his force says his name.
void QXPVPLayer::swung(QXPVPEntity& general, SoldierSwfState how) {
    constexpr Vec2 overHead = {0, 130};
    constexpr float rise = 30, seconds = 1.6f;
    // Other attacks pass without a name, which would otherwise crowd the field.
    if (how != SWF_SUPERATTACK) return;
    Node* name = createBand(general.card()->getCardName(), look::heading);
    name->setAnchor({0.5f, 0.5f});
    riseAndFade(field_, name, general.getPosition() + overHead, rise, seconds);
}

// The heads change only when somebody falls, so they are refreshed here and not in every frame.
void QXPVPLayer::fell(QXPVPEntity&) { heads_->refresh(*fight_); }

void QXPVPLayer::spotlight(bool on) { shade_->setVisible(on); }

void QXPVPLayer::sound(VOL_TYPE type) { QXVol::playEffect(type); }

void QXPVPLayer::voice(const std::string& file) { QXVol::playEffect(file); }

// Reached when the fight ends by itself or through the skip button.
void QXPVPLayer::finished() {
    removeChildByTag(openingTag);
    // initEx() does not take this back, so a repeat can be skipped after the usual wait.
    skipAllowed_ = true;  // whoever has seen it once
    skip_->setVisible(false);
    // A fight that ends before the wait is over would otherwise have the button appear again
    // behind the result.
    unschedule("skip");
    shade_->setVisible(false);
    // A waiting prize overrides where the player came from: leave() will then open the activity.
    if (QXPVPResultLayer::awaitsActivityPrize()) back_ = FIGHT_BACK_ACTIVITY;
    // A lost fight greys the ground; initEx() brings the colour back for a repeat.
    if (!QXPVPResultLayer::isVictory(record_)) setGrey(ground_);
    addChild(QXPVPResultLayer::create(record_, {[this] { initEx(); }, [this] { leave(); }}), resultZ,
             resultTag);
}

// Only a running fight answers taps with words. The first general within reach of the finger
// decides, even if he has nothing to say and another stands just as near.
bool QXPVPLayer::touchBegan(Touch* touch) {
    constexpr Vec2 chest = {0, 30}, mouth = {-20, 65};
    constexpr float reach = 30, reading = 2;
    if (!fight_ || fight_->state() != FightReplay::fighting) return true;
    const Vec2 finger = toNode(touch);
    for (const auto& general : fight_->getEntitys()) {
        const Vec2 at = general->getPosition();
        // Squares are compared to spare the root: a finger 30 or more from the chest, 900 squared,
        // misses.
        if (distanceSquared(finger, at + chest) >= reach * reach) continue;
        const std::string* words = TxtConfig::sharedTxtConfig()->objectForKey(general->talk());
        // One bubble at a time. speech_ holds the node even after it has left the field, so asking
        // for its parent stays valid and tells whether it is still shown.
        if (!words || words->empty() || general->dying() || (speech_ && speech_->parent())) return true;
        speech_ = speechBubble(*words, reading);
        speech_->setPosition(at + mouth);
        field_->addChild(speech_, wordsZ);
        return true;
    }
    return true;
}

void QXPVPLayer::leave() {
    constexpr int activity = 50, otherActivity = 60;
    const struct {
        REPLAY_CLOSEBACK back;
        Screen screen;
        ScreenArguments arguments;
    } ways[] = {{FIGHT_BACK_POINTS_ARENA, screens::pointsArena, {}},
                {FIGHT_BACK_LADDER, screens::ladder, {}},
                {FIGHT_BACK_FRIENDS, screens::friends, {}},
                {FIGHT_BACK_ADD_FRIEND, screens::addFriend, {}},
                {FIGHT_BACK_ACTIVITY, screens::activity, {activity}},
                {FIGHT_BACK_OTHER_ACTIVITY, screens::activity, {otherActivity}}};
    // The exchange sets the mark and gives its old value, so a second tap on the way out does
    // nothing.
    if (std::exchange(left_, true)) return;
    // Here the scene below is still waiting, so this one is just taken off it.
    if (back_ == FIGHT_BACK_UNDERNEATH) return director().popScene();
    // If no entry matches, or the screen does not open, the way leads home, so the player is not
    // left on a finished fight.
    for (const auto& way : ways)
        if (way.back == back_ && openScreen(way.screen, way.arguments)) return;
    goHome();
}
