// The name of every message that travels between the game and its servers.
#pragma once

#include <cstdint>

enum class MessageId : std::uint32_t {
    None = 0,
#define TO_SERVER(id, name, ...) name = id,
#define HEAR(id, name, ...) name = id,
#include "Classes/net/messages.def"
};
