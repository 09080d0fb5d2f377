// Squads in a city: they repair it, and it heals them.

#include <algorithm>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/building.h"
#include "Classes/battle/rules/squad_states.h"
#include "engine/base/log.h"

// A squad is listed once however often it enters. A second entry would count it twice in the
// repair sum of logic and heal it twice in the same second.
void Building::squadEnterCity(Squad& squad) {
    if (std::find(garrison_.begin(), garrison_.end(), &squad) == garrison_.end()) garrison_.push_back(&squad);
}

void Building::squadExitCity(Squad& squad) {
    garrison_.erase(std::remove(garrison_.begin(), garrison_.end(), &squad), garrison_.end());
}

void Building::driveOut() {
    // Each one who leaves shortens the list.
    const std::vector<Squad*> inside = garrison_;
    for (Squad* squad : inside)
        if (squad->isInCity()) squad->states().ChangeState(theState<QXSquadStateStand>());
}

Squad* Building::recruitSquad(int type, CardModel* card, SoldierDir dir) {
    const SquadData data(battle().side(getOwner()), type, card);
    // A general starts at the HeroBornPos and is handed back without cityEnter or the recruited
    // event.
    if (type == SOLDIER_HERO) return Squad::createSquad(battle(), data, getHeroBornPos(), dir);
    Squad* squad = Squad::createSquad(battle(), data, getGamePosition(), dir);
    squad->cityEnter(*this);
    battle().events().recruited(*this);
    return squad;
}

void Building::setRepairing(bool repairing) {
    if (repairing_ == repairing) return;
    repairing_ = repairing;
    battle().events().repairing(*this, repairing);
    // All of them are heard as one.
    const auto& others = battle().buildings();
    // The sound starts with the first city under repair and ends with the last: if two are being
    // repaired and one stops, the other keeps it playing.
    if (std::any_of(others.begin(), others.end(),
                    [this](const auto& other) { return other != this && other->repairing_; }))
        return;
    if (repairing)
        battle().events().sound(VOL_PVE_FIX, true);
    else
        battle().events().soundEnds(VOL_PVE_FIX);
}

void Building::logic(float seconds) {
    // secondPassed comes last, so a dead building or a plot gathers no time.
    if (dead() || !isKey() || !secondPassed(seconds)) return;
    setRepairing(!garrison_.empty() && hp_ < getHPMax() && battle().getGameState() == BATTLE_RUNNING);
    // Each squad inside adds the full amount: with a repairAmount_ of 5, three squads give 15
    // points a second.
    if (!garrison_.empty() && hp_ < getHPMax())
        changeHP(repairAmount_ * static_cast<int>(garrison_.size()), nullptr, false);
    for (size_t i = 0; i < garrison_.size(); ++i) {
        Squad& squad = *garrison_[i];
        if (squad.isDying()) {
            engine::log("ERROR Building logic ,squad removed");
            continue;
        }
        // This reads hp_ after the repair above, so the second that fills the city already shows
        // STATUS_GARRISON.
        squad.setStatus(hp_ >= getHPMax() ? STATUS_GARRISON : STATUS_REPAIRING);
        squad.changeHP(static_cast<int>(static_cast<float>(squad.getHPMax()) * squad.healRate()), this,
                       false);
    }
}
