/*
 * Works out from table rows what a general can become, what that costs and what he yields. A
 * General is a view of one card: it changes nothing itself, and taught, reborn and withStar return
 * copies that the caller has to store. taught and reborn pass their copy through withStar, so that
 * the check for a new star sees the new level or rebirth count. undress and sendAway, in contrast,
 * change the player's goods through the session.
 */
#include "server/general.h"

#include <algorithm>

#include "server/strength.h"

namespace stand_in {

namespace {

constexpr int kGreatManual = 182, kManual = 193, kStarStone = 3001;
constexpr int kFirstNoble = 5, kMostRebirths = 4, kMostRank = 4;

// The first row where both columns match, or the shared null value, which callers read with
// defaults or test with isObject.
const Json::Value& rowOf(const Json::Value& rows, const char* first, int firstValue, const char* second,
                         int secondValue) {
    if (rows.isArray())
        for (const Json::Value& row : rows)
            if (number(row, first) == firstValue && number(row, second) == secondValue) return row;
    return Json::Value::nullSingleton();
}

}  // namespace

// Only a reference to the card is kept, so the card has to outlive this object. born_ comes from
// the model and leaves out stars gained later.
General::General(Tables& tables, const Goods& card)
    : tables_(tables), card_(card), born_(number(tables_.model(card.model()), "star_level", 1)) {}

// Rows without a skill_id are passed over; with none left the answer is model 1.
int anyGeneral(World& world, int stars) {
    std::vector<int> known;
    for (const Json::Value& row : world.tables.table("card"))
        if (number(row, "star_level") == stars && row.isMember("skill_id"))
            known.push_back(number(row, "id"));
    return known.empty() ? 1 : known[static_cast<std::size_t>(world.random(static_cast<int>(known.size())))];
}

bool inLine(const Player& player, int card) { return fights(player, card) || assists(player, card); }

void undress(Session& session, int card) {
    for (Goods& piece : *session.player->mutable_goods()) {
        if (piece.wearer() != card) continue;
        piece.clear_wearer();
        session.changed(piece);
    }
}

void sendAway(Session& session, const google::protobuf::RepeatedField<int>& cards) {
    for (int id : cards) {
        // Comes before the drop, or his pieces would go on naming a wearer who is gone.
        undress(session, id);
        session.drop(id);
    }
}

bool General::isBusy(const Session& session, const Goods& card) {
    if (containerOf(card.model()) != Container::Cards) return false;
    const auto& goods = session.player->goods();
    return inLine(*session.player, card.id()) ||
           std::any_of(goods.begin(), goods.end(),
                       [&](const Goods& piece) { return piece.wearer() == card.id(); });
}

bool General::isManual() const { return card_.model() == kGreatManual || card_.model() == kManual; }

int General::mostLevel() const { return stars() <= 3 ? 40 : 60; }

const Json::Value& General::levelRow(int level) const {
    return tables_.row("card_levelup_exp", "level", level);
}

bool General::canBeReborn() const {
    return !isManual() && card_.stars() == 0 && born_ >= 3 && born_ <= 5 && card_.rebirths() < kMostRebirths;
}

bool General::canBePromoted() const {
    return born_ == kFirstNoble && card_.stars() == 1 && card_.rank() < kMostRank;
}

// Adds the needs of the levels below his to his unspent experience and passes on three quarters.
// At level 3 with 50 unspent and needs of 100 and 200, that is 350 * 0.75, cut to 262, plus
// exp_get for his stars.
int General::teaches() const {
    constexpr float kKept = 0.75f;
    int learnt = card_.exp();
    for (int level = 1; level < card_.level(); ++level) learnt += number(levelRow(level), "exp");
    return number(tables_.row("card_devour", "star", stars()), "exp_get") +
           static_cast<int>(static_cast<float>(learnt) * kKept);
}

int General::lessonPrice() const { return number(tables_.row("card_devour", "star", stars()), "money_need"); }

// Spends the total level by level: 50 he has and a lesson of 300, against needs of 100 and 200,
// take him from level 1 to 3 with 50 left.
Goods General::taught(int exp) const {
    Goods pupil = card_;
    int total = card_.exp() + exp;
    for (;;) {
        const int needed = number(levelRow(pupil.level()), "exp");
        // A need of 0 has to end the loop, or it would go on subtracting nothing.
        if (needed <= 0 || total < needed) break;
        total -= needed;
        // At the highest level he stays there while the loop goes on taking that level's need, so
        // less than one need remains.
        pupil.set_level(std::min(pupil.level() + 1, mostLevel()));
    }
    pupil.set_exp(total);
    return General(tables_, pupil).withStar();
}

Goods General::reborn() const {
    Goods later = card_;
    later.set_rebirths(card_.rebirths() + 1);
    return General(tables_, later).withStar();
}

Goods General::withStar() const {
    Goods later = card_;
    // Measured by the stars he has before this one; the new star can raise the limit itself, from
    // 40 to 60 when 3 becomes 4.
    if (card_.stars() == 0 && card_.rebirths() >= kMostRebirths && card_.level() >= mostLevel())
        later.set_stars(1);
    return later;
}

// Copies are counted by the stars he was born with, the rest by those he has.
Price General::rebirthPrice() const {
    const Json::Value& rows = tables_.table("card_convert");
    const int next = card_.rebirths() + 1;
    const Json::Value& copies = rowOf(rows, "star_level", born_, "convert_times", next);
    const Json::Value& rest = rowOf(rows, "star_level", stars(), "convert_times", next);
    return {number(copies, "convert_times_card", 1), number(rest, "convert_material"),
            number(rest, "convert_material_num"), number(rest, "convert_money")};
}

Price General::promotionPrice() const {
    const Json::Value& row = tables_.row("six_star_upgrade", "id", card_.rank());
    const auto item = pilesIn(row, "upgrade_item_num");
    return {number(row, "need_card_num"), item.empty() ? 0 : item[0].model, item.empty() ? 0 : item[0].count,
            number(row, "upgrade_money")};
}

// Whole division makes the price rise in steps: at level 40, 320 / 30 + 1 is 11, and two rebirths
// make that 33 times sell_price.
int General::salePrice() const {
    return number(tables_.row("card_devour", "star", stars()), "sell_price") * (card_.level() * 8 / 30 + 1) *
           (card_.rebirths() + 1);
}

Reward General::parts() const {
    constexpr int kGreatLesson = 448, kLesson = 112;
    const Json::Value& row =
        rowOf(tables_.table("card_disassemble"), "card_star", born_, "convert_time", card_.rebirths());
    if (!row.isObject()) return {};
    // Read from the row of the level below his, so level 1 has nothing and experience within the
    // present level isn't counted.
    const int learnt = card_.level() > 1 ? number(levelRow(card_.level() - 1), "exp_total") : 0;
    Reward parts;
    parts.generalPoints = number(row, "return_point");
    // For 1200 learnt this adds 7500 coins; the goods below are then 2 of kGreatManual and, from
    // the remaining 304, 2 of kManual, and the last 80 fall away.
    parts.coins = number(row, "return_coin") + learnt * 100 / 16;
    parts.goods = {{kStarStone, number(row, "return_item")},
                   {kGreatManual, learnt / kGreatLesson},
                   {kManual, learnt % kGreatLesson / kLesson}};
    return parts;
}

int General::souls() const { return born_ == 4 ? 30 : born_ == 5 ? 99 : 0; }

}  // namespace stand_in
