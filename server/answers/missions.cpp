// Missions and the bonus for the day's activity points.
#include <algorithm>

#include "Classes/proto/TaskPart.pb.h"
#include "server/answers/answers.h"
#include "server/calendar.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

// Keeps a player's missions moving and pays for them. Ordinary missions go from kNew through
// kRunning and kDone to kRewarded: countTowardsMissions measures the goal after a given request,
// finish pays, and moveOn replaces the mission with its successor. Daily missions are paid the
// moment the goal is met, skip kDone, stay in the list and are reset by renewDailyMissions.
// Activity points earned on the way unlock the bonuses of claimBonus.
constexpr int kDaily = 3;  // of a mission's types
enum MissionState { kNew = 3, kRunning = 4, kDone = 6, kRewarded = 7 };

// Missions and activity bonuses name their reward columns alike, so both kinds of row are read
// here.
Reward rewardIn(const Json::Value& row) {
    Reward reward;
    reward.coins = number(row, "money_get");
    reward.exp = number(row, "exp_get");
    reward.premium = number(row, "rmb_get");
    reward.goods = pilesIn(row, "item_get");
    return reward;
}

bool isDaily(World& world, const Mission& mission) {
    return number(world.tables.row("mission", "id", mission.id()), "type") == kDaily;
}

Mission* missionOf(Player& player, int id) {
    for (Mission& mission : *player.mutable_missions())
        if (mission.id() == id) return &mission;
    return nullptr;
}

void tellState(Session& session, const Mission& mission) {
    ActorUpdateTaskAck update;
    update.set_ntaskid(mission.id());
    update.set_ntaskstate(mission.state());
    session.send(MessageId::ActorUpdateTaskAck, update);
}

void setState(Session& session, Mission& mission, MissionState state) {
    mission.set_state(state);
    tellState(session, mission);
}

// What some missions count, and the requests that do it.
constexpr struct {
    // A mission counts a deed when this column of its row is not 0. Several requests may feed one
    // column, but each request is listed once, so a single request adds at most 1.
    const char* column;
    MessageId request;
} deeds[] = {{"challenge_win_times", MessageId::ReportStage},
             {"challenge_win_times", MessageId::AutoPassInstanceReq},
             {"challenge_win_times", MessageId::VIPPassInstanceReq},
             {"equip_enhance_times", MessageId::EnhanceEquipReq},
             {"card_level_up", MessageId::CardDevour},
             {"find_gem", MessageId::StoneFindReq},
             {"arena_times", MessageId::FightLadder},
             {"arena_times", MessageId::FightSeason},
             {"world_boss", MessageId::ReportWorldBoss}};

// Keeps the two lowest bits of the pass value, so the result is 0 to 3: a pass of 6 gives 2. A
// stage that the player does not have gives 0.
int starsIn(const Player& player, int stage) {
    constexpr int kEasiest = 3;
    for (const Stage& known : player.stages())
        if (known.id() == stage) return known.pass() & kEasiest;
    return 0;
}

// The goal is met once reached is at least wanted. In goalOf, a wanted of 0 means that no counting
// column applied.
struct Goal {
    int reached, wanted;
};

// Tries the kinds of goal in order: counted deeds, level, stars in a stage, stage finished. With
// challenge_win_times 3 and progress 1, ReportStage gives 2 of 3, while an unrelated request
// leaves 1 of 3.
Goal goalOf(Session& session, const Mission& mission, MessageId request) {
    const Player& player = *session.player;
    const Json::Value& row = session.world.tables.row("mission", "id", mission.id());
    Goal counted{mission.progress(), 0};
    for (const auto& deed : deeds)
        if (const int wanted = number(row, deed.column))
            counted = {counted.reached + (deed.request == request), wanted};
    if (counted.wanted) return counted;
    // Level and stage goals look at the player as he is now, so one that was reached earlier is
    // met at the next count whatever the request was.
    if (const int level = number(row, "level_finish")) return {trait(player, LEVEL), level};
    if (const auto stars = numbers(row, "chapter_star_finish"); stars.size() > 1)
        return {starsIn(player, stars[0]), stars[1]};
    const auto stage = numbers(row, "chapter_finish");
    // A row with none of the goal columns ends here as 0 of 1 and stays open.
    return {!stage.empty() && starsIn(player, stage[0]) > 0, 1};
}

void tellProgress(Session& session, const Mission& mission) {
    ActorUpdateTaskNumAck update;
    update.set_ntaskid(mission.id());
    update.set_ntasknum(mission.progress());
    session.send(MessageId::ActorUpdateTaskNumAck, update);
}

void setProgress(Session& session, Mission& mission, int progress) {
    // Most requests change nothing for a mission, and the client is then not told.
    if (progress == mission.progress()) return;
    mission.set_progress(progress);
    tellProgress(session, mission);
}

// The caller must make sure that the id is not in the list yet, because missionOf returns the
// first match. The add message precedes the state, which refers to the mission by id.
void add(Session& session, int id) {
    session.player->add_missions()->set_id(id);
    ActorTaskAddAck added;
    added.set_ntaskid(id);
    session.send(MessageId::ActorTaskAddAck, added);
    setState(session, *missionOf(*session.player, id), kNew);
}

// Each of the others leads to the next of its kind; daily ones stay.
void moveOn(Session& session, int id) {
    Tables& tables = session.world.tables;
    const int type = number(tables.row("mission", "id", id), "type");
    if (type == kDaily) return;
    auto& missions = *session.player->mutable_missions();
    // remove_if moves the remaining missions forward, so pointers into the list taken earlier must
    // not be used after this.
    missions.erase(std::remove_if(missions.begin(), missions.end(),
                                  [=](const Mission& mission) { return mission.id() == id; }),
                   missions.end());
    ActorTaskDeleteAck gone;
    gone.set_ntaskid(id);
    session.send(MessageId::ActorTaskDeleteAck, gone);
    // The successor is the next id, provided it has the same type: after 12 comes 13, or nothing
    // if 13 belongs to another kind. The check for one already held prevents a duplicate.
    const bool hasNext = number(tables.row("mission", "id", id + 1), "type") == type;
    if (hasNext && !missionOf(*session.player, id + 1)) add(session, id + 1);
}

void reward(Session& session, const Json::Value& mission) {
    grant(session, rewardIn(mission));
    if (const int points = number(mission, "active_point_get")) session.change(ACTIVE_POINTS, points);
}

void accept(Session& session, const ActorAcceptTaskReq& request) {
    if (Mission* mission = missionOf(*session.player, request.ntaskid()); mission && mission->state() == kNew)
        setState(session, *mission, kRunning);
}

void finish(Session& session, const ActorFinishTaskReq& request) {
    Mission* mission = missionOf(*session.player, request.ntaskid());
    // Paying requires kDone, so a repeated request is refused: by then the mission is rewarded or
    // gone.
    if (!mission || mission->state() != kDone) return session.reply(kRefused);
    const Json::Value& row = session.world.tables.row("mission", "id", mission->id());
    reward(session, row);
    session.reply();
    setState(session, *mission, kRewarded);
    // Has to come last, because it may delete the mission that the pointer above refers to.
    moveOn(session, request.ntaskid());
}

void claimBonus(Session& session, const ActivePointBonusReq& request) {
    const Json::Value& row = session.world.tables.row("active_point_bonus", "id", request.lid());
    const int claimed = trait(*session.player, ACTIVE_BONUSES);
    // Each bonus has its own bit in ACTIVE_BONUSES. Ids 1 to 30 keep the shift inside a positive
    // int; others give 0 and are refused. Id 2 is bit 4, so with 6 already claimed it is refused.
    const int bit = request.lid() > 0 && request.lid() < 31 ? 1 << request.lid() : 0;
    if (!bit || claimed & bit || trait(*session.player, ACTIVE_POINTS) < number(row, "active_point"))
        return session.reply(kRefused);
    session.set(ACTIVE_BONUSES, claimed | bit);
    grant(session, rewardIn(row));
    session.reply();
}

}  // namespace

// Works without a session and sends nothing; tellDailyMissions is the counterpart that informs a
// connected client.
void renewDailyMissions(World& world, Player& player) {
    for (Mission& mission : *player.mutable_missions()) {
        if (!isDaily(world, mission)) continue;
        mission.clear_progress();
        mission.set_state(kNew);
    }
}

void tellDailyMissions(Session& session) {
    for (const Mission& mission : session.player->missions()) {
        if (!isDaily(session.world, mission)) continue;
        tellProgress(session, mission);
        tellState(session, mission);
    }
}

void countTowardsMissions(Session& session, MessageId request) {
    for (Mission& mission : *session.player->mutable_missions()) {
        // New missions count as well as running ones, so progress does not wait for accept.
        if (mission.state() >= kDone) continue;
        const Goal goal = goalOf(session, mission, request);
        // The stored progress stops at the goal: 5 reached of 3 wanted is kept and shown as 3.
        setProgress(session, mission, std::min(goal.reached, goal.wanted));
        if (goal.reached < goal.wanted) continue;
        const Json::Value& row = session.world.tables.row("mission", "id", mission.id());
        // Nobody claims what a day's mission gives.
        if (number(row, "type") == kDaily) reward(session, row);
        setState(session, mission, number(row, "type") == kDaily ? kRewarded : kDone);
    }
}

Answers missionAnswers() {
    return {
        {MessageId::ActorAcceptTaskReq, answer(accept)},
        {MessageId::ActorFinishTaskReq, answer(finish)},
        {MessageId::ActivePointBonusReq, answer(claimBonus)},
    };
}

}  // namespace stand_in
