// Missions and the bonus for the day's activity points.
#include "Classes/proto/TaskPart.pb.h"
#include "server/answers/answers.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

enum MissionState { kNew = 3, kRunning = 4, kDone = 6, kRewarded = 7 };

Reward rewardIn(const Json::Value& row) {
    Reward reward;
    reward.coins = number(row, "money_get");
    reward.exp = number(row, "exp_get");
    reward.premium = number(row, "rmb_get");
    reward.goods = pilesIn(row, "item_get");
    return reward;
}

Mission* missionOf(Player& player, int id) {
    for (Mission& mission : *player.mutable_missions())
        if (mission.id() == id) return &mission;
    return nullptr;
}

void setState(Session& session, Mission& mission, MissionState state) {
    mission.set_state(state);
    ActorUpdateTaskAck update;
    update.set_ntaskid(mission.id());
    update.set_ntaskstate(state);
    session.send(MessageId::ActorUpdateTaskAck, update);
}

void accept(Session& session, const ActorAcceptTaskReq& request) {
    if (Mission* mission = missionOf(*session.player, request.ntaskid()); mission && mission->state() == kNew)
        setState(session, *mission, kRunning);
}

void finish(Session& session, const ActorFinishTaskReq& request) {
    Mission* mission = missionOf(*session.player, request.ntaskid());
    if (!mission || mission->state() != kDone) return session.reply(kRefused);
    const Json::Value& row = session.world.tables.row("mission", "id", mission->id());
    grant(session, rewardIn(row));
    if (const int points = number(row, "active_point_get")) session.change(ACTIVE_POINTS, points);
    session.reply();
    setState(session, *mission, kRewarded);
}

void claimBonus(Session& session, const ActivePointBonusReq& request) {
    const Json::Value& row = session.world.tables.row("active_point_bonus", "id", request.lid());
    const int claimed = trait(*session.player, ACTIVE_BONUSES);
    const int bit = request.lid() > 0 && request.lid() < 31 ? 1 << request.lid() : 0;
    if (!bit || claimed & bit || trait(*session.player, ACTIVE_POINTS) < number(row, "active_point"))
        return session.reply(kRefused);
    session.set(ACTIVE_BONUSES, claimed | bit);
    grant(session, rewardIn(row));
    session.reply();
}

}  // namespace

Answers missionAnswers() {
    return {
        {MessageId::ActorAcceptTaskReq, answer(accept)},
        {MessageId::ActorFinishTaskReq, answer(finish)},
        {MessageId::ActivePointBonusReq, answer(claimBonus)},
    };
}

}  // namespace stand_in
