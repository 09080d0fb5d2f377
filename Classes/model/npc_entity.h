#pragma once
// One of a guild's five guards: how far he has come, the generals that members gave him, and those of them
// who stand in line. The pages of the guild and the generals' house work on the same one.

#include <array>
#include <set>
#include <string>
#include <vector>

#include "Classes/model/card_model.h"
#include "Classes/model/guild_script.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"

class GoodsInfo;
class ViewNPCContainerRes;

// Their screen; it takes an NPCEntity.
constexpr Screen guardLineUp{"GuildGuardConfigScene"};

class NPCEntity : public engine::Object {
  public:
    static constexpr int guards = 5, places = 10;

    // What guards can become stands in the rules of the guild: see runGuildRules().
    NPCEntity(int id, bool canSet);
    static engine::Ref<NPCEntity> create(int id, bool canSet) {
        return engine::Ref<NPCEntity>::adopt(new NPCEntity(id, canSet));
    }

    const int id;
    bool canSet;  // the player's office allows it
    std::string name, refusal;
    int highestLevel = 100, capacity = 200;

    void setLevel(int level);
    int level() const { return level_; }
    int levelUpCost = 0, strength = 100, nextStrength = 100;  // percent

    // The state of a guard, perhaps with a part of his cards.
    void loadData(const ViewNPCContainerRes& state);
    bool isKnown = false;
    bool knowsCards = false;
    int power = 0;
    ModelMap<CardModel> cards;

    // Database ids by place; 0 is an empty one.
    using Formation = std::array<int, places>;
    const Formation& formation() const { return formation_; }
    // As the servers have accepted it.
    void setFormation(const Formation& formation);
    // The model of the first general in line; 0 without one.
    int captain() const { return captain_; }
    int formationPage = 0;  // that the player saw last

  private:
    void addCard(const GoodsInfo& goods);
    void dropUnnamed();
    void shareBonds();

    int level_ = 0, captain_ = 0;
    std::set<int> named_;  // his cards, in a list that is not complete yet
    Formation formation_{};
};
