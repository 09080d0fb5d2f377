#pragma once
// A general of the stage speaks to the player, who goes on with a tap anywhere.

#include <functional>
#include <string>

#include "engine/scene/layer.h"

class TalkBubble : public engine::Layer {
  public:
    // Side 1 stands on the right, any other on the left.
    static TalkBubble* create(const std::string& text, const std::string& image, int side,
                              std::function<void()> tapped) {
        return engine::make<TalkBubble>(text, image, side, std::move(tapped));
    }
    bool init(const std::string& text, const std::string& image, int side, std::function<void()> tapped);
    bool touchBegan(engine::Touch*) override;

  private:
    std::function<void()> tapped_;
};
