#pragma once
// Gifts for the time that a new player plays on each of his first three days: the one that is next, and one
// beside it.

#include "Classes/UI/components/qx_block_touch_layer.h"

class ActorActivityAck;
class ActorActivityDataAck;

namespace engine {
class Label;
}

class OnlineRewards : public QXBlockTouchLayer {
  public:
    static OnlineRewards* create() { return engine::make<OnlineRewards>(); }
    bool init() override;
    void onEnter() override;

    // The first of the two that are shown, 1 to 5.
    static int firstShown(int next, bool isDue);

  private:
    void ask();
    void told(const ActorActivityDataAck& answer);
    void claim();
    void claimed(const ActorActivityAck& answer);
    void tick();
    void showGifts();
    void addGift(float x, int number);
    int secondsLeft() const;

    engine::Node *frame_ = nullptr, *gifts_ = nullptr;
    engine::Label* countdown_ = nullptr;  // while there is one
    int day_ = 0, next_ = 0, played_ = 0;
};
