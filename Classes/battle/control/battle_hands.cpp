/*
 * Turns touches on the battlefield into chosen squads, orders, cast skills and map movement. When
 * a lone finger comes down, begin settles on one gesture; moves preview it, and lifting the finger
 * carries it out, after which endGesture wipes the previews. A second finger ends the gesture and
 * pans the map instead. The selection lives in the squads themselves and outlasts a gesture, so
 * one touch can choose and a later one can send. Orders from a drag or a tap both end in send,
 * which clears the selection. Touch points are in window coordinates and go through toMap before
 * they are compared with positions on the map.
 */
#include "Classes/battle/control/battle_hands.h"

#include <cmath>

#include "Classes/battle/view/building_view.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/pop_ups.h"
#include "Classes/battle/view/squad_view.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/skill_model.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"

using namespace engine;

namespace {

// Pixels.
constexpr float still = 5, aTap = 20, edge = 50, panStep = 5;
// A step of 30 by 9 pixels gives 981 and still draws the box; 30 by 10 gives 1000 and doesn't.
constexpr float boxJump = 1000;  // squared: a finger so fast draws no box
constexpr Vec2 aboveFinger = {0, 50};
constexpr int nearAim = 48, nearOrder = 192, aroundBuilding = 40;

// Compares squares to avoid a root. A point at exactly the given distance doesn't count as
// further.
bool isFurther(Vec2 a, Vec2 b, float distance) { return distanceSquared(a, b) > distance * distance; }

// A side of no length is one pixel long, so that a straight line meets something.
Rect createRect(Vec2 a, Vec2 b) {
    // From (10, 20) to (10, 50) this gives a corner at (10, 20), a width of 1 and a height of 30,
    // whichever of the two points comes first.
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(std::abs(a.x - b.x), 1.0f),
            std::max(std::abs(a.y - b.y), 1.0f)};
}

// Only those who are chosen can be sent, and the lesson lets nobody be chosen anew.
bool isLessonToSend() { return guideManager().waitsFor("drag_rect"); }

}  // namespace

BattleHands::BattleHands() = default;
BattleHands::~BattleHands() = default;

bool BattleHands::init(GameLayer& field) {
    field_ = &field;
    setTouchMode(TouchMode::standard);
    setTouchEnabled(true);
    return true;
}

Battle& BattleHands::battle() const { return field_->battle(); }
Vec2 BattleHands::toMap(Vec2 window) const { return field_->getMapNode()->toNode(window); }

// ---- Who is where

Squad* BattleHands::isWorldPointInSquadIcon(Vec2 point, OWNER owner, bool enlarged) const {
    Squad* found = nullptr;
    int front = 0;
    for (const auto& squad : battle().squads()) {
        const SquadView* view = field_->viewOf(*squad);
        if (!squad->standsFor(owner) || !view) continue;
        if (!view->getIconRectInWorldSpace(enlarged).contains(point)) continue;
        // The highest z wins, and of equals the one earlier in the list. Checking found first lets
        // the first hit count whatever its z is.
        if (found && view->z() <= front) continue;
        found = squad;
        front = view->z();
    }
    return found;
}

// Takes a point on the map, unlike the icon and building searches, which take one in the window. A
// selected squad answers within 60 pixels instead of 40, so it is easier to grab again. Squads in
// a city are left out and can be reached only by their icon.
Squad* BattleHands::isMapPointInSquadArea(Vec2 point, OWNER owner) const {
    constexpr float around = 40, aroundSelected = 60;
    if (!GameGlobal::instance()->getSelectSquadFlag()) return nullptr;
    Squad* found = nullptr;
    for (const auto& squad : battle().squads()) {
        if (!squad->standsFor(owner) || squad->isInCity() ||
            isFurther(squad->getGamePosition(), point, squad->isSelected() ? aroundSelected : around))
            continue;
        // Where several are in reach the lowest on the map is taken, as it stands in front.
        if (!found || squad->getPosition().y < found->getPosition().y) found = squad;
    }
    return found;
}

Building* BattleHands::isWorldPointInBuilding(Vec2 point) const {
    for (const auto& building : battle().buildings()) {
        // Dead buildings are passed over even if they still have a view. Of overlapping ones the
        // first in the list is returned.
        const BuildingView* view = building->dead() ? nullptr : field_->viewOf(*building);
        if (view && view->getRectInWorldSpace().contains(point)) return building;
    }
    return nullptr;
}

// Replaces the player's selection instead of adding to it: each of his squads that has a view is
// unselected and then chosen again only if hit. Returns whether at least one was hit.
bool BattleHands::selectSquadInWorldRect(const Rect& rect) {
    bool any = false;
    for (const auto& squad : battle().squads()) {
        const SquadView* view = field_->viewOf(*squad);
        if (!squad->standsFor(OWNER_PLAYER) || !view) continue;
        squad->unselected();
        // Touching the icon with the box is enough, but without that the squad's own position has
        // to lie inside. A squad in a city counts by its icon alone.
        const bool hit =
            view->getIconRectInWorldSpace(false).intersects(rect) ||
            (!squad->isInCity() && rect.contains(field_->getMapNode()->toWorld(squad->getPosition())));
        if (hit) squad->selected();
        any |= hit;
    }
    return any;
}

void BattleHands::unSelectAllSquads() {
    for (const auto& squad : battle().squads()) squad->unselected();
}

std::vector<Squad*> BattleHands::getSelectedSquads() const {
    std::vector<Squad*> selected;
    for (const auto& squad : battle().squads())
        if (squad->standsFor(OWNER_PLAYER) && squad->isSelected()) selected.push_back(squad);
    return selected;
}

// ---- Fingers

void BattleHands::touchesBegan(const std::vector<Ref<Touch>>& touches) {
    // Counted before the checks below, so that fingers put down during a pause are known when it
    // ends.
    fingers_ += static_cast<int>(touches.size());
    if (const auto watcher = watcher_.hold()) watcher->fieldTouched();
    if (battle().getGameState() != BATTLE_RUNNING || battle().isPaused()) return;
    // Another finger cancels what the first began. When one of two is lifted, the other has no
    // gesture left and does nothing until it is put down anew.
    endGesture();
    if (fingers_ == 1) begin(touches[0]->location());
}

void BattleHands::begin(Vec2 finger) {
    start_ = finger;
    // A chosen skill takes precedence, so a touch on a squad or building then aims the skill and
    // selects nothing.
    if (skill_) {
        gesture_ = Gesture::skill;
        return aimSkill(finger);
    }
    if (guideManager().waitsFor("contain_rect")) {
        unSelectAllSquads();
        gesture_ = Gesture::box;  // also where it begins on a squad, which would be sent away
        return;
    }
    // The enlarged icon is tried first, then buildings, and the ground around a squad last. A
    // building therefore hides a squad standing in front of it unless the finger meets the squad's
    // icon.
    Squad* squad = isWorldPointInSquadIcon(finger, OWNER_PLAYER, true);
    Building* building = squad ? nullptr : isWorldPointInBuilding(finger);
    if (!squad && !building) squad = isMapPointInSquadArea(toMap(finger), OWNER_PLAYER);
    press(building);
    if (squad) {
        // Squads chosen earlier stay chosen, so touching several in turn gathers a group that is
        // sent together.
        squad->selected();
        gesture_ = Gesture::squads;
    } else {
        // On open ground with squads already chosen the finger can only send them. On a building,
        // or with nobody chosen, it may still draw a box; if the box catches nobody, touchesEnded
        // treats it as a tap.
        gesture_ = building || getSelectedSquads().empty() ? Gesture::box : Gesture::tap;
    }
}

void BattleHands::touchesMoved(const std::vector<Ref<Touch>>& touches) {
    if (const auto watcher = watcher_.hold()) watcher->fieldTouched();
    if (battle().getGameState() != BATTLE_RUNNING || battle().isPaused()) return;
    // With several fingers the map follows the first touch reported, not the middle between them.
    if (fingers_ > 1 || touches.size() > 1) return pan(touches[0]->delta());
    const Vec2 finger = touches[0]->location();
    switch (gesture_) {
        case Gesture::squads:
            return dragSquads(finger);
        case Gesture::box:
            return drawBox(*touches[0]);
        case Gesture::skill:
            return aimSkill(finger);
        case Gesture::tap:
        case Gesture::none:
            return;
    }
}

void BattleHands::touchesEnded(const std::vector<Ref<Touch>>& touches) {
    if (const auto watcher = watcher_.hold()) watcher->fieldTouched();
    const GuideOverlay* guide = QX2GuideManager::getInstance()->getGuideLayer();
    // Worked out before the count goes down, since a lone finger is still counted as 1 here. A tap
    // that the guide takes for itself gives no order on the field.
    const bool alone = fingers_ == 1 && !(guide && guide->takesTap(touches[0]));
    // Kept at zero or above, so that an end without a matching beginning can't spoil later counts.
    fingers_ = std::max(fingers_ - static_cast<int>(touches.size()), 0);
    if (battle().getGameState() == BATTLE_RUNNING && !battle().isPaused() && alone) {
        const Vec2 finger = touches[0]->location();
        if (gesture_ == Gesture::skill)
            doSkill(finger);
        else if (gesture_ == Gesture::squads)
            dropSquads(finger);
        else if (boxed_)
            guideManager().trigged("contain_rect");
        else if (gesture_ != Gesture::none)
            tapField(finger);
    }
    endGesture();
}

// Clears the pressed building, the box and the previews, but leaves the chosen squads and the
// chosen skill alone. It has to run after the gesture has been carried out, because that depends
// on gesture_ and boxed_.
void BattleHands::endGesture() {
    press(nullptr);
    field_->getSkyNode()->showSelection({});
    hideAim();
    gesture_ = Gesture::none;
    boxed_ = false;
}

void BattleHands::press(Building* building) {
    if (pressed_) pressed_->unselected();
    pressed_ = building;
    if (pressed_) pressed_->selected();
}

void BattleHands::pan(Vec2 by) {
    endGesture();
    // Returns before the selection is cleared: the lesson needs the squads that are chosen now.
    if (isLessonToSend()) return;
    unSelectAllSquads();
    field_->moveMap(std::trunc(by.x), std::trunc(by.y));
}

void BattleHands::drawBox(const Touch& touch) {
    // A moving finger takes the highlight off the building, though lifting it within 20 pixels of
    // the start still counts as a tap.
    press(nullptr);
    if (isLessonToSend()) return;
    const bool calm = distanceSquared(touch.location(), touch.previousLocation()) < boxJump;
    if (!calm) return field_->getSkyNode()->showSelection({});
    // The box is drawn in map coordinates but the choice is made in window coordinates, which is
    // what selectSquadInWorldRect compares with.
    field_->getSkyNode()->showSelection(createRect(toMap(start_), toMap(touch.location())));
    boxed_ = selectSquadInWorldRect(createRect(start_, touch.location()));
}

// ---- Orders

BattleHands::Aim BattleHands::aimAt(Vec2 point) const {
    Vec2 at = {std::trunc(point.x), std::trunc(point.y)};
    if (!battle().paths().getTheNearestPathInMapNodePixel(at, nearAim)) return {point, SkyNode::SKY_BLOCKED};
    for (const auto& building : battle().buildings())
        if (!building->dead() && building->pointOnBuilding(at, aroundBuilding))
            return {building->getGamePosition(),
                    building->getOwner() == OWNER_PLAYER ? SkyNode::SKY_OWN_BUILDING : SkyNode::SKY_ENEMY};
    for (const auto& squad : battle().squads())
        if (!squad->dead() && squad->getOwner() != OWNER_PLAYER && !squad->isInCity() &&
            squad->pointOnSquad(at))
            return {squad->getGamePosition(), SkyNode::SKY_ENEMY};
    return {at, SkyNode::SKY_GROUND};
}

void BattleHands::dragSquads(Vec2 finger) {
    // Up to 5 pixels from the start the finger counts as resting, so a slightly shaky tap shows no
    // path.
    if (!isFurther(finger, start_, still)) return;
    const GameGlobal* global = GameGlobal::instance();
    const float top =
                    director().windowSize().height - static_cast<float>(global->getScreenFixTopHeight(false)),
                bottom = static_cast<float>(global->getScreenFixBottomHeight(false));
    // In a window 768 high with a top bar of 100, top is 668 and the map begins to move once the
    // finger is above 618. It moves 5 pixels for each move event, not for each frame.
    if (finger.y > top - edge) field_->moveMap(0, -panStep);
    if (finger.y < bottom + edge) field_->moveMap(0, panStep);
    // Must follow the scrolling above, because toMap depends on where the map lies now.
    const Vec2 point = toMap(finger) + aboveFinger;
    const Aim aim = aimAt(point);
    for (Squad* squad : getSelectedSquads())
        if (aim.type == SkyNode::SKY_BLOCKED)
            squad->forgetPreview();
        else
            squad->attempMoveTo(aim.point, true);
    field_->getSkyNode()->showSquadPath(point, aim.type);
}

void BattleHands::dropSquads(Vec2 finger) {
    // Whoever only taps a squad has chosen it.
    if (!isFurther(finger, start_, aTap)) {
        // Between 5 and 20 pixels a preview may already have been shown, so it is removed here.
        // The squads stay chosen.
        for (Squad* squad : getSelectedSquads()) squad->forgetPreview();
        return;
    }
    const Vec2 point = toMap(finger) + aboveFinger;
    Aim aim = aimAt(point);
    const bool isThing = aim.type == SkyNode::SKY_ENEMY || aim.type == SkyNode::SKY_OWN_BUILDING;
    // Letting go is more lenient than the preview: a point shown as blocked because no path lies
    // within 48 pixels is still accepted with one within 192. Buildings and enemies have passed
    // the stricter test in aimAt.
    if (!isThing && !battle().paths().getTheNearestPathInMapNodePixel(aim.point, nearOrder))
        return refuse(finger, "PVE_NO_WAY");
    guideManager().trigged("drag_rect");
    send(aim.point);
}

void BattleHands::tapField(Vec2 finger) {
    // While the lesson asks for a box, a tap sends nobody even if squads are chosen.
    if (!getSelectedSquads().empty() && !guideManager().waitsFor("contain_rect")) {
        Vec2 aim = toMap(finger);
        for (const auto& building : battle().buildings())
            if (!building->dead() && building->pointOnBuilding(aim, aroundBuilding)) {
                guideManager().trigged("drag_rect");
                return send(building->getGamePosition());
            }
        if (!battle().paths().getTheNearestPathInMapNodePixel(aim, nearOrder))
            return refuse(finger, "PVE_NO_WAY");
        guideManager().trigged("drag_rect");
        return send(aim);
    }
    // Further than 20 pixels from the start it was a drag, not a tap. The reference keeps the
    // building alive while the guide and the watcher react.
    const Ref<Building> building = isFurther(finger, start_, aTap) ? nullptr : isWorldPointInBuilding(finger);
    if (building) {
        guideManager().trigged("click_rect");
        if (const auto watcher = watcher_.hold()) watcher->buildingTapped(*building);
    }
}

// Gives the order to the chosen squads and clears the selection whether or not it succeeded. The
// list is taken first because unselecting would empty it. If at least one squad goes, nothing is
// said about the others; if none goes, the message depends on whether one of them remembers the
// order for later.
void BattleHands::send(Vec2 aim) {
    const std::vector<Squad*> squads = getSelectedSquads();
    const bool anyone = battle().order(squads, aim);
    unSelectAllSquads();
    const bool anyoneLater =
        std::any_of(squads.begin(), squads.end(), [](const Squad* squad) { return squad->remembersOrder(); });
    if (!anyone) refuse(field_->getMapNode()->toWorld(aim), anyoneLater ? "PVE_GO_LATER" : "PVE_NO_WAY");
}

void BattleHands::refuse(Vec2 finger, const char* nameOfText) {
    // Removes previews but keeps the selection, so that after a refused drag the player can try
    // again with the same squads.
    for (Squad* squad : getSelectedSquads()) squad->forgetPreview();
    warn(field_, nameOfText, finger);
}

// ---- Skills

void BattleHands::setSkill(SkillModel* skill) {
    // A skill that can't be paid for counts as none, so asking for it also drops the one chosen
    // before.
    if (skill && !battle().canPayFor(*skill)) skill = nullptr;
    if (skill == skill_) return;
    skill_ = skill;
    // A skill for the whole screen has no area to show. With area_ null, aimSkill does nothing.
    area_ =
        skill_ && !skill_->getIsFullScreen() ? Sprite::create("ui/skill/" + skill_->getAreaIcon()) : nullptr;
    if (skill_) unSelectAllSquads();
    hideAim();
    if (const auto watcher = watcher_.hold()) watcher->skillChosen();
}

void BattleHands::aimSkill(Vec2 point) {
    if (!area_) return;
    const Vec2 at = toMap(point);
    field_->getSkyNode()->showSkillPosition(
        at, battle().canCastAt(*skill_, at) ? SkyNode::SKY_SKILL : SkyNode::SKY_NO_SKILL, area_);
}

void BattleHands::hideAim() {
    field_->getSkyNode()->showSquadPath({}, SkyNode::SKY_NONE);
    field_->getSkyNode()->showSkillPosition({}, SkyNode::SKY_NONE, nullptr);
}

void BattleHands::doSkill(Vec2 point) {
    constexpr float fade = 1.5f;
    // These references keep the skill and its picture alive, because setSkill(nullptr) releases
    // the members. The choice is cleared before casting, so the watcher hears of that before it
    // hears of the cast.
    const Ref<SkillModel> skill = skill_;
    const Ref<Sprite> area = area_;
    const Vec2 at = toMap(point);
    setSkill(nullptr);
    if (!skill) return;
    if (battle().castSkill(*skill, at)) {
        if (const auto watcher = watcher_.hold()) watcher->skillCast(*skill);
        return;
    }
    // If the place is allowed, the cast failed for another reason and no message appears. Only a
    // forbidden place gets the area fading there for 1.5 seconds and the words.
    if (battle().canCastAt(*skill, at)) return;
    if (area) {
        area->setPosition(at);
        area->runAction(sequence({fadeOut(fade), removeSelf()}));
        field_->getMapNode()->addChild(area, wordsZ);
    }
    refuse(point, "TXT_TIP_DOSKILLFAIL");
}
