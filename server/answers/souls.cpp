// Generals broken up, called by their souls, and the merchant who deals in them.

#include <algorithm>
#include <cmath>

#include "Classes/proto/ActivityPart.pb.h"
#include "server/answers/answers.h"
#include "server/general.h"

namespace stand_in {

namespace {

// Only kForPremium is tested for: any other value in a request is treated as plain and gives the
// smaller share.
enum Way { kPlain, kForPremium };

// Seven tenths of the count, to the nearest whole number, with a half rounded down: 10 gives 7, 4
// gives 3 (2.8) and 5 gives 3 (3.5). A single piece stays 1, so no pile is lost by rounding.
int heldBack(int count) {
    const float rest = static_cast<float>(count) * 0.7f;
    return static_cast<int>(rest - std::floor(rest) > 0.5f ? rest + 1 : rest);
}

// Piles are added by their position, not by model. The first general's list sets the models, and
// those after it must have the same kinds in the same order, and no more of them.
void addTo(Reward& sum, const Reward& parts) {
    sum.coins += parts.coins;
    sum.generalPoints += parts.generalPoints;
    if (sum.goods.empty())
        sum.goods = {{parts.goods}};
    else
        for (std::size_t i = 0; i < parts.goods.size(); ++i) sum.goods[i].count += parts.goods[i].count;
}

// Each product is cut to whole numbers by itself. With 250 general points and piles of 7, 2 and 5
// it is 1 + 15 + 40 + 30 + 8 = 94. A pile that isn't there counts as 0, and the sum stops at 1000.
int premiumPrice(const Reward& all) {
    constexpr int kMost = 1000;
    const auto count = [&](std::size_t i) { return i < all.goods.size() ? all.goods[i].count : 0; };
    const int price = 1 + all.generalPoints * 6 / 100 + count(1) * 20 + count(2) * 6 + count(0) * 12 / 10;
    return std::min(price, kMost);
}

// All cards are looked at and summed up before anything is paid or taken, so one that can't be
// broken up refuses the whole request and changes nothing.
void takeApart(Session& session, const SplitCardReq& request) {
    Reward gained;
    for (int id : request.arrcarddbid()) {
        const Goods* card = session.owned(id);
        if (!card || containerOf(card->model()) != Container::Cards || inLine(*session.player, id))
            return session.reply(kRefused);
        const Reward parts = General(session, *card).parts();
        if (parts.goods.empty()) return session.reply(kRefused);
        addTo(gained, parts);
    }
    // A request without any cards ends here.
    if (gained.goods.empty()) return session.reply(kRefused);
    if (request.ltype() == kForPremium) {
        // The price follows from the full amounts, and who pays it keeps them all. The other way
        // costs nothing but a part of the gain.
        if (!session.pay(PREMIUM, premiumPrice(gained))) return;
    } else {
        gained.coins = heldBack(gained.coins);
        gained.generalPoints = heldBack(gained.generalPoints);
        for (Pile& pile : gained.goods) pile.count = heldBack(pile.count);
    }
    const auto isNothing = [](const Pile& pile) { return pile.count == 0; };
    gained.goods.erase(std::remove_if(gained.goods.begin(), gained.goods.end(), isNothing),
                       gained.goods.end());

    SplitCardAck ack;
    ack.set_rescode(kOk);
    *ack.mutable_arrcarddbid() = request.arrcarddbid();
    sendAway(session, request.arrcarddbid());
    // Goods alone go through grant. Coins and general points are only named in the answer and
    // added after it, so they are left out here lest they count twice.
    Reward goods;
    goods.goods = gained.goods;
    for (const PrizeGoodsInfo& prize : grant(session, goods)) *ack.add_arrgoodsinfo() = prize;
    ack.set_cardpoint(gained.generalPoints);
    ack.set_cardcoin(gained.coins);
    session.reply(ack);
    // The game counts anew when it hears of these: only now are the generals gone there.
    session.change(GENERAL_POINTS, gained.generalPoints);
    session.change(COINS, gained.coins);
}

// Universal souls stand in for a third at most.
void redeemChips(Session& session, const CardChipExchangeReq& request) {
    constexpr int kFirstChip = 5000, kUniversal = 3052;
    const Goods* own = request.arrchipdbid_size() ? session.owned(request.arrchipdbid(0)) : nullptr;
    if (!own || containerOf(own->model()) != Container::Chips) return session.reply(kRefused);
    // A chip's model is its general's plus 5000: chip 5012 calls general 12.
    const int model = own->model() - kFirstChip;
    Goods card;
    card.set_model(model);
    const int needed = General(session, card).souls();
    const Goods* universal = session.ownedModel(kUniversal);
    // With 30 needed and 20 universal souls owned, at most 10 of those may be used.
    const int most = std::min(universal ? universal->count() : 0, needed / 3);
    // If the game asks for universal souls, as many as allowed are spent, which spares the
    // general's own. Otherwise they only fill the gap: of 30 needed with 25 owned, 5 are
    // universal. With 18 owned the gap of 12 is over the 10 allowed, and the request is refused.
    const int spent = request.iscommonchip() ? most : needed - std::min(own->count(), needed);
    if (needed == 0 || spent > most || needed - spent > own->count()) return session.reply(kRefused);
    // Asked before any souls are taken, so that a lack of room doesn't cost them.
    if (!session.hasRoomFor(1)) return;
    // Both ids are read before the first take, as the goods behind the pointers may be gone after
    // it.
    const int ownId = own->id(), universalId = universal ? universal->id() : 0;
    session.take(ownId, needed - spent);
    if (spent > 0) session.take(universalId, spent);
    session.give(model);
    auto ack = session.replyOf<CardChipExchangeAck>();
    ack.set_ncardid(model);
    session.reply(ack);
}

constexpr int kStoreSlots = 6;
constexpr int kStorePeriod = 7200;  // seconds
enum StoreState { kOnSale = 1, kBought = 2 };
enum StorePrice { kInSouls = 0, kInPremium = 1 };

// New goods with each period, and with each refresh in it.
const Json::Value& storeRow(Session& session, int slot) {
    const Json::Value& rows = session.world.tables.table("herosoul_shop");
    // Callers take anything but an object as an empty slot. This also keeps the remainder below
    // from dividing by zero.
    if (!rows.isArray() || rows.empty()) return Json::Value::nullSingleton();
    // Period and refreshes are added, so one refresh shows the same six rows as the next period
    // would. The table is walked in a circle: page 10, slot 2 of 25 rows is 62 % 25, row 12.
    const int page = session.player->store_period() + session.player->store_refreshes();
    return rows[(static_cast<Json::ArrayIndex>(page) * kStoreSlots + static_cast<unsigned>(slot)) %
                rows.size()];
}

void showStore(Session& session, const SecretStoreReq&) {
    Player& player = *session.player;
    const int now = session.world.clock.seconds(), period = now / kStorePeriod;
    // Purchases are kept as slot numbers, which mean other goods in a new period. The period is
    // stored because storeRow reads it from the player: a purchase gets what was last shown, even
    // if the time has run on since. Refreshes stay until the new day clears them.
    if (player.store_period() != period) {
        player.set_store_period(period);
        player.clear_store_bought();
    }
    const auto& bought = player.store_bought();
    auto ack = session.replyOf<SecretStoreAck>();
    ack.set_nrefreshcount(player.store_refreshes());
    // From 7200 down to 1, never 0: at second 10000 it is 7200 - 2800 = 4400.
    ack.set_nrefreshcd(kStorePeriod - now % kStorePeriod);
    for (int slot = 0; slot < kStoreSlots; ++slot) {
        const Json::Value& row = storeRow(session, slot);
        if (!row.isObject()) break;
        SecretStoreItemInfo& item = *ack.add_items();
        item.set_nid(number(row, "item_id"));
        item.set_nstatus(std::count(bought.begin(), bought.end(), slot) ? kBought : kOnSale);
        item.set_nnum(1);
        // Even slots cost general points and odd ones premium; buyFromStore charges by the same
        // rule, so the two must change together.
        item.set_ntype(slot % 2 ? kInPremium : kInSouls);
        item.set_nisrecruit(0);
        item.set_nindex(slot);
    }
    session.reply(ack);
}

void refreshStore(Session& session, const SecretStoreReq& request) {
    constexpr int kToken = 3071, kNoneLeft = 61;
    Player& player = *session.player;
    const Json::Value& vip = session.world.tables.row("vip_config", "vip_level", trait(player, VIP));
    // Checked before a token or premium is used up. The count starts again with each day.
    if (player.store_refreshes() >= number(vip, "refresh_time"))
        return session.reply(static_cast<ResultCode>(kNoneLeft));
    if (const Goods* token = session.ownedModel(kToken))
        session.take(token->id());
    else if (!session.pay(PREMIUM, session.world.price("GetRMBCostRefreshSecretStore")))
        return;
    // The higher count turns the page, so the slots bought so far no longer mean these goods.
    // showStore then sends the answer.
    player.set_store_refreshes(player.store_refreshes() + 1);
    player.clear_store_bought();
    showStore(session, request);
}

void buyFromStore(Session& session, const SecretStoreBuyReq& request) {
    const auto& bought = session.player->store_bought();
    const int slot = request.id();
    if (slot < 0 || slot >= kStoreSlots || std::count(bought.begin(), bought.end(), slot))
        return session.reply(kRefused);
    const Json::Value& row = storeRow(session, slot);
    if (!row.isObject()) return session.reply(kRefused);
    if (!session.pay(slot % 2 ? PREMIUM : GENERAL_POINTS, number(row, "item_price"))) return;
    // Marked only once it is paid for; from then on the check above refuses this slot until the
    // list is cleared.
    session.player->add_store_bought(slot);
    session.give(number(row, "item_id"));
    session.reply();
}

}  // namespace

Answers soulAnswers() {
    return {
        {MessageId::SplitCardReq, answer(takeApart)},
        {MessageId::CardChipExchangeReq, answer(redeemChips)},
        {MessageId::ListSecretStore, answer(showStore)},
        {MessageId::RefreshSecretStore, answer(refreshStore)},
        {MessageId::SecretStoreBuyReq, answer(buyFromStore)},
    };
}

}  // namespace stand_in
