// What a side has and spends in a battle.

#include <algorithm>

#include "Classes/model/qx_player.h"
#include "Classes/model/qx_rand_gen.h"
#include "Classes/model/skill_model.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/fault.h"
#include "engine/base/notices.h"

// Starts the purse of a battle and its record, whose maxima begin with the first amounts. Limits
// and rates are left as they are.
void QXPlayer::init(int food, int mana, int troops, ActorPassInstanceReq* record) {
    setTotalDamage(0);
    setResHave({food, mana, troops});
    // Otherwise time left from the last battle would bring the first income early.
    incomeTime_ = 0;
    record_ = record;
    if (!record_) return;
    record_->set_foodmax(food);
    record_->set_manamax(mana);
}

void QXPlayer::resetFightState() {
    // The record belongs to someone else, so the side must let go of it here.
    record_ = nullptr;
    setTotalDamage(0);
    for (QXFightCard& list : fightCards_) list.resetAllCanRecruit();
}

void QXPlayer::initWithLevel(QXPlayer& side, int /*mode*/, int /*chapter*/, int /*point*/) {
    side.setTotalDamage(0);
    if (side.getOwner() != OWNER_PLAYER) REPORT_FAULT("only the player's side is prepared");
    side.soldierLocks_ = {};
    side.buildingLocks_ = {};
    side.skillLocks_ = {};
}

namespace {

int cutToLimit(int gain, int have, int limit) {
    // With 240 of 250, a gain of 30 becomes 10. Above the limit a gain becomes 0, not a loss, and
    // a loss passes uncut.
    return gain > 0 ? std::min(gain, std::max(limit - have, 0)) : gain;
}

}  // namespace

// Every gain and expense goes through here. The cut comes before the record, so that the record
// counts what was really gained. Troops are neither cut nor recorded, and nothing here stops an
// amount from falling below zero: who spends must check first.
void QXPlayer::changeHaveRes(QXRes change) {
    if (change.clamp) {
        change.food = cutToLimit(change.food, ResHave_.food, ResLimit_.food);
        change.mana = cutToLimit(change.mana, ResHave_.mana, ResLimit_.mana);
    }
    if (record_) {
        // The maximum is the start amount plus all gains, which expenses do not lower.
        record_->set_foodmax(record_->foodmax() + std::max(change.food, 0));
        record_->set_manamax(record_->manamax() + std::max(change.mana, 0));
        // Each expense is an entry of its own, written as a positive number.
        if (change.food < 0) record_->add_foodconsumearray(-change.food);
        if (change.mana < 0) record_->add_manaconsumearray(-change.mana);
    }
    ResHave_.food += change.food;
    ResHave_.mana += change.mana;
    ResHave_.troops += change.troops;
    // Goes out for every side and names it, while refreshUI speaks for the player's alone.
    engine::notices().post("NOTIFY_BLDDLG_CHECK", OWNER(getOwner()));
    refreshUI();
}

void QXPlayer::changeRateRes(const QXRes& change) {
    ResRate_.food += change.food;
    ResRate_.mana += change.mana;
    ResRate_.troops += change.troops;
    refreshUI();
}

void QXPlayer::refreshUI() const {
    if (getOwner() == OWNER_PLAYER) engine::notices().post("NOTIFY_PLAYER_RES");
}

// Pays at most once in a call and then counts from zero. The change keeps its default clamp, so
// income stops at the limit.
void QXPlayer::update(float seconds) {
    incomeTime_ += seconds;
    if (incomeTime_ < 1) return;
    incomeTime_ = 0;
    changeHaveRes({ResRate_.food, ResRate_.mana, 0});
}

CardModel* QXPlayer::getCanRecruitCard(int type) const {
    return type >= 0 && type < soldierTypes ? fightCards_[type].getCanRecruitCard(true) : nullptr;
}

// Counts the roll down over the types that have soldiers. With all five, a roll of 3 gives type 3;
// with types 0 and 2 alone, 0 gives type 0 and 1 to 4 give type 2. Without any the answer is 0.
// The dice must be rolled exactly once, or a replay would run differently.
int QXPlayer::getRandomSoldier(QXRandGen& dice) const {
    int roll = dice.rand() % soldierTypes;
    int chosen = 0;
    for (int type = 0; type < soldierTypes && roll >= 0; ++type) {
        if (getSoldierID(type) <= 0) continue;
        chosen = type;
        --roll;
    }
    return chosen;
}

void QXPlayer::recordInPassInstance() const {
    if (!record_) return;
    // A second call replaces the generals instead of adding them again.
    record_->clear_herodataarray();
    for (const QXFightCard& list : fightCards_)
        for (const auto& card : list.cards()) {
            PVEHeroData& hero = *record_->add_herodataarray();
            hero.set_dbid(card->getDBId());
            hero.set_hpmax(card->getMaxHP());
            hero.set_atkmax(card->getDmg());
            hero.set_recruitnum(0);
            // The id of the soldiers he leads, not the number of the type.
            hero.set_armtype(list.getSoldierID());
        }
}

void QXPlayer::unlockSoldier(int type, bool notice) {
    if (type >= 0 && type < soldierTypes) soldierLocks_[type] = {false, notice};
}

void QXPlayer::unlockBuilding(int type, bool notice) {
    // buildingLock takes any type but the camp for the well, so others must be turned away here.
    if (type == firstLockedBuilding || type == firstLockedBuilding + 1) buildingLock(type) = {false, notice};
}

void QXPlayer::unlockSkill(int slot) {
    if (slot < 0 || slot >= skillSlots) return;
    skillLocks_[slot].locked = false;
    // The player's display is told at once, as no notice is kept for a skill.
    refreshUI();
}

OWNER QXPlayer::SwitchSideToOwner(OWNER caster, int side) {
    if (caster == OWNER_ENEMY) return side == 2 ? OWNER_ENEMY : OWNER_PLAYER;
    return caster == OWNER_PLAYER && side == 1 ? OWNER_ENEMY : OWNER_PLAYER;
}

SkillModel* QXPlayer::getGameSkillByID(int skillId) const {
    // Goes by rising slot, so the lowest one wins. A slot may hold null.
    for (const auto& [slot, skill] : skills_)
        if (skill && skill->getID() == skillId) return skill;
    return nullptr;
}
