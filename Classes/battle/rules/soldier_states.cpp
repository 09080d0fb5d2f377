/*
 * Decides in each step whether a figure keeps its place, fights or lies dying. In a fight the
 * target comes first, then pushes and approach gather as force, dealForce turns them into a capped
 * displacement, and the blow follows; the position itself changes later, in updatePosition.
 * Without a target a fighter follows the squad like one who stands. Death does its reporting on
 * entry and then waits for the picture to end.
 */
#include "Classes/battle/rules/soldier_states.h"

#include "Classes/battle/rules/battle.h"
#include "Classes/script/qx_game_script.h"

void QXSoldierStateMechine::ChangeState(QXState<Soldier>* state) {
    // Entering death sets hp_ to 0, so he can leave it again only after his health has been filled
    // up to the maximum.
    if (is<QXSoldierStateDie>() && owner_.hp() < owner_.hpMax()) return;
    QXStateMachine::ChangeState(state);
}

void QXSoldierStateStand::Execute(Soldier& soldier, float seconds) {
    soldier.showWalking(soldier.followSquad(seconds));
}

void QXSoldierStateFight::Enter(Soldier& soldier) {
    soldier.force_ = {};
    // A factor of 2 or more, set elsewhere, is kept through the fight; Exit resets any factor to
    // 1.
    if (soldier.velocityFactor_ < 2) soldier.velocityFactor_ = 1.5f;
    soldier.firstStrike_ = true;
    soldier.strikes_ = 0;
    // Riders strike at once, the others not all at the same time.
    const float part =
        soldier.type() == SOLDIER_CAVALRY ? 1 : static_cast<float>(soldier.battle().rand() % 5) * 0.125f;
    // With an interval of 2 the timer starts at 0, 0.25, 0.5, 0.75 or 1, and at the full 2 for
    // cavalry.
    soldier.attackTimer_ = part * soldier.attackInterval_;
}

void QXSoldierStateFight::Exit(Soldier& soldier) { soldier.velocityFactor_ = 1; }

void QXSoldierStateFight::Execute(Soldier& soldier, float seconds) {
    if (!soldier.updataTarget()) {
        soldier.showWalking(soldier.followSquad(seconds));
        return;
    }
    soldier.collideWithSquads(seconds);
    // Sets inRange_ and inMelee_ afresh, so it must run before the blow and before the choice of
    // picture.
    soldier.pursuitTarget(seconds);
    soldier.dealForce(seconds);
    soldier.fight(seconds);
    soldier.showWalking(soldier.moves() || !soldier.inRange_);
}

namespace {

VOL_TYPE deathCry(Battle& battle, int soldierId) {
    switch (soldierId) {
        case 9:
            return VOL_PVE_HORSE_DIE;
        case 11:
            return VOL_PVE_TIGER_DIE;
        case 13:
        case 15:
            return VOL_PVE_WOOD_DIE;
        default:
            return static_cast<VOL_TYPE>(VOL_DIEVOL1 + battle.rand() % 3);
    }
}

void mourn(Squad& squad) {
    squad.speak(SPEAK_DEAD, 0);
    if (CardModel* card = squad.card())
        squad.battle().playHeroVol(card->getVolDie(),
                                   squad.getOwner() == OWNER_PLAYER ? VOICE_OWN_DEATH : VOICE_DEATH);
    // Comes last: both the last words and the voice above need the card.
    squad.releaseCard();
}

}  // namespace

void QXSoldierStateDie::Enter(Soldier& soldier) {
    Squad& squad = soldier.squad();
    soldier.battle().playSoldierVolEffect(deathCry(soldier.battle(), soldier.getSoldierID()));
    // Drawn even when the death is not shown, so that the battle's row of random numbers does not
    // depend on it.
    const int effect = soldier.battle().rand() % 5;
    soldier.battle().events().unitFell(soldier, soldier.showsDeath_ ? effect : -1);
    soldier.hp_ = 0;
    soldier.clearTargetAndListeners();
    constexpr int lossOfMorale = 5;
    // Falling costs the squad morale only when he was fighting just before.
    if (squad.hasMorale() && soldier.states_.previous() == theState<QXSoldierStateFight>())
        squad.changeMorale(-lossOfMorale);
    soldier.playPicture(soldier.isHero() ? int{SWF_DIE} : int{ANIM_DIE});
    if (!squad.hero()) return;
    const int card = squad.card() ? squad.getCardModelID() : 0;
    soldier.battle().script().HeroDead(squad.getOwner(), card);
    if (!soldier.isHero()) return;
    mourn(squad);
    squad.calculateHpMax();
}

void QXSoldierStateDie::Exit(Soldier& soldier) { soldier.visible_ = !soldier.squad().isInCity(); }

void QXSoldierStateDie::Execute(Soldier& soldier, float) {
    if (!soldier.visible_ || !soldier.picture_.ended()) return;
    // Also ends the waiting: later calls return at the first test, so the general is dropped once.
    soldier.visible_ = false;
    if (soldier.isHero()) soldier.squad().forgetHero();
}
