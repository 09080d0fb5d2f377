// Who answers what. A new answer is one function and one line in its theme's table; a request without one
// gets its reply with result code 1.
#pragma once

#include <functional>
#include <map>

#include "server/session.h"

namespace stand_in {

using Answer = std::function<void(Session&, const google::protobuf::Message*)>;
using Answers = std::map<MessageId, Answer>;

template <class Request>
Answer answer(void (*how)(Session&, const Request&)) {
    return [how](Session& session, const google::protobuf::Message* request) {
        how(session, static_cast<const Request&>(*request));
    };
}

inline Answer answer(void (*how)(Session&)) {
    return [how](Session& session, const google::protobuf::Message*) { how(session); };
}

Answers accountAnswers();
Answers loginAnswers();
Answers playerAnswers();
Answers campaignAnswers();
Answers cardAnswers();
Answers soulAnswers();
Answers assistantAnswers();
Answers equipmentAnswers();
Answers gemAnswers();
Answers skillAnswers();
Answers missionAnswers();
Answers activityAnswers();
Answers mailAnswers();
Answers friendAnswers();
Answers chatAnswers();
Answers ladderAnswers();
Answers seasonAnswers();
Answers duelAnswers();
Answers bossAnswers();
Answers guildAnswers();
Answers guildGameAnswers();
Answers guardAnswers();

const Answer* findAnswer(MessageId id);

// One of the ways to fill the tavern, by its row in the table.
void inviteGuests(Session& session, int way);

// After each request that was granted.
void countTowardsMissions(Session& session, MessageId request);

}  // namespace stand_in
