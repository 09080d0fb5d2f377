/*
 * Turns the message list in messages.def into a table that can be searched by id. The list is
 * expanded once through macros, sorted on first use and then kept unchanged for the rest of the
 * run. Lookups and log names both rest on that order, and an id outside the table is an ordinary
 * case, not an error.
 */
#include "Classes/net/message_table.h"

#include <algorithm>
#include <cstdio>

#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Chat.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/proto/GameVersion.pb.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/proto/Message.pb.h"
#include "Classes/proto/OperatorRole.pb.h"
#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/proto/TaskPart.pb.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "Classes/proto/mail.pb.h"

namespace {

// Stands in the list for a message without a body, so that emptyBody can answer null for it.
struct NoBody {};

template <class Body>
const google::protobuf::Message* emptyBody() {
    if constexpr (std::is_same_v<Body, NoBody>)
        return nullptr;
    else
        return &Body::default_instance();
}

using Id = MessageId;

std::vector<MessageKind> buildTable() {
    // Each entry of the list becomes one row. Messages to the server carry their purpose and up to
    // two replies; heard ones are entered as Tell, without replies, so awaited() is false for
    // them.
    return {
#define SEND(purpose, id, name, Body, road, ...) \
    {Id::name, #name, Direction::ToServer, emptyBody<Body>(), Road::road, Purpose::purpose, {__VA_ARGS__}},
#define ASK(...) SEND(Ask, __VA_ARGS__)
#define ORDER(...) SEND(Order, __VA_ARGS__)
#define STEP(...) SEND(Step, __VA_ARGS__)
#define TELL(...) SEND(Tell, __VA_ARGS__)
#define HEAR(id, name, Body, road) \
    {Id::name, #name, Direction::FromServer, emptyBody<Body>(), Road::road, Purpose::Tell, {}},
#include "Classes/net/messages.def"
#undef SEND
    };
}

}  // namespace

const std::vector<MessageKind>& allMessages() {
    static const std::vector<MessageKind> table = [] {
        auto rows = buildTable();
        // findMessage searches by halves and would miss rows if they were not in ascending order
        // of id.
        std::sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a.id < b.id; });
        return rows;
    }();
    return table;
}

const MessageKind* findMessage(MessageId id) {
    const auto& table = allMessages();
    // Finds the first row whose id is not below the wanted one, which need not be a match. With
    // ids 5 and 9, a search for 7 stops at 9, and the comparison below turns that into null.
    auto row = std::lower_bound(table.begin(), table.end(), id,
                                [](const MessageKind& kind, MessageId wanted) { return kind.id < wanted; });
    return row != table.end() && row->id == id ? &*row : nullptr;
}

// An id that is not in the table is described by its number alone.
std::string describe(MessageId id) {
    char number[16];
    std::snprintf(number, sizeof number, "0x%08x", static_cast<unsigned>(id));
    const MessageKind* kind = findMessage(id);
    return kind ? std::string(kind->name) + ' ' + number : number;
}
