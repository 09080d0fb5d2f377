// What the tables say of raising a general, and of what he is worth without his help.
#pragma once

#include "server/rewards.h"

namespace stand_in {

struct Price {
    int copies = 0, item = 0, items = 0, coins = 0;
};

// The model of a general with so many stars.
int anyGeneral(World& world, int stars);

// Fights or assists.
bool inLine(const Player& player, int card);

// What he wears goes back into the bag.
void undress(Session& session, int card);

// For good, but what they wear stays. The reply lists who is gone.
void sendAway(Session& session, const google::protobuf::RepeatedField<int>& cards);

class General {
  public:
    General(Session& session, const Goods& card) : General(session.world.tables, card) {}
    General(Tables& tables, const Goods& card);

    // In line, assisting, or wearing something.
    static bool isBusy(const Session& session, const Goods& card);

    int stars() const { return born_ + card_.stars(); }
    bool isManual() const;
    bool canLearn() const { return mostLevel() > card_.level() && (isManual() ? false : card_.stars() == 0); }
    bool canBeReborn() const;
    bool canBePromoted() const;

    // What he teaches whoever devours him, and what that costs.
    int teaches() const;
    int lessonPrice() const;
    // He as he is after a lesson, and after a rebirth.
    Goods taught(int exp) const;
    Goods reborn() const;
    // A new star comes by itself, once he has learnt everything and can't be reborn again. With it he would
    // not learn any more.
    Goods withStar() const;

    Price rebirthPrice() const;
    Price promotionPrice() const;
    int salePrice() const;
    // Broken up, before anything is held back. Coins and points count as rewards, goods by their models.
    Reward parts() const;
    // Of his souls that become one like him; 0: no number does.
    int souls() const;

  private:
    int mostLevel() const;
    const Json::Value& levelRow(int level) const;

    Tables& tables_;
    const Goods& card_;
    int born_;
};

}  // namespace stand_in
