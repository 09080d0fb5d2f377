#include "server/strength.h"

namespace stand_in {

namespace {

// What the tables call the two values, and how gems number them.
struct Value {
    const char *first, *perLevel;
    int gemAttribute;
    int plain, plainPerLevel;  // a card that the tables do not describe still fights
};
constexpr Value kDamage{"dmg", "dmg_up", 1, 100, 10}, kHealth{"hp", "hp_up", 2, 1000, 100};

struct StarRule {
    int firstStar;
    float rebirth, divisor;  // what each one multiplies by, and 1 less that, rounded as the game does
    int percent;             // once there are more stars than the first ones
};
constexpr StarRule kStarRules[] = {
    {3, 1.1f, -0.10000002f, 120}, {4, 1.2f, -0.20000005f, 135}, {5, 1.3f, -0.29999995f, 180}};

const StarRule* starRule(const Json::Value& row) {
    for (const StarRule& rule : kStarRules)
        if (rule.firstStar == number(row, "star_level")) return &rule;
    return nullptr;
}

// By repeated squaring, as the game does: another order rounds differently.
float power(float base, int exponent) {
    float result = exponent & 1 ? base : 1;
    while (exponent >>= 1) {
        base *= base;
        if (exponent & 1) result *= base;
    }
    return result;
}

int reborn(int first, int levels, int rebirths, const StarRule* rule) {
    if (rebirths < 1) return first + levels;
    if (!rule) return 0;
    const float now = power(rule->rebirth, rebirths), next = power(rule->rebirth, rebirths + 1);
    return static_cast<int>(static_cast<float>(levels) * (1 - next) / rule->divisor +
                            static_cast<float>(first) * now);
}

int ownValue(const Goods& card, const Json::Value& row, const Value& value) {
    constexpr double kPerRank = 0.109;
    const StarRule* rule = starRule(row);
    int result =
        reborn(number(row, value.first, value.plain),
               number(row, value.perLevel, value.plainPerLevel) * card.level(), card.rebirths(), rule);
    if (card.stars() > 0 && rule) result = result * rule->percent / 100;
    return static_cast<int>(result + result * (card.rank() * kPerRank));
}

int gemValue(const Goods& gem, Tables& tables, const Value& value) {
    const Json::Value& row = tables.model(gem.model());
    int result = 0;
    for (const std::string attribute : {"attribute1", "attribute2"})
        if (number(row, attribute.c_str()) == value.gemAttribute)
            result += number(row, (attribute + "_num").c_str()) +
                      number(row, (attribute + "_up").c_str()) * gem.level();
    return result;
}

int wornValue(const Goods& piece, Tables& tables, const Value& value) {
    const Json::Value& row = tables.model(piece.model());
    int result = number(row, value.first) + number(row, value.perLevel) * piece.level();
    for (const Goods& gem : piece.gems()) result += gemValue(gem, tables, value);
    return result;
}

}  // namespace

Strength strengthOf(const Goods& card, const google::protobuf::RepeatedPtrField<Goods>& goods,
                    Tables& tables) {
    const auto total = [&](const Value& value) {
        int result = ownValue(card, tables.model(card.model()), value);
        for (const Goods& piece : goods)
            if (card.id() && piece.wearer() == card.id()) result += wornValue(piece, tables, value);
        return result;
    };
    return {total(kDamage), total(kHealth)};
}

}  // namespace stand_in
