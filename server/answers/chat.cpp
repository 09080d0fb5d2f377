// Lines go in at the gate and come out on the chat connections.
#include <algorithm>

#include "Classes/proto/Chat.pb.h"
#include "server/answers/answers.h"

namespace stand_in {

namespace {

constexpr int kHorn = 3054, kMostHorns = 99, kHornPrice = 10;

// Walks over all connections of the town and sends to chat ones that have a player and pass the
// test. The speaker isn't left out: if his chat is open he gets his own line back.
void deliver(Session& session, const ChatMessage& line,
             bool (*hears)(const Player& listener, const Player& speaker)) {
    for (Session* other : session.town.sessions)
        if (other->kind == ServerKind::Chat && other->player && hears(*other->player, *session.player))
            other->send(MessageId::ChatLine, line);
}

void whisper(Session& session, const ChatMessage& line, const std::string& listener) {
    const Player* player = session.world.playerNamed(listener);
    if (!player) return session.reply(kRefused);
    // A played listener counts as reached only if one of his chat connections is open; with
    // several, each gets the line. Otherwise the speaker is told that it failed.
    bool isHeard = !player->has_account();  // nobody plays him, but he is always there
    for (Session* other : session.town.sessions) {
        if (other->kind != ServerKind::Chat || other->player != player) continue;
        other->send(MessageId::ChatLine, line);
        isHeard = true;
    }
    session.reply(isHeard ? kOk : kRefused);
}

void speak(Session& session, const ChatMessage& request) {
    ChatMessage line = request;
    // Name and VIP level are written over from the session, so listeners see who really spoke. In
    // a private line the request's name is the listener, which is why whisper gets it from the
    // request and not from the changed copy.
    line.set_name(session.player->name());
    line.set_viplevel(trait(*session.player, VIP));
    switch (request.type()) {
        case CHAT_TYPE_PRIVATE:
            return whisper(session, line, request.name());
        case CHAT_TYPE_GANG:
            return deliver(session, line, [](const Player& listener, const Player& speaker) {
                // The first test keeps out players without a guild, whose zeros would otherwise
                // match each other.
                return listener.guild() && listener.guild() == speaker.guild();
            });
        case CHAT_TYPE_GLOBAL_SERVER:
            return deliver(session, line, [](const Player&, const Player&) { return true; });
    }
}

void buyHorns(Session& session, const BuyChatHorn& request) {
    // A count of 0 or less buys one horn; 150 buys 99, for 990.
    const int count = std::clamp(request.count(), 1, kMostHorns);
    if (!session.pay(PREMIUM, count * kHornPrice)) return;
    session.give(kHorn, count);
    session.reply();
}

}  // namespace

Answers chatAnswers() {
    return {
        {MessageId::SendChatLine, answer(speak)},
        {MessageId::BuyChatHorn, answer(buyHorns)},
    };
}

}  // namespace stand_in
