// The general: he fights generals first, and strikes several soldiers at once.

#include <algorithm>
#include <cmath>
#include <limits>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/soldier.h"

void Hero::setAtkNum(int count) {
    // A count outside the range is ignored and the old width stays. findVictims fills its array up
    // to this width, so the upper bound matters.
    if (count >= 1 && count <= mostVictims) strikeWidth_ = count;
}

void Hero::setAtkSoldierRange(int range) {
    if (range >= 1 && range <= 199) reachBonus_ = range;
}

bool Hero::updataTarget() {
    // A target once held is kept; a search is made only when there is none.
    if (getTarget()) return true;
    inRange_ = false;
    return findTarget(false);
}

bool Hero::findTarget(bool force) {
    if (followsSquadsTarget(force)) return getTarget() && !dying();
    // An avoided general is weighed as if this much were added to his squared distance. At 100
    // away he counts 10000 + 400000, so a soldier nearer than about 640 is preferred.
    constexpr int avoided = 400000;  // squared
    inRange_ = false;
    int best = std::numeric_limits<int>::max();
    Soldier* chosen = nullptr;
    // True ends the search: the candidate beats the best so far and is within reach. The first
    // such one is taken even if a nearer one comes later in the list; with a reach of 60, one at
    // 50 wins at once over one at 20.
    const auto weigh = [&](Soldier& candidate, int handicap) {
        if (candidate.dying()) return false;
        const int distance = wholeDistanceSquared(getPosition(), candidate.getPosition());
        if (distance + handicap >= best) return false;
        best = distance + handicap;
        chosen = &candidate;
        const int reach = getCollideRadius() + range_ + candidate.getCollideRadius();
        return inRange_ = distance < reach * reach;
    };
    const auto search = [&] {
        const Squad::InSight& enemies = squad().getEnemySquadsInSight();
        bool found = false;
        for (const Squad* enemy : enemies) {
            if (!enemy->hero()) continue;
            const bool isAvoided = enemy->hero()->getFightState() == avoidedByHeroes;
            // An avoided general already within reach is still taken at once, provided he beats
            // the best so far with his handicap.
            if (weigh(*enemy->hero(), isAvoided ? avoided : 0)) return;
            found |= !isAvoided && !enemy->hero()->dying();
        }
        // A living general who is not avoided keeps the search away from common soldiers, however
        // far off he is.
        if (found) return;
        for (const Squad* enemy : enemies)
            for (const auto& soldier : enemy->soldiers())
                if (weigh(*soldier, 0)) return;
    };
    search();
    // When nobody was found this clears the target.
    setTarget(chosen);
    return chosen;
}

// Towards a general or a city he comes from the side.
void Hero::pursuitTarget(float) {
    // The caller must have made sure that there is a target.
    const TargetNode& target = *getTarget();
    const Soldier* soldier = targetSoldier();
    const bool fromTheSide = !soldier || soldier->isHero();
    const auto contact = static_cast<float>(target.getCollideRadius() + getCollideRadius());
    const auto range = static_cast<float>(range_);
    const Vec2 way = target.getPosition() - getPosition();
    setDir(way.x, way.y);
    Vec2 towards = way;
    // The aim is a point beside the target, on the side where he already stands. With the target
    // 100 to the right, a contact of 30 and a range of 20, he walks 30 and stops 70 short of it.
    if (fromTheSide) towards.x += way.x < 0 ? contact + 2 * range : -(contact + 2 * range);

    // At least 1, so that the roots passed on below are not zero when both stand on one spot.
    const float toAim = std::max(lengthSquared(towards), 1.0f), toTarget = std::max(lengthSquared(way), 1.0f);
    const float reach = contact + range;
    inRange_ = toAim < range * range || toTarget < reach * reach;
    const bool overlaps = toTarget < contact * contact;
    if (overlaps) separateFrom(way, std::sqrt(toTarget), contact);
    // He stops within half his range of the aim. While overlapping a common soldier he just moves
    // apart; near a general or a city he also keeps walking to the side.
    if (toAim > static_cast<float>(range_ * range_ / 4) && (!overlaps || fromTheSide))
        approach(towards, std::sqrt(toAim), reach);
}

// Those of his target's squad around it; with a longer reach others too.
int Hero::findVictims(Soldier& target, Victims& victims) {
    // The target comes first without a test of distance, and attack relies on this place to learn
    // whether it was knocked back.
    victims[0] = &target;
    int count = 1;
    const auto collect = [&](Soldier& other) {
        if (count >= strikeWidth_ || &other == &target || other.dying()) return;
        const float distance = std::max(distanceSquared(getPosition(), other.getPosition()), 1.0f);
        const auto reach =
            static_cast<float>(getCollideRadius() + other.getCollideRadius() + range_ + reachBonus_);
        if (distance < reach * reach) victims[count++] = &other;
    };
    const auto collectSquad = [&](const Squad& other) {
        for (const auto& soldier : other.soldiers()) collect(*soldier);
        if (other.hero()) collect(*other.hero());
    };
    // A general as target is struck alone unless there is a reach bonus, and even then his own
    // squad is spared.
    if (!target.isHero()) collectSquad(target.squad());
    if (reachBonus_ > 0)
        for (const Squad* other : squad().getEnemySquadsInSight())
            if (other != &target.squad()) collectSquad(*other);
    return count;
}

void Hero::attack(TargetNode& target) {
    if (strikes_ % 5 == 4)
        playPicture(SWF_SUPERATTACK);
    else
        playPicture(battle().rand() & 1 ? SWF_ATTACK2 : SWF_ATTACK1);
    battle().playSoldierVolEffect(VOL_DAOKAN);
    const float damage = getDamageNum();
    Soldier* aimed = asSoldier(&target);
    if (!aimed) {
        // A target that is no soldier takes the whole damage, with no other victims.
        hit(target, -static_cast<int>(damage));
        return;
    }
    Victims victims;
    const int count = findVictims(*aimed, victims);
    // The damage is divided, not multiplied, and whole amounts are rounded up: 100 among three
    // gives 102 / 3 = 34 each.
    const float share = (damage + static_cast<float>(count - 1)) / static_cast<float>(count);
    bool firstWasKnockedBack = false;
    for (int i = 0; i < count; ++i) {
        Soldier& victim = *victims[i];
        const bool died = victim.suffer(-static_cast<int>(share), this, false);
        constexpr float knock = 24, delay = 0.2f;
        const Vec2 away = normalized(victim.getPosition() - getPosition()) * knock;
        const bool knocked = victim.setShake(away, delay);
        if (i == 0) firstWasKnockedBack = knocked;
        if (died && victim.isHero()) triumph();
    }
    // A target pushed away, or an avoided general, is let go and the search begins anew. Otherwise
    // he keeps striking the same one.
    if (!firstWasKnockedBack && !(aimed->isHero() && aimed->getFightState() == avoidedByHeroes)) return;
    setTarget(nullptr);
    inRange_ = false;
    findTarget(false);
}

void Hero::triumph() {
    squad().speak(SPEAK_KILL, 0);
    if (const CardModel* card = squad().card())
        battle().playHeroVol(card->getVolWin(),
                             squad().getOwner() == OWNER_PLAYER ? VOICE_OWN_WIN : VOICE_WIN);
}

void Hero::playFightAnim() {
    playPicture(SWF_SUPERATTACK);
    battle().playSoldierVolEffect(VOL_DAOKAN);
}
