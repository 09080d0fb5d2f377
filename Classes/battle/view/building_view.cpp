/*
 * Draws one building of the battle: its animated figure, a life bar if it is a key building,
 * sometimes a building hint, and passing effects. init makes the parts that apply, then follow
 * copies the state of the rules into them: the section clock drives the figure, while owner, hit
 * points and service state drive the bar. Parts that were not made are skipped. Repair, recruit
 * and gain effects wait for calls to their own methods.
 */
#include "Classes/battle/view/building_view.h"

#include <algorithm>

#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/battle/rules/battle.h"
#include "Classes/battle/view/pop_ups.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/render/progress_bar.h"

using namespace engine;

namespace {

std::string buildingPicture(const std::string& name) {
    constexpr int folder = 102;
    return QXResouce_GetResoucePath(folder) + name;
}

Sprite* add(Node* parent, Vec2 at, Vec2 anchor = {0.5f, 0.5f}) {
    // Starts without a picture; show supplies one and can replace it later, as colourLife does.
    Sprite* sprite = Sprite::createEmpty();
    sprite->setAnchor(anchor);
    sprite->setPosition(at);
    parent->addChild(sprite);
    return sprite;
}

// Only while building is new to the player.
bool needsTip(const Building& building) {
    const GameGlobal* global = GameGlobal::instance();
    return building.type() == BUILD_EMPTY_LAND && isMode(PVE_MODE_CHAPTER) && global->g_chapter_id == 2 &&
           ModelMgr::instance()->getChapters()->getChapterOpenNum(CHAPTER_MODE_NORMAL) <= 2;
}

// Then he has understood the hint.
bool hasBuilt(const Battle& battle) {
    const auto& buildings = battle.buildings();
    return std::any_of(buildings.begin(), buildings.end(), [](const auto& building) {
        return building->getOwner() == OWNER_PLAYER &&
               (building->type() == BUILD_CAMP || building->type() == BUILD_WELL);
    });
}

void show(Sprite* sprite, const std::string& path) { sprite->setTexture(textures().load(path)); }

// From its foot to its top.
float heightOf(const Building& building) {
    const AnimationFile* file = AnimationFile::load(building.figureFile());
    // The offset is the part of the picture below the foot: 200 high with an offset of 30 gives
    // 170. If the file does not load, the result is just minus the offset.
    return (file ? file->size.height : 0) - static_cast<float>(QXBuildConfig::getOffsetY(building.type()));
}

}  // namespace

bool BuildingView::init(Building& building) {
    building_ = &building;
    figure_ = Animation::create(building_->figureFile());
    if (figure_) {
        figure_->setManual(true);
        const float offset = static_cast<float>(QXBuildConfig::getOffsetY(building_->type()));
        // Puts the foot, not the lower edge, on the building's position: an offset of 30 in a
        // height of 200 anchors at 0.15.
        figure_->setAnchor({0.5f, offset / figure_->contentSize().height});
        addChild(figure_);
    }
    if (building_->isKey()) addLife();
    if (needsTip(building)) addTip();
    stand(building_->getPosition());
    // Comes last because it fills in the parts made above.
    follow(0);
    return true;
}

void BuildingView::addLife() {
    constexpr Vec2 left = {0, 0.5f};
    life_ = add(this, {}, left);
    show(life_, buildingPicture("citylife_bg.png"));
    life_->setZ(1);
    hp_ = ProgressBar::create(Sprite::createEmpty());
    hp_->fillFromLeft();
    hp_->setAnchor(left);
    hp_->setPosition({40, 12});
    life_->addChild(hp_);
    whole_ = add(life_, {28, 12});
    ruined_ = add(life_, {28, 15});
    colourLife();
}

// Above the city. Under the bar at the top of the window nobody would see it: it gives way as far as the
// garrison lets it, or else goes below the city.
void BuildingView::placeLife() {
    constexpr float windowBar = 66, gap = 16, belowFoot = 16;
    const Size size = life_->contentSize();
    const float usual = std::floor(heightOf(*building_) + 20);
    const float free = director().windowSize().height - windowBar -
                       static_cast<float>(GameGlobal::instance()->getScreenFixTopHeight(false));
    // The anchor is at half height, so the top lies half the bar's height above usual. With free
    // at 574, a top at 580 hides 6 and the bar sinks by 6; a top at 600 hides 26, more than gap,
    // and sends it below the foot.
    const float hidden = std::max(toWorld({0, usual + size.height / 2}).y - free, 0.0f);
    life_->setPosition({-std::floor(size.width / 2), hidden > gap ? -belowFoot : usual - hidden});
}

void BuildingView::colourLife() {
    // Remembered so that follow loads the pictures again only after a change of owner.
    shownOwner_ = building_->getOwner();
    const char* colour = shownOwner_ == OWNER_PLAYER ? "green.png"
                         : shownOwner_ == OWNER_ALLY ? "yellow.png"
                                                     : "red.png";
    Sprite* bar = Sprite::create(buildingPicture(std::string("citylife_") + colour));
    // An empty sprite stands in when the picture fails to load, so the bar is not handed null.
    hp_->setSprite(bar ? bar : Sprite::createEmpty());
    show(whole_, buildingPicture(std::string("bldstate_normal_") + colour));
    show(ruined_, buildingPicture(std::string("bldstate_repair_") + colour));
}

// The seconds passed in go unused: the figure takes its time from the building's clock.
void BuildingView::follow(float) {
    const SectionClock& clock = building_->picture();
    if (figure_) {
        // Compares starts rather than sections, so that a section begun anew also plays from its
        // beginning.
        if (starts_ != clock.starts()) {
            starts_ = clock.starts();
            shownTime_ = 0;
            figure_->playSection(building_->sectionOf(clock.section()));
        }
        // Adds only what has not been shown yet: 1.5 elapsed with 1.2 shown advances by 0.3. After
        // a new start shownTime_ is 0, so the figure catches up with all the time elapsed.
        figure_->advance(clock.elapsed() - shownTime_);
        shownTime_ = clock.elapsed();
    }
    if (tip_)
        tip_->setVisible(building_->getOwner() == OWNER_PLAYER &&
                         building_->battle().getGameState() == BATTLE_RUNNING &&
                         !hasBuilt(building_->battle()));
    // Everything below concerns the life bar, which only key buildings have.
    if (!hp_) return;
    placeLife();
    if (shownOwner_ != building_->getOwner()) colourLife();
    hp_->setPercentage(static_cast<float>(building_->hpPercent()));
    whole_->setVisible(!building_->outOfService());
    ruined_->setVisible(building_->outOfService());
}

void BuildingView::setRepairing(bool repairing) {
    // The animation is loaded at the first repair and kept hidden afterwards. If loading fails,
    // the next call with true tries again.
    if (repairing && !repair_) {
        repair_ = Animation::create(buildingPicture("build_repair/build_repair.sam"));
        if (!repair_) return;
        repair_->setRepeating(true);
        addChild(repair_, 2);
    }
    // Reached without an animation when repairing ends before it ever began.
    if (!repair_) return;
    repair_->setVisible(repairing);
    if (repairing)
        repair_->playSection("wx");
    else
        repair_->stopSection();
}

void BuildingView::showRecruitEffect() {
    constexpr int tag = 1;
    // The tag marks a running effect: while that child is present, further recruits add no second
    // one.
    if (childByTag(tag)) return;
    const std::string file = sharedFile(effectsGroup, "effect/squad_recruit/squad_recruit.sam");
    if (Node* effect = playOver<QXSuperAnimLayer>(this, file, "zmbd")) effect->setTag(tag);
}

void BuildingView::showGain() {
    Sprite* gain =
        Sprite::create(buildingPicture(building_->type() == BUILD_CAMP ? "bdsxtg.png" : "flhfjs.png"));
    if (gain) riseAndFade(this, gain, {}, 100, 2);
}

void BuildingView::addTip() {
    tip_ = add(this, {0, 70});
    show(tip_, "ui/hud/ui_emptytip.png");
    // Up 10 in a second and down 10 in the next, so the hint ends each round where it began and
    // does not drift.
    tip_->runAction(repeatForever(sequence({moveBy(1, {0, 10}), moveBy(1, {0, -10})})));
}

Rect BuildingView::getRectInWorldSpace() const {
    // Without a picture it can still be meant.
    constexpr float side = 80;
    if (!figure_) return {toWorld({}) - Vec2{side / 2, side / 2}, {side, side}};
    const Rect box = figure_->worldBox();
    if (building_->isKey()) return {box.origin, {box.size.width, box.size.height + 40}};
    // Widens the box by 10 at the left, right and bottom while the top stays: 100 by 60 at (50,
    // 50) becomes 120 by 70 at (40, 40), its top still at 110.
    return {box.left() - 10, box.bottom() - 10, box.size.width + 20, box.size.height + 10};
}

Vec2 BuildingView::placeInGarrison(const Building& building, const Squad& squad) {
    constexpr int wide = 54, widest = 200;
    const std::vector<Squad*>& garrison = building.garrison();
    // At least 1, as an empty garrison would otherwise make the division below one by zero.
    const int count = std::max(static_cast<int>(garrison.size()), 1);
    const int width = std::min(wide * count, widest);
    // A squad not in the garrison gets the index after the last, hence a place beyond the row.
    const int index =
        static_cast<int>(std::find(garrison.begin(), garrison.end(), &squad) - garrison.begin());
    const Vec2 at = building.getPosition();
    // Three squads take 162, so they stand at -54, 0 and 54 from the building. Five would need 270
    // but are held to 200, with a step of 40 from -73 to 87.
    return {at.x - static_cast<float>(width / 2) + wide / 2 + static_cast<float>(index * (width / count)),
            at.y + heightOf(building) - 20};
}
