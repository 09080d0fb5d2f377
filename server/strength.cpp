/*
 * Works out a general's damage and health from his table row, level, rebirths, stars and rank,
 * then raises them by what bonds and assistants give, and adds what he wears last. The path runs
 * once for damage and once for health, with a Value naming the columns to read. Whoever fights
 * needs the strength of the assistants, who are computed by the same function. That recursion ends
 * because an assistant who does not fight asks for no help, so a card must not stand in both
 * lists.
 */
#include "server/strength.h"

#include <algorithm>

namespace stand_in {

namespace {

// What the tables call the two values, and how gems number them.
struct Value {
    const char *first, *perLevel;
    // Compared with the cells attribute1 and attribute2 of a gem's row.
    int gemAttribute;
    int plain, plainPerLevel;  // a card that the tables do not describe still fights
    const char* ofBond;
};
constexpr Value kDamage{"dmg", "dmg_up", 1, 100, 10, "dmg_percent"},
    kHealth{"hp", "hp_up", 2, 1000, 100, "hp_percent"};

struct StarRule {
    int firstStar;
    // The divisor is negative, as is 1 less any power of the factor, so their quotient is
    // positive.
    float rebirth, divisor;  // what each one multiplies by, and 1 less that, rounded as the game does
    int percent;             // once there are more stars than the first ones
};
constexpr StarRule kStarRules[] = {
    {3, 1.1f, -0.10000002f, 120}, {4, 1.2f, -0.20000005f, 135}, {5, 1.3f, -0.29999995f, 180}};

// Null for any other star level: then further stars add nothing, and one who was reborn is worth
// 0.
const StarRule* starRule(const Json::Value& row) {
    for (const StarRule& rule : kStarRules)
        if (rule.firstStar == number(row, "star_level")) return &rule;
    return nullptr;
}

// By repeated squaring, as the game does: another order rounds differently.
float power(float base, int exponent) {
    // With exponent 5 the result starts as base, skips base squared and takes in the fourth power.
    // The exponent must not be negative, for shifting would never bring it to 0.
    float result = exponent & 1 ? base : 1;
    while (exponent >>= 1) {
        base *= base;
        if (exponent & 1) result *= base;
    }
    return result;
}

// More than any general reaches, but what follows multiplies it within an int, as in the game.
constexpr float kMostReborn = 1e7f;

// The gain by levels is summed over all lives, each weighing more by the factor, and the first
// value grows by the factor once per rebirth. With 100, 50 from levels and one rebirth at 1.1 that
// is 50 * 2.1 + 110, about 215.
int reborn(int first, int levels, int rebirths, const StarRule* rule) {
    if (rebirths < 1) return first + levels;
    if (!rule) return 0;
    const float now = power(rule->rebirth, rebirths), next = power(rule->rebirth, rebirths + 1);
    // The limit comes before the cast, which is undefined for a float beyond an int. Times the
    // largest percentage it makes 1,800,000,000, which still fits.
    return static_cast<int>(std::min(kMostReborn, static_cast<float>(levels) * (1 - next) / rule->divisor +
                                                      static_cast<float>(first) * now));
}

// Each step cuts to an int, so their order matters. With 100 and 10 a level, level 5, five stars
// in the table, a further star and rank 2: 150, then 270, then 270 + 58.86, cut to 328.
int ownValue(const Goods& card, const Json::Value& row, const Value& value) {
    constexpr double kPerRank = 0.109;
    const StarRule* rule = starRule(row);
    int result =
        reborn(number(row, value.first, value.plain),
               number(row, value.perLevel, value.plainPerLevel) * card.level(), card.rebirths(), rule);
    if (card.stars() > 0 && rule) result = result * rule->percent / 100;
    return static_cast<int>(result + result * (card.rank() * kPerRank));
}

// Both attributes of a gem may name the same value; then both count.
int gemValue(const Goods& gem, Tables& tables, const Value& value) {
    const Json::Value& row = tables.model(gem.model());
    int result = 0;
    for (const std::string attribute : {"attribute1", "attribute2"})
        if (number(row, attribute.c_str()) == value.gemAttribute)
            result += number(row, (attribute + "_num").c_str()) +
                      number(row, (attribute + "_up").c_str()) * gem.level();
    return result;
}

// Columns that are missing count 0 here, not the plain values that a card falls back on.
int wornValue(const Goods& piece, Tables& tables, const Value& value) {
    const Json::Value& row = tables.model(piece.model());
    int result = number(row, value.first) + number(row, value.perLevel) * piece.level();
    for (const Goods& gem : piece.gems()) result += gemValue(gem, tables, value);
    return result;
}

// An id of 0 finds nothing, so empty places need no check by the callers.
const Goods* owned(const Player& owner, int id) {
    for (const Goods& goods : owner.goods())
        if (id && goods.id() == id) return &goods;
    return nullptr;
}

bool contains(const std::vector<int>& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

std::vector<int> modelsInLine(const Player& owner) {
    std::vector<int> models;
    for (int id : owner.line_up())
        if (const Goods* card = owned(owner, id)) models.push_back(card->model());
    return models;
}

// Only the general for whom a place is made takes part in bonds from there.
std::vector<int> modelsBeside(const Player& owner) {
    std::vector<int> models;
    for (const AssistantData& place : owner.assistants())
        if (const Goods* card = owned(owner, place.cardid());
            card && card->model() == place.exclusivecardid())
            models.push_back(card->model());
    return models;
}

// Of all bonds that he is part of, and that are complete with one at least who fights.
int bonds(int model, const Player& owner, Tables& tables, const Value& value) {
    const std::vector<int> fighting = modelsInLine(owner), assisting = modelsBeside(owner);
    const auto fights = [&](int member) { return contains(fighting, member); };
    int percent = 0;
    for (const Json::Value& bond : tables.table("card_group_skill")) {
        const std::vector<int> members = numbers(bond, "card_id");
        // A bond of three with two in line and the third beside them helps all three; with all
        // three beside, nobody.
        if (contains(members, model) && std::any_of(members.begin(), members.end(), fights) &&
            std::all_of(members.begin(), members.end(),
                        [&](int member) { return fights(member) || contains(assisting, member); }))
            percent += number(bond, value.ofBond);
    }
    // From percent to thousandths, the unit of the assistants' help, so that both can be added up.
    return 10 * percent;
}

}  // namespace

bool fights(const Player& owner, int card) {
    return card && std::count(owner.line_up().begin(), owner.line_up().end(), card);
}

// Any card in a place counts here, while its model counts for bonds only in the place made for it.
bool assists(const Player& owner, int card) {
    return card && std::any_of(owner.assistants().begin(), owner.assistants().end(),
                               [card](const AssistantData& place) { return place.cardid() == card; });
}

int assistance(const AssistantData& place, const Player& owner, World& world) {
    const Goods* card = owned(owner, place.cardid());
    return card ? world.price("AssistantCard_GetBuff", {strengthOf(*card, owner, world).power()}) : 0;
}

// A place's own rates count even when nobody stands there; only the power is 0 then.
Strength assistanceOf(const Player& owner, World& world) {
    Strength sum{0, 0};
    for (const AssistantData& place : owner.assistants()) {
        const int power = assistance(place, owner, world);
        sum.damage += place.atkrate() + power;
        sum.health += place.hprate() + power;
    }
    return sum;
}

Strength strengthOf(const Goods& card, const Player& owner, World& world) {
    const bool isServed = fights(owner, card.id()), isBound = isServed || assists(owner, card.id());
    const Strength help = isServed ? assistanceOf(owner, world) : Strength{0, 0};
    const auto total = [&](const Value& value, int gained) {
        int result = ownValue(card, world.tables.model(card.model()), value);
        if (isBound) gained += bonds(card.model(), owner, world.tables, value);
        // Widened to 64 bits for the product. 2000 with 150 gained makes 2300.
        result += static_cast<int>(std::int64_t{result} * gained / 1000);
        // Added after the gain, so bonds and assistants do not raise what is worn. Without the
        // check of the id, a card with id 0 would collect every piece whose wearer is 0.
        for (const Goods& piece : owner.goods())
            if (card.id() && piece.wearer() == card.id()) result += wornValue(piece, world.tables, value);
        return result;
    };
    return {total(kDamage, help.damage), total(kHealth, help.health)};
}

}  // namespace stand_in
