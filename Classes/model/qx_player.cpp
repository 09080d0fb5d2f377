/*
 * Manages the line-up of a side: five lists of generals, whose index is the soldier type, the
 * assistants and the skills by slot. Sums are computed anew from the lists at each call, except
 * for the assistants' rates, which calcAssistBuff stores and which need another call after a
 * change.
 */
#include "Classes/model/qx_player.h"

#include "Classes/model/card_model.h"
#include "Classes/model/skill_model.h"

QXPlayer::QXPlayer()
    : fightCards_{QXFightCard(0), QXFightCard(1), QXFightCard(2), QXFightCard(3), QXFightCard(4)} {}
// Stands here because the header only declares SkillModel.
QXPlayer::~QXPlayer() = default;

void QXPlayer::resetAssistCard() { assistCards_.clear(); }

void QXPlayer::resetFightCard() {
    // The lists stay and keep their soldier ids.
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

int QXPlayer::getSoldierID(int type) const {
    return type >= 0 && type < soldierTypes ? fightCards_[type].getSoldierID() : 1;
}

void QXPlayer::setSoldierID(int type, int id) {
    if (type >= 0 && type < soldierTypes) fightCards_[type].setSoldierID(id);
}

void QXPlayer::calcAssistBuff() {
    int atk = 0, hp = 0;
    for (const QXAssistCard& place : assistCards_) {
        // The power rate counts for both: rates of 30 and 10 with a power rate of 20 add 50 and
        // 30.
        atk += place.getAtkRate() + place.getPowerRate();
        hp += place.getHPRate() + place.getPowerRate();
    }
    setAssistAtkRate(atk);
    setAssistHPRate(hp);
}

void QXPlayer::clearGameSkill() { skills_.clear(); }
void QXPlayer::setGameSkill(int slot, SkillModel* skill) { skills_[slot] = skill; }

SkillModel* QXPlayer::getGameSkill(int slot) const {
    // Looking up with find adds no empty slot to the map.
    const auto found = skills_.find(slot);
    return found == skills_.end() ? nullptr : found->second.get();
}
