/*
 * A window that offers the player's friends and reports the chosen name once.
 */
#pragma once
// Picks the friend to whisper to.

#include <functional>
#include <string>

#include "Classes/UI/components/qx_block_touch_layer.h"

class FriendListRes;
class ListView;

class QXChatFriendLayer : public QXBlockTouchLayer {
  public:
    using Picked = std::function<void(const std::string& name)>;
    static QXChatFriendLayer* create(Picked picked) {
        return engine::make<QXChatFriendLayer>(std::move(picked));
    }
    using QXBlockTouchLayer::init;
    // The callback runs after the layer has been removed from its parent, so it must not rely on
    // the layer.
    bool init(Picked picked);

  private:
    void listArrived(const FriendListRes&);
    ListView* list_ = nullptr;
    engine::Node* hint_ = nullptr;  // while there are no friends
};
