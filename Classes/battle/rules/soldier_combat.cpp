// When a soldier strikes, how hard, and what a strike does to him.

#include <algorithm>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/soldier.h"
#include "Classes/battle/rules/soldier_states.h"
#include "Classes/battle/rules/squad_states.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/util/fault.h"

void Soldier::fight(float seconds) {
    // The timer stands still without a target, out of range or while attacking is barred, but
    // keeps what it has gathered.
    if (getBuffTimeNoAttack() > 0 || !getTarget() || !inRange_) return;
    attackTimer_ += seconds;
    // With an interval of 1 second and steps of 0.3 he strikes at the fourth step. The 0.2 left
    // over is dropped below.
    if (attackTimer_ < attackInterval_) return;
    attack(*getTarget());
    // This must come after the attack, because Cavalry::getDamageNum still asks for the first
    // strike.
    firstStrike_ = false;
    ++strikes_;
    attackTimer_ = 0;
}

namespace {

float factorOfMorale(const Squad& squad) {
    if (!squad.hasMorale()) return 1;
    const int morale = squad.morale();
    // A morale up to 24 gives the factor 0.875, up to 74 gives 1, up to 99 gives 1.125, and from
    // 100 on 1.25.
    const int band = morale <= 24 ? 25 : morale <= 74 ? 50 : morale <= 99 ? 75 : 100;
    return 1 + (static_cast<float>(band) / 50 - 1) * 0.25f;
}

}  // namespace

// With damage 100, a factor of 1.5 and an added 20, the base is 170. Calling this also sets the
// squads' morale signs, so it is more than a query.
float Soldier::getDamageNum() {
    float base = static_cast<float>(getBuffValueAttackTemp()) +
                 static_cast<float>(damage_) * getBuffValueAttackTempPercent();
    const Soldier* target = targetSoldier();
    // A building is no close fighter, so no signs are shown for it.
    const bool closeFighter = target && !target->isRemote();
    if (inMelee_) {
        base *= meleeFactor_;
        if (meleeFactor_ < 1 && closeFighter && target->modelId_ != modelId_) {
            target->squad().setAnimState(MORALE_ADVANTAGE);
            squad_.setAnimState(MORALE_DISADVANTAGE);
        }
    } else if (isRemote() && closeFighter) {
        squad_.setAnimState(MORALE_ADVANTAGE);
    }
    // The floor of 0 keeps a large negative bonus from turning the strike into healing, which
    // suffer reports as a fault.
    return std::max(base * factorOfMorale(squad_), 0.0f);
}

// The amount is a change of health, so a loss is negative. Soldiers go through the virtual suffer,
// where some arms soften the blow.
void Soldier::hit(TargetNode& target, int amount) {
    if (Soldier* soldier = asSoldier(&target))
        soldier->suffer(amount, this, false);
    else if (Building* building = asBuilding(&target))
        building->changeHP(amount, &squad_, false);
}

bool Soldier::suffer(int amount, Soldier* attacker, bool showNumber) {
    if (amount > 0) REPORT_FAULT("a strike that heals");
    // The squad turns on the attacker before the loss is booked, even if the strike kills. Poison
    // calls changeHP directly and provokes nobody.
    if (attacker) squad_.strikeBack(attacker->squad());
    return changeHP(amount, attacker, showNumber);
}

void Soldier::countDamage(int dealt) const {
    const OWNER owner = squad_.getOwner();
    // The damage is booked under the owner of the squad that suffers it, and losses of allies are
    // not booked.
    if (owner == OWNER_ALLY) return;
    battle().side(owner).addDamage(dealt);
    const int boss = battle().setup().boss.id;
    if (owner == OWNER_ENEMY && boss > 0 && squad_.getScriptID() == boss)
        battle().setBossDamage(battle().getBossDamage() + dealt);
}

namespace {

// How new players fare against the first strong general decides how strong he is made.
void reportFirstBoss(const Squad& fallen, const Soldier* attacker) {
    if (fallen.battle().setup().stage->pointId != 3 || ModelMgr::instance()->getChapters()->isPointPass(3))
        return;
    const auto isBoss = [](const Squad& squad) {
        return squad.getOwner() == OWNER_ENEMY && squad.type() == SOLDIER_HERO;
    };
    if (isBoss(fallen)) QXNet::instance()->sendClientLogRecordReq(0, 10);
    // Death by poison has no attacker, so it sends nothing here.
    if (fallen.getOwner() == OWNER_PLAYER && attacker && isBoss(attacker->squad()))
        QXNet::instance()->sendClientLogRecordReq(0, 11);
}

}  // namespace

bool Soldier::changeHP(int amount, Soldier* attacker, bool showNumber) {
    // takesNoDamage holds off losses only; healing still gets through.
    if (amount == 0 || (amount < 0 && getFightState() == takesNoDamage)) return false;
    if (amount < 0) {
        amount = wholeNumber(static_cast<float>(amount) * getIncomingDamageFactor());
        // The factor is already in the amount. Only health he had is counted: a loss of 50 with 30
        // left counts as 30.
        countDamage(std::min(-amount, hp_));
    }
    // The sum is made in 64 bits, so a huge amount from a script cannot overflow it.
    hp_ = wholeNumber(int64_t{hp_} + amount);
    squad_.refreshHp();
    const bool died = hp_ <= 0;
    if (died) {
        states_.ChangeState(theState<QXSoldierStateDie>());
        // Without the second test, a squad already dying would begin to die again and be reported
        // twice.
        if (squad_.isDead() && !squad_.isDying()) {
            squad_.states().ChangeState(theState<QXSquadStateDie>());
            reportFirstBoss(squad_, attacker);
        }
    } else if (hp_ >= hpMax_) {
        // Healing a dying soldier from 0 to 60 of 100 leaves him dying; only full health calls him
        // back.
        hp_ = hpMax_;
        if (dying()) revive();
    }
    if (showNumber && amount < 0) {
        constexpr float flight = 80;
        // The jitter runs from -15 to 14 and touches only the number shown: a loss of 100 appears
        // as 85 to 114.
        const int jitter = battle().rand() % 30 - 15;
        // The number flies away from the attacker, or straight up or down the middle when there is
        // none.
        const bool rightOfIt = attacker && getPosition().x > attacker->getPosition().x;
        battle().events().unitHurt(*this, {jitter - amount, jitter,
                                           !attacker   ? 0
                                           : rightOfIt ? flight
                                                       : -flight});
    }
    return died;
}

// He takes over the state and place of the first comrade who is not dying, or else of the general.
// He is passed over himself, as he is still dying. With nobody left to join, his state stays as it
// is.
void Soldier::revive() {
    const auto joins = [this](Soldier& other) {
        if (other.dying()) return false;
        states_.ChangeState(other.states_.current());
        setPosition(other.getPosition());
        return true;
    };
    for (const auto& other : squad_.soldiers())
        if (joins(*other)) return;
    if (squad_.hero()) joins(*squad_.hero());
}

void Soldier::update1Second() {
    findFigure();
    // The full value is taken at each tick, with no attacker and no number shown.
    if (poisonTime_ > 0 && !dying()) changeHP(getBuffValuePoison(), nullptr, false);
}
