#include "Classes/model/qx_player.h"

void QXPlayer::resetFightCard() {
    for (QXFightCard& list : fightCards_) list.clear();
}

int QXPlayer::getFightCardNum() const {
    size_t count = 0;
    for (const QXFightCard& list : fightCards_) count += list.cards().size();
    return static_cast<int>(count);
}

int QXPlayer::getPowerNum() const {
    int power = 0;
    for (const QXFightCard& list : fightCards_)
        for (const auto& card : list.cards()) power += card->getPowerNum();
    return power;
}

SkillModel* QXPlayer::getGameSkill(int slot) const {
    const auto found = skills_.find(slot);
    return found == skills_.end() ? nullptr : found->second.get();
}
