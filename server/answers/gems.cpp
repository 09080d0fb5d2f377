// Gems: sockets, merging, and the tower where they are found.

#include <algorithm>

#include "server/answers/answers.h"

namespace stand_in {

namespace {

// Valid socket indices run from 0 to 3. How many of them a given piece may open is set by max_slot
// in its table row.
constexpr int kSockets = 4;

// Takes null as well, so callers can pass the result of socketOf straight in and refuse with a
// single test.
bool holdsGem(const Goods* socket) {
    return socket && socket->model() != kEmptySocket && socket->model() != kClosedSocket;
}

// What is in a socket, open or not; null when there is no such socket.
Goods* socketOf(Session& session, int equipment, int index) {
    // Sockets are stored only once somebody asks for them. Asking for index 2 on a piece with none
    // adds three closed ones, and they stay even if the request is then refused.
    Goods* piece = session.owned(equipment);
    if (!piece || containerOf(piece->model()) != Container::Equipment || index < 0 || index >= kSockets)
        return nullptr;
    while (piece->gems_size() <= index) piece->add_gems()->set_model(kClosedSocket);
    return piece->mutable_gems(index);
}

// Null for an id the player doesn't own and for goods that aren't gems, so one check in the caller
// covers both.
Goods* looseGem(Session& session, int id) {
    Goods* gem = session.owned(id);
    return gem && containerOf(gem->model()) == Container::Gems ? gem : nullptr;
}

// Clearing first wipes the old gem's level and experience too. The model must then be set, because
// an empty socket is told from a closed one by its model alone.
void empty(Goods& socket) {
    socket.Clear();
    socket.set_model(kEmptySocket);
}

// The experience it takes to get from this level to the next one, not the total since level 1.
int expOfLevel(Session& session, int level) {
    return number(session.world.tables.row("gem_levelup", "level", level), "exp");
}

// The survivor gains all that the other one has ever gained, and what its kind is worth.
void merge(Session& session, Goods& survivor, const Goods& consumed) {
    // A gem's exp counts only what it gained since its last level, so the levels it has passed are
    // added back. A consumed gem of level 3 with 10 exp brings 10, its exp_get and the prices of
    // levels 1 and 2.
    int exp =
        survivor.exp() + consumed.exp() + number(session.world.tables.model(consumed.model()), "exp_get");
    for (int level = 1; level < consumed.level(); ++level) exp += expOfLevel(session, level);
    const int highest = number(session.world.tables.model(survivor.model()), "max_level");
    // The price is taken off in the loop's step, after the level has risen; a break skips that
    // step and leaves the rest untouched. With prices 100, 200 and 400, a level 1 gem holding 350
    // reaches level 2 with 250, then level 3 with 50, and stops.
    for (int next = 0; survivor.level() < highest; exp -= next) {
        next = expOfLevel(session, survivor.level());
        // A price of zero or less also ends the climb, so a level without a usable price can't be
        // passed for nothing.
        if (next <= 0 || exp < next) break;
        survivor.set_level(survivor.level() + 1);
    }
    // At the highest level the surplus is thrown away.
    survivor.set_exp(survivor.level() < highest ? exp : 0);
}

// Sockets can be opened in any order below max_slot. Everything is checked before payment, and the
// socket changes only after it.
void openSocket(Session& session, const EquipMakeSlotReq& request) {
    Goods* socket = socketOf(session, request.lequipdbid(), request.lslotindex());
    if (!socket || socket->model() != kClosedSocket) return session.reply(kRefused);
    const Goods& piece = *session.owned(request.lequipdbid());
    const int most = number(session.world.tables.model(piece.model()), "max_slot");
    // Counts sockets that are open, whether empty or filled, because the price depends on how many
    // there are and not on which index is asked for. With two open, the third costs the row whose
    // slot_num is 3.
    const auto open = std::count_if(piece.gems().begin(), piece.gems().end(),
                                    [](const Goods& gem) { return gem.model() != kClosedSocket; });
    if (request.lslotindex() >= most) return session.reply(kRefused);
    const Json::Value& price =
        session.world.tables.row("equip_slot_money", "slot_num", static_cast<int>(open) + 1);
    // Nothing is replied here when pay returns false; the handler just stops with the socket still
    // closed.
    if (!session.pay(PREMIUM, number(price, "money"))) return;
    empty(*socket);
    session.changed(*session.owned(request.lequipdbid()));
    session.reply();
}

// The socket must be open and empty: a gem already in it has to be freed or merged, not
// overwritten.
void setGem(Session& session, const EquipEmbedStoneReq& request) {
    Goods* socket = socketOf(session, request.lequipdbid(), request.lslotindex());
    const Goods* gem = looseGem(session, request.lstonedbid());
    if (!socket || !gem || socket->model() != kEmptySocket) return session.reply(kRefused);
    *socket = *gem;
    // The loose gem goes only after its copy is in the socket, since the copy reads from the very
    // goods that are dropped here.
    session.drop(request.lstonedbid());
    session.changed(*session.owned(request.lequipdbid()));
    session.reply();
}

void freeGem(Session& session, const EquipUnEmbedStoneReq& request) {
    Goods* socket = socketOf(session, request.lequipdbid(), request.lslotindex());
    if (!holdsGem(socket)) return session.reply(kRefused);
    // A copy, because the socket is wiped before the loose gem is made from its values.
    const Goods gem = *socket;
    empty(*socket);
    session.changed(*session.owned(request.lequipdbid()));
    // The gem comes back as newly given goods of the same model, so its level and experience must
    // be carried over by hand. The second notice is sent once they are set.
    Goods& loose = session.give(gem.model());
    loose.set_level(gem.level());
    loose.set_exp(gem.exp());
    session.changed(loose);
    session.reply();
}

// Ids that aren't loose gems of this player add nothing, and the survivor can't consume itself.
// The goods are left in place: each caller drops them after merging, while their values are no
// longer needed.
template <class Ids>
void mergeLoose(Session& session, Goods& survivor, const Ids& consumed) {
    for (int id : consumed)
        if (const Goods* gem = looseGem(session, id); gem && gem != &survivor) merge(session, survivor, *gem);
}

void devourLoose(Session& session, const StoneDevourReq& request) {
    Goods* survivor = looseGem(session, request.lstonedbid());
    if (!survivor) return session.reply(kRefused);
    mergeLoose(session, *survivor, request.stonedevour());
    session.changed(*survivor);
    // The survivor's own id may stand in the list; it is spared here just as mergeLoose passes it
    // over.
    for (int id : request.stonedevour())
        if (id != request.lstonedbid()) session.drop(id);
    session.reply();
}

// Like devourLoose, but the survivor sits in a socket, so the change is reported for the whole
// piece of equipment.
void devourIntoSocket(Session& session, const EquipDevourStoneReq& request) {
    Goods* socket = socketOf(session, request.lequipdbid(), request.lslotindex());
    if (!holdsGem(socket)) return session.reply(kRefused);
    mergeLoose(session, *socket, request.stonedevour());
    session.changed(*session.owned(request.lequipdbid()));
    for (int id : request.stonedevour()) session.drop(id);
    session.reply();
}

// The survivor stays loose, or takes the place of the gem it consumes.
void devourFromSocket(Session& session, const StoneDevourEquipReq& request) {
    Goods* survivor = looseGem(session, request.lstonedbid());
    Goods* socket = socketOf(session, request.lequipdbid(), request.lslotindex());
    if (!survivor || !holdsGem(socket)) return session.reply(kRefused);
    // Merging comes before the choice below: either way the loose gem is the one that grows, and
    // only its final place differs.
    merge(session, *survivor, *socket);
    auto ack = session.replyOf<StoneDevourEquipAck>();
    if (request.lisswap()) {
        *socket = *survivor;
        // The socket now holds the grown copy, so the loose original has to go or the gem would
        // exist twice.
        session.drop(request.lstonedbid());
    } else {
        empty(*socket);
        session.changed(*survivor);
        // The reply names no stone id when the gem stays loose.
        ack.clear_lstonedbid();
    }
    session.changed(*session.owned(request.lequipdbid()));
    session.reply(ack);
}

// Between two sockets: merges, or moves into an empty one.
void devourBetweenSockets(Session& session, const EquipDevourEquipReq& request) {
    Goods* survivor = socketOf(session, request.lequipdbid1(), request.lslotindex1());
    Goods* other = socketOf(session, request.lequipdbid2(), request.lslotindex2());
    // Making room for the second socket may have moved the first.
    survivor = survivor && other ? socketOf(session, request.lequipdbid1(), request.lslotindex1()) : nullptr;
    // If either socket is missing, survivor is null and holdsGem stops the test before other is
    // read. The same socket named twice is refused, as a gem would otherwise consume itself.
    if (!holdsGem(survivor) || survivor == other || other->model() == kClosedSocket)
        return session.reply(kRefused);
    if (holdsGem(other)) merge(session, *survivor, *other);
    // The second socket may be empty, in which case nothing merges and the swap is a plain move.
    // Without the swap the gem stays where it was and the second socket ends up empty.
    if (request.lisswap()) *other = *survivor;
    empty(request.lisswap() ? *survivor : *other);
    session.changed(*session.owned(request.lequipdbid1()));
    // Two sockets of one piece need a single notice.
    if (request.lequipdbid2() != request.lequipdbid1())
        session.changed(*session.owned(request.lequipdbid2()));
    session.reply();
}

enum Tower { kCoinTower = 0, kPremiumTower = 1 };

// For coins the player's own lights are sent, filled up with unlit seams to the length of the
// table. The hunt takes its upper bound from that stored list and doesn't lengthen it. Seams for
// premium are all reported as lit.
void showTower(Session& session, const StoneFindDataReq& request) {
    auto ack = session.replyOf<StoneFindDataAck>();
    if (request.lreqtype() == kCoinTower) {
        auto& lights = *session.player->mutable_tower_lights();
        // Older games may know fewer seams.
        while (lights.size() < static_cast<int>(session.world.tables.table("gem_find").size())) lights.Add(0);
        *ack.mutable_finddata() = lights;
    } else
        for (size_t i = 0; i < session.world.tables.table("gem_find_rmb").size(); ++i) ack.add_finddata(1);
    session.reply(ack);
}

// Ids count from 1 and rows from 0, so id 1 reads row 0. An id outside the table gives a null
// value, which huntForPremium uses to refuse. The row is returned as a copy because the fallback
// is a temporary.
Json::Value towerRow(Session& session, const StoneFindReq& request) {
    const bool premium = request.lrmbtype() == kPremiumTower;
    const Json::Value& rows = session.world.tables.table(premium ? "gem_find_rmb" : "gem_find");
    return rows.isArray() && request.lid() > 0 ? rows.get(request.lid() - 1, Json::Value()) : Json::Value();
}

// Three prices: premium seams have their own, while a coin seam costs premium when lit directly
// and coins when hunted in.
bool payHunt(Session& session, const StoneFindReq& request) {
    const Json::Value row = towerRow(session, request);
    if (request.lrmbtype() == kPremiumTower) return session.pay(PREMIUM, number(row, "rmb_price"));
    return request.ldirect() ? session.pay(PREMIUM, number(row, "direct_money"))
                             : session.pay(COINS, number(row, "money"));
}

// The richer the seam, the better its gems; the poorest also hold pebbles.
int gemFrom(Session& session, int level) {
    constexpr int kBestQuality = 4, kLuck = 3;
    const int quality = std::min(kBestQuality, (level + session.world.random(kLuck)) / 2);
    std::vector<int> kinds;
    for (const Json::Value& gem : session.world.tables.table("gem"))
        if (number(gem, "quality") == quality) kinds.push_back(number(gem, "id"));
    return kinds[static_cast<size_t>(session.world.random(static_cast<int>(kinds.size())))];
}

// These seams never go out.
void huntForPremium(Session& session, const StoneFindReq& request) {
    constexpr int kAsRichAs = 2;  // seams for coins are half as rich
    // Checked before paying, because the price is read from this same row.
    if (towerRow(session, request).isNull()) return session.reply(kRefused);
    if (!payHunt(session, request)) return;
    // Doubling the id lets premium seam 1 yield what coin seam 2 does.
    session.give(gemFrom(session, kAsRichAs * request.lid()));
    auto ack = session.replyOf<StoneFindAck>();
    ack.set_lisdropstone(1);
    // The next seam is the same one, as nothing is put out.
    ack.set_lnextid(request.lid());
    session.reply(ack);
}

// A hunt finds a gem and may light the next level; a level can also be lit for money.
void hunt(Session& session, const StoneFindReq& request) {
    if (request.lrmbtype() == kPremiumTower) return huntForPremium(session, request);
    auto& lights = *session.player->mutable_tower_lights();
    const int level = request.lid();
    // An unlit seam may be named only when the request is to light it. The range test must come
    // first, as it guards the index.
    if (level < 1 || level > lights.size() || (!request.ldirect() && !lights[level - 1]))
        return session.reply(kRefused);
    if (!payHunt(session, request)) return;
    auto ack = session.replyOf<StoneFindAck>();
    // Lighting for money finds no gem; the seam is hunted in by a later request, for coins.
    if (request.ldirect()) {
        lights.Set(level - 1, 1);
        ack.set_lnextid(level);
        return session.reply(ack);
    }
    // The seam goes out after one hunt. The first one is spared, so that a player whose luck runs
    // out still has a place to start again.
    if (level > 1) lights.Set(level - 1, 0);
    session.give(gemFrom(session, level));
    ack.set_lisdropstone(1);
    // The list counts from 0, so index level is the seam after this one. On the last seam, or
    // without luck, lnextid stays unset.
    if (level < lights.size() && session.world.random(2)) {
        lights.Set(level, 1);
        ack.set_lnextid(level + 1);
    }
    session.reply(ack);
}

}  // namespace

// The handlers can't be named outside this file, so a request reaches its handler through its row
// here.
Answers gemAnswers() {
    return {
        {MessageId::EquipMakeSlotReq, answer(openSocket)},
        {MessageId::EquipEmbedStoneReq, answer(setGem)},
        {MessageId::EquipUnEmbedStoneReq, answer(freeGem)},
        {MessageId::StoneDevourReq, answer(devourLoose)},
        {MessageId::EquipDevourStoneReq, answer(devourIntoSocket)},
        {MessageId::StoneDevourEquipReq, answer(devourFromSocket)},
        {MessageId::EquipDevourEquipReq, answer(devourBetweenSockets)},
        {MessageId::StoneFindDataReq, answer(showTower)},
        {MessageId::StoneFindReq, answer(hunt)},
    };
}

}  // namespace stand_in
