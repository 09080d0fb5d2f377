// What strikes, skills and buildings do to a squad as a whole, and it to others by being there.

#include <algorithm>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/squad.h"

namespace {

// Compared with distanceSquared, so an aura reaches 100 units: 100 * 100 = 10000.
constexpr float auraRadius = 10000;  // squared

}  // namespace

// A soldier below zero counts as zero, so hit points of 30, -5 and 20 add up to 50 and not to 45.
int Squad::getHp() const {
    int sum = 0;
    for (const auto& soldier : soldiers_) sum += std::max(soldier->hp(), 0);
    return hero_ ? sum + hero_->hp() : sum;
}

// Fallen soldiers and a dying general are left out, so the maximum shrinks with the losses. The
// sum is stored as well as returned.
int Squad::calculateHpMax() {
    int sum = 0;
    for (const auto& soldier : soldiers_)
        if (soldier->hp() > 0) sum += soldier->hpMax();
    if (hero_ && !hero_->dying()) sum += hero_->hpMax();
    setHPMax(sum);
    return sum;
}

int Squad::hpPercent() const {
    // Widened before the multiplication, since 100 times anything above 21,474,836 would overflow
    // an int. A maximum of 0 gives 0 instead of a division by zero.
    return getHPMax() > 0 ? static_cast<int>(int64_t{getHp()} * 100 / getHPMax()) : 0;
}

// Soldiers shield their general.
void Squad::takeDamage(int amount, bool showNumber) {
    // What one soldier cannot absorb goes on to the next. With soldiers of 30 and 50 hit points,
    // damage of 60 fells the first, leaves the second with 20 and never reaches the general.
    for (size_t i = 0; i < soldiers_.size() && amount > 0; ++i) {
        Soldier& soldier = *soldiers_[i];
        const int hp = soldier.hp();
        if (hp <= 0) continue;
        if (hp > amount) {
            soldier.changeHP(-amount, nullptr, false);
            return;
        }
        soldier.changeHP(-hp, nullptr, showNumber);
        amount -= hp;
    }
    // A Ref of its own holds the general through the call, even if hero_ should change during it.
    if (const engine::Ref<Soldier> hero = hero_; hero && !hero->dying() && amount > 0)
        hero->changeHP(-amount, nullptr, false);
}

// In a building one after the other; else each gets his part.
void Squad::takeHealing(int amount, bool inBuilding) {
    // Takes what it hands out off the captured amount, so the next in line gets the rest, and
    // nobody is filled above his maximum.
    const auto fill = [&](Soldier& soldier) {
        const int part = std::min(amount, soldier.hpMax() - soldier.hp());
        if (part <= 0) return;
        soldier.changeHP(part, nullptr, false);
        amount -= part;
    };
    if (inBuilding) {
        for (const auto& soldier : soldiers_) fill(*soldier);
        if (hero_ && card_) fill(*hero_);
        return;
    }
    // One half is split among the soldiers, the other is the general's: 100 with five soldiers
    // gives each 10 and him 50.
    const float half = static_cast<float>(amount) * 0.5f;
    for (const auto& soldier : soldiers_)
        soldier->changeHP(static_cast<int>(half / static_cast<float>(soldiers_.size())), nullptr, false);
    if (hero_ && card_) hero_->changeHP(static_cast<int>(half), nullptr, false);
}

// Positive amounts heal, negative ones harm; the answer is whether the squad is dying. Once it is,
// nothing changes it any more.
bool Squad::changeHP(int amount, QXLifeNode* source, bool showNumber) {
    if (amount == 0 || isDying()) return isDying();
    refreshHp();
    if (amount > 0) {
        takeHealing(amount, asBuilding(source));
        return false;
    }
    takeDamage(-amount, showNumber);
    // Comes after the damage: forceAddEnemyWhenIdle refuses a squad that the blow has killed or
    // that has a target already.
    if (Squad* attacker = asSquad(source); attacker && !attacker->isDying()) forceAddEnemyWhenIdle(*attacker);
    return isDying();
}

void Squad::suffer(int amount) {
    const int before = getHp();
    changeHP(amount, nullptr, false);
    // The event carries the measured difference, not the amount asked for, and is left out when
    // nothing has changed.
    if (const int change = getHp() - before) battle().events().squadChanged(*this, change);
}

void Squad::setAttackPercent(float percent) {
    forEachUnit([=](Soldier& soldier) {
        if (!soldier.isHero() || !soldier.dying()) soldier.resetBuffValueAttackTempPercent(percent, 1);
    });
}

void Squad::playMoraleAnim() {
    forEachUnit([this](Soldier& soldier) { battle().events().unitEffect(soldier, UnitEffect::morale); });
}

// Some soldiers frighten those who fight near them, others cheer their own side.
void Squad::runAuras() {
    if (soldierId_ != arms::tiger && soldierId_ != arms::dancer) return;
    // The list may hold this squad too: dancers who are fighting cheer themselves, being at
    // distance 0.
    for (const auto& other : battle().squads()) {
        if (other->dead() || !other->getBattleFlag() || !other->isFight() ||
            distanceSquared(other->getPosition(), getPosition()) >= auraRadius)
            continue;
        if (soldierId_ == arms::tiger && isEnemy(other->getOwner())) other->changeMorale(-5);
        if (soldierId_ == arms::dancer && other->getOwner() == getOwner()) {
            other->setAttackPercent(1.025f);
            other->playMoraleAnim();
        }
    }
}

// Being more lifts the spirits, being fewer sinks them.
void Squad::weighNumbers(float seconds) {
    if (!hasMorale_) return;
    numbersTime_ += seconds;
    // The clock starts again from 0, so one call weighs at most once, however long the step was.
    if (numbersTime_ < 1) return;
    numbersTime_ = 0;
    const auto reach = static_cast<float>(getCollideRadius() + 100);
    const Vec2 centre = getGamePosition();
    const engine::Rect around(centre.x - reach, centre.y - reach, 2 * reach, 2 * reach);
    int friends = 0, foes = 0;
    for (const auto& other : battle().squads()) {
        if (other->dead() || !around.contains(other->getGamePosition())) continue;
        ++(isEnemy(other->getOwner()) && other->getBattleFlag() ? foes : friends);
    }
    // The squad finds itself among the friends. Alone with two foes near it has 1 - 2 = -1 and
    // loses 5 morale; without foes nothing changes.
    if (foes > 0 && friends != foes) changeMorale((friends - foes) * 5);
}
