// What a general is worth. Cards and battles must agree with the servers to the last digit: every step keeps
// its order and its precision.

#include <algorithm>

#include "Classes/model/card_extend_data.h"
#include "Classes/model/card_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/stone_model.h"

namespace {

// By the stars a general is born with.
struct Birth {
    int stars;
    float rebirthFactor, rebirthDivisor;  // the divisor is 1 less the factor
    int starPercent;                      // once he has gained a star
};
// The divisors carry the float rounding of 1 - factor, such as 1 - 1.3f; a plain -0.3f could
// change the last digit of a result.
constexpr Birth births[] = {
    {3, 1.1f, -0.10000002f, 120}, {4, 1.2f, -0.20000005f, 135}, {5, 1.3f, -0.29999995f, 180}};

// Null for other births: such a general gains nothing from stars, and his base value is 0 once
// reborn.
const Birth* findBirth(int stars) {
    for (const Birth& birth : births)
        if (birth.stars == stars) return &birth;
    return nullptr;
}

// Squares the base for each further binary digit of the exponent: 5 is 101, so the result is base
// times base^4. The order of the multiplications shapes the rounding. The exponent must not be
// negative, or the shift would never reach 0.
float power(float base, int exponent) {
    float result = exponent & 1 ? base : 1;
    while (exponent >>= 1) {
        base *= base;
        if (exponent & 1) result *= base;
    }
    return result;
}

// More than any general reaches, but what follows multiplies it within an int.
constexpr float mostReborn = 1e7f;

// Sums a geometric series: the growth from levels counts 1 + f + ... + f^rebirths times, the
// initial value f^rebirths times. With 1000 initial, 500 from levels, factor 1.1 and 2 rebirths
// that is 500 * 3.31 + 1000 * 1.21, about 2865.
int rebornValue(int initial, int grown, int rebirths, const Birth& birth) {
    const float before = power(birth.rebirthFactor, rebirths);
    const float after = power(birth.rebirthFactor, rebirths + 1);
    const float fromLevels = static_cast<float>(grown) * (1 - after);
    // Capped before the cast, since a float too large for an int has no defined result. At the cap
    // the star step reaches 1e7 * 180 = 1.8e9, which still fits.
    return static_cast<int>(
        std::min(mostReborn, fromLevels / birth.rebirthDivisor + static_cast<float>(initial) * before));
}

// The steps build on each other, and each is cut to an int: 1000 initial plus 50 levels of 10 is
// 1500; a star gained after a birth with 5 makes it 2700; rank 2 adds 21.8 percent, giving 3288.
int baseValue(int initial, int perLevel, int initialStars, const CardGrowth& growth) {
    constexpr double eachRank = 0.109;
    const Birth* birth = findBirth(initialStars);
    const int grown = growth.level * perLevel;
    int value = initial + grown;
    if (growth.rebirths > 0) value = birth ? rebornValue(initial, grown, growth.rebirths, *birth) : 0;
    // The percentage is the same for one star gained or two.
    if (growth.star > initialStars && birth) value = value * birth->starPercent / 100;
    if (growth.rank > 0) value = static_cast<int>(value + value * (growth.rank * eachRank));
    return value;
}

// The product needs 64 bits: 10,000,000 * 300 passes the int range. 2000 with 150 thousandths
// gives 2300.
int withBuff(int value, int thousandths) {
    return static_cast<int>(value + int64_t{value} * thousandths / 1000);
}

// Group skills count for generals who fight or assist.
int groupSkillRate(const CardModel& card, int QXCardGroupSkillModel::*percent) {
    if (card.getFightFlag() == CardModel::free) return 0;
    const GameGlobal* global = GameGlobal::instance();
    // Another player's card counts the skills it brought along, an own card those of the player.
    const auto& extend = card.getExtendData();
    const CardGroupSkills active =
        extend ? global->getCardGroupSkillsByCardModelID(card.getModelId(), extend->groupSkills)
               : global->getCardGroupSkillsOKByCardModelID(card.getModelId());
    int sum = 0;
    for (const auto& skill : active) sum += skill->*percent;
    // Percent to thousandths: skills of 5 and 3 give 80.
    return 10 * sum;
}

// One kind of strength: where equipment and gems keep it.
struct Kind {
    // Pointers to getters let HP and damage share the code below. ownGems serves the player's own
    // cards, gem the single stones of other players' equipment.
    int (EquipModel::*equip)() const;
    int (EquipModel::*ownGems)() const;
    int (StoneModel::*gem)() const;
};
constexpr Kind hp = {&EquipModel::getBaseHP, &EquipModel::getAddHP, &StoneModel::getTotalHP};
constexpr Kind dmg = {&EquipModel::getBaseDmg, &EquipModel::getAddDmg, &StoneModel::getTotalDmg};

int sumOfWorn(const CardModel& card, int (EquipModel::*value)() const) {
    std::vector<EquipModel*> worn;
    ModelMgr::instance()->getEquipModelsByCardDBId(card.getDBId(), worn);
    int sum = 0;
    for (const EquipModel* equip : worn) sum += (equip->*value)();
    return sum;
}

int equipValue(const CardModel& card, const Kind& kind) {
    if (!card.getExtendData()) return sumOfWorn(card, kind.equip);
    int sum = 0;
    for (const GeneralEquip& worn : card.getExtendData()->equips) {
        EquipModel equip(worn.modelid());
        equip.setEnhance(worn.intensifycount());
        sum += (equip.*kind.equip)();
    }
    return sum;
}

int gemsIn(const EquipStone& stones, const Kind& kind) {
    constexpr int closedSlot = 0xff;
    int sum = 0;
    for (int slot = 0; slot < EquipModel::gemSlots; ++slot) {
        // Each slot has one byte in both words: the number of its gem and, at the same place, the
        // level.
        const int id = ModelMgr::getByteValue(stones.modelids(), slot);
        if (id == 0 || id == closedSlot) continue;
        // Number 1 is the gem with id GEM_START_ID.
        StoneModel gem(GEM_START_ID - 1 + id);
        gem.setLevel(ModelMgr::getByteValue(stones.levels(), slot));
        sum += (gem.*kind.gem)();
    }
    return sum;
}

int gemValue(const CardModel& card, const Kind& kind) {
    if (!card.getExtendData()) return sumOfWorn(card, kind.ownGems);
    int sum = 0;
    for (const GeneralEquip& worn : card.getExtendData()->equips) sum += gemsIn(worn.stoneinfo(), kind);
    return sum;
}

// Assistants serve those who fight.
bool isServed(const CardModel& card) { return card.getFightFlag() == CardModel::lineUp; }

}  // namespace

int CardModel::CalcHPBaseValue(const CardGrowth& growth) const {
    return baseValue(getInitHP(), getHP_LevelUp(), getInitCardStarLevel(), growth);
}

int CardModel::CalcDmgBaseValue(const CardGrowth& growth) const {
    return baseValue(getInitDmg(), getDmg_LevelUp(), getInitCardStarLevel(), growth);
}

int CardModel::CalcHPCGSValueRate() const {
    return groupSkillRate(*this, &QXCardGroupSkillModel::hp_percent);
}
int CardModel::CalcDmgCGSValueRate() const {
    return groupSkillRate(*this, &QXCardGroupSkillModel::dmg_percent);
}

int CardModel::CalcHPAssistBuffValueRate() const {
    if (!isServed(*this)) return 0;
    return getExtendData() ? getExtendData()->assistHPRate
                           : GameGlobal::instance()->players[OWNER_PLAYER].getAssistHPRate();
}

int CardModel::CalcDmgAssistBuffValueRate() const {
    if (!isServed(*this)) return 0;
    return getExtendData() ? getExtendData()->assistDmgRate
                           : GameGlobal::instance()->players[OWNER_PLAYER].getAssistAtkRate();
}

int CardModel::CalcHPBaseValueWithBuff(const CardGrowth& growth) const {
    // The rates are added up first: 50 and 100 raise 2000 to 2300, not step by step to 2310.
    return withBuff(CalcHPBaseValue(growth), CalcHPCGSValueRate() + CalcHPAssistBuffValueRate());
}

int CardModel::CalcDmgBaseValueWithBuff(const CardGrowth& growth) const {
    return withBuff(CalcDmgBaseValue(growth), CalcDmgCGSValueRate() + CalcDmgAssistBuffValueRate());
}

int CardModel::CalcHPEquipValue() const { return equipValue(*this, hp); }
int CardModel::CalcDmgEquipValue() const { return equipValue(*this, dmg); }
int CardModel::CalcHPGemValue() const { return gemValue(*this, hp); }
int CardModel::CalcDmgGemValue() const { return gemValue(*this, dmg); }

int CardModel::CalcHPTotal(const CardGrowth& growth) const {
    // Equipment and gems come after the bonus, so the rates do not raise them. Only the base
    // follows `growth`; the rest is what the card wears now.
    return CalcHPBaseValueWithBuff(growth) + CalcHPEquipValue() + CalcHPGemValue();
}

int CardModel::CalcDMGTotal(const CardGrowth& growth) const {
    return CalcDmgBaseValueWithBuff(growth) + CalcDmgEquipValue() + CalcDmgGemValue();
}
