// Whom a general fights, and how he gets there.

#include <algorithm>

#include "Classes/battle/replay/fight_replay.h"

namespace {

constexpr float radius = 25, gap = 24;  // of a general; between two who fight
// 25 + 25 + 24 = 74 between the middles of two who fight.
constexpr float distanceInFight = radius + radius + gap;
constexpr float mostForce = 500;

}  // namespace

void QXPVPEntity::FindTarget() {
    // A target is kept until something clears or replaces it, so nobody changes his mind from step
    // to step.
    if (getTarget()) return;
    QXPVPEntity* enemy = oppositeEnemy();
    if (!enemy) enemy = leastWantedEnemy();
    if (enemy) setTarget(enemy);
}

// In his own row, the rearmost who fights.
QXPVPEntity* QXPVPEntity::oppositeEnemy() const {
    constexpr int columns = FightReplay::mostOfASide / FightReplay::rows;
    const auto& enemies = fight_.getSide(enemyOwner());
    QXPVPEntity* found = nullptr;
    // With five rows, general 2 looks at enemies 2, 7 and so on, and a later find replaces an
    // earlier one. The list may be shorter than the full columns, hence the check of its size.
    for (int column = place_ / FightReplay::rows; column < columns; ++column) {
        const auto place = static_cast<size_t>(place_ + FightReplay::rows * column);
        if (place >= enemies.size()) break;
        if (enemies[place]->fighting()) found = enemies[place];
    }
    return found;
}

QXPVPEntity* QXPVPEntity::leastWantedEnemy() const {
    QXPVPEntity* found = nullptr;
    std::pair<size_t, int> least;
    for (QXPVPEntity* enemy : fight_.getSide(enemyOwner())) {
        if (!enemy->fighting()) continue;
        // Pairs compare the number of listeners first and the distance only when those are equal:
        // a far enemy with none is preferred to a near one with one. On a full tie the earlier in
        // the list stays.
        const std::pair<size_t, int> wanted = {enemy->getListeners().size(),
                                               wholeDistanceSquared(getPosition(), enemy->getPosition())};
        if (found && wanted >= least) continue;
        found = enemy;
        least = wanted;
    }
    return found;
}

// Whoever is attacked turns to the attacker, unless he fights someone who is nearer.
void QXPVPEntity::setTarget(TargetNode* target) {
    // Has to be set before the enemy is turned round: his own setTarget() then finds that this one
    // already aims at him and returns, which ends the mutual calls.
    TargetNode::setTarget(target);
    if (!target || target->getTarget() == this) return;
    const TargetNode* rival = target->getTarget();
    // At equal distance the rival keeps him.
    if (!rival || wholeDistanceSquared(getPosition(), target->getPosition()) <
                      wholeDistanceSquared(rival->getPosition(), target->getPosition()))
        target->setTarget(this);
}

Vec2 QXPVPEntity::Calculate() {
    FindTarget();
    if (!target()) {
        // Without an enemy he stops at once instead of gliding on.
        velocity_ = {};
        return {};
    }
    const Vec2 force = Arrive(*target()) * 2;
    const float length = force.length();
    // Shortens the force but keeps its direction: 800 is multiplied by 500 / 800. A length of zero
    // never gets as far as the division.
    return length <= mostForce ? force : force * (mostForce / length);
}

// He stands level with his enemy, face to face.
Vec2 QXPVPEntity::Arrive(const QXPVPEntity& enemy) {
    constexpr float near = gap / 2, thereSquared = 10, braking = 0.3f;
    const Vec2 at = enemy.getPosition();
    wantsLeft_ = at.x <= getPosition().x;
    // With the enemy at x 300 and himself at 500, he makes for 374, on the side where he already
    // is.
    const Vec2 way = Vec2{at.x + (wantsLeft_ ? distanceInFight : -distanceInFight), at.y} - getPosition();
    // Within about 3 units there is nothing to correct. This also keeps a distance of zero out of
    // the divisions below, and arrived_ keeps its last value.
    if (lengthSquared(way) < thereSquared) return {};
    const float distance = way.length();
    arrived_ = distance <= near;
    // Braked before the subtraction below, so the force is reckoned from the reduced speed.
    if (arrived_) setVelocity(velocity_ * braking);
    // The speed he wants equals the distance left, up to maxSpeed_: at 30 units it is 30 per
    // second, so he slows as he comes near. The force is what his present velocity lacks.
    const Vec2 wanted = way * std::min(maxSpeed_, distance);
    return Vec2{wanted.x / distance, wanted.y / distance} - velocity_;
}

void QXPVPEntity::setVelocity(Vec2 velocity) { velocity_ = shortenedTo(velocity, maxSpeed_); }

void QXPVPEntity::UpdatePostion(float seconds) {
    constexpr float margin = 50;
    constexpr engine::Rect ground{margin, margin, FightReplay::field.width - 2 * margin,
                                  FightReplay::field.height - 2 * margin};
    if (!fighting()) return;
    const int shown = picture_.section();
    const bool strikes = shown == SWF_ATTACK1 || shown == SWF_ATTACK2 || shown == SWF_SUPERATTACK;
    // He stands while a blow is shown, except in a plain fight.
    if (strikes && !fight_.isPlain()) return;
    const Vec2 next = getPosition() + velocity_ * seconds;
    // A step that would leave the ground is dropped whole and his speed with it; he does not slide
    // along the edge.
    if (ground.contains(next))
        setPosition(next);
    else
        velocity_ = {};
}
