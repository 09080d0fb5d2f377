/*
 * Runs the chat connection from update(), with the login flag in QXChatNet as its state. QUERY
 * asks for the chat server, IDLE waits for that answer, CONNECT opens the socket, WAIT expects the
 * reply to the login, and READY exchanges messages and keeps the connection alive. Outgoing frames
 * gather in one buffer that is sent as far as the socket takes it. Failures end in lost(), which
 * drops socket and buffers and returns to QUERY after a pause.
 */
#include "Classes/net/chat_net_recv_schedule.h"

#include "Classes/config/client_version.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/connection.h"
#include "Classes/net/message_table.h"
#include "Classes/net/qx_chat_net.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/send.h"
#include "Classes/net/short_conn_mgr.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"

namespace {

constexpr float chatKeepAliveSeconds = 30;
// A server that is sound answers a call at once. One that says nothing any more may have forgotten the
// player.
constexpr float answerSeconds = 10, mostQuietSeconds = 60;

// A frame that cannot be packed becomes an empty string, so pushing it adds nothing to the buffer.
std::string plainFrame(MessageId id, const google::protobuf::MessageLite* body = nullptr) {
    return packFrame({id, QXNet::instance()->getAccountId()}, body, nullptr).value_or(std::string());
}

// Asked only in QUERY: a battle keeps a new search from starting but does not end a connection
// that is already open.
bool isWanted() {
    return models().getUserInfo()->has_uidactor() && !global().g_offline && !global().getInBattle();
}

// Where frames are cut in the wrong place, ids are anything.
bool isSound(const Frame& frame) {
    constexpr unsigned replies = 0x1001;
    // The upper 16 bits must match: 0x10010005 gives 0x1001 and passes, 0x10020005 gives 0x1002
    // and fails.
    return static_cast<unsigned>(frame.id) >> 16 == replies;
}

}  // namespace

ChatNetRecvSchedule::ChatNetRecvSchedule(QXChatNet& chat) : chat_(chat) {
    engine::scheduler().scheduleUpdate(this);
    engine::notices().observe<ShortResp>(this, "NOTIFY_SHORT_CONN_SOCKET_MSG",
                                         [this](const ShortResp& reply) { serverFound(reply); });
}

ChatNetRecvSchedule::~ChatNetRecvSchedule() = default;

void ChatNetRecvSchedule::update(float seconds) {
    // Counted in every state, though only QUERY looks at it; below zero it simply means that the
    // pause is over.
    untilRetry_ -= seconds;
    switch (chat_.getLoginFlag()) {
        case CHAT_LOGIN_QUERY:
            if (untilRetry_ <= 0 && isWanted()) getChatServerInfo();
            return;
        case CHAT_LOGIN_CONNECT:
            return connect(seconds);
        case CHAT_LOGIN_WAIT:
        case CHAT_LOGIN_READY:
            return talk(seconds);
        case CHAT_LOGIN_IDLE:
            return;
    }
}

void ChatNetRecvSchedule::resetSocket() {
    connection_.reset();
    reader_.clear();
    waiting_.clear();
    quiet_ = sinceKeepAlive_ = 0;
}

void ChatNetRecvSchedule::retryNow() {
    resetSocket();
    untilRetry_ = 0;
}

void ChatNetRecvSchedule::lost() {
    resetSocket();
    untilRetry_ = pause_.next();
    chat_.setLoginFlag(CHAT_LOGIN_QUERY);
}

void ChatNetRecvSchedule::getChatServerInfo() {
    resetSocket();
    // serverFound() accepts an answer only in IDLE, and staying in QUERY would ask again at the
    // next update.
    chat_.setLoginFlag(CHAT_LOGIN_IDLE);
    sendMessage(MessageId::AskChatServer, nullptr, {Await::never});
}

void ChatNetRecvSchedule::serverFound(const ShortResp& reply) {
    // Replies to other questions arrive through the same notice, so the tag picks out this one.
    // The state check drops an answer that nobody waits for any more.
    if (reply.tag != MessageId::AskChatServer || chat_.getLoginFlag() != CHAT_LOGIN_IDLE) return;
    const auto answer = readBody<ChatSrvInfoRes>(reply.frame.payload);
    if (reply.failed || !succeeded(answer) || !answer.has_chatserver()) {
        engine::log("Failed to get chat server.");
        // Without this the flag would stay IDLE, where update() does nothing.
        return lost();
    }
    host_ = getGateConnInfo(answer.chatserver().address(), port_);
    engine::logf("Get chat server: ip %s, port %d", host_.c_str(), port_);
    chat_.setLoginFlag(CHAT_LOGIN_CONNECT);
}

void ChatNetRecvSchedule::connect(float seconds) {
    // Made on the first pass through this state; later updates only look at how far it has come.
    if (!connection_) connection_ = std::make_unique<Connection>(host_, port_);
    // Here it measures the time spent connecting, which is given up after more than 10 seconds.
    quiet_ += seconds;
    const Connection::State state = connection_->state();
    if (state == Connection::State::lost || quiet_ > answerSeconds) {
        engine::logf("connect to %s:%d fail", host_.c_str(), port_);
        return lost();
    }
    if (state == Connection::State::opening) return;
    engine::logf("connect to %s:%d ok", host_.c_str(), port_);
    // The login's answer gets 10 seconds of its own, not what connecting left over.
    quiet_ = 0;
    chat_.setLoginFlag(CHAT_LOGIN_WAIT);
    loginChatServer();
    sendAllPackets();
}

void ChatNetRecvSchedule::loginChatServer() {
    const ClientUserModel& login = savedLogin();
    Rapid request;
    request.set_sessiondata(login.ssession());
    request.set_accountid(login.naccountid());
    request.set_mainversion(clientMainVersion);
    request.set_subversion(clientSubVersion);
    request.set_devversion(clientDevVersion);
    pushNetPacks(plainFrame(MessageId::Rapid, &request));
}

void ChatNetRecvSchedule::talk(float seconds) {
    const bool isIn = chat_.getLoginFlag() == CHAT_LOGIN_READY;
    quiet_ += seconds;
    if (isIn) keepAlive(seconds);
    // The result is kept until the end, so that frames which arrived before a break are still read
    // and delivered.
    const bool sent = sendAllPackets();
    connection_->receive(reader_);
    while (const auto frame = reader_.next(nullptr)) {
        if (!isSound(*frame)) return lost();
        OnRecvMsg(*frame);
        if (!connection_) return;  // what it told has led to a new login
    }
    // Once logged in, 60 seconds of silence are allowed, the span of two keep-alives; before that,
    // only 10.
    const bool isSilent = quiet_ > (isIn ? mostQuietSeconds : answerSeconds);
    if (!sent || isSilent || connection_->state() == Connection::State::lost) lost();
}

void ChatNetRecvSchedule::keepAlive(float seconds) {
    sinceKeepAlive_ += seconds;
    if (sinceKeepAlive_ < chatKeepAliveSeconds) return;
    sinceKeepAlive_ = 0;
    pause_.reset();  // a connection that has lasted so long is sound
    pushNetPacks(plainFrame(MessageId::KeepAlive));
}

// False without a connection.
bool ChatNetRecvSchedule::sendAllPackets() {
    // An empty buffer counts as sent, so the connection is not touched.
    if (waiting_.empty()) return true;
    const auto taken = connection_->send(waiting_);
    // Only what was taken is removed: of 100 bytes with 40 taken, the other 60 wait for the next
    // update.
    waiting_.erase(0, taken.value_or(0));
    return taken.has_value();
}

// Nothing on this connection is enciphered: only what belongs to the chat may come over it.
void ChatNetRecvSchedule::OnRecvMsg(const Frame& frame) {
    // Any sound frame shows that the server is alive, even one that is dropped below.
    quiet_ = 0;
    const MessageKind* kind = findMessage(frame.id);
    if (!kind || kind->road != Road::Chat) return;
    // Handled before delivery, so the flag already says READY when others receive the frame.
    if (frame.id == MessageId::ChatRapidRes) loginAnswered(frame);
    QXNetCallBack::deliver(frame);
}

// A refused login is tried again, but told only once.
void ChatNetRecvSchedule::loginAnswered(const Frame& frame) {
    const int code = readBody<RapidRes>(frame.payload).rescode();
    // Still holds the outcome of the previous login here, so it must be tested before the next
    // line changes it.
    if (!refused_) raiseResultCode(code);
    refused_ = code != resultSuccess;
    // The flag stays at WAIT. If nothing more comes, talk() gives up after 10 seconds and lost()
    // leads to another try.
    if (refused_) return;
    chat_.setLoginFlag(CHAT_LOGIN_READY);
    sendMessage(MessageId::ChatReady);
}
