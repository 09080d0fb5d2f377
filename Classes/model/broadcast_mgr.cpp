/*
 * Sorts incoming server messages by type: some wait in one of two queues, others are handed to
 * Front at once, and the rest are dropped. Queued messages are copies, held by Ref until they are
 * removed singly, by subject or all together.
 */
#include "Classes/model/broadcast_mgr.h"

#include <algorithm>

#include "Classes/proto/Message.pb.h"
#include "Classes/util/front.h"

namespace {

enum MessageType { scrolling = 0, boxed = 2, shownAtOnce = 4 };
constexpr int mailModule = 2;

bool isAboutMail(const CMessage& message) { return message.has_module() && message.module() == mailModule; }

template <class Condition>
void removeWhere(BroadcastMgr::Messages& messages, Condition condition) {
    messages.erase(std::remove_if(messages.begin(), messages.end(), condition), messages.end());
}

}  // namespace

MessageObject::MessageObject(const CMessage& message) : message_(std::make_unique<CMessage>(message)) {}
// Defined here because the header knows CMessage only by name, and unique_ptr needs the whole type
// to delete it.
MessageObject::~MessageObject() = default;

MessageObject* MessageObject::create(const CMessage* message) {
    auto* object = new MessageObject(*message);
    object->autorelease();
    return object;
}

void BroadcastMgr::addMsg(const CMessage* message) {
    if (message->type() == scrolling) publicMessages_.emplace_back(MessageObject::create(message));
    // Boxes about mail are not queued.
    if (message->type() == boxed && !isAboutMail(*message))
        boxMessages_.emplace_back(MessageObject::create(message));
    if (message->type() == shownAtOnce) Front::instance().showMessage(message->content());
}

void BroadcastMgr::removeMsg(const MessageObject* message) {
    // The pointer is sought in both queues; it is only compared, never read.
    for (Messages* messages : {&publicMessages_, &boxMessages_})
        removeWhere(*messages, [=](const auto& each) { return each.get() == message; });
}

void BroadcastMgr::removeAllMailMsgBoxItem() {
    removeWhere(boxMessages_, [](const auto& each) { return isAboutMail(*each->getMessageBox()); });
}

void BroadcastMgr::clear() {
    publicMessages_.clear();
    boxMessages_.clear();
}
