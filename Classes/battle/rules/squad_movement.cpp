// How a squad finds its way and follows it as one body.

#include <algorithm>
#include <cmath>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/squad.h"
#include "Classes/battle/rules/squad_states.h"
#include "Classes/util/fault.h"

namespace {

constexpr int nearGround = 48;  // pixels
// Scales the steering force and its limit alike: at speed 50 the velocity may change by 300 a
// second.
constexpr float steering = 6;

}  // namespace

// For places known to be walkable: with the position marked valid, getGamePosition hands it out
// without searching.
void Squad::placeAt(Vec2 position) {
    setPosition(position);
    gamePosition_ = position;
    positionValid_ = true;
}

// Puts the position right only when somebody asks, after Move has left it unchecked. If no ground
// is found the flag stays false, and the next call tries again.
Vec2 Squad::getGamePosition() {
    if (!positionValid_)
        positionValid_ = battle().paths().getTheNearestPathInMapNodePixel(gamePosition_, nearGround);
    return gamePosition_;
}

// Without direct the point is not used: the squad aims for the end of its route, which is the
// front, as routes are stored backwards. An empty route changes nothing.
void Squad::setAimPoint(Vec2 point, bool direct) {
    if (direct)
        aimPoint_ = point;
    else if (!route_.empty())
        aimPoint_ = route_.front();
}

// True for a fighting squad whose aim point is more than 48 from both itself and its target, so
// that it still has somewhere else to go.
bool Squad::remembersOrder() const {
    constexpr float here = 48;
    const auto isElsewhere = [this](Vec2 place) { return distanceSquared(aimPoint_, place) > here * here; };
    return isFight() && getTarget() && isElsewhere(getPosition()) &&
           isElsewhere(static_cast<QXLifeNode*>(getTarget())->getGamePosition());
}

bool Squad::pointOnSquad(Vec2 point) const {
    return wholeDistanceSquared(getPosition(), point) < getCollideRadius() * getCollideRadius();
}

// Only plans: the path lands in prepared_, and startMove sets off on it. On failure prepared_ is
// left empty. The path finder belongs to the battle, so start and goal must be set anew before
// findPath, as here.
bool Squad::attempMoveTo(Vec2 destination, bool keepPreview) {
    constexpr int step = 32;
    if (keepPreview) preview_.clear();
    prepared_.clear();
    QXPathFind& paths = battle().paths();
    Vec2 start = getGamePosition();
    // A start off the walkable ground is moved to the nearest path and tried once more before it
    // counts as a fault.
    if (!paths.setStartPointInMap(start) &&
        !(paths.getTheNearestPathInMapNodePixel(start, nearGround) && paths.setStartPointInMap(start))) {
        REPORT_FAULT("a squad stands where nobody can");
        return false;
    }
    if (!paths.setAimPointInMap(destination) || !paths.findPath()) return false;
    paths.createShowPathInMapNodePiexlEnd2StartNoAllocMemory(step, prepared_);
    // Drops the first point, the squad's own place; without the check for empty, begin() + 1 would
    // be invalid.
    if (keepPreview && !prepared_.points.empty())
        preview_.assign(prepared_.points.begin() + 1, prepared_.points.end());
    return true;
}

// Turns the prepared path round so that Move can take the next point off the back: A, B, C becomes
// C, B.
bool Squad::startMove() {
    if (dead() || isDying()) return false;
    const bool leads = prepared_.points.size() >= 2;
    if (leads) {
        // Its first point is where the squad stands.
        route_.assign(prepared_.points.rbegin(), prepared_.points.rend() - 1);
        states_.ChangeState(theState<QXSquadStateMove>());
        setHead(route_.back() - getPosition());
    }
    // Used up either way, so another startMove needs a new attempMoveTo first.
    preview_.clear();
    prepared_.clear();
    return leads;
}

// With nobody to fight. False when it has gone into a city.
bool Squad::stand(bool inField) {
    // Just under 32 * 32 = 1024, so a whole squared distance passes when the squad is less than 32
    // away.
    constexpr int doorstep = 1023;  // squared
    if (inField && getOwner() == OWNER_PLAYER) {
        const auto& chests = battle().chests();
        const auto found = std::find_if(chests.begin(), chests.end(), [this](const auto& chest) {
            return chest->isClosed() && chest->pointOnBuilding(getGamePosition());
        });
        // The Ref keeps the chest alive should onActive take it out of the list.
        if (found != chests.end()) engine::Ref<MapChest>(*found)->onActive(getOwner());
    }
    if (!getTarget() && !battle().paths().positionEqual(getGamePosition(), aimPoint_)) {
        if (attempMoveTo(aimPoint_, false)) {
            if (startMove()) return true;
        } else {
            aimPoint_ = getGamePosition();  // or it would search the whole map in every step
        }
    }
    // A squad already inside must not enter again, and the ally's squads stay in the field.
    if (!inField || getOwner() == OWNER_ALLY) return true;
    for (const auto& building : battle().buildings())
        if (!building->dead() && building->getOwner() == getOwner() &&
            wholeDistanceSquared(building->getGamePosition(), getGamePosition()) <= doorstep) {
            cityEnter(*building);
            return false;
        }
    return true;
}

// The change needed to go at full speed towards the target: at speed 50 with the target to the
// right, a velocity of (30, 0) gives (20, 0).
Vec2 Squad::Seek(Vec2 target) const { return normalized(target - getPosition()) * speed_ - velocity_; }

// Whoever of its own side walks just ahead. Only how much is in the way counts.
Vec2 Squad::ObstacleAvoidance() const {
    float nearest = 9999999, inTheWay = 0;
    for (const auto& other : battle().squads()) {
        if (other == this || other->dead() || other->getOwner() != getOwner() || !other->isMoving()) continue;
        const Vec2 way = other->getPosition() - getPosition();
        const auto contact = static_cast<float>(getCollideRadius() + other->getCollideRadius());
        // Passed over are those too far off to touch, those slower than this squad, and those not
        // heading its way.
        if (lengthSquared(way) > contact * contact ||
            other->speed_ * other->speedFactor_ < speed_ * speedFactor_ ||
            dot(other->heading_, heading_) <= 0)
            continue;
        const float ahead = dot(way, heading_), aside = dot(way, getSide());
        if (ahead <= 0.01f || std::abs(aside) >= contact) continue;
        // Where the heading crosses a circle of radius contact round the other. Contact 50 and
        // aside 30 give depth 40; with ahead 35 the near crossing lies 5 behind, so the far one at
        // 75 counts. The check above keeps the root real.
        const float depth = std::sqrt(contact * contact - aside * aside);
        const float touch = ahead - depth > 0 ? ahead - depth : ahead + depth;
        if (touch >= nearest) continue;
        nearest = touch;
        inTheWay = 2 * (ahead - static_cast<float>(other->getCollideRadius()));
    }
    return heading_ * inTheWay;
}

// Buffs work on a copy, so velocity_ is still there when a freeze or a haste has run out.
Vec2 Squad::getGameVelocity() const {
    if (getBuffTimeFreeze() > 0) return {};
    Vec2 velocity = velocity_;
    if (getBuffTimeSpeedTemp() > 0 || getBuffTimeSpeedTempPercent() > 0)
        velocity = hastened(velocity, getBuffValueSpeedTempPercent(), getBuffValutSpeedTemp());
    return velocity * speedFactor_;
}

// False only when the route is empty. Reaching the last point still answers true, so the caller
// learns of it one step later.
bool Squad::Move(float seconds) {
    if (route_.empty()) {
        velocity_ = {};
        return false;
    }
    const Vec2 next = route_.back(), before = getPosition();
    setHead(next - before);
    Vec2 force = Seek(next) * steering;
    // With somebody in the way the force shrinks to half a percent, and the squad hardly picks up
    // speed.
    if (lengthSquared(ObstacleAvoidance() * 4) > 1) force = force * 0.005f;
    velocity_ = shortenedTo(velocity_ + shortenedTo(force, speed_ * steering) * seconds, speed_);
    const Vec2 step = getGameVelocity() * seconds;
    gamePosition_ = before + step;
    // The raw step may end off the path, so getGamePosition has to check it.
    positionValid_ = false;
    setPosition(gamePosition_);

    const float left = distanceSquared(before, next);
    // Arrived when less than 1 is left or the step was longer than the way. The squad is then put
    // exactly on the point, so it cannot overshoot.
    if (left >= 1 && left >= lengthSquared(step)) return true;
    route_.pop_back();
    if (!route_.empty()) setHead(route_.back() - next);
    placeAt(next);
    return true;
}

void Squad::changeSpeed(float factor) {
    if (factor == speedFactor_) return;
    // Five soldiers at factor 2.4 get a spread of 0.1 and run at 2.4, 2.3, 2.2, 2.1 and 2.0.
    speedFactor_ = factor;
    // In a charge the troop spreads out.
    const float spread = factor >= 2 ? 0.5f / static_cast<float>(soldiers_.size()) : 0;
    for (size_t i = 0; i < soldiers_.size(); ++i)
        soldiers_[i]->setVelocityFactor(factor - static_cast<float>(i) * spread);
}

void Squad::setHead(Vec2 direction) {
    // A vector of almost no length has no direction, so the old heading stays.
    if (lengthSquared(direction) > 0.00001f) heading_ = normalized(direction);
}

void Squad::resetVelocity() {
    velocity_ = {};
    forEachUnit([](Soldier& soldier) { soldier.resetVelocity(); });
}

void Squad::runBuffs(float seconds) {
    // Stops at exactly 0, which the comparisons below rely on to set the buffs back to neutral: 0
    // for the sum, 1 for the factor.
    const auto run = [=](float time) { return time > 0 ? std::max(time - seconds, 0.0f) : 0; };
    setBuffTimeFreeze(run(getBuffTimeFreeze()));
    setBuffTimeSpeedTemp(run(getBuffTimeSpeedTemp()));
    if (getBuffTimeSpeedTemp() == 0) setBuffValutSpeedTemp(0);
    setBuffTimeSpeedTempPercent(run(getBuffTimeSpeedTempPercent()));
    if (getBuffTimeSpeedTempPercent() == 0) setBuffValueSpeedTempPercent(1);
}
