/*
 * Reckons from the config tables what a step of growth costs, what a general sells for, what he
 * leaves when broken up, and how souls are shared out. For growth, a price comes from rebirthPrice
 * or promotionPrice, the cards to merge from copiesOf, and canPay weighs the two against what the
 * player holds. For breaking up, partsOf gives the parts of one card, += adds them together, and
 * price and piles read the total.
 */
#include "Classes/UI/house/card_prices.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <utility>

#include "Classes/config/json_config.h"
#include "Classes/util/text.h"

namespace {

constexpr int starStone = 3001, greatManual = 182, manual = 193;

const Json::Value& table(const char* name) { return JsonConfig::instance()->readJsonConfig(name, true); }

// Gives the first row in which all the cells match, or the shared null value, so that callers can
// tell a missing row by isNull().
const Json::Value& findRow(const char* name, std::initializer_list<std::pair<const char*, int>> cells) {
    for (const Json::Value& row : table(name))
        if (std::all_of(cells.begin(), cells.end(),
                        [&](const auto& cell) { return cellNumber(row, cell.first) == cell.second; }))
            return row;
    return Json::Value::nullSingleton();
}

}  // namespace

// Copies are counted by the stars he was born with, the rest by those he has.
GrowthPrice rebirthPrice(const CardModel& card) {
    const auto rowOf = [next = card.getReBirthCount() + 1](int stars) -> const Json::Value& {
        return findRow("card_convert", {{"star_level", stars}, {"convert_times", next}});
    };
    // Both rows are those of the next rebirth. A general born with 3 stars who has 4 now and one
    // rebirth behind him is looked up with convert_times 2 twice, under star_level 3 and under 4.
    // Without a row for the first, one copy is still asked for.
    const Json::Value &copies = rowOf(card.getInitCardStarLevel()), &rest = rowOf(card.getStarLevel());
    return {copies.isNull() ? 1 : cellNumber(copies, "convert_times_card"),
            cellNumber(rest, "convert_material"), cellNumber(rest, "convert_material_num"),
            cellNumber(rest, "convert_money")};
}

GrowthPrice promotionPrice(const CardModel& card) {
    const Json::Value& row = tableRow(table("six_star_upgrade"), card.getJie());
    const auto item = readGroups(cellText(row, "upgrade_item_num"), 2);
    GrowthPrice price;
    price.copies = cellNumber(row, "need_card_num");
    price.coins = cellNumber(row, "upgrade_money");
    // The first pair holds the item and how many of it; without a pair both stay 0.
    if (!item.empty()) {
        price.item = item[0][0];
        price.items = item[0][1];
    }
    return price;
}

std::vector<int> copiesOf(const CardModel& card, const ModelMap<CardModel>& cards) {
    std::vector<int> copies;
    if (card.getStarLevel() < 3) return copies;
    // Left out are the card himself, copies that have been reborn, and those whose fight flag is
    // not free.
    for (const auto& [id, other] : cards)
        if (other->getModelId() == card.getModelId() && id != card.getDBId() &&
            other->getReBirthCount() == 0 && other->getFightFlag() == CardModel::free)
            copies.push_back(id);
    return copies;
}

bool canPay(const GrowthPrice& price, const std::vector<int>& copies) {
    return static_cast<int>(copies.size()) >= price.copies && attribute(ACTOR_PROP_COINS) >= price.coins &&
           models().getItemModelCountsByModelID(price.item) >= price.items;
}

int salePrice(const CardModel& card) {
    const int price = cellNumber(tableRow(table("card_devour"), card.getStarLevel() - 1), "sell_price");
    // The division drops its remainder, so the price climbs in steps. Level 10 gives 80 / 30 = 2
    // and so a factor of 3; one rebirth doubles it to 6 times the table's price.
    return price * (card.getCardLevel() * 8 / 30 + 1) * (card.getReBirthCount() + 1);
}

void CardParts::operator+=(const CardParts& more) {
    // A part missing from this list would be lost when generals are added up.
    for (int CardParts::*part : {&CardParts::points, &CardParts::starStones, &CardParts::greatManuals,
                                 &CardParts::manuals, &CardParts::coins})
        this->*part += more.*part;
}

int CardParts::price() const {
    constexpr int most = 1000;
    // Coins add nothing to the price. 100 points, 1 great manual, 2 manuals and 10 star stones
    // make 1 + 6 + 20 + 12 + 12 = 51.
    return std::min(most, 1 + points * 6 / 100 + greatManuals * 20 + manuals * 6 + starStones * 12 / 10);
}

std::vector<CardParts::Pile> CardParts::piles() const {
    constexpr int pointsIcon = -9, coinsIcon = -1;
    const Pile all[] = {{pointsIcon, points},
                        {starStone, starStones},
                        {greatManual, greatManuals},
                        {manual, manuals},
                        {coinsIcon, coins}};
    std::vector<Pile> piles;
    for (const Pile& pile : all)
        if (pile.count > 0) piles.push_back(pile);
    return piles;
}

CardParts partsOf(const CardModel& card) {
    constexpr int greatLesson = 448, lesson = 112;
    const Json::Value& row = findRow("card_disassemble", {{"card_star", card.getInitCardStarLevel()},
                                                          {"convert_time", card.getReBirthCount()}});
    if (row.isNull()) return {};
    // The row for a level stands two places before its number: level 5 reads row 3.
    const int learnt = cellNumber(tableRow(table("card_levelup_exp"), card.getCardLevel() - 2), "exp_total");
    // Experience turns into great manuals first, and what remains into manuals. Of 700 learnt, 448
    // make one great manual, 224 of the other 252 make two manuals, and 28 are lost; the coins
    // gain 700 * 100 / 16 = 4375.
    return {cellNumber(row, "return_point"), cellNumber(row, "return_item"), learnt / greatLesson,
            learnt % greatLesson / lesson, cellNumber(row, "return_coin") + learnt * 100 / 16};
}

int freeShare(int count) {
    const float share = static_cast<float>(count) * 0.7f;
    // Rounds to the nearest, but an exact half goes down: 4 gives 2.8 and so 3, while 5 gives 3.5
    // and also 3.
    return static_cast<int>(share - std::floor(share) > 0.5f ? share + 1 : share);
}

int soulsNeeded(int stars) { return stars == 4 ? 30 : stars == 5 ? 99 : 0; }

SoulSpending ownSoulsFirst(int needed, int own) {
    // The third is not checked here. Whoever passed hasSouls lacks no more than universal souls
    // may cover: of 30 needed, 22 own leave 8, under the limit of 10.
    const int spent = std::min(own, needed);
    return {spent, needed - spent};
}

SoulSpending universalSoulsFirst(int needed, int universal) {
    // Of 30 needed at most 10 are universal; with only 4 of those at hand, the split is 26 own and
    // 4 universal.
    const int spent = std::min(universal, needed / 3);
    return {needed - spent, spent};
}

bool hasSouls(int needed, int own, int universal) {
    // Stars for which soulsNeeded gives 0 never pass, however many souls there are.
    return needed > 0 && own >= universalSoulsFirst(needed, universal).own;
}
