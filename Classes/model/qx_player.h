#pragma once
// One side of a battle. Outside battles the player's holds the line-up.

#include <array>
#include <map>
#include <vector>

#include "Classes/model/qx_assist_card.h"
#include "Classes/model/qx_fight_card.h"
#include "Classes/model/skill_model.h"
#include "Classes/util/property.h"
#include "engine/base/object.h"

enum OWNER { OWNER_ENEMY, OWNER_PLAYER, OWNER_ALLY };

class QXPlayer : public engine::Object {
  public:
    static constexpr int soldierTypes = 5;
    static constexpr int skillSlots = 3;

    std::array<QXFightCard, soldierTypes>& fightCards() { return fightCards_; }
    std::vector<QXAssistCard>& assistCards() { return assistCards_; }
    void resetFightCard();
    void resetAssistCard() { assistCards_.clear(); }
    int getFightCardNum() const;
    int getPowerNum() const;
    // The soldiers that the side uses of a type.
    int getSoldierID(int type) const;
    void setSoldierID(int type, int id);

    // What the assistants add, in thousandths.
    PROPERTY(int, AssistAtkRate, 0)
    PROPERTY(int, AssistHPRate, 0)
    void calcAssistBuff();

    void clearGameSkill() { skills_.clear(); }
    void setGameSkill(int slot, SkillModel* skill) { skills_[slot] = skill; }
    SkillModel* getGameSkill(int slot) const;

  private:
    std::array<QXFightCard, soldierTypes> fightCards_{QXFightCard(0), QXFightCard(1), QXFightCard(2),
                                                      QXFightCard(3), QXFightCard(4)};
    std::vector<QXAssistCard> assistCards_;
    std::map<int, engine::Ref<SkillModel>> skills_;
};
