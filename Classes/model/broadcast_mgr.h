#pragma once
// Messages from the servers that wait until the main hub shows them.

#include <memory>
#include <vector>

#include "engine/base/object.h"

class CMessage;

class MessageObject : public engine::Object {
  public:
    static MessageObject* create(const CMessage* message);
    ~MessageObject() override;

    CMessage* getMessageBox() const { return message_.get(); }

  private:
    explicit MessageObject(const CMessage& message);
    std::unique_ptr<CMessage> message_;
};

class BroadcastMgr {
  public:
    using Messages = std::vector<engine::Ref<MessageObject>>;

    Messages& getPublicMsgArray() { return publicMessages_; }  // for the scrolling banner
    Messages& getMsgBoxMsgArray() { return boxMessages_; }
    void addMsg(const CMessage* message);
    void removeMsg(const MessageObject* message);
    // The mail has been read: no need to announce it any more.
    void removeAllMailMsgBoxItem();
    void clear();

  private:
    Messages publicMessages_, boxMessages_;
};
