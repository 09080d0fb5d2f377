// Actions that change what a sprite or a progress bar shows.

#include "engine/action/actions.h"
#include "engine/render/progress_bar.h"

namespace engine {
namespace {

using Frames = std::vector<Ref<SpriteFrame>>;

class Animate : public TimedAction {
  public:
    Animate(Frames frames, float secondsPerFrame, bool restore)
        : TimedAction(secondsPerFrame * static_cast<float>(frames.size())),
          frames_(std::move(frames)),
          secondsPerFrame_(secondsPerFrame),
          restore_(restore) {}

    void start(Node* target) override {
        TimedAction::start(target);
        // Null for a node that is no sprite; the action then runs its time and shows nothing.
        sprite_ = dynamic_cast<Sprite*>(target);
        if (sprite_ && restore_) before_ = sprite_->frame();
    }
    void stop() override {
        // Also when stopped before the end. before_ is null without restore, and clearing it below
        // keeps a second stop() from setting the picture again.
        if (sprite_ && before_) sprite_->setFrame(before_);
        before_ = nullptr;
        sprite_ = nullptr;
        TimedAction::stop();
    }
    void progress(float part) override {
        if (!sprite_ || frames_.empty()) return;
        // Each frame has an equal share of the progress: of 4 frames, 0.5 shows index 2. Progress
        // 1 would give index 4, so the last frame is the limit.
        const auto index = static_cast<size_t>(part * static_cast<float>(frames_.size()));
        sprite_->setFrame(frames_[std::min(index, frames_.size() - 1)]);
    }
    Action* copy() const override { return make(frames_); }
    // The list is copied from back to front; pace and restore stay.
    TimedAction* reversed() const override { return make({frames_.rbegin(), frames_.rend()}); }

  private:
    Animate* make(Frames frames) const {
        auto* action = new Animate(std::move(frames), secondsPerFrame_, restore_);
        action->autorelease();
        return action;
    }

    Frames frames_;
    float secondsPerFrame_;
    bool restore_;
    Sprite* sprite_ = nullptr;
    Ref<SpriteFrame> before_;
};

}  // namespace

TimedAction* animate(Frames frames, float secondsPerFrame, bool restore) {
    auto* action = new Animate(std::move(frames), secondsPerFrame, restore);
    action->autorelease();
    return action;
}

// Another kind of node stays as it is. The way back comes from tween, with both ends swapped.
TimedAction* progressFromTo(float seconds, float from, float to) {
    return tween(seconds, from, to, [](Node* node, float percentage) {
        if (auto* bar = dynamic_cast<ProgressBar*>(node)) bar->setPercentage(percentage);
    });
}

}  // namespace engine
