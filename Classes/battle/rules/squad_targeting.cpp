// Whom a squad sees, whom it chooses, and when it closes in or strikes.

#include <algorithm>
#include <cmath>
#include <limits>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/squad.h"
#include "Classes/battle/rules/squad_states.h"

namespace {

constexpr float onTheWay = 1000;  // squared: that near to its way a squad notices those who hide

}  // namespace

// A negative number leaves the sight as it was.
void Squad::setSight(int sight) {
    if (sight >= 0) sight_ = sight;
}

// A cheap test against a square comes before the exact distance. On failure distance is one more
// than the largest accepted: 3601 for a sight of 60.
bool Squad::isInSightByLineDistanceSQ(Vec2 from, Vec2 to, int& distance) const {
    const auto side = static_cast<float>(sight_);
    distance = sight_ * sight_ + 1;
    if (std::abs(to.x - from.x) > side || std::abs(to.y - from.y) > side) return false;
    distance = wholeDistanceSquared(from, to);
    return distance <= sight_ * sight_;
}

// Asks for the way on foot, not the straight line. It overwrites start and goal of the battle's
// path finder, so it must not come between setting them and findPath.
bool Squad::checkPathDistance(Vec2 from, Vec2 to, int limit) const {
    QXPathFind& paths = battle().paths();
    paths.setStartPointInMap(from);
    return paths.setAimPointInMap(to) && paths.checkDistance(limit);
}

const Squad::InSight& Squad::getEnemySquadsInSight() {
    if (inSightKnown_) return inSight_;
    // Later calls get the stored list until the flag is cleared.
    inSightKnown_ = true;
    inSight_.count = 0;
    for (const auto& other : battle().squads()) {
        // A marked squad is seen only while it fights or when it is the target already.
        if (other->dead() || !isEnemy(other->getOwner()) || !other->getBattleFlag() || other->isDying() ||
            other->isInCity() || (other->getMark() && !other->isFight() && other != getTarget()))
            continue;
        if (!checkPathDistance(getGamePosition(), other->getGamePosition(), sight_)) continue;
        inSight_.squads[inSight_.count++] = other;
        // The array is full. Those left out are the later ones in the list, not the farther ones.
        if (inSight_.count == mostInSight) break;
    }
    // Seeing no squad drops a squad as target, but a building stays one.
    if (inSight_.count == 0 && asSquad(getTarget())) setTarget(nullptr);
    return inSight_;
}

void Squad::updateSoldierTarget() {
    if (hero_ && !hero_->dying()) hero_->findTarget(true);
    for (const auto& soldier : soldiers_)
        if (!soldier->dying()) soldier->findTarget(true);
}

// With both at 0 the test in updateTarget holds at once.
void Squad::engageAtOnce() { engagementInterval_ = engagementTime_ = 0; }

// Takes the enemy without a search, and only if the squad has no target. The search clock starts
// anew, so the choice is not thrown over in the next step.
void Squad::forceAddEnemyWhenIdle(Squad& enemy) {
    if (isDying() || getTarget() || !getBattleFlag()) return;
    setTarget(&enemy);
    retargetDue_ = false;
    retargetTime_ = 0;
    engageAtOnce();
}

void Squad::strikeBack(Squad& attacker) {
    if (getTarget() || isDying() || attacker.isDying() || !getBattleFlag()) return;
    attacker.retargetSoon();
    setTarget(&attacker);
    // Must come before startMove, because measuring the distance also prepares the path.
    targetDistance_ = getDistanceWithTargetByPath();
    startMove();
}

// Needs a target. An enemy that cannot be reached is as far off as an int allows, and prepared_
// holds the path otherwise.
int Squad::getDistanceWithTargetByPath() {
    auto* target = static_cast<QXLifeNode*>(getTarget());
    return attempMoveTo(target->getGamePosition(), false) ? prepared_.length
                                                          : std::numeric_limits<int>::max();
}

bool Squad::passes(const Squad& hidden) const {
    return std::any_of(route_.begin(), route_.end(),
                       [&](Vec2 point) { return distanceSquared(point, hidden.getPosition()) < onTheWay; });
}

// The nearest that can be reached: a squad, else a city. False when there is nobody to fight.
bool Squad::search() {
    const Vec2 here = getGamePosition();
    const auto reaches = [&](QXLifeNode* node) {
        return checkPathDistance(here, node->getGamePosition(), sight_);
    };
    // One more than any squared distance in sight, so the first one seen is taken. Of two equally
    // near the earlier stays.
    int best = sight_ * sight_ + 1;
    QXLifeNode* nearest = nullptr;
    // Answers whether the node is in sight, not whether it is now the nearest.
    const auto weigh = [&](QXLifeNode& node) {
        int distance;
        if (!isInSightByLineDistanceSQ(here, node.getGamePosition(), distance)) return false;
        if (distance < best) {
            best = distance;
            nearest = &node;
        }
        return true;
    };
    for (const auto& other : battle().squads()) {
        const bool canBeFought = !other->dead() && isEnemy(other->getOwner()) && other->getBattleFlag() &&
                                 !other->isDying() && !other->isInCity();
        if (canBeFought && (!other->getMark() || other->isFight() || passes(*other))) weigh(*other);
    }
    // Paths are dear, so just the nearest squad is tested for one. If that fails, cities are
    // looked at.
    QXLifeNode* choice = nearest && reaches(nearest) ? nearest : nullptr;
    if (!choice) {
        bool seesCity = false;
        for (const auto& city : battle().buildings())
            if (city->isKey() && !city->dead() && isEnemy(city->getOwner())) seesCity |= weigh(*city);
        // A city that is the target already is not chosen again, which would restart the
        // engagement.
        if (seesCity && nearest != getTarget() && reaches(nearest)) {
            choice = nearest;
            // The city becomes the order too, so these troops walk on to it even without a target.
            if (getOwner() != OWNER_ENEMY && type_ != SOLDIER_HERO)
                setAimPoint(choice->getGamePosition(), true);
        }
    }
    if (choice) {
        setTarget(choice);
        engageAtOnce();
        updateSoldierTarget();
    }
    // With no new choice the old target stays and counts.
    return getTarget();
}

bool Squad::updateTarget(float seconds) {
    constexpr float betweenSearches = 1;
    if (!getBattleFlag()) return false;
    retargetTime_ += seconds;
    // A city as target does not stop the search: once a second the squad looks for other squads.
    if (retargetDue_ || (!asSquad(getTarget()) && retargetTime_ > betweenSearches)) {
        retargetTime_ = 0;
        retargetDue_ = false;
        if (!search() && isFight()) states_.ChangeState(theState<QXSquadStateStand>());
    }
    if (!getTarget()) {
        inContact_ = false;
        return false;
    }
    // Compared before the time is added, so an interval of 0 engages in this very step.
    if (engagementTime_ >= engagementInterval_) engage();
    engagementTime_ += seconds;
    return getTarget();
}

// Looks again when the two should have met, but neither too often nor too late.
void Squad::engage() {
    constexpr float shortest = 0.5f;
    constexpr int margin = 8;
    // Judges the interval just waited out, so it has to come before a new one is set.
    if (engagementInterval_ >= 1) retargetDue_ = true;
    engagementTime_ = 0;
    // Distances run from centre to centre: range 10 with radii 20 and 30 makes 60.
    const int reach = range_ + getTarget()->getCollideRadius() + getCollideRadius();
    targetDistance_ = getDistanceWithTargetByPath();
    inContact_ = targetDistance_ <= reach;
    if (inContact_) {
        route_.clear();
        engagementInterval_ = attackInterval_;
        states_.ChangeState(theState<QXSquadStateFight>());
        return;
    }
    // Both speeds count. For a distance of 200, a reach of 60 and speeds of 50 and 24 that is 148
    // / 74 = 2 seconds, held between half a second and two attack intervals.
    float closing = speed_ * speedFactor_;
    if (const Squad* enemy = asSquad(getTarget())) closing += enemy->speed_ * enemy->speedFactor_;
    const float untilMet = static_cast<float>(targetDistance_ - reach + margin) / closing;
    engagementInterval_ = std::max(std::min(untilMet, 2 * attackInterval_), shortest);
    // Sets off on the path that measuring the distance has prepared.
    startMove();
}
