// Frames on their way to the gate.

#include <algorithm>

#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/frame.h"
#include "Classes/net/message_table.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

namespace {

// The logout is over as soon as it is out: the gate does not answer it.
void announceSent(MessageId id) {
    if (id != MessageId::RoleLogout) return;
    engine::log("Role id  = 0 CLIENT_MSG_LOGOUT_GATE == nMsgID");
    // The saved role is forgotten only now that the logout is wholly out; with 0 stored, the next
    // entry asks for the role.
    savedLogin().set_nroleid(0);
    engine::notices().post("NOTIFY_SOCKET_MSG_SEND_OK", id);
}

}  // namespace

void NetRecvSchedule::pushNetPacks(std::string frame) {
    // Whoever taps again because nothing happens still wants it once, and one answer is enough for a
    // question.
    const MessageKind* kind = findMessage(frameId(frame));
    // Frames count as equal only if all their bytes match. Two equal Order frames are both queued
    // while the gate is open, but just one while it is held back; equal Ask frames are queued once
    // in either case.
    const bool isHeldBack = !net_.isConnected() || net_.getLoginToGateing();
    const bool isQuestion = kind && kind->purpose == Purpose::Ask;
    if ((isHeldBack || isQuestion) && std::find(ordinary_.begin(), ordinary_.end(), frame) != ordinary_.end())
        return;
    ordinary_.push_back(std::move(frame));
}

// True means that the connection still stands, not that the frame is out: part of it may wait in
// immediate_ for the next frame of the pump.
bool NetRecvSchedule::sendPackFrom0Chanel(std::string frame) {
    if (!net_.isConnected()) {
        sendFailed(frame);
        return false;
    }
    immediate_.push_back(std::move(frame));
    send(immediate_);
    return net_.isConnected();
}

bool NetRecvSchedule::send(Queue& queue) {
    // A frame begun in another queue is finished first, since the gate would otherwise read the
    // new bytes as its rest. Sending the last part clears underWay_ and ends this loop.
    while (underWay_ && underWay_ != &queue)
        if (!sendOnePacket(*underWay_)) return false;
    while (!queue.empty())
        if (!sendOnePacket(queue)) return false;
    return true;
}

// False when the frame is not wholly out.
bool NetRecvSchedule::sendOnePacket(Queue& queue) {
    const std::string& frame = queue.front();
    // Offers only what is still unsent. If 60 of 100 bytes are taken, sent_ becomes 60, the queue
    // is noted in underWay_, and the next call offers the last 40.
    const auto taken = net_.sendPacket(std::string_view(frame).substr(sent_));
    if (!taken) {
        // Passes a copy, because losing the connection may empty the queue that the reference
        // points into.
        sendFailed(std::string(frame));
        return false;
    }
    sent_ += *taken;
    underWay_ = sent_ ? &queue : nullptr;
    if (sent_ < frame.size()) return false;
    // The id is read before pop_front, which destroys the frame.
    const MessageId id = frameId(frame);
    underWay_ = nullptr;
    sent_ = 0;
    queue.pop_front();
    announceSent(id);
    return true;
}

void NetRecvSchedule::sendFailed(const std::string& frame) {
    const MessageId id = frameId(frame);
    // Reports the loss only while the connection still counts as up, so a frame refused for lack
    // of one does not report it again.
    if (net_.isConnected()) net_.connectionLost();
    // Its screen would go on and on.
    if (id == MessageId::StoneFindReq) engine::notices().post("NOTIFY_SOCKET_MSG_SEND_FAIL", id);
}

size_t NetRecvSchedule::count(MessageId id) const {
    return static_cast<size_t>(std::count_if(
        ordinary_.begin(), ordinary_.end(), [id](const std::string& frame) { return frameId(frame) == id; }));
}

// Looks only at the first reply of each waiting request; a request that names this id as its
// second is not counted.
size_t NetRecvSchedule::requestsFor(MessageId reply) const {
    return static_cast<size_t>(
        std::count_if(ordinary_.begin(), ordinary_.end(), [reply](const std::string& frame) {
            const MessageKind* kind = findMessage(frameId(frame));
            return kind && kind->awaited() && kind->replies[0] == reply;
        }));
}

void NetRecvSchedule::clearSend() {
    // The flag serves as an offset of 0 or 1: a first frame that is partly out stays, so that its
    // remaining bytes can follow.
    const bool firstIsUnderWay = underWay_ == &ordinary_;
    ordinary_.erase(ordinary_.begin() + firstIsUnderWay, ordinary_.end());
}

// Ordinary and priority frames outlive the connection, immediate ones do not. With sent_ back at
// 0, a frame that was partly out is sent again from its first byte.
void NetRecvSchedule::syncDissConn() {
    knowsConnection_ = false;
    immediate_.clear();
    underWay_ = nullptr;
    sent_ = 0;
}
