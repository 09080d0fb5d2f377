// How a general strikes, and what it does.

#include <algorithm>

#include "Classes/battle/replay/fight_replay.h"

namespace {

constexpr float AtkSpd = 2;          // seconds from hit to hit
constexpr float swingBefore = 0.4f;  // the blow begins before it lands

}  // namespace

void QXPVPEntity::getReady() {
    // Half way down the line this gives 0.5 * 2 - 0.4 = 0.6, so 1.4 seconds beside the enemy are
    // left until the first hit. The foremost places would come out below zero and start from 0
    // instead.
    hitTimer_ = std::max(0.0f, static_cast<float>(place_) / FightReplay::mostOfASide * AtkSpd - swingBefore);
    swingTimer_ = hitTimer_ - swingBefore;
}

void QXPVPEntity::Fight(float seconds) {
    // Must come first: it finds the target, sets arrived_ and may change velocity_, all of which
    // the next lines read.
    const Vec2 force = Calculate();  // may brake him
    setVelocity(velocity_ + force * seconds);
    if (!arrived_ || !target()) return PlayAnim(SWF_WALK, false);
    // Both timers stand still while he walks, so the way to an enemy costs him none of his
    // readiness.
    hitTimer_ += seconds;
    swingTimer_ += seconds;
    if (swingTimer_ > AtkSpd - swingBefore) return swing();
    if (hitTimer_ < AtkSpd) return PlayAnim(SWF_IDLE, false);
    strike(*target());
}

// Every second swing may become one of special force.
void QXPVPEntity::swing() {
    ++swings_;
    // Holds back another swing until strike() puts both timers at 0. From then on a swing begins
    // after 1.6 seconds and its hit lands after 2.
    swingTimer_ = -AtkSpd;
    fight_.events().sound(VOL_DAOKAN);
    // A percentage of 6 lets the rolls 0 to 600 of 10000 pass. The dice are rolled on even swings
    // too, but not when no strikes are left; another order of these conditions would change every
    // later roll.
    superAttack_ = getSuperKillNum() > 0 &&
                   static_cast<float>(FightReplay::rand() % 10000) <= getSuperAtkPercent() * 100 &&
                   swings_ % 2 == 1;
    SoldierSwfState how = SWF_SUPERATTACK;
    if (!superAttack_) how = FightReplay::rand() % 2 ? SWF_ATTACK2 : SWF_ATTACK1;
    PlayAnim(how, true);
    fight_.events().swung(*this, how);
    if (!superAttack_) return;
    // Paid for when the swing begins. superAttack_ stays set until the next swing, so that
    // strike() still knows what kind of blow has landed.
    setSuperKillNum(getSuperKillNum() - 1);
    showCG();
    fight_.playHeroVol(card_->getVolSP(), FightReplay::VOL_PRIORITY_SP);
}

void QXPVPEntity::strike(QXPVPEntity& enemy) {
    swingTimer_ = hitTimer_ = 0;
    // Sent before the damage is taken, so a listener still finds the enemy's old HP.
    fight_.events().hit(*this, enemy, getDMG());
    const bool killed = enemy.ChangeHP(-getDMG());
    if (superAttack_) showSuperHit(enemy);
    if (killed) fight_.playHeroVol(card_->getVolWin(), FightReplay::VOL_PRIORITY_WIN);
    // Without a floor hpFloor_ is -1 and ChangeHP() stops at 0, so this holds for champions only.
    if (enemy.atFloor() && atFloor()) settleStalemate(enemy);
}

void QXPVPEntity::showSuperHit(QXPVPEntity& enemy) {
    const float away = getPosition().x > enemy.getPosition().x ? -80 : 80;
    // Four to seven numbers, for show only: strike() has already taken the damage. With DMG 1000
    // and five numbers the share is 200, and each shows from 280 (roll 0) to 516 (roll 59).
    std::vector<ReplayEvents::FlyingNumber> numbers(static_cast<size_t>(FightReplay::rand() % 4 + 4));
    const int share = getDMG() / static_cast<int>(numbers.size());
    for (auto& number : numbers) {
        const int roll = FightReplay::rand() % 60;
        number.value = static_cast<int>(static_cast<float>(share) * 2 * static_cast<float>(roll + 70) / 100);
        number.aside = away + static_cast<float>(roll - 30);
    }
    fight_.events().superHit(enemy, numbers);
}

// Two champions who cannot fall would fight for ever.
void QXPVPEntity::settleStalemate(QXPVPEntity& enemy) {
    // Both counts include the two who stand here. If only the enemy is the last of his side,
    // nothing happens now; his own strike settles it from the other end.
    const bool lastOfMine = fight_.alive(side_) <= 1, lastOfTheirs = fight_.alive(enemy.side_) <= 1;
    if (lastOfMine && lastOfTheirs) {
        ChangeState(theState<QXPVPEntityStateDie>());
        enemy.ChangeState(theState<QXPVPEntityStateDie>());
    } else if (lastOfMine) {
        setTarget(getNoAvatarEnemy());
    }
}

QXPVPEntity* QXPVPEntity::getNoAvatarEnemy() const {
    for (QXPVPEntity* enemy : fight_.getSide(enemyOwner()))
        if (enemy->fighting() && !enemy->atFloor()) return enemy;
    return nullptr;
}

bool QXPVPEntity::ChangeHP(int amount) {
    constexpr float desperate = 16;
    // With a floor of 300 and 350 HP, a blow of 80 leaves 300, not 270. Each further blow at the
    // floor grants one more special strike.
    if (amount < 0 && hpFloor_ > 0 && getHP() + amount <= hpFloor_) {
        setHP(hpFloor_);
        setSuperAtkPercent(desperate);
        setSuperKillNum(getSuperKillNum() + 1);
    } else {
        setHP(getHP() + amount);
    }
    fight_.hpChanged(side_);
    if (getHP() > 0) return false;
    setHP(0);
    ChangeState(theState<QXPVPEntityStateDie>());
    return true;
}
