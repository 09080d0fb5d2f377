/*
 * Keeps the lines lately said in each type of chat and tracks the player's own until they are
 * answered. Lines of others come in through lineArrived, which shortens them before insertChatMsg
 * stores them. Those of the player leave through sendMsg and wait in unanswered_; lineAnswered and
 * forgetUnanswered take them out again. flag_ decides whether anything may be sent at all.
 */
#include "Classes/net/qx_chat_net.h"

#include "Classes/config/txt_config.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/chat_net_recv_schedule.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/net/send.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/app/message_box.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/utf8.h"

QXChatNet::QXChatNet() : schedule_(engine::Ref<ChatNetRecvSchedule>::adopt(new ChatNetRecvSchedule(*this))) {}

QXChatNet::~QXChatNet() = default;

void QXChatNet::logIn() {
    if (flag_ == CHAT_LOGIN_READY) return;
    schedule_->retryNow();
    flag_ = CHAT_LOGIN_QUERY;
}

bool QXChatNet::sendMsg(chattype channel, int groupId, const std::string& text,
                        const std::string& recipient) {
    if (flag_ != CHAT_LOGIN_READY) {
        engine::showMessageBox("Chat", "Not login chat server.");
        return false;
    }
    ChatMessage line;
    line.set_type(channel);
    line.set_groupid(groupId);
    line.set_context(text);
    if (!recipient.empty()) line.set_name(recipient);
    if (!sendMessage(MessageId::SendChatLine, &line)) return false;
    // Lines of every type are queued, not just the private ones that get an answer, because
    // forgetUnanswered compares the queue's length with the number of lines still to be sent.
    unanswered_.push_back(std::move(line));
    return true;
}

void QXChatNet::insertChatMsg(const ChatMessage& line, ChatMsgInfo::Type type) {
    Lines& lines = channels_[line.type()];
    // After 205 lines the deque holds the last 200 while taken_ says 205, so a screen can tell
    // that 5 have gone.
    if (lines.size() == mostLines) lines.pop_front();
    lines.push_back({type, line});
    ++taken_[line.type()];
    engine::notices().post(changed);
}

void QXChatNet::reset() {
    if (flag_ != CHAT_LOGIN_IDLE) {
        schedule_->retryNow();
        flag_ = CHAT_LOGIN_QUERY;
    }
    // taken_ is left as it is: it counts on across a reset.
    for (Lines& lines : channels_) lines.clear();
    engine::notices().post(changed);
}

// With a public line, then private lines A and B in the queue, one answer drops the public line,
// settles A and leaves B in front for the next answer.
void QXChatNet::lineAnswered(int resultCode) {
    while (!unanswered_.empty() && unanswered_.front().type() != CHAT_TYPE_PRIVATE) unanswered_.pop_front();
    if (unanswered_.empty()) return;
    ChatMessage line = std::move(unanswered_.front());
    unanswered_.pop_front();
    if (resultCode != resultSuccess) return popTip(gameText("CHAT_PRIVATE_CHAT_FAILED"));
    // As sent, the line bore the recipient's name. The stored copy bears the player's own, like a
    // line from anybody else.
    line.set_name(models().getUserInfo()->actorname());
    line.set_viplevel(models().getVIP()->getVipLevel());
    insertChatMsg(line, ChatMsgInfo::own);
}

// The queue is in sending order, so those still to be sent are at its end. With 5 queued and 2
// still to send, the first 3 are dropped. However many private lines were among them, the player
// gets one tip.
void QXChatNet::forgetUnanswered(size_t stillToSend) {
    bool whispered = false;
    for (; unanswered_.size() > stillToSend; unanswered_.pop_front())
        whispered |= unanswered_.front().type() == CHAT_TYPE_PRIVATE;
    if (whispered) popTip(gameText("CHAT_PRIVATE_CHAT_FAILED"));
}

namespace {

// Whatever others have managed to send, it takes no more room than a line that can be typed.
std::string shortLine(std::string text) {
    text = inOneLine(std::move(text));
    // 60 characters pass unchanged; of 61 the first 60 are kept and three dots added.
    if (engine::utf8::count(text) <= QXChatNet::longestLine) return text;
    return std::string(engine::utf8::first(text, QXChatNet::longestLine)) + "...";
}

void lineArrived(const Frame& frame) {
    auto line = readBody<ChatMessage>(frame.payload);
    line.set_context(shortLine(line.context()));
    line.set_name(shortLine(line.name()));
    // Without this check a line with no type would be filed under the enum's default.
    if (line.has_type()) return QXChatNet::instance()->onRcvChatMsg(line);
    engine::logf("This type(%s) of chat is missing.", line.ShortDebugString().c_str());
}

void lineTaken(const Frame& frame) {
    QXChatNet::instance()->lineAnswered(readBody<ChatMessageRes>(frame.payload).rescode());
}

}  // namespace

const ReplyHandlers chatReplies = {{MessageId::ChatLine, lineArrived},
                                   {MessageId::ChatMessageRes, lineTaken}};
