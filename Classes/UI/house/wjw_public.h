#pragma once
// What the generals' house works on: whose cards, the general who is raised, and those who are to teach him.
// With it come the rules of raising, which the servers apply as well.

#include <vector>

#include "Classes/model/card_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/npc_entity.h"

struct GrowthPrice;

class WjwPublic : public engine::Object {
  public:
    // What can be done for a general next.
    enum WjwQiangHuaFlowFlag {
        QIANGHUA_FLOW_NONE,
        QIANGHUA_FLOW_ENHANCE,
        QIANGHUA_FLOW_REBIRTH,
        QIANGHUA_FLOW_STAR_UP,  // nothing that this house offers
        QIANGHUA_FLOW_ENHANCE_REBORN,
        QIANGHUA_FLOW_ADVANCE,
    };

    // Null: the player's own cards. Those of a guard are raised for free.
    explicit WjwPublic(NPCEntity* guard = nullptr) : guard_(guard) {}
    NPCEntity* guard() const { return guard_; }
    const ModelMap<CardModel>& cards() const;
    CardModel* card(int dbId) const;
    CardModel* main() const { return card(mainCard); }

    int mainCard = 0;
    std::vector<int> materials;  // database ids

    // Neither the pupil nor one who fights.
    bool canTeach(const CardModel& card) const;
    // What they teach together, and what that costs.
    struct Lesson {
        int exp = 0, coins = 0;
    };
    Lesson lessonOf(const std::vector<int>& teachers) const;
    // The chosen general as he would be after it.
    struct Progress {
        int level = 0;
        float percent = 0;  // of the way to the next level
    };
    Progress progressWith(const std::vector<int>& teachers) const;
    CardGrowth growthWith(const std::vector<int>& teachers) const;

    // A guard's general takes a single copy, and nothing else.
    GrowthPrice rebirthPriceOf(const CardModel& card) const;

    static int getMaxLevelByStar(int star) { return star <= 3 ? 40 : 60; }
    static int getMaxReBirthCountByStar(int initialStar);
    static int getCardDevourExpByCm(const CardModel& card);
    static Progress getCardLevelPercentByData(int star, int level, int exp, int gained);
    static bool canZhuangShen(const CardModel* card);
    static bool canShengJie(const CardModel* card);
    static WjwQiangHuaFlowFlag QiangHuaFlow(const CardModel* card);
    // He can learn from others.
    static bool canLearn(const CardModel* card);
    // A new star comes by itself with the last level or the last rebirth, whichever is later.
    static CardGrowth withStar(const CardModel& card, CardGrowth later);

  private:
    engine::Ref<NPCEntity> guard_;
};

// Rare, well trained or reborn: nobody parts with him before the player has been asked.
constexpr int preciousTeacher = 4;  // stars
bool isPrecious(const CardModel& card, int fromStars);
int countPrecious(const ModelMap<CardModel>& cards, const std::vector<int>& ids, int fromStars);
// The question, and below it who they are.
std::string askingFor(const std::string& question, const ModelMap<CardModel>& cards,
                      const std::vector<int>& ids, int fromStars);
