#include "Classes/net/short_conn_mgr.h"

#include <algorithm>

#include "Classes/config/shared_settings.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/connection.h"
#include "Classes/net/message_table.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "engine/base/notices.h"

namespace {

// A server that took the request and says nothing will not remember it for ever.
constexpr float patienceSeconds = 10;

// A server may also end the connection with a word of its own.
bool isReplyTo(MessageId request, MessageId reply) { return findMessage(request)->replies[0] == reply; }

}  // namespace

struct ShortConnMgr::Exchange {
    explicit Exchange(const ShortRequest& request) : connection(request.host, request.port) {}

    Connection connection;
    FrameReader reader;
    size_t sent = 0;
    float seconds = 0;
    bool opened = false;
    engine::Pending pending;
};

ShortConnMgr::ShortConnMgr() = default;
ShortConnMgr::~ShortConnMgr() = default;

// Sent at once where that is possible, so that the answer can be there in the next frame. It is never read
// here: whoever sends may only afterwards say that he awaits it.
void ShortConnMgr::sendPacket(ShortRequest request) {
    requests_.push_back(std::move(request));
    if (!exchange_ && untilRetry_ <= 0) open();
}

void ShortConnMgr::open() {
    // Of what was asked again in the meantime, only the last counts.
    const auto isOutdated = [this] {
        return std::any_of(requests_.begin() + 1, requests_.end(),
                           [this](const ShortRequest& later) { return later.tag == requests_.front().tag; });
    };
    while (isOutdated()) requests_.pop_front();
    exchange_ = std::make_unique<Exchange>(requests_.front());
    if (exchange_->connection.state() == Connection::State::open) sendRest();
}

void ShortConnMgr::procRecvData(float seconds) {
    watchProbe();
    if (requests_.empty()) return;
    if (!exchange_) {
        untilRetry_ -= seconds;
        if (untilRetry_ > 0) return;
        open();
    }
    exchange_->seconds += seconds;
    const Connection::State state = exchange_->connection.state();
    if (state == Connection::State::lost || exchange_->seconds > patienceSeconds) return failed();
    if (state == Connection::State::opening) return;
    exchange_->opened = true;
    if (!sendRest()) return failed();
    exchange_->connection.receive(exchange_->reader);
    const bool plain = requests_.front().tag == MessageId::AskChatServer;
    auto frame = exchange_->reader.next(plain ? nullptr : &QXNet::instance()->cipher());
    if (!frame) return;
    isReplyTo(requests_.front().tag, frame->id) ? answered(std::move(*frame)) : failed();
}

bool ShortConnMgr::sendRest() {
    const auto rest = std::string_view(requests_.front().frame).substr(exchange_->sent);
    const auto taken = exchange_->connection.send(rest);
    exchange_->sent += taken.value_or(0);
    return taken.has_value();
}

void ShortConnMgr::failed() {
    const bool unreachable = !exchange_->opened;
    exchange_.reset();
    const MessageId tag = requests_.front().tag;
    if (tag != MessageId::AskChatServer) {
        untilRetry_ = pause_.next();
        return;
    }
    // The chat asks again by itself: a lookup that says nothing must not hold up a login.
    if (unreachable) probeAccountServer();
    finish({tag, true, {}});
}

void ShortConnMgr::answered(Frame frame) {
    exchange_.reset();
    pause_.reset();
    finish({requests_.front().tag, false, std::move(frame)});
}

void ShortConnMgr::finish(const ShortResp& reply) {
    requests_.pop_front();
    engine::notices().post("NOTIFY_SHORT_CONN_SOCKET_MSG", reply);
    QXNet::instance()->recvWaitMsg(reply.frame.id);
}

// Without chat the game goes on; without the account server it does not.
void ShortConnMgr::probeAccountServer() {
    const GameGlobal* global = GameGlobal::instance();
    if (!global->getVersionOK() || !global->getNetWorkOK()) return;
    const ServerConfigModel& servers = *ModelMgr::instance()->getServerConfigModel();
    probe_ = std::make_unique<Connection>(servers.saccountaddress(), sharedSettings().ports.account);
}

void ShortConnMgr::watchProbe() {
    if (!probe_ || probe_->state() == Connection::State::opening) return;
    const bool reached = probe_->state() == Connection::State::open;
    probe_.reset();
    // Whoever is in the game is on a device without network, perhaps for a moment: his gate comes back by
    // itself.
    if (!reached && !QXNet::instance()->keepsScreens()) QXNetCallBack::gotoServerDownLayer();
}
