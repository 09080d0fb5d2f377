// What the servers say of missions and the daily sign-in.

#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/TaskPart.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

// Task states as the server numbers them; statusOf translates them for the model.
enum TaskState { accepted = 3, begun = 4, running = 5, rewardWaits = 6, rewarded = 7 };

MissionMgr& missions() { return *ModelMgr::instance()->getMissionMgr(); }

// Several server states may share one status: 4 and 5 both give MISSION_RUNNING. A number not
// listed, such as 2, gives MISSION_NONE.
MissionStatus statusOf(int taskState) {
    switch (taskState) {
        case accepted:
            return MISSION_NEW;
        case begun:
        case running:
            return MISSION_RUNNING;
        case rewardWaits:
            return MISSION_COMPLETE;
        case rewarded:
            return MISSION_FINISHED;
        default:
            return MISSION_NONE;
    }
}

// The label joins id and name, as in "12_Hunt"; a mission without a name is still recorded, as
// "12_null".
void record(AnalyticsRecord what, int mission) {
    const std::string name = missions().getMissionName(mission);
    raiseAnalytics(what, {std::to_string(mission) + "_" + (name.empty() ? "null" : name)});
}

// The model is updated for every mission, but only main missions go on to analytics. Of their
// states just accepted and rewarded are recorded, so the steps between leave no record.
void stateChanged(const Frame& frame) {
    const auto task = readBody<ActorUpdateTaskAck>(frame.payload);
    missions().onUpdateMissionStatus(task.ntaskid(), statusOf(task.ntaskstate()));
    if (missions().getMissionType(task.ntaskid()) != MISSION_MAIN) return;
    if (task.ntaskstate() == accepted) record(AnalyticsRecord::missionBegun, task.ntaskid());
    if (task.ntaskstate() == rewarded) record(AnalyticsRecord::missionCompleted, task.ntaskid());
}

void progressChanged(const Frame& frame) {
    const auto task = readBody<ActorUpdateTaskNumAck>(frame.payload);
    missions().onUpdateMissionProgress(task.ntaskid(), task.ntasknum());
}

// Only the id arrives; whatever else belongs to the mission is up to MissionMgr.
void missionAdded(const Frame& frame) {
    missions().onAddNewMission(readBody<ActorTaskAddAck>(frame.payload).ntaskid());
}

void missionDeleted(const Frame& frame) {
    missions().onDeleteMission(readBody<ActorTaskDeleteAck>(frame.payload).ntaskid());
}

// The message serves as a mark and its body is not read. The recount is closed before the init
// flag goes up, so whoever sees the flag finds the recount ended.
void allMissionsSent(const Frame&) {
    missions().endRecount();
    missions().setInitFlag(true);
}

// Only the result code is used; no mission changes here.
void bonusAnswered(const Frame& frame) {
    raiseResultCode(readBody<ActivePointBonusAck>(frame.payload).rescode());
}

void signedIn(const Frame& frame) {
    const auto result = readBody<ActorActivityResultAck>(frame.payload);
    // Results of other activities pass without effect. The data of the sign-in, as opposed to this
    // result, reaches the same manager through activityArrived.
    if (result.nactivityid() == MissionMgr::signInActivity)
        missions().onActivityDataResultAck(result.nprizeflag(), result.nactivitydata());
}

}  // namespace

// Links each message id to the function that takes its frame. A new mission reply needs a row here
// besides its handler.
const ReplyHandlers missionReplies = {
    {MessageId::ActorUpdateTaskAck, stateChanged},  {MessageId::ActorUpdateTaskNumAck, progressChanged},
    {MessageId::ActorTaskAddAck, missionAdded},     {MessageId::ActorTaskDeleteAck, missionDeleted},
    {MessageId::ActorTaskInitAck, allMissionsSent}, {MessageId::ActivePointBonusAck, bonusAnswered},
    {MessageId::ActorActivityResultAck, signedIn}};
