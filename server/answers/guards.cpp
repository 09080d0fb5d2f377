// The five guard generals of a guild and the cards that members give them.
#include <algorithm>

#include "server/answers/answers.h"
#include "server/strength.h"

namespace stand_in {

namespace {

constexpr int kGuards = 5, kPlaces = 10, kCardsAPage = 50;

Guard* guardOf(Session& session, int index) {
    Guild* guild = session.world.guild(session.player->guild());
    if (!guild || index < 0 || index >= kGuards) return nullptr;
    while (guild->guards_size() < kGuards) guild->add_guards();
    return guild->mutable_guards(index);
}

Goods* cardOf(Guard* guard, int id) {
    if (guard)
        for (Goods& card : *guard->mutable_cards())
            if (card.id() == id) return &card;
    return nullptr;
}

GoodsInfo describe(const Goods& card, World& world) {
    GoodsInfo info;
    info.set_dbid(card.id());
    describeGoods(card, {}, world.tables, *info.mutable_proparr());
    return info;
}

int powerOf(Guard& guard, World& world) {
    int power = 0;
    for (int id : guard.formation())
        if (const Goods* card = cardOf(&guard, id)) power += strengthOf(*card, {}, world.tables).power();
    return power;
}

ViewNPCContainerRes stateOf(Session& session, Guard& guard) {
    auto state = session.replyOf<ViewNPCContainerRes>();
    state.set_npclevel(guard.level());
    state.set_npcpower(powerOf(guard, session.world));
    for (int place = 0; place < kPlaces; ++place) {
        const Goods* card = place < guard.formation_size() ? cardOf(&guard, guard.formation(place)) : nullptr;
        NPCDrillData& slot = *state.add_szdrilldata();
        slot.set_ncarddbid(card ? card->id() : 0);
        slot.set_ncardid(card ? card->model() : 0);
    }
    return state;
}

void view(Session& session, const ViewNPCContainerReq& request) {
    Guard* guard = guardOf(session, request.npcid());
    if (!guard) return session.reply(kNoGuild);
    auto state = stateOf(session, *guard);
    if (!request.iscontainer()) return session.reply(state);
    int sent = 0;
    do {
        GoodsContainer& page = *state.mutable_npccardcontainer();
        page.Clear();
        page.set_size(guard->cards_size());
        page.set_ncontainertype(static_cast<int>(Container::Cards));
        for (; sent < guard->cards_size() && page.goodsarr_size() < kCardsAPage; ++sent)
            *page.add_goodsarr() = describe(guard->cards(sent), session.world);
        page.set_isend(sent == guard->cards_size());
        session.reply(state);
    } while (sent < guard->cards_size());
}

void strengthen(Session& session, const LevelUpNPCReq& request) {
    constexpr int kPrice = 50;
    Guard* guard = guardOf(session, request.npcid());
    if (!guard) return session.reply(kNoGuild);
    if (!session.pay(PREMIUM, kPrice)) return;
    guard->set_level(guard->level() + 1);
    session.reply();
}

void give(Session& session, const ContriNPCCardReq& request) {
    Guard* guard = guardOf(session, request.npcid());
    if (!guard) return session.reply(kNoGuild);
    for (int id : request.arrcard()) {
        const Goods* card = session.owned(id);
        if (!card || containerOf(card->model()) != Container::Cards) continue;
        Goods& given = *guard->add_cards();
        given = *card;
        given.set_id(session.world.newId());
        session.take(id);
    }
    session.reply();
}

void arrange(Session& session, const GangNPCDrillDataReq& request) {
    Guard* guard = guardOf(session, request.npcid());
    if (!guard) return session.reply(kNoGuild);
    *guard->mutable_formation() = request.arrdrilldata();
    session.reply();
}

template <class Ids>
void consume(Guard& guard, int kept, const Ids& used) {
    auto& cards = *guard.mutable_cards();
    const auto gone = [&](const Goods& card) {
        return card.id() != kept && std::count(used.begin(), used.end(), card.id());
    };
    cards.erase(std::remove_if(cards.begin(), cards.end(), gone), cards.end());
}

// The reply itself carries the grown card.
template <class Reply, class Ids>
void grow(Session& session, int index, int id, const Ids& used, void (*how)(Goods& card, int used)) {
    Guard* guard = guardOf(session, index);
    if (!cardOf(guard, id)) return session.reply(kRefused);
    consume(*guard, id, used);
    Goods& card = *cardOf(guard, id);
    how(card, static_cast<int>(used.size()));
    auto reply = session.replyOf<Reply>();
    *reply.mutable_cardinfo() = describe(card, session.world);
    session.reply(reply);
}

void devour(Session& session, const DevourNPCCardReq& request) {
    grow<DevourNPCCardRes>(session, request.npcid(), request.maincard(), request.arrcards(),
                           [](Goods& card, int used) { card.set_level(card.level() + used); });
}

void addStar(Session& session, const GangNPCCardStarUpReq& request) {
    grow<GangNPCCardStarUpAck>(session, request.npcid(), request.card(), std::vector{request.itemid()},
                               [](Goods& card, int) { card.set_stars(card.stars() + 1); });
}

void advance(Session& session, const GangNPCCardAdvanceReq& request) {
    grow<GangNPCCardAdvanceAck>(session, request.npcid(), request.card(), request.itemid(),
                                [](Goods& card, int) { card.set_rank(card.rank() + 1); });
}

}  // namespace

Answers guardAnswers() {
    return {
        {MessageId::ViewNPCContainerReq, answer(view)},
        {MessageId::LevelUpNPCReq, answer(strengthen)},
        {MessageId::ContriNPCCardReq, answer(give)},
        {MessageId::GangNPCDrillDataReq, answer(arrange)},
        {MessageId::DevourNPCCardReq, answer(devour)},
        {MessageId::GangNPCCardStarUpReq, answer(addStar)},
        {MessageId::GangNPCCardAdvanceReq, answer(advance)},
    };
}

}  // namespace stand_in
