#pragma once
// Who said that line, and what the player can do about it.

#include <functional>

#include "Classes/UI/components/qx_block_touch_layer.h"

class Friend;

class ChatPlayerInfo : public QXBlockTouchLayer {
  public:
    static ChatPlayerInfo* create(const Friend& player, std::function<void()> whisper) {
        return engine::make<ChatPlayerInfo>(player, std::move(whisper));
    }
    using QXBlockTouchLayer::init;
    bool init(const Friend& player, std::function<void()> whisper);

  private:
    void addPlayer(engine::Node* paper, const Friend& player);
    // Leaves, and then does it.
    void act(const std::function<void()>& deed);
};
