/*
 * Runs a squad through standing, moving, fighting, being in a city and dying. A change of state is
 * passed on to the soldiers before the squad itself takes it. Much of the control lies in
 * updateTarget, which Execute calls and which may itself switch to fighting, moving or standing.
 * Without a route or a target the squad falls back to standing, where stand sends it on to its aim
 * point or into a city.
 */
#include "Classes/battle/rules/squad_states.h"

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/soldier_states.h"
#include "Classes/model/qx_player.h"
#include "Classes/script/qx_game_script.h"
#include "engine/base/notices.h"

namespace {

// Null for dying: the soldiers then get no order from here. In a city they stand.
QXState<Soldier>* stateOfSoldiers(const QXState<Squad>* state) {
    if (state == theState<QXSquadStateDie>()) return nullptr;
    if (state == theState<QXSquadStateMove>()) return theState<QXSoldierStateMove>();
    if (state == theState<QXSquadStateFight>()) return theState<QXSoldierStateFight>();
    return theState<QXSoldierStateStand>();
}

VOL_TYPE marchOf(int soldierId) {
    if (soldierId == arms::rider) return VOL_PVE_HORSE_GO;
    return soldierId == arms::tiger ? VOL_PVE_TIGER_GO : VOL_DUIBUDUIXIADAZILIN;
}

}  // namespace

void QXSquadStateMechine::ChangeState(QXState<Squad>* state) {
    if (QXState<Soldier>* ofSoldiers = stateOfSoldiers(state))
        owner_.forEachUnit([=](Soldier& soldier) { soldier.states().ChangeState(ofSoldiers); });
    // Dying is final: no later change gets a squad out of it.
    if (!is<QXSquadStateDie>()) QXStateMachine::ChangeState(state);
}

void QXSquadStateStand::Enter(Squad& squad) {
    squad.setStatus(STATUS_NONE);
    squad.resetVelocity();
    squad.changeSpeed(1);  // a charge may have lost its target
}

void QXSquadStateStand::Execute(Squad& squad, float seconds) {
    squad.recoverMorale(seconds);
    // Without a target the squad follows its order, opens a chest or enters a city of its own.
    if (!squad.updateTarget(seconds)) squad.stand(true);
    squad.speak(SPEAK_IDLE, seconds);
}

void QXSquadStateMove::Enter(Squad& squad) {
    squad.speak(SPEAK_MOVE, 0);
    squad.setStatus(STATUS_MOVING);
    squad.resetVelocity();
    squad.battle().playSoldierVolEffect(marchOf(squad.getSoldierId()));
}

void QXSquadStateMove::Execute(Squad& squad, float seconds) {
    constexpr int chargeFrom = 120;
    squad.recoverMorale(seconds);
    // Move is false once the route is used up. The lines below still run after the change, so a
    // target may be found in the same step.
    if (!squad.Move(seconds)) squad.states().ChangeState(theState<QXSquadStateStand>());
    squad.updateTarget(seconds);
    // A charge ends with the loss of its target. It starts for cavalry at 120 or less, measured
    // along the path by engage.
    if (!squad.getTarget())
        squad.changeSpeed(1);
    else if (squad.type() == SOLDIER_CAVALRY && squad.targetDistance_ <= chargeFrom)
        squad.changeSpeed(2.4f);
}

void QXSquadStateFight::Enter(Squad& squad) {
    constexpr int farRange = 99, chargeFrom = 119;
    squad.speak(SPEAK_BATTLE, 0);
    squad.setStatus(squad.range() > farRange ? STATUS_SHOOTING : STATUS_MELEE);
    if (asBuilding(squad.getTarget()) && squad.type() != SOLDIER_SIEGE)
        squad.battle().playSoldierVolEffect(VOL_KAISHIGONGDAJUDIAN);
    // Below 2 changeSpeed spreads nobody, so at 1.8 the riders keep together.
    if (squad.type() == SOLDIER_CAVALRY && squad.getTarget() && squad.targetDistance_ <= chargeFrom)
        squad.changeSpeed(1.8f);
    if (squad.card() && squad.getOwner() != OWNER_PLAYER)
        squad.battle().playHeroVol(squad.card()->getVolEntry(), VOICE_ENTERS);
    if (squad.getOwner() == OWNER_PLAYER) squad.battle().events().tutorial("in_battle");
    // Null when the target is a building; the script then gets 0 as the enemy's id.
    const Squad* enemy = asSquad(squad.getTarget());
    squad.battle().script().SquadInFight(squad.getOwner(), squad.getScriptID(),
                                         enemy ? enemy->getScriptID() : 0, enemy);
}

void QXSquadStateFight::Execute(Squad& squad, float seconds) {
    if (!squad.updateTarget(seconds)) {
        squad.states().ChangeState(theState<QXSquadStateStand>());
        // Standing has begun, so the work of a fight must not go on.
        return;
    }
    // The target is out of reach though the fight goes on, so the squad keeps following its route.
    if (!squad.inContact_) squad.Move(seconds);
    squad.weighNumbers(seconds);
}

void QXSquadStateFight::Exit(Squad& squad) {
    squad.moraleTime_ = 0;
    squad.changeSpeed(1);
    // With both at 0 the next updateTarget engages at once instead of waiting out this fight's
    // interval.
    squad.engagementInterval_ = squad.engagementTime_ = 0;
}

void QXSquadStateCity::Enter(Squad& squad) {
    // garrison_ must be set before this state is entered.
    Building& city = *squad.garrison_;
    squad.placeAt(city.getGamePosition());
    // Aim and position are the same, so stand finds no order to carry out and the squad stays. A
    // new aim point is what sends it out.
    squad.aimPoint_ = city.getGamePosition();
    city.squadEnterCity(squad);
    squad.setStatus(STATUS_GARRISON);
    squad.setHead(city.getHeroBornPos() - squad.getPosition());
    squad.forEachUnit([](Soldier& soldier) { soldier.setVisible(false); });
}

void QXSquadStateCity::Execute(Squad& squad, float seconds) {
    squad.recoverMorale(seconds);
    squad.updateTarget(seconds);
    // Asked again because updateTarget may have led the squad out.
    if (squad.isInCity()) squad.stand(false);
}

void QXSquadStateCity::Exit(Squad& squad) {
    // Taken from the squad but held to the end, as the lines below still need the building.
    const engine::Ref<Building> city = std::move(squad.garrison_);
    CardModel* card = squad.card();
    const bool playersGeneral = card && squad.getOwner() == OWNER_PLAYER;
    if (playersGeneral) squad.battle().playHeroVol(card->getVolEntry(), VOICE_LEAVES_CITY);
    city->squadExitCity(squad);
    squad.placeAt(city->getGamePosition());
    // Scripts read this place through GetScriptSquadPostion.
    squad.leftCityAt_ = city->getGamePosition();
    squad.forEachUnit([](Soldier& soldier) { soldier.setVisible(true); });
    if (playersGeneral) squad.battle().script().heroOut(squad.getCardModelID());
}

void QXSquadStateDie::Enter(Squad& squad) {
    Battle& battle = squad.battle();
    squad.resetVelocity();
    // Told first, while the squad still has its script id and its card; both are given up below.
    squad.battle().script().SquadDead(squad.getOwner(), squad.getScriptID(), squad.getCardModelID());
    if (squad.getScriptID() != 0) {
        // HeroDeadId answers from this list, since the squad loses its id here.
        battle.getVectorDeadScriptSquad().push_back(squad.getScriptID());
        battle.events().somethingHappened(squad.getGamePosition());
        squad.setScriptID(0);
    }
    squad.releaseCard();
    if (squad.getOwner() == OWNER_PLAYER) battle.side(OWNER_PLAYER).changeHaveRes({0, 0, -squad.capacity_});
    // Zeroed once it has been taken off what the player holds, so it cannot count twice.
    squad.capacity_ = 0;
    squad.clearTargetAndListeners();
    const int drop = squad.getDropID();
    // Cleared before the chest opens, so the drop is given once.
    squad.setDropID(0);
    const auto& chests = battle.chests();
    for (size_t i = 0; drop > 0 && i < chests.size(); ++i)
        if (chests[i]->getID() == drop) chests[i]->onActive(OWNER_PLAYER);
}

void QXSquadStateDie::Execute(Squad& squad, float seconds) {
    // Seconds in which the squad is dying but not yet marked dead.
    constexpr float untilGone = 2;
    squad.deathTime_ += seconds;
    if (squad.deathTime_ >= untilGone) squad.markDead();
}
