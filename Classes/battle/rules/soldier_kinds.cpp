// What is particular to each arm. Soldiers are known by their number in the table.

#include <algorithm>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/soldier.h"

namespace {

// Turns damage into a loss and cuts off the fraction: 12.9 becomes -12. Anything below 1 becomes
// 0, which changeHP ignores.
int asAmount(float damage) { return -static_cast<int>(damage); }

// Who is good against whom is shown to both.
void showAdvantage(const Soldier& strong, const Soldier& weak) {
    strong.squad().setAnimState(MORALE_ADVANTAGE);
    weak.squad().setAnimState(MORALE_DISADVANTAGE);
}

}  // namespace

// The loss is booked as the picture starts, not when it ends.
void Infantry::attack(TargetNode& target) {
    playPicture(ANIM_ATTACK);
    hit(target, asAmount(getDamageNum()));
    battle().playSoldierVolEffect(VOL_DAOKAN);
}

float Infantry::getDamageNum() {
    const float damage = Soldier::getDamageNum();
    const Soldier* target = targetSoldier();
    // Only a spearman against a rider gets the half more: 40 becomes 60. The basic damage is
    // worked out first, with morale and melee already in it.
    if (getSoldierID() != arms::spearman || !target || target->getSoldierID() != arms::rider) return damage;
    showAdvantage(*this, *target);
    return damage * 1.5f;
}

bool Infantry::suffer(int amount, Soldier* attacker, bool showNumber) {
    if (getSoldierID() == arms::swordsman && attacker && attacker->getSoldierID() == arms::spearman) {
        showAdvantage(*this, *attacker);
        // The fraction is cut towards zero, in his favour: -50 becomes -32, and -1 becomes
        // nothing.
        amount = static_cast<int>(static_cast<float>(amount) * 0.65f);
    }
    return Soldier::suffer(amount, attacker, showNumber);
}

void Cavalry::attack(TargetNode& target) {
    playPicture(ANIM_ATTACK);
    hit(target, asAmount(getDamageNum()));
    battle().playSoldierVolEffect(VOL_DAOKAN);
}

float Cavalry::getDamageNum() {
    const float damage = Soldier::getDamageNum();
    const Soldier* target = targetSoldier();
    // This closes the circle: spearmen beat riders, riders beat swordsmen, and swordsmen withstand
    // spearmen.
    if (getSoldierID() == arms::rider && target && target->getSoldierID() == arms::swordsman) {
        showAdvantage(*this, *target);
        return damage * 1.5f;
    }
    // The order of the tests matters: a random number is drawn only for a tiger's first strike.
    // One such strike in five does threefold damage.
    const bool leaps = getSoldierID() == arms::tiger && firstStrike_ && battle().rand() % 5 == 0;
    return leaps ? damage * 3 : damage;
}

void Archer::attack(TargetNode& target) {
    // A picture still playing is not started anew, but the shot counts all the same.
    if (picture().ended()) playPicture(inMelee_ ? ANIM_MELEE : ANIM_ATTACK);
    hit(target, asAmount(getDamageNum()));
    Soldier* victim = asSoldier(&target);
    // 0 to 25 pass, which is 26 in 100. The dose is 3 percent of the thrower's own full health,
    // not the victim's: 1000 gives -30.
    if (getSoldierID() == arms::javelinThrower && victim && battle().rand() % 100 <= 25) {
        // The more attack him, the more poison he can hold: one dose for each of the others.
        const int dose = static_cast<int>(static_cast<float>(-hpMax()) * 0.03f);
        // If he alone is listed, there are 0 doses and the poison does no harm.
        const int doses = std::max(static_cast<int>(victim->getListeners().size()) - 1, 0);
        // Each poisoned hit starts the 5 seconds afresh. Siege engines ignore the time, so the
        // value never works on them.
        victim->setBuffTimePoison(5);
        // Both numbers are negative, so the greater is the milder one. With doses of -30 and room
        // for three, the poison grows from -30 to -60 and -90 and then stays there.
        victim->setBuffValuePoison(std::max(dose * doses, victim->getBuffValuePoison() + dose));
    }
    if (inMelee_) {
        battle().playSoldierVolEffect(VOL_JINZHANGGONGJUDIAN);
        return;
    }
    constexpr Vec2 chest = {0, 30};
    battle().playSoldierVolEffect(VOL_SHEJIAN);
    // The arrow is only for the eye, since the loss was booked above.
    battle().events().missileFlies(*this, Missile::arrow, getPosition() + chest,
                                   target.getPosition() + chest);
}

void Special::attack(TargetNode& target) {
    playPicture(ANIM_ATTACK);
    if (getSoldierID() != arms::sage) {
        hit(target, asAmount(getDamageNum()));
        battle().playSoldierVolEffect(VOL_PVE_WUNIANG_ATTACK_001);
        return;
    }
    Soldier* victim = asSoldier(&target);
    // 0 to 15 pass, which is 16 in 100. The 2 seconds are added to what is left, so 1.5 becomes
    // 3.5. Generals ignore it.
    if (victim && battle().rand() % 100 <= 15) victim->setBuffTimeFreeze(victim->getBuffTimeFreeze() + 2);
    hit(target, asAmount(getDamageNum()));
    constexpr Vec2 hands = {0, 20};
    battle().playSoldierVolEffect(VOL_SHEJIAN);
    battle().events().missileFlies(*this, Missile::lightBall, getPosition() + hands,
                                   target.getPosition() + hands);
}

float Siege::getDamageNum() {
    constexpr int meleeSpace = 30;
    if (const Soldier* target = targetSoldier()) {
        const auto reach = static_cast<float>(getCollideRadius() + meleeSpace);
        // This must be settled before the basic damage, which reads inMelee_. With a radius of 40
        // the reach is 70, compared as squares, and it is measured to the middle of the target's
        // squad rather than to the soldier.
        inMelee_ = distanceSquared(getPosition(), target->squad().getPosition()) <= reach * reach;
    }
    const float damage = Soldier::getDamageNum();
    // Buildings take five times the damage.
    return asBuilding(getTarget()) ? damage * 5 : damage;
}

bool Siege::suffer(int amount, Soldier* attacker, bool showNumber) {
    // A ram takes 70 percent of a strike: -100 becomes -70. Without an attacker the amount stays
    // whole.
    if (getSoldierID() == arms::ram && attacker) amount = static_cast<int>(static_cast<float>(amount) * 0.7f);
    return Soldier::suffer(amount, attacker, showNumber);
}

void Siege::attack(TargetNode& target) {
    const float damage = getDamageNum();
    // With no damage to do, there is no picture, sound or stone either.
    if (damage <= 0) return;
    // Read before the blow, so that the stone flies to where the target stood when it was struck.
    const Vec2 place = target.getPosition();
    playPicture(ANIM_ATTACK);
    // Against a soldier the blow falls on all enemy squads around his own; against a building, on
    // that building alone.
    if (const Soldier* victim = asSoldier(&target))
        crush(victim->squad().getPosition(), asAmount(damage));
    else
        hit(target, asAmount(damage));
    if (getSoldierID() != arms::catapult) {
        battle().events().sound(VOL_PVE_GONGCHENG_ATTACK);
        return;
    }
    constexpr float flight = 1;
    constexpr Vec2 sling = {0, 140};
    // The damage is already done. The stone needs 1 second, counted down in movePictures, and its
    // landing only shakes people.
    landing_ = place;
    stoneTime_ = flight;
    battle().events().sound(VOL_TOUSHICHEFASHE);
    battle().events().missileFlies(*this, Missile::stone, getPosition() + sling, landing_);
}

// Everyone whose squad stands around that point.
void Siege::crush(Vec2 centre, int amount) {
    constexpr float size = 100;
    // The square reaches 50 to each side of the centre.
    const engine::Rect area(centre.x - size / 2, centre.y - size / 2, size, size);
    const auto& squads = battle().squads();
    // The count is taken beforehand, so squads that join while the blows fall are not struck.
    for (size_t i = 0, count = squads.size(); i < count; ++i) {
        Squad& other = *squads[i];
        if (!other.dead() && squad().isEnemy(other.getOwner()) && other.getBattleFlag() && !other.isDying() &&
            area.contains(other.getGamePosition()))
            other.changeHP(amount, &squad(), false);
    }
}

void Siege::movePictures(float seconds) {
    Soldier::movePictures(seconds);
    if (stoneTime_ <= 0) return;
    stoneTime_ -= seconds;
    // The time falls to 0 or below just once for each stone, and the test above then keeps it from
    // landing again.
    if (stoneTime_ <= 0) stoneLands();
}

void Siege::stoneLands() {
    constexpr float shaken = 1000;  // squared
    battle().events().sound(VOL_TOUSHICHEBAOZHA);
    battle().events().stoneLanded(landing_);
    // This is the target at the time of landing, which may no longer be the one the stone was
    // thrown at.
    const Squad* target = asSquad(squad().getTarget());
    // A squad of a single figure is not shaken.
    if (!target || target->soldiers().size() + (target->hero() ? 1 : 0) <= 1) return;
    const auto shake = [this](Soldier& other) {
        const Vec2 away = other.getPosition() - landing_;
        // This is the square of the distance, so 1000 means about 31.6. At least 1 is used, since
        // someone exactly at the landing point would otherwise cause a division by 0.
        const float distance = std::max(lengthSquared(away), 1.0f);
        if (!other.dying() && distance <= shaken)
            other.setShake(away * (static_cast<float>(getCollideRadius()) / std::sqrt(distance)), 0);
    };
    // The push points away from the stone and is as long as the engine's radius: with a radius of
    // 40, someone at (3, 4) from it gets (24, 32).
    for (const auto& other : target->soldiers()) shake(*other);
    if (target->hero()) shake(*target->hero());
}
