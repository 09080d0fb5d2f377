// What is known of each message id: its body, the road it takes and the reply that is awaited.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/net/message_id.h"

namespace google::protobuf {
class Message;
}

enum class Direction { ToServer, FromServer };

// The connection a message travels on; the gate has three ways into its send queue.
enum class Road { Ordinary, Priority, Immediate, Account, ChatLookup, Chat, Gate = Ordinary };

// What is to become of it when the connection fails; see messages.def.
enum class Purpose { Ask, Order, Step, Tell };

struct MessageKind {
    MessageId id;
    const char* name;
    Direction direction;
    const google::protobuf::Message* body;  // an empty one to make others from; null when there is no body
    Road road;
    Purpose purpose;
    std::array<MessageId, 2> replies;  // None where there are fewer

    // The client blocks touches until the first reply is there.
    bool awaited() const { return purpose != Purpose::Tell; }
};

const std::vector<MessageKind>& allMessages();

// Null for an id that is not in the table; scripts may use such ids.
const MessageKind* findMessage(MessageId id);

// "SelectRole 0x1000000a", for log lines.
std::string describe(MessageId id);
