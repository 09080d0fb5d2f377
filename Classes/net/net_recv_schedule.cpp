/*
 * Drives the network once per frame: short connections are read first, then the gate's connection
 * is kept up, replies are handled, and waiting frames go out. While connected, a new connection
 * logs in first and ordinary frames wait until that is done. Without one, it decides whether the
 * player must be told. The waits are checked last, after this frame's replies have been taken in.
 */
#include "Classes/net/net_recv_schedule.h"

#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/send.h"
#include "Classes/net/short_conn_mgr.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/base/scheduler.h"

namespace {

constexpr float keepAliveSeconds = 30;

}  // namespace

NetRecvSchedule::NetRecvSchedule(QXNet& net) : net_(net) { engine::scheduler().scheduleUpdate(this); }

void NetRecvSchedule::update(float seconds) {
    ShortConnMgr::instance()->procRecvData(seconds);
    // The flag is cleared before the login screen opens, so it opens once per request; the rest of
    // the pump rests for this frame.
    if (net_.getNEW_LOGIN_STEP()) {
        net_.setNEW_LOGIN_STEP(false);
        engine::openScreen(screens::login);
        return;
    }
    net_.keepConnected(seconds);
    QXNetCallBack::update();
    sinceKeepAlive_ += seconds;
    if (net_.isConnected())
        talkToGate();
    else
        noticeLoss();
    net_.watchWaits(seconds);
}

void NetRecvSchedule::talkToGate() {
    // A keep-alive alone leaves one frame later.
    const bool queued = !ordinary_.empty();
    if (!knowsConnection_) connected();
    // Immediate frames go before priority ones. If either queue could not be emptied, nothing else
    // follows in this frame.
    if (!send(immediate_) || !send(priority_)) return;
    keepAlive();
    if (queued && !net_.getLoginToGateing()) sendAllPackets();
}

void NetRecvSchedule::connected() {
    // Stays set until syncDissConn clears it, so this runs once for each connection.
    knowsConnection_ = true;
    priority_.clear();  // a login that the last connection did not take: a new one follows
    if (net_.getNetStep() == QXNet::WANTED) net_.dirLoginGate();
}

void NetRecvSchedule::keepAlive() {
    if (sinceKeepAlive_ < keepAliveSeconds) return;
    // The time starts anew even when the step is not WANTED and nothing is sent, so the next
    // chance comes 30 seconds later.
    sinceKeepAlive_ = 0;
    if (net_.getNetStep() == QXNet::WANTED) sendMessage(MessageId::KeepAlive);
}

// Whoever plays on without the gate is told once something would have to be sent.
void NetRecvSchedule::noticeLoss() {
    GameGlobal& global = *GameGlobal::instance();
    // A flag already raised, a battle or a login under way keeps the player undisturbed.
    if (global.g_popDisconnDlg || global.getInBattle() || net_.getLoginToGateing()) return;
    if (ModelMgr::instance()->getUserInfo()->has_uidactor())
        global.g_popDisconnDlg = !ordinary_.empty() || global.gScene;
}
