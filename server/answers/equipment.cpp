// Wearing, strengthening, composing and selling.
#include <algorithm>

#include "server/answers/answers.h"
#include "server/general.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

// Null both for goods that the player doesn't own and for goods that are no equipment, so the
// callers need a single test.
Goods* pieceOf(Session& session, int id) {
    Goods* piece = session.owned(id);
    return piece && containerOf(piece->model()) == Container::Equipment ? piece : nullptr;
}

// What a rank costs at each level, and how high it goes, is the same for every piece of it.
int costToStrengthen(Session& session, const Goods& piece, const Json::Value& kind) {
    const Json::Value& prices = session.world.tables.table("equip_enhance_money");
    // Held by value because get returns a copy, and an empty one when the table has no such row.
    const Json::Value price =
        prices.get(static_cast<Json::ArrayIndex>(number(kind, "convert_times")), Json::Value());
    // The price rises evenly with the level: at 100 to begin with and 50 a level, a piece of level
    // 4 costs 300.
    return number(price, "init_money") + piece.level() * number(price, "money_up");
}

// Now and then a stroke of luck is worth two or three levels.
int gainedLevels(Session& session) {
    constexpr int kChances = 10;
    const int chance = session.world.random(kChances);
    // Of the ten draws, 0 gives three levels, 1 and 2 give two, and the other seven give one.
    return chance == 0 ? 3 : chance <= 2 ? 2 : 1;
}

void strengthen(Session& session, const EnhanceEquipReq& request) {
    Goods* piece = pieceOf(session, request.lequipdbid());
    if (!piece) return session.reply(kRefused);
    const Json::Value& kind = session.world.tables.model(piece->model());
    const int room = number(kind, "enhance_times") - piece->level();
    if (room <= 0) return session.reply(kFullyStrengthened);
    // The price is that of the present level and is the same whatever luck brings. It is paid
    // before the draw.
    if (!session.pay(COINS, costToStrengthen(session, *piece, kind))) return;
    // Luck can't lift a piece over its limit: with room for one level, a gain of three counts as
    // one.
    const int gained = std::min(room, gainedLevels(session));
    piece->set_level(piece->level() + gained);
    session.changed(*piece);
    auto ack = session.replyOf<EnhanceEquipAck>();
    // The answer carries the levels gained, not the new level.
    ack.set_lenhancelevel(gained);
    session.reply(ack);
}

// A higher rank is another model: the one that the table names, for the materials that it lists in pairs.
void upgrade(Session& session, const UpgradeEquipReq& request) {
    Goods* piece = pieceOf(session, request.lequipdbid());
    if (!piece) return session.reply(kRefused);
    const Json::Value& kind = session.world.tables.model(piece->model());
    // Without a better model the piece is at its highest rank, and this is asked before any
    // materials are spent.
    const int better = number(kind, "levelup_id");
    if (better <= 0) return session.reply(kRefused);
    if (!session.spend(numbers(kind, "levelup_source"))) return session.reply(kNoMaterials);
    piece = session.owned(request.lequipdbid());  // the materials have left the bag before it
    // The levels lost are read from the old model's row, which kind still refers to. They can't go
    // below 0: level 12 less 20 gives 0.
    piece->set_level(std::max(0, piece->level() - number(kind, "enhance_times_reduce")));
    piece->set_model(better);
    session.changed(*piece);
    session.reply();
}

// Serves both putting on and taking off; a wearer of 0 means that the piece lies in the bag.
void wear(Session& session, int id, int wearer) {
    Goods* piece = pieceOf(session, id);
    if (!piece) return session.reply(kRefused);
    // The former wearer must be found before the field is overwritten, so that this card can be
    // announced as changed too.
    const Goods* before = session.owned(piece->wearer());
    piece->set_wearer(wearer);
    session.changed(*piece);
    if (before) session.changed(*before);
    session.reply();
}

// Goods without a position use their own model number as the kind, so they match only goods of the
// same model.
int kindOf(Session& session, const Goods& piece) {
    return number(session.world.tables.model(piece.model()), "position", piece.model());
}

// A card wears one piece of each kind; the old one goes back into the bag.
void putOn(Session& session, const OnEquipReq& request) {
    const Goods* fresh = pieceOf(session, request.lequipdbid());
    const Goods* wearer = session.owned(request.lcarddbid());
    // Everything is checked before the loop, so a refused request doesn't undress the card.
    if (!fresh || !wearer || containerOf(wearer->model()) != Container::Cards) return session.reply(kRefused);
    for (Goods& worn : *session.player->mutable_goods()) {
        // If the very same piece is already on this card it matches as well: it is taken off here
        // and put back on by wear.
        if (worn.wearer() != request.lcarddbid() || kindOf(session, worn) != kindOf(session, *fresh))
            continue;
        worn.clear_wearer();
        session.changed(worn);
    }
    wear(session, request.lequipdbid(), request.lcarddbid());
}

void takeOff(Session& session, const UnEquipReq& request) { wear(session, request.lequipdbid(), 0); }

int saleValue(Session& session, const Goods& goods) {
    if (containerOf(goods.model()) == Container::Cards) return General(session, goods).salePrice();
    // Goods without a price count as 100 each, so a pile of three brings 300. Cards are valued by
    // General instead.
    return number(session.world.tables.model(goods.model()), "price", 100) * goods.count();
}

// Sells what it can: goods that are missing or busy are passed over, and the answer lists those
// that really went. Only if none did is the request refused.
void sell(Session& session, const SaleGoodsReq& request) {
    SaleGoodsAck ack;
    ack.set_rescode(kOk);
    int coins = 0;
    for (int id : request.lgoodsdbid()) {
        const Goods* goods = session.owned(id);
        if (!goods || General::isBusy(session, *goods)) continue;
        // Value and container are read before the drop, after which the pointer must not be used.
        // As each id is dropped at once, one named twice isn't found again and is paid for once.
        coins += saleValue(session, *goods);
        SaleGoodsInfo& sold = *ack.add_goodsarr();
        sold.set_lcontainertype(static_cast<int>(containerOf(goods->model())));
        sold.set_lgoodsdbid(id);
        session.drop(id);
    }
    if (ack.goodsarr().empty()) return session.reply(kRefused);
    session.change(COINS, coins);
    session.reply(ack);
}

// Coins are checked first but taken only after the materials, so a lack of materials costs no
// coins. The recipe's id is also the model of the piece that is made.
void compose(Session& session, const EquipComposeReq& request) {
    const Json::Value& recipe = session.world.tables.row("equip_compose", "id", request.nequipid());
    const int price = number(recipe, "money");
    if (!recipe.isObject()) return session.reply(kRefused);
    if (trait(*session.player, COINS) < price) return session.reply(kNoCoins);
    if (!session.spend(numbers(recipe, "item"))) return session.reply(kNoMaterials);
    session.change(COINS, -price);
    session.give(request.nequipid());
    session.reply();
}

}  // namespace

// putOn and takeOff both end in wear, so a change to how a piece moves belongs there.
Answers equipmentAnswers() {
    return {
        {MessageId::EnhanceEquipReq, answer(strengthen)}, {MessageId::UpgradeEquipReq, answer(upgrade)},
        {MessageId::OnEquipReq, answer(putOn)},           {MessageId::UnEquipReq, answer(takeOff)},
        {MessageId::SaleGoodsReq, answer(sell)},          {MessageId::EquipComposeReq, answer(compose)},
    };
}

}  // namespace stand_in
