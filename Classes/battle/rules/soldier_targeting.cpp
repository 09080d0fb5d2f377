// Whom a soldier strikes.

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/soldier.h"

namespace {

// A distance of about 949, beyond which no attacker is considered.
constexpr int farthest = 900000;  // squared

int squareOf(int value) { return value * value; }

}  // namespace

bool Soldier::updataTarget() {
    // A target within reach is kept, however near others come.
    if (getTarget() && inRange_) return true;
    const bool hadTarget = getTarget();
    int best = farthest;
    TargetNode* attacker = nullptr;
    for (TargetNode* other : getListeners()) {
        const int distance = wholeDistanceSquared(getPosition(), other->getPosition());
        const int reach = getCollideRadius() + range_ + other->getCollideRadius();
        // Among those who have him as their target, the nearest one he can hit right now wins over
        // a target he would still have to walk to.
        if (other == getTarget() || distance >= best || distance >= squareOf(reach)) continue;
        best = distance;
        attacker = other;
    }
    if (attacker) {
        setTarget(attacker);
        inRange_ = true;
    }
    if (!hadTarget) {
        // Runs even if an attacker was just taken. findTarget(false) keeps that attacker while the
        // squad's target is a squad, but replaces him with a building or clears him if the squad
        // has none. pursuitTarget then measures the range anew.
        inRange_ = false;
        findTarget(false);
    }
    return getTarget();
}

// What he can tell without looking at the enemy's soldiers: true when that settles it.
bool Soldier::followsSquadsTarget(bool force) {
    TargetNode* aim = dying() ? nullptr : squad_.getTarget();
    if (!aim) {
        if (!dying()) setTarget(nullptr);
        return true;
    }
    // A soldier already chosen is kept unless the caller forces a new search.
    if (!force && targetSoldier() && asSquad(aim)) return true;
    if (asSquad(aim)) return false;
    setTarget(aim);
    return true;
}

// Near ones first, and those whom few attack already.
float Soldier::scoreOf(Soldier& candidate, int rangeOfSquad) const {
    // Squared, like the distance it divides. With a reach of 50, a squared distance of 2500 and a
    // rangeOfSquad of 20, the middle term is 2900 / 2500 = 1.16, and each attacker already on the
    // candidate weighs 1.
    const float reach =
        static_cast<float>(squareOf(getCollideRadius() + range_ + candidate.getCollideRadius()));
    const float distance = distanceSquared(getPosition(), candidate.getPosition());
    const float score =
        static_cast<float>(candidate.getListeners().size()) +
        static_cast<float>(static_cast<int>(distance + static_cast<float>(squareOf(rangeOfSquad)))) / reach +
        static_cast<float>(candidate.range_) / static_cast<float>(range_ + 1);
    // A lower score is better, so this makes generals less attractive: a squared reach of 2500
    // against a range of 20 adds 6.25.
    return candidate.isHero() ? score + reach / static_cast<float>(squareOf(candidate.range_)) : score;
}

bool Soldier::findTarget(bool force) {
    if (followsSquadsTarget(force)) return getTarget() && !dying();
    constexpr float goodEnough = 1;
    inRange_ = false;
    float best = 9999999;
    Soldier* chosen = nullptr;
    const auto weigh = [&](Soldier& candidate, int rangeOfSquad) {
        if (candidate.dying()) return false;
        const float score = scoreOf(candidate, rangeOfSquad);
        // On a tie the one weighed earlier stays.
        if (score >= best) return false;
        best = score;
        chosen = &candidate;
        return score <= goodEnough;
    };
    // A lambda, so that one return leaves both loops as soon as someone is good enough.
    const auto search = [&] {
        for (const Squad* enemy : squad_.getEnemySquadsInSight()) {
            const auto& soldiers = enemy->soldiers();
            for (size_t i = soldiers.size(); i-- > 0;)
                if (weigh(*soldiers[i], soldiers.front()->range_ - 10)) return;
            if (enemy->hero() && weigh(*enemy->hero(), enemy->range())) return;
        }
    };
    search();
    // Null when nobody was found, which clears the old target too.
    setTarget(chosen);
    return chosen;
}
