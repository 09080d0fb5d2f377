/*
 * Opens, feeds and drops the connection to the gate. keepConnected drives it: it connects when one
 * is wanted, reads into reader_ while it is open, and passes a lost or fruitless one to
 * connectionLost, which ends in setConn(false). nextFrame then takes whole frames out of reader_.
 * untilRetry_ and gatePause_ space the attempts, and quiet_ tells watchGate when a connection has
 * had its trial.
 */
#include "Classes/net/qx_net.h"

#include <utility>

#include "Classes/config/shared_settings.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_resp.h"
#include "Classes/net/connection.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/base/log.h"

namespace {

// After so long a gate that has not let the player in is as good as none, and one that has is sound.
constexpr float trialSeconds = 10;

}  // namespace

QXNet::QXNet()
    : cipher_(sharedSettings().wire),
      callBack_(std::make_unique<QXNetCallBack>()),
      schedule_(engine::Ref<NetRecvSchedule>::adopt(new NetRecvSchedule(*this))),
      accountResp_(engine::Ref<AccountResp>::adopt(new AccountResp)) {}

QXNet::~QXNet() = default;

void QXNet::setConn(bool on) {
    engine::logf("conn =%d;", on);
    connected_ = on;
    if (on) {
        taken_ = 0;
        reader_.clear();  // half a frame of the last connection would garble this one
        return;
    }
    schedule_->syncDissConn();
    // A pause is drawn only if there was a connection to drop, so a second call with false does
    // not put off the next attempt.
    if (std::exchange(connection_, nullptr)) untilRetry_ = gatePause_.next();
}

void QXNet::keepConnected(float seconds) {
    const GameGlobal* global = GameGlobal::instance();
    // Counted before the early returns, so the pause also runs out while no gate is wanted or a
    // battle is on.
    untilRetry_ -= seconds;
    if (netStep_ == WAIT || global->g_offline) return;
    if (!connection_) {
        // A battle only keeps a new connection from being opened; one that exists is still served
        // below.
        if (untilRetry_ <= 0 && !global->getInBattle()) connect();
        return;
    }
    switch (connection_->state()) {
        case Connection::State::opening:
            return watchGate(seconds);
        case Connection::State::open:
            // Must come before receive: setConn(true) clears reader_, and would throw away the
            // first bytes of this connection.
            if (!connected_) setConn(true);
            connection_->receive(reader_);
            return watchGate(seconds);
        case Connection::State::lost:
            return connectionLost();
    }
}

void QXNet::watchGate(float seconds) {
    quiet_ += seconds;
    if (quiet_ < trialSeconds) return;
    // Being connected is not enough: the login must be through and nobody may still wait to get
    // in. If so, the next loss starts again with the shortest pause; if not, the connection is
    // given up.
    const bool isInside = connected_ && !LoginToGateing_ && !isWaitTheMsg(e_wait_conn);
    isInside ? gatePause_.reset() : connectionLost();
}

void QXNet::connect() {
    engine::logf("connect to %s:%d", savedLogin().sip().c_str(), savedLogin().nport());
    quiet_ = 0;
    connection_ = std::make_unique<Connection>(savedLogin().sip(), savedLogin().nport());
}

void QXNet::connectionLost() {
    if (connected_) {
        // Whoever was in the game has yet to be told of this loss.
        if (!std::exchange(LoginToGateing_, true)) GameGlobal::instance()->g_popDisconnDlg = false;
        GameGlobal::instance()->g_disconnectTime = GameGlobal::instance()->getServerTime();
    } else {
        engine::logf("connect to %s:%d fail", savedLogin().sip().c_str(), savedLogin().nport());
    }
    setConn(false);
}

std::optional<Frame> QXNet::nextFrame() { return reader_.next(&cipher_); }

std::optional<size_t> QXNet::sendPacket(std::string_view bytes) {
    // Relies on connected_ being true only while connection_ exists.
    return connected_ ? connection_->send(bytes) : std::nullopt;
}
