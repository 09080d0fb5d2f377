#pragma once
// What each reply does to the models, before the scripts and the screens hear of it. Every theme keeps its
// rows beside its handlers.

#include <vector>

#include "Classes/net/frame.h"

struct ReplyHandler {
    MessageId id;
    void (*apply)(const Frame& frame);
};
using ReplyHandlers = std::vector<ReplyHandler>;

extern const ReplyHandlers loginSync;       // the player's data after the login, and what it asks for next
extern const ReplyHandlers cardReplies;     // line-up, assistants, soldiers, dismantled cards
extern const ReplyHandlers goodsReplies;    // everything the player owns
extern const ReplyHandlers gearReplies;     // gems, skills, broadcasts
extern const ReplyHandlers stageReplies;    // how far the player got, and the leave to fight
extern const ReplyHandlers playerReplies;   // attributes, friends, guild, activities
extern const ReplyHandlers chatReplies;     // what players say to each other
extern const ReplyHandlers mailReplies;     // the mailbox
extern const ReplyHandlers missionReplies;  // missions, their bonuses, the daily sign-in
extern const ReplyHandlers sessionNotices;  // the session ends or the client is too old

// The servers are about to list all that the player owns, while his screens stay. What is not on the lists is
// gone: the reply that told of it was lost.
void recountGoods();
// The screens that stayed open show what has changed meanwhile.
void showRecounted();

// Null when no theme has one for that id.
const ReplyHandler* findReplyHandler(MessageId id);
