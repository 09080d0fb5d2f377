// The name of every message that travels between the game and its servers.
#pragma once

#include <cstdint>

enum class MessageId : std::uint32_t {
    None = 0,
#define ASK(id, name, ...) name = id,
#define TELL(id, name, ...) name = id,
#define HEAR(id, name, ...) name = id,
#include "Classes/net/messages.def"
#undef ASK
#undef TELL
#undef HEAR
};
