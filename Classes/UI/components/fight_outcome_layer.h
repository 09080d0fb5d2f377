#pragma once
// How a fight has ended: the player's own head beside a great "Victory" or "Defeat", lines that slide in, and
// then the buttons that lead on.

#include <functional>
#include <string>
#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "engine/anim/animation.h"

class FightOutcomeLayer : public QXBlockTouchLayer, private engine::AnimationListener {
  public:
    struct Choice {
        const char* picture;
        std::function<void()> tapped;
    };

  protected:
    using QXBlockTouchLayer::init;
    // The lines are markup.
    bool init(bool won, const std::vector<std::string>& lines, const std::vector<Choice>& choices);
    // In place of "Defeat".
    void setLossSign(const char* picture);

  private:
    void addAnimation(const std::string& section);
    void addLine(const std::string& markup, size_t row);
    void onSectionEnd(int id, const std::string& section) override;

    engine::Node *panel_ = nullptr, *choices_ = nullptr;
    engine::Animation* animation_ = nullptr;
};
