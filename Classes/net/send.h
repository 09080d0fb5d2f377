#pragma once
// The one way out for every message.

#include "Classes/net/message_id.h"

namespace google::protobuf {
class MessageLite;
}

// Builds, measures, frames and enciphers it, hands it to its road, and only then awaits its reply. False,
// with a log line, when it is too long: nothing is sent and nothing awaited.
bool sendMessage(MessageId id, const google::protobuf::MessageLite* body = nullptr);
