#pragma once
// What rebirth and promotion take, and what a general is worth to those who part with him. The servers reckon
// from the same tables.

#include <vector>

#include "Classes/model/card_model.h"
#include "Classes/model/model_mgr.h"

struct GrowthPrice {
    int copies = 0, item = 0, items = 0, coins = 0;
};
GrowthPrice rebirthPrice(const CardModel& card);
GrowthPrice promotionPrice(const CardModel& card);
// Cards of the same general who may be merged into him, the oldest first.
std::vector<int> copiesOf(const CardModel& card, const ModelMap<CardModel>& cards);
// The player has all that it takes.
bool canPay(const GrowthPrice& price, const std::vector<int>& copies);

int salePrice(const CardModel& card);

// What is left of generals who are broken up.
struct CardParts {
    int points = 0, starStones = 0, greatManuals = 0, manuals = 0, coins = 0;
    void operator+=(const CardParts& more);
    // In ingots, for everything.
    int price() const;
    struct Pile {
        int icon, count;  // as QXModelIcon knows it
    };
    std::vector<Pile> piles() const;
};
CardParts partsOf(const CardModel& card);
// What of a pile is given back for free.
int freeShare(int count);

// Souls that become a general of so many stars; 0: no number does.
int soulsNeeded(int stars);
// How they are spent. Universal ones cover a third at most.
struct SoulSpending {
    int own, universal;
};
SoulSpending ownSoulsFirst(int needed, int own);
SoulSpending universalSoulsFirst(int needed, int universal);
bool hasSouls(int needed, int own, int universal);
