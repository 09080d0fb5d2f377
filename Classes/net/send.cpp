#include "Classes/net/send.h"

#include "Classes/net/message_table.h"
#include "engine/base/log.h"

// No connection yet: everything stays here.
bool sendMessage(MessageId id, const google::protobuf::MessageLite*) {
    engine::log("not sent: " + describe(id));
    return false;
}
