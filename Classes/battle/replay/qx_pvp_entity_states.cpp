// Waiting in a rear column, fighting, dying. The next column moves up man by man.

#include <algorithm>

#include "Classes/battle/replay/fight_replay.h"

bool QXPVPEntity::fighting() const { return is<QXPVPEntityStateFight>(); }
bool QXPVPEntity::dying() const { return is<QXPVPEntityStateDie>(); }

std::string QXPVPEntity::talk() const {
    enum { pressed = 1, confident, eager };
    if (side_ == PVP_DEFENDER) return "PVP_DLG_ENEMY" + std::to_string(FightReplay::rand() % 3 + 1);
    // Only strictly more HP on the other side counts. An attacker without a target is confident
    // and says PVP_DLG_MY2; one who is not fighting says PVP_DLG_MY3.
    const bool outmatched = target() && target()->getHP() > getHP();
    return "PVP_DLG_MY" + std::to_string(!fighting() ? eager : outmatched ? pressed : confident);
}

void QXPVPEntity::callTeammate() {
    const auto& side = fight_.getSide(side_);
    // With five rows, 2 calls 7, and 7 will call 12. Past the end of the list nobody comes.
    const auto behind = static_cast<size_t>(place_ + FightReplay::rows);
    if (behind < side.size()) side[behind]->ChangeState(theState<QXPVPEntityStateFight>());
}

void QXPVPEntityStateWait::Execute(QXPVPEntity& general, float) { general.PlayAnim(SWF_IDLE, false); }

void QXPVPEntityStateFight::Enter(QXPVPEntity& general) { general.getReady(); }

// Whatever ends his fighting brings up the man behind him, so leaving this state by another way
// than death would do so too.
void QXPVPEntityStateFight::Exit(QXPVPEntity& general) {
    general.closeCG();
    general.callTeammate();
}

void QXPVPEntityStateFight::Execute(QXPVPEntity& general, float seconds) { general.Fight(seconds); }

void QXPVPEntityStateDie::Enter(QXPVPEntity& general) {
    general.clearTargetAndListeners();
    general.PlayAnim(SWF_DIE, true);
    general.fight().events().fell(general);
    general.fight().generalDead(general.getPVPOwner());
    general.closeCG();
    general.fight().playHeroVol(general.card()->getVolDie(), FightReplay::VOL_PRIORITY_DIE);
}

void QXPVPEntityStateDie::Execute(QXPVPEntity& general, float) {
    // Waits for the picture that Enter() started; until it has ended the fallen man stays in
    // sight.
    if (general.picture().ended()) general.hide();
}
