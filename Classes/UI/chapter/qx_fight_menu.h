#pragma once
// The difficulties of a stage. Those beyond the player's reach take no taps; the hardest within it is chosen.

#include <functional>
#include <vector>

#include "engine/scene/node.h"

class QXButton;
struct PointModel;

class QXFightMenu : public engine::Node {
  public:
    using Chosen = std::function<void(int difficulty, bool again)>;
    static QXFightMenu* create(const PointModel& stage, Chosen chosen) {
        return engine::make<QXFightMenu>(stage, std::move(chosen));
    }
    // The hardest that is open, from 0.
    static int hardest(const PointModel& stage);

    using Node::init;
    // `chosen` hears each tap, and whether that difficulty was chosen before.
    bool init(const PointModel& stage, Chosen chosen);
    void setChosen(int difficulty);

  private:
    std::vector<QXButton*> items_;
    int difficulty_ = 0;
};
