#include "Classes/net/qx_net.h"

#include "Classes/config/shared_settings.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_resp.h"
#include "Classes/net/connection.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/base/log.h"

namespace {

constexpr float retrySeconds = 5;

const ClientUserModel& login() { return *ModelMgr::instance()->getUserModel()->getClientUserModel(); }

}  // namespace

QXNet::QXNet()
    : cipher_(sharedSettings().wire),
      callBack_(std::make_unique<QXNetCallBack>()),
      schedule_(engine::Ref<NetRecvSchedule>::adopt(new NetRecvSchedule(*this))),
      accountResp_(engine::Ref<AccountResp>::adopt(new AccountResp)) {}

QXNet::~QXNet() = default;

void QXNet::setConn(bool on) {
    engine::logf("conn =%d;", on);
    // A gate that never says anything is as good as none.
    const bool wasUseless = connected_ && !heard_;
    connected_ = on;
    if (on) {
        heard_ = false;
        reader_.clear();  // half a frame of the last connection would garble this one
        return;
    }
    schedule_->syncDissConn();
    connection_.reset();
    untilRetry_ = wasUseless ? retrySeconds : 0;
}

void QXNet::keepConnected(float seconds) {
    const GameGlobal* global = GameGlobal::instance();
    if (netStep_ == WAIT || global->g_offline) return;
    if (!connection_) {
        untilRetry_ -= seconds;
        if (untilRetry_ <= 0 && !global->getInBattle()) connect();
        return;
    }
    switch (connection_->state()) {
        case Connection::State::opening:
            return;
        case Connection::State::open:
            if (!connected_) setConn(true);
            return connection_->receive(reader_);
        case Connection::State::lost:
            return connectionLost();
    }
}

void QXNet::connect() {
    engine::logf("connect to %s:%d", login().sip().c_str(), login().nport());
    connection_ = std::make_unique<Connection>(login().sip(), login().nport());
}

void QXNet::connectionLost() {
    const bool wasReached = connected_;
    if (wasReached) {
        LoginToGateing_ = true;
        GameGlobal::instance()->g_disconnectTime = GameGlobal::instance()->getServerTime();
    } else {
        engine::logf("connect to %s:%d fail", login().sip().c_str(), login().nport());
    }
    setConn(false);
    if (!wasReached) untilRetry_ = retrySeconds;
}

std::optional<Frame> QXNet::nextFrame() {
    auto frame = reader_.next(&cipher_);
    if (frame) heard_ = true;
    return frame;
}

std::optional<size_t> QXNet::sendPacket(std::string_view bytes) {
    return connected_ ? connection_->send(bytes) : std::nullopt;
}
