#pragma once
// A progress bar that plays gains of experience one after the other, through the level-ups among them.

#include <deque>
#include <functional>

#include "Classes/util/property.h"
#include "engine/render/progress_bar.h"
#include "engine/text/label.h"

namespace engine {
class TimedAction;
}

// One gain: the level-ups on the way, and where the bar ends, in percent.
class QXExpData : public engine::Object {
  public:
    // Null when there is nothing to gain.
    static QXExpData* create(float percent, int levelUps);
    bool init(float percent, int levelUps);
    float percent = 0;
    int levelUps = 0;
};

class QXExpBar : public engine::ProgressBar {
  public:
    // It fills from the left. Null without a sprite.
    static QXExpBar* create(engine::Sprite* sprite);
    bool init(engine::Sprite* sprite);

    void addExpData(QXExpData* gain, bool start);
    void startRunAction();
    // The bar stays where it is; what has not been played is dropped.
    void finishAction();
    bool isPlaying() const { return playing_; }

    PROPERTY(int, CurrentLevel, 0)  // for the caller alone

    // Percent a second.
    void setSpeed(float speed);
    // Seconds that the empty bar rests after each level-up.
    void setlvlupDelayTime(float seconds) { levelUpPause_ = std::max(seconds, 0.0f); }
    void setLvlUpCallBack(std::function<void()> levelledUp) { levelledUp_ = std::move(levelledUp); }

  private:
    void playStretch();
    void run(engine::TimedAction* movement, void (QXExpBar::*then)());
    void levelUp();
    void endStretch();

    std::deque<engine::Ref<QXExpData>> gains_;
    float speed_ = 100, levelUpPause_ = 0.5f;
    std::function<void()> levelledUp_;
    bool playing_ = false;
};

// Added to the parent with its lower left corner on the point; without its picture it shows nothing.
QXExpBar* addExpBar(engine::Node* parent, const char* picture, engine::Vec2 at);
// The green one that tells what has been gained, in its trough.
QXExpBar* addExpBar(engine::Node* parent, engine::Vec2 at);

// A level with an experience bar, to be filled in by the screen.
class QXLevelExpNode : public engine::Node {
  public:
    static QXLevelExpNode* create() { return engine::make<QXLevelExpNode>(); }
    bool init() override;
    engine::Label* level() const { return level_; }
    QXExpBar* expBar() const { return bar_; }

  private:
    engine::Label* level_ = nullptr;
    QXExpBar* bar_ = nullptr;
};
