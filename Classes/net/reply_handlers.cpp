/*
 * Finds the handler for a reply's id in one map gathered from the tables of all themes.
 */
#include "Classes/net/reply_handlers.h"

#include <unordered_map>

const ReplyHandler* findReplyHandler(MessageId id) {
    // Built at the first call, not at start-up, when tables defined in other files might not be
    // filled yet. If an id occurs twice, emplace keeps the first row.
    static const auto all = [] {
        std::unordered_map<MessageId, ReplyHandler> byId;
        for (const ReplyHandlers* theme :
             {&loginSync, &goodsReplies, &cardReplies, &gearReplies, &stageReplies, &playerReplies,
              &chatReplies, &mailReplies, &missionReplies, &sessionNotices})
            for (const ReplyHandler& handler : *theme) byId.emplace(handler.id, handler);
        return byId;
    }();
    const auto found = all.find(id);
    return found == all.end() ? nullptr : &found->second;
}
