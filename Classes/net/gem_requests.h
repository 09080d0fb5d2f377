#pragma once
// Gems that are set or merged leave the bag. The answer says so; should it stay away, the change that the
// servers tell of meanwhile does, or the player would see a gem in two places.

#include <vector>

#include "Classes/net/message_id.h"

namespace google::protobuf {
class MessageLite;
}

struct SpentGems {
    int on = 0;  // the piece or gem that changes with it
    std::vector<int> gone{};
};
bool sendGemRequest(MessageId id, const google::protobuf::MessageLite& body, const SpentGems& spent);

void goodsHaveChanged(int dbId);
