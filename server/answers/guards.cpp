// The five guard generals of a guild and the cards that members give them.
#include <algorithm>
#include <set>

#include "server/answers/answers.h"
#include "server/general.h"
#include "server/guilds.h"
#include "server/strength.h"

namespace stand_in {

namespace {

// A formation has ten places and a guard stores up to 200 cards. One gift may hold 30 cards, and
// one message of the view shows 50.
constexpr int kGuards = 5, kPlaces = 10, kCardsAPage = 50, kCapacity = 200, kCardsAGift = 30;

// Null when the player has no guild or the index is outside 0 to 4. Guards are created on first
// use, all five at once, so a guild stored without them needs no other preparation.
Guard* guardOf(Session& session, int index) {
    Guild* guild = guildOf(session);
    if (!guild || index < 0 || index >= kGuards) return nullptr;
    while (guild->guards_size() < kGuards) guild->add_guards();
    return guild->mutable_guards(index);
}

// Accepts a null guard, so that grow can look up guard and card in a row and test only the card.
// The pointer leads into the guard's stored list and must not be used once cards are erased from
// it.
Goods* cardOf(Guard* guard, int id) {
    if (guard)
        for (Goods& card : *guard->mutable_cards())
            if (card.id() == id) return &card;
    return nullptr;
}

GoodsInfo describe(const Goods& card, World& world) {
    GoodsInfo info;
    info.set_dbid(card.id());
    describeGoods(card, {}, world, *info.mutable_proparr());
    return info;
}

// The base of each reply to view. All ten places are sent even if the stored formation is shorter;
// a place that is free, or whose card is no longer there, carries zeros.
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
    // The body runs at least once, so a guard without cards still gets a reply with isend set.
    // With 120 cards three replies go out, of 50, 50 and 20, and only the third is marked as the
    // end.
    do {
        GoodsContainer& page = *state.mutable_npccardcontainer();
        // The same message is reused for each page, so the cards of the previous one must be
        // cleared.
        page.Clear();
        page.set_size(guard->cards_size());
        page.set_ncontainertype(static_cast<int>(Container::Cards));
        for (; sent < guard->cards_size() && page.goodsarr_size() < kCardsAPage; ++sent)
            *page.add_goodsarr() = describe(guard->cards(sent), session.world);
        page.set_isend(sent == guard->cards_size());
        session.reply(state);
    } while (sent < guard->cards_size());
}

// Any member may do this, out of his own purse; no office is asked for.
void strengthen(Session& session, const LevelUpNPCReq& request) {
    constexpr auto kFullyGrown = static_cast<ResultCode>(53);
    Guard* guard = guardOf(session, request.npcid());
    if (!guard) return session.reply(kNoGuild);
    Formulas& rules = session.world.price;
    // The limit comes before the payment, so a guard at its highest level costs nothing. The price
    // below depends on the level held before the rise.
    if (guard->level() >= rules("GuildGuard_BaseInfo")) return session.reply(kFullyGrown);
    if (!session.pay(PREMIUM, rules("GuildGuard_StrengthInfo", {guard->level()}))) return;
    guard->set_level(guard->level() + 1);
    session.reply();
}

// All or none of them.
void give(Session& session, const ContriNPCCardReq& request) {
    Guard* guard = guardOf(session, request.npcid());
    if (!guard) return session.reply(kNoGuild);
    // The set serves to find ids named twice: it is then smaller than the request.
    const std::set<int> ids(request.arrcard().begin(), request.arrcard().end());
    const int count = request.arrcard_size();
    // Everything is tested before the first card moves. With 190 cards stored, a gift of 10 fits
    // and one of 11 is refused whole.
    if (count < 1 || count > kCardsAGift || static_cast<int>(ids.size()) < count ||
        guard->cards_size() + count > kCapacity ||
        !std::all_of(ids.begin(), ids.end(), [&](int id) { return isSpareCard(session, id); }))
        return session.reply(kRefused);
    for (int id : request.arrcard()) {
        // Undressing comes before the copy, so the guard receives the card as it is after that.
        // The player's own card is taken last, because the copy is made from it.
        undress(session, id);
        Goods& given = *guard->add_cards();
        given = *session.owned(id);
        // The card gets a fresh id in the guard's list, so the id the player knew no longer names
        // it.
        given.set_id(session.world.newId());
        session.take(id);
    }
    // The gift is credited once for all cards, by their number.
    creditGift(session.world, *session.player, kCardGift, count);
    session.reply();
}

// Each general stands there once, and no two of a kind.
bool isLineUp(Guard& guard, const google::protobuf::RepeatedField<int>& ids) {
    std::set<int> models;
    return ids.size() == kPlaces && std::all_of(ids.begin(), ids.end(), [&](int id) {
               const Goods* card = cardOf(&guard, id);
               return id == 0 || (card && models.insert(card->model()).second);
           });
}

// The new formation replaces the old one whole. It decides what powerOf counts and which cards
// grow may use up.
void arrange(Session& session, const GangNPCDrillDataReq& request) {
    Guard* guard = guardOf(session, request.npcid());
    if (!guard) return session.reply(kNoGuild);
    if (!may(session, "set_guard") || !isLineUp(*guard, request.arrdrilldata()))
        return session.reply(kRefused);
    *guard->mutable_formation() = request.arrdrilldata();
    session.reply();
}

// Those who teach him or become part of him: others of the same guard, who do not stand in line.
template <class Ids>
std::vector<Goods> helpers(Guard& guard, int pupil, const Ids& ids) {
    const auto& line = guard.formation();
    std::vector<Goods> found;
    // The pupil is entered first, so naming him among his own helpers fails like any repeated id.
    std::set<int> named = {pupil};
    for (int id : ids) {
        const Goods* card = cardOf(&guard, id);
        if (!card || !named.insert(id).second || std::count(line.begin(), line.end(), id)) return {};
        found.push_back(*card);
    }
    return found;
}

// True for an empty list as well; grow has already refused that case before a growth gets to ask.
bool areCopies(const Goods& card, const std::vector<Goods>& others) {
    return std::all_of(others.begin(), others.end(), [&](const Goods& other) {
        return other.model() == card.model() && other.rebirths() == 0;
    });
}

// False: he can't. The reply itself carries the grown card.
using Growth = bool (*)(Session& session, Goods& card, const std::vector<Goods>& helpers);
// The common course of devour, rebirth, addStar and advance: find card and helpers, let the growth
// change the card in place, then use up the helpers.
template <class Reply, class Ids>
void grow(Session& session, int index, int id, const Ids& ids, Growth how) {
    Guard* guard = guardOf(session, index);
    Goods* card = cardOf(guard, id);
    if (!card || !may(session, "set_guard")) return session.reply(kRefused);
    // The guard can't be null here, since a card was found in it.
    const std::vector<Goods> used = helpers(*guard, id, ids);
    if (used.empty() || !how(session, *card, used)) return session.reply(kRefused);
    auto reply = session.replyOf<Reply>();
    *reply.mutable_cardinfo() = describe(*card, session.world);
    // Erasing shifts the remaining cards, so the pointer to the grown one may then lead to
    // another. That is why the reply was filled in before this. The card itself isn't erased, as
    // helpers refuses its id.
    auto& cards = *guard->mutable_cards();
    const auto isUsed = [&](const Goods& one) { return std::count(ids.begin(), ids.end(), one.id()) > 0; };
    cards.erase(std::remove_if(cards.begin(), cards.end(), isUsed), cards.end());
    session.reply(reply);
}

// The cards given may be of any model; what each teaches is added up and learned in one step. In
// these growths the parameter called world is the session.
void devour(Session& session, const DevourNPCCardReq& request) {
    grow<DevourNPCCardRes>(session, request.npcid(), request.maincard(), request.arrcards(),
                           [](Session& world, Goods& card, const std::vector<Goods>& teachers) {
                               if (!General(world, card).canLearn()) return false;
                               int exp = 0;
                               for (const Goods& teacher : teachers) exp += General(world, teacher).teaches();
                               card = General(world, card).taught(exp);
                               return true;
                           });
}

// One copy is enough, however often he has been reborn.
void rebirth(Session& session, const GangNPCCardRebirthReq& request) {
    grow<GangNPCCardRebirthAck>(session, request.npcid(), request.card(), std::vector{request.itemid()},
                                [](Session& world, Goods& card, const std::vector<Goods>& copies) {
                                    // The copy must never have been reborn, while the card itself
                                    // may have been.
                                    if (!General(world, card).canBeReborn() || !areCopies(card, copies))
                                        return false;
                                    card = General(world, card).reborn();
                                    return true;
                                });
}

// Costs one copy that has not been reborn, and raises the stars by one without touching level or
// rank.
void addStar(Session& session, const GangNPCCardStarUpReq& request) {
    grow<GangNPCCardStarUpAck>(session, request.npcid(), request.card(), std::vector{request.itemid()},
                               [](Session&, Goods& card, const std::vector<Goods>& copies) {
                                   if (!areCopies(card, copies)) return false;
                                   card.set_stars(card.stars() + 1);
                                   return true;
                               });
}

// Here the request names several copies. Their number must match the price exactly, so surplus
// cards are refused rather than wasted.
void advance(Session& session, const GangNPCCardAdvanceReq& request) {
    grow<GangNPCCardAdvanceAck>(
        session, request.npcid(), request.card(), request.itemid(),
        [](Session& world, Goods& card, const std::vector<Goods>& copies) {
            const General general(world, card);
            const auto needed = static_cast<size_t>(general.promotionPrice().copies);
            if (!general.canBePromoted() || copies.size() != needed || !areCopies(card, copies)) return false;
            card.set_rank(card.rank() + 1);
            return true;
        });
}

}  // namespace

// Only cards standing in the formation count, each with its strength computed afresh. Stored cards
// outside it add nothing, and ids in the formation without a card are simply not met.
int powerOf(const Guard& guard, World& world) {
    const auto& line = guard.formation();
    int power = 0;
    for (const Goods& card : guard.cards())
        if (std::count(line.begin(), line.end(), card.id()))
            power += strengthOf(card, {}, world).power();
    return power;
}

// The four growths differ in message and rule but all end in grow, so a change there affects the
// last four rows.
Answers guardAnswers() {
    return {
        {MessageId::ViewNPCContainerReq, answer(view)},
        {MessageId::LevelUpNPCReq, answer(strengthen)},
        {MessageId::ContriNPCCardReq, answer(give)},
        {MessageId::GangNPCDrillDataReq, answer(arrange)},
        {MessageId::DevourNPCCardReq, answer(devour)},
        {MessageId::GangNPCCardRebirthReq, answer(rebirth)},
        {MessageId::GangNPCCardStarUpReq, answer(addStar)},
        {MessageId::GangNPCCardAdvanceReq, answer(advance)},
    };
}

}  // namespace stand_in
