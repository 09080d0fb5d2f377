#pragma once
// The one way out for every message.

#include <cstdint>
#include <optional>
#include <string_view>

#include "Classes/net/message_table.h"

namespace google::protobuf {
class MessageLite;
}

enum class Await { asUsual, never };
struct SendOptions {
    Await await = Await::asUsual;
    std::optional<uint64_t> account = {};  // in place of the one that plays
    std::optional<Road> road = {};         // in place of the usual one
};

// Builds, measures, frames and enciphers it, hands it to its road, and only then awaits its reply. False,
// with a log line, when it is too long or its road is closed: nothing is sent and nothing awaited. An order
// is also refused, and the player told, while nobody knows what became of those before it.
bool sendMessage(MessageId id, const google::protobuf::MessageLite* body = nullptr,
                 const SendOptions& options = {});
bool sendPayload(MessageId id, std::string_view payload, const SendOptions& options = {});

// The same, but not while an earlier one waits for its reply: two fingers can touch two buttons at once.
bool sendOnce(MessageId id, const google::protobuf::MessageLite* body = nullptr);
