#pragma once
// How the servers are made to lose their answers.

#include "Classes/net/message_table.h"
#include "tests/net/game.h"

// As the servers' words have it.
inline std::string hex(MessageId id) {
    const std::string described = describe(id);
    return described.substr(described.rfind(' ') + 1);
}

inline void silenceAnswers(const MessageKind& request) {
    for (const MessageId reply : request.replies)
        if (reply != MessageId::None) Game::server("silent " + hex(reply));
}

// With it go the silences.
inline void restartGate() {
    Game::server("stop gate");
    Game::server("silent");
    Game::server("start gate");
}
