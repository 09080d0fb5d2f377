#pragma once
// After a victory, one after the other: the stars, the goals they were for, experience and coins counting up,
// the prizes, and a new general. Then the way back.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/battle/rules/battle_report.h"
#include "engine/anim/animation.h"

class QXButton;
class QXCard;
class QXExpBar;
namespace engine {
class Label;
}

// How far the player has come: the bar begins there, whenever the servers tell of the gain.
struct PlayerProgress {
    static PlayerProgress now();
    int level = 1;
    float percent = 0;  // of the way to the next one
};

class SuccessDialog : public QXBlockTouchLayer, public engine::AnimationListener {
  public:
    static SuccessDialog* create(const PVEResultData& result, const PlayerProgress& before) {
        return engine::make<SuccessDialog>(result, before);
    }
    using QXBlockTouchLayer::init;
    bool init(const PVEResultData& result, const PlayerProgress& before);

    void onEnter() override;
    void onLeave() override;
    bool touchBegan(engine::Touch* touch) override;
    void onSectionEnd(int id, const std::string& section) override;

  private:
    using Step = void (SuccessDialog::*)();
    static const Step steps[];
    void next();
    void nextAfter(float seconds);

    void recordWin() const;
    void addProgress();
    void gain();

    void showBanner();
    void showStars();
    void showGoals();
    void awaitTap();
    void clearGoals();
    void countExp();
    void countCoins();
    void showPrizes();
    void showCard();
    void finish();
    void leave();

    void addCount(int amount, engine::Vec2 at, float anchor);
    void turnCard();
    bool showGlory();

    PVEResultData result_;
    PlayerProgress shown_, known_;
    size_t step_ = 0;
    bool owned_ = false;  // prizes are named by the player's own numbers
    engine::Animation* banner_ = nullptr;
    engine::Node *goals_ = nullptr, *tap_ = nullptr, *progress_ = nullptr;
    engine::Label* level_ = nullptr;
    QXExpBar* bar_ = nullptr;
    QXButton* ok_ = nullptr;
    QXCard* card_ = nullptr;  // hidden until its turn
};
