/*
 * Turns the bytes of one connection into frames and answers each in turn. answer brings time,
 * calendar and energy up to date, parses the request and hands it to the handler for its id, or
 * sends a reply filled in from the request. Handlers change the player through set, give, take and
 * their like, which also push the change to the game. The current request is kept in asked_ and
 * request_, so replies can only be made while one is being answered. The town holds what sessions
 * share, such as the list of them all and the ids to refuse, lose or ignore.
 */
#include "server/session.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <cstdio>
#include <limits>
#include <utility>

#include "server/answers/answers.h"
#include "server/calendar.h"
#include "server/energy.h"
#include "server/general.h"
#include "server/strength.h"

namespace stand_in {

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// In lower case, because fields are looked up by their lower-case names.
constexpr char resultCode[] = "rescode";

// Reflection insists on matching types, so copyField may only be called for fields that pass this.
bool sameKind(const FieldDescriptor& a, const FieldDescriptor& b) {
    return a.type() == b.type() && a.is_repeated() == b.is_repeated() && a.message_type() == b.message_type();
}

void copyField(const Message& from, const FieldDescriptor* source, Message& to,
               const FieldDescriptor* target) {
    const auto* read = from.GetReflection();
    const auto* write = to.GetReflection();
    if (source->is_repeated()) {
        // Of the repeated fields only int32 lists are copied; others stay empty.
        if (source->cpp_type() != FieldDescriptor::CPPTYPE_INT32) return;
        for (int i = 0; i < read->FieldSize(from, source); ++i)
            write->AddInt32(&to, target, read->GetRepeatedInt32(from, source, i));
    } else if (read->HasField(from, source)) {
        switch (source->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                return write->SetInt32(&to, target, read->GetInt32(from, source));
            case FieldDescriptor::CPPTYPE_INT64:
                return write->SetInt64(&to, target, read->GetInt64(from, source));
            case FieldDescriptor::CPPTYPE_STRING:
                return write->SetString(&to, target, read->GetString(from, source));
            default:
                return;
        }
    }
}

// For required fields, without which protobuf regards a message as incomplete. Kinds not listed
// here are left unset.
void setNeutral(Message& message, const FieldDescriptor* field) {
    const auto* access = message.GetReflection();
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return access->SetInt32(&message, field, 0);
        case FieldDescriptor::CPPTYPE_INT64:
            return access->SetInt64(&message, field, 0);
        case FieldDescriptor::CPPTYPE_FLOAT:
            return access->SetFloat(&message, field, 0);
        case FieldDescriptor::CPPTYPE_STRING:
            return access->SetString(&message, field, "");
        // The only flags that replies must have tell that a list is complete, or that an arena is closed.
        case FieldDescriptor::CPPTYPE_BOOL:
            return access->SetBool(&message, field, field->name() == "isend");
        default:
            return;
    }
}

// Which server an id belongs to; the wrong one does not know it.
bool belongsTo(const MessageKind& kind, ServerKind server) {
    switch (server) {
        case ServerKind::Account:
            return kind.road == Road::Account;
        case ServerKind::ChatLookup:
            return kind.road == Road::ChatLookup;
        case ServerKind::Chat:
            return kind.id == MessageId::Rapid || kind.id == MessageId::KeepAlive;
        case ServerKind::Gate:
            // A comparison, so the order in which Road declares its values matters here.
            return kind.road <= Road::Immediate;
    }
    return false;
}

// The chat server answers a login with an id of its own.
MessageId replyTo(const MessageKind& request, ServerKind server) {
    return request.replies[server == ServerKind::Chat && request.id == MessageId::Rapid ? 1 : 0];
}

// These two speak without a cipher: their sessions hold a null one, which reader and packer are
// given as it is.
bool isPlain(ServerKind server) { return server == ServerKind::Chat || server == ServerKind::ChatLookup; }

}  // namespace

Session::Session(ServerKind kind, Town& town, Connection& connection, int server)
    : world(town.world),
      town(town),
      kind(kind),
      server(server),
      connection_(connection),
      cipher_(isPlain(kind) ? nullptr : std::make_unique<AES>(town.wire)) {
    // The list holds bare pointers, so a session has to leave it before it is gone.
    town.sessions.push_back(this);
}

// StandInServers declares its loop after the town, so the loop, with the sessions in it, is
// destroyed while this list still exists.
Session::~Session() { town.sessions.erase(std::find(town.sessions.begin(), town.sessions.end(), this)); }

void Session::hear(std::string_view bytes) {
    // One piece of input may complete several frames, or none. An exception from an answer ends in
    // Loop::hear, which drops this peer.
    reader_.add(bytes);
    while (const auto frame = reader_.next(cipher_.get())) answer(*frame);
}

// The game shows regularly that it is there, unless its device sleeps. What was before midnight belongs to
// another day.
void Session::countTime() {
    // The time is noted even before a player is chosen, so the first frame after that counts only
    // the gap since the previous one.
    const int now = world.clock.seconds(), today = world.clock.today(), since = std::exchange(heardAt_, now);
    if (!player || kind != ServerKind::Gate) return;
    if (player->played_day() != today) player->clear_played();
    player->set_played_day(today);
    player->set_last_seen(now);
    // Ten seconds after midnight a gap of twenty counts as ten at most, the rest being
    // yesterday's. A clock that was set back counts as zero.
    const int most = std::min(world.clock.secondOfDay(), World::kLongestSilence);
    player->set_played(player->played() + std::clamp(now - since, 0, most));
}

// Now and then the game looks for the chat again by itself, which says nothing of what its player does.
bool Session::isForChat(MessageId id) const {
    return kind == ServerKind::Chat || kind == ServerKind::ChatLookup || id == MessageId::ChatReady;
}

void Session::answer(const Frame& frame) {
    countTime();
    keepCalendar(town);
    // Noted before any check, so ids that get no answer are in the list, too.
    if (!isForChat(frame.id)) town.received.push_back(frame.id);
    asked_ = findMessage(frame.id);
    // Unknown ids, those of another server and silenced ones end here without a reply.
    if (!asked_ || !belongsTo(*asked_, kind) || town.silent.count(frame.id)) return;
    // Before a role is chosen the gate knows only those who log in.
    const bool inGame = player || kind != ServerKind::Gate;
    if (!inGame && frame.id != MessageId::Rapid && frame.id != MessageId::SelectRole) return;
    // Comes before the handler, so that it works with the energy of this moment and the game has
    // been told of it. Here set serves to push the value.
    if (player && kind == ServerKind::Gate && recoverEnergy(*player, world))
        set(ENERGY, trait(*player, ENERGY));

    // Requests without a body leave this null, and handlers are given that null.
    request_.reset(asked_->body ? asked_->body->New() : nullptr);
    if (request_) readBody(frame.payload, *request_);
    // extract also removes the entry, so one refusal serves for one request. It comes after the
    // parsing because the reply repeats fields of the request.
    if (const auto refused = town.refused.extract(frame.id))
        return reply(static_cast<ResultCode>(refused.mapped()));
    granted_ = false;
    if (const Answer* known = findAnswer(frame.id))
        (*known)(*this, request_.get());
    else
        reply();
    // granted_ tells whether the last reply carried kOk. A refusal, or a reply without a result
    // code, counts towards no mission.
    if (granted_ && player) countTowardsMissions(*this, frame.id);
}

void Session::send(MessageId id, const Message& body) {
    // Asking also counts, so it must happen exactly once for each message.
    if (town.loses(id)) return;
    const FrameHead head{id, static_cast<std::uint64_t>(account), kLongestReply};
    if (const auto frame = packFrame(head, &body, cipher_.get()))
        connection_.send(*frame);
    else
        std::fprintf(stderr, "not sent, too long: %s\n", describe(id).c_str());
}

void Session::send(MessageId id) {
    if (!town.loses(id)) connection_.send(*packFrame({id}, nullptr, nullptr));
}

void Session::reply(const Message& body) {
    // Where the field exists it has to be an int32, as GetInt32 accepts nothing else.
    const FieldDescriptor* code = body.GetDescriptor()->FindFieldByLowercaseName(resultCode);
    granted_ = code && body.GetReflection()->GetInt32(body, code) == kOk;
    send(replyTo(*asked_, kind), body);
}

void Session::repeat(const Message& body) {
    reply(body);
    // Clears what reply has just set, so that an answer given again does not count towards
    // missions twice.
    granted_ = false;
}

void Session::reply(ResultCode code) {
    const MessageKind* kind = findMessage(replyTo(*asked_, this->kind));
    if (!kind) return;  // the game expects none
    // Without a body there is no result code, so granted_ stays as it was.
    if (!kind->body) return send(kind->id);
    const std::unique_ptr<Message> body(kind->body->New());
    fillReply(*body, code);
    reply(*body);
}

void Session::fillReply(Message& body, ResultCode code) const {
    const auto* type = body.GetDescriptor();
    for (int i = 0; i < type->field_count(); ++i) {
        const FieldDescriptor* field = type->field(i);
        const FieldDescriptor* asked =
            request_ ? request_->GetDescriptor()->FindFieldByLowercaseName(field->lowercase_name()) : nullptr;
        // The neutral value goes in first; the code or the value from the request then replaces
        // it. So a required field that the request lacks is still filled.
        if (field->is_required()) setNeutral(body, field);
        if (field->lowercase_name() == resultCode)
            body.GetReflection()->SetInt32(&body, field, code);
        else if (asked && sameKind(*asked, *field))
            copyField(*request_, asked, body, field);
    }
}

void Session::change(Trait what, int by) {
    // Summed in 64 bits and capped: 2147483647 plus 1 stays 2147483647 instead of turning
    // negative.
    const std::int64_t sum = std::int64_t{trait(*player, what)} + by;
    set(what, static_cast<int>(std::min<std::int64_t>(sum, std::numeric_limits<int>::max())));
}

// Needs a player. The game is sent the new value, not the difference.
void Session::set(Trait what, int value) {
    setTrait(*player, what, value);
    ObjectPropUpdate update;
    update.set_uidobject(player->role());
    auto* property = update.add_propinfoarray();
    property->set_npropid(what);
    property->set_npropvalue(value);
    send(MessageId::ObjectPropUpdate, update);
}

// On false the refusal has already been sent, so the caller must return without another reply. A
// negative price is refused, as it would add money; a price of zero succeeds without a push.
bool Session::pay(Trait currency, int price) {
    if (price < 0 || trait(*player, currency) < price) {
        reply(currency == PREMIUM ? kNoPremium : currency == COINS ? kNoCoins : kRefused);
        return false;
    }
    if (price > 0) change(currency, -price);
    return true;
}

namespace {

GoodsPropUpdate updateOf(const Goods& goods, const Player& owner, World& world) {
    GoodsPropUpdate update;
    update.set_dbid(goods.id());
    update.set_ncontainertype(static_cast<int>(containerOf(goods.model())));
    describeGoods(goods, owner, world, *update.mutable_propinfoarray());
    return update;
}

// These containers keep one entry with a count for each model; elsewhere each piece is an entry
// with its own id.
bool stacks(int model) {
    const Container container = containerOf(model);
    return container == Container::Items || container == Container::Chips;
}

}  // namespace

bool Session::hasRoomFor(int generals) {
    constexpr int kFirstRoom = 40, kHighestLevelForRoom = 100;
    // At level 30 with 5 more slots there is room for 40 + 30 + 5 = 75 cards: with 74 held one
    // more fits, with 75 the refusal is sent from here. Levels above 100 add nothing.
    const int room =
        kFirstRoom + std::min(trait(*player, LEVEL), kHighestLevelForRoom) + trait(*player, BAG_SLOTS);
    for (const Goods& goods : player->goods()) generals += containerOf(goods.model()) == Container::Cards;
    if (generals > room) reply(kNoRoom);
    return generals <= room;
}

// A stack that exists grows and is told as changed; anything else becomes a new entry, told as
// created. The caller gets the entry itself, not a copy.
Goods& Session::give(int model, int count) {
    if (stacks(model))
        for (auto& goods : *player->mutable_goods())
            if (goods.model() == model) {
                goods.set_count(goods.count() + count);
                changed(goods);
                return goods;
            }
    auto& goods = *player->add_goods();
    goods.set_id(world.newId());
    goods.set_model(model);
    if (stacks(model)) goods.set_count(count);
    if (containerOf(model) == Container::Equipment) goods.set_level(0);
    // Sockets are added before the push, so the game hears of the new goods complete with them.
    for (int i = number(world.tables.model(model), "init_slot"); i > 0; --i)
        goods.add_gems()->set_model(kEmptySocket);
    send(MessageId::GoodsCreated, updateOf(goods, *player, world));
    // Three pieces that do not stack become three entries with three pushes, and the last one is
    // returned.
    return !stacks(model) && count > 1 ? give(model, count - 1) : goods;
}

void Session::tell(const Goods& goods) { send(MessageId::GoodsChanged, updateOf(goods, *player, world)); }

void Session::changed(const Goods& goods) {
    tell(goods);
    // Goods that are worn bear on their wearer, so he is told again as well, and through the
    // recursion whatever depends on him.
    if (const Goods* wearer = goods.wearer() ? owned(goods.wearer()) : nullptr) changed(*wearer);
    if (assists(*player, goods.id())) regroup([] {});
}

// The line is gathered before and after the change, so those who leave it are told as well as
// those who join; the set keeps anyone from being told twice. The change must not remove goods of
// the line, since each id is looked up again at the end.
void Session::regroup(const std::function<void()>& change) {
    std::set<int> concerned;
    const auto addLine = [&] {
        for (const Goods& goods : player->goods())
            if (inLine(*player, goods.id())) concerned.insert(goods.id());
    };
    addLine();
    change();
    addLine();
    for (int id : concerned) tell(*owned(id));
}

Goods* Session::owned(int id) {
    for (auto& goods : *player->mutable_goods())
        if (goods.id() == id) return &goods;
    return nullptr;
}

// Removes without telling the game; take sends the message for that. References to goods must not
// be used afterwards.
void Session::drop(int id) {
    auto& all = *player->mutable_goods();
    all.erase(std::remove_if(all.begin(), all.end(), [id](const auto& goods) { return goods.id() == id; }),
              all.end());
}

void Session::take(int id, int count) {
    Goods* goods = owned(id);
    if (!goods) return;
    // Of 5 in a stack, taking 3 leaves 2, while taking 5 or more removes the entry. For goods that
    // do not stack the count is ignored.
    if (stacks(goods->model()) && goods->count() > count) {
        goods->set_count(goods->count() - count);
        return changed(*goods);
    }
    DeleteItem gone;
    gone.set_dbid(id);
    gone.set_type(static_cast<int>(containerOf(goods->model())));
    // Only now, as the message needed the model, and goods points to nothing valid from here on.
    drop(id);
    send(MessageId::DeleteItem, gone);
}

Goods* Session::ownedModel(int model) {
    for (auto& goods : *player->mutable_goods())
        if (goods.model() == model) return &goods;
    return nullptr;
}

bool Session::spend(const std::vector<int>& modelsAndCounts) {
    // Everything is checked before anything is taken, so if the second kind is short, the first
    // stays untouched.
    for (size_t i = 0; i + 1 < modelsAndCounts.size(); i += 2) {
        const Goods* goods = ownedModel(modelsAndCounts[i]);
        if (!goods || goods->count() < modelsAndCounts[i + 1]) return false;
    }
    for (size_t i = 0; i + 1 < modelsAndCounts.size(); i += 2)
        take(ownedModel(modelsAndCounts[i])->id(), modelsAndCounts[i + 1]);
    return true;
}

bool Town::isOpen(int server) const {
    constexpr int kOpen = 1;
    const auto listed = serverStates.find(server);
    // Only the lowest bit decides: state 3 is open, state 2 is not, and neither is a server that
    // is not listed.
    return listed != serverStates.end() && (listed->second & kOpen);
}

bool Town::loses(MessageId id) {
    const auto counted = lost.find(id);
    // A count of 2 lets the first message through and loses the second; after that it falls below
    // zero and later ones pass. Silent ids are lost each time.
    const bool isNext = counted != lost.end() && --counted->second == 0;
    return isNext || silent.count(id) > 0;
}

Session* Town::sessionOf(int role) const {
    for (Session* session : sessions)
        if (session->kind == ServerKind::Gate && session->player && session->player->role() == role)
            return session;
    return nullptr;
}

}  // namespace stand_in
