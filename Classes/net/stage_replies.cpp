// Which stages the player has won, what their stars have earned, and the leave to fight one.

#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/notices.h"

namespace {

Chapters& chapters() { return *ModelMgr::instance()->getChapters(); }

void askForStarRewards(Await await) {
    ChapterStarShopFlagReq request;
    request.set_ntype(1);
    sendMessage(MessageId::ChapterStarShopFlagReq, &request, {await});
}

void askForTutorialStep() {
    ClientLogRecordReq request;
    request.set_mainstep(1);
    request.set_substep(1);
    sendMessage(MessageId::AskTutorialStep, &request);
}

void stagesArrived(const Frame& frame) {
    // The gate has let the player in: what waited may go.
    QXNet::instance()->letIn();
    const InstanceInfoInit stars = readBody<InstanceInfoInit>(frame.payload);
    if (!QXNet::instance()->isFullSync()) {
        // A battle that waits for its result must not find it here: it would not be the first victory.
        if (!GameGlobal::instance()->gScene) chapters().initWithInstanceInfo(stars);
        // Waiting for it in vain would begin the next recount.
        return askForStarRewards(Await::never);
    }
    chapters().init();
    chapters().initWorldWar();  // the stars are also about it
    chapters().initWithInstanceInfo(stars);
    chapters().initWorldBoss();
    chapters().initGuildDungeon();
    chapters().initRTPK();
    askForStarRewards(Await::asUsual);
    askForTutorialStep();
}

void starRewardsArrived(const Frame& frame) {
    chapters().parseStarShopInfo(readBody<ChapterStarShopFlagAck>(frame.payload));
    if (QXNet::instance()->isFullSync()) QXNetCallBack::recvKeyMsg();
}

// Once the player has left that battle, nobody else takes in what it has won.
void stageJudged(const Frame& frame) {
    if (!GameGlobal::instance()->gScene && succeeded(readBody<ActorPassInstanceAck>(frame.payload)))
        QXNet::instance()->recountPlayerData();
}

// What the open screen shows may have been yesterday's.
void newDayBegan(const Frame&) {
    chapters().resetTodayRemain();
    QXNet::instance()->questions().askAgain();
}

void leaveToFight(const Frame& frame) {
    GameGlobal::instance()->setStagePassID(readBody<ActorPassIDAck>(frame.payload).npassid());
}

void firstWinRewarded(const Frame& frame) {
    const auto answer = readBody<ActorFirstPassAck>(frame.payload);
    raiseResultCode(answer.rescode());
    engine::notices().post("NOTIFY_COUNTRY_CHOOSE_PRIZE", answer);
}

}  // namespace

const ReplyHandlers stageReplies = {
    {MessageId::InstanceInfoInit, stagesArrived},   {MessageId::ChapterStarShopFlagAck, starRewardsArrived},
    {MessageId::ActorPassInstanceAck, stageJudged}, {MessageId::HeroInstanceResetAck, newDayBegan},
    {MessageId::ActorPassIDAck, leaveToFight},      {MessageId::ActorFirstPassAck, firstWinRewarded}};
