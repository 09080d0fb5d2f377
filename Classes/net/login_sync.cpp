// From the gate's answer to the login up to a player whose data is complete. Six replies complete it; some
// of them make the client ask for the next.

#include "Classes/config/json_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/player_identity.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_req.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/net/send.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

namespace {

enum GateResult { accepted = 1, acceptedAgain = 13, leftServer = 16 };
enum RoleState { offline = 0, inWorld = 3 };
constexpr int repliesToComplete = 6;

QXNet& net() { return *QXNet::instance(); }
UserModel& user() { return *ModelMgr::instance()->getUserModel(); }
bool isFullSync() { return net().getReconnType() == QXNet::LOGIN_AGAIN; }

// The account has no role, or none that is known here.
void askForRole() {
    const std::string session = user().getClientUserModel()->ssession();
    if (session.empty()) return net().setReconnType(QXNet::LOGIN_AGAIN);
    net().logoutGate();
    AccountReq::getRoleInfo(net().getAccountId(), session);
}

void enterWorld() {
    net().setKeyReplies(0);
    ClientUserModel& login = *user().getClientUserModel();
    login.set_naccountid(static_cast<int64_t>(net().getAccountId()));
    login.nroleid() > 0 ? net().selectRole(login.nroleid()) : askForRole();
}

void returnToWorld() {
    net().recvWaitMsg(QXNet::e_wait_conn);
    net().setLoginToGateing(false);
    if (ModelMgr::instance()->getUserInfo()->has_uidactor() && !isFullSync()) return;
    net().setKeyReplies(0);
    if (user().getClientUserModel()->nroleid() < 1)
        askForRole();
    else if (isFullSync())
        net().syncPlayerData();
}

void gateAnswered(const Frame& frame) {
    const auto answer = readBody<RapidRes>(frame.payload);
    raiseResultCode(answer.rescode());
    if (answer.rescode() == leftServer) return;
    if (answer.rescode() != accepted && answer.rescode() != acceptedAgain)
        return net().setReconnType(QXNet::LOGIN_AGAIN);
    if (answer.accountstate() == offline) enterWorld();
    if (answer.accountstate() == inWorld) returnToWorld();
}

int energySeconds() {
    constexpr int row = 13, usual = 480;
    const Json::Value& table = JsonConfig::instance()->readJsonConfig("client_config", true);
    return tableRow(table, row).isNull() ? usual : cellNumber(tableRow(table, row), "v");
}

void askAfterEntry() {
    constexpr int signIn = 24, query = -1, friendsAtMost = 200;
    ActorActivityReq activity;
    activity.set_nactivityid(signIn);
    activity.set_nreqtype(query);
    sendMessage(MessageId::ActorActivityReq, &activity, {Await::never, {}});
    user().saveInfo();
    if (ModelMgr::instance()->getFriendList().empty()) {
        FriendListReq friends;
        friends.set_page(1);
        friends.set_count(friendsAtMost);
        sendMessage(MessageId::FriendListReq, &friends, {Await::never, {}});
    }
    sendMessage(MessageId::AskMyGang, nullptr, {Await::never, {}});
}

void enteredGame(const Frame& frame) {
    GameGlobal* global = GameGlobal::instance();
    global->setInCreateRole(false);
    AccountReq::setACCOUNT_REQ_STEP(false);
    net().setWebViewLogin(false);
    Wyx::WyxPlatFormAdapter::initSingleton()->setPartnerTokenAvailable(false);
    ModelMgr* models = ModelMgr::instance();
    readBody(frame.payload, *models->getUserInfo());
    const int serverTime = models->getUserInfoByKey(ACTOR_PROP_SERVER_TIME);
    global->g_timeDiff = serverTime - static_cast<int>(engine::clock().seconds());
    raisePlayerIdentity();
    global->setApRecoverTime(energySeconds());
    askAfterEntry();
}

void levelRose(int level) {
    engine::notices().post("NOTIFY_LIMIT_UPDATE");
    user().getClientUserModel()->set_nlevel(level);
    raiseAnalytics(AnalyticsRecord::level, {std::to_string(level)});
}

void attributesChanged(const Frame& frame) {
    ModelMgr* models = ModelMgr::instance();
    const auto update = readBody<ObjectPropUpdate>(frame.payload);
    for (const SinglePropInfo& change : update.propinfoarray()) {
        const int before = models->getUserInfoByKey(change.npropid());
        models->setUserInfoByKey(change.npropid(), change.npropvalue());
        const int now = models->getUserInfoByKey(change.npropid());
        if (change.npropid() == ACTOR_PROP_LEVEL && now > before) levelRose(now);
    }
}

void goodsArrived(const Frame& frame) {
    const auto page = readBody<GoodsContainer>(frame.payload);
    if (!page.isend()) return;
    auto& sizes = ModelMgr::instance()->getGoodsContainerSize();
    const int kind = page.ncontainertype();
    if (kind >= 0 && kind < bagKinds) sizes[static_cast<size_t>(kind)] = page.size();
    // The line-up names generals, so they must be here first.
    if (kind == CONTAINER_CARD && isFullSync()) sendMessage(MessageId::AskDrillData);
}

void enterHub() {
    engine::notices().post("NOTIFY_REMOVE_WEBVIEW");
    GameGlobal* global = GameGlobal::instance();
    const bool alreadyInside = global->getInGame() && !isFullSync();
    net().setReconnType(QXNet::KEEP_MODELS);
    if (alreadyInside) return engine::notices().post("QXINGAME");
    global->setInGame(true);
    QXNetCallBack::startGameMenu();
}

void tutorialStepArrived(const Frame& frame) {
    if (!isFullSync()) return;
    const auto step = readBody<ClientLogRecordReq>(frame.payload);
    GameGlobal::instance()->setGuide2Step(static_cast<short>(step.mainstep()),
                                          static_cast<short>(step.substep()));
    net().recvWaitMsg(frame.id);
    QXNetCallBack::recvKeyMsg();
}

void linkOver(const Frame&) { net().setConn(false); }

}  // namespace

void QXNetCallBack::recvKeyMsg() {
    net().setKeyReplies(net().getKeyReplies() + 1);
    engine::logf("recvKeyMsg count:%d", net().getKeyReplies());
    if (net().getKeyReplies() < repliesToComplete) return;
    if (net().isWaitTheMsg(MessageId::TutorialStep) || net().getLoginCompleted()) return;
    net().setLoginCompleted(true);
    net().recvWaitMsg(QXNet::e_wait_conn);
    ModelMgr::instance()->getLimitModelMgr()->init();
    QXVol::preload();
    if (GameGlobal::instance()->gScene) return net().setReconnType(QXNet::KEEP_MODELS);
    enterHub();
}

const ReplyHandlers loginSync = {{MessageId::RapidRes, gateAnswered},
                                 {MessageId::ActorCreateInfo, enteredGame},
                                 {MessageId::ObjectPropUpdate, attributesChanged},
                                 {MessageId::GoodsContainer, goodsArrived},
                                 {MessageId::TutorialStep, tutorialStepArrived},
                                 {MessageId::LinkOver, linkOver}};
