#pragma once
// Ingots for each day of a player's first week, for whoever comes and claims them.

#include <algorithm>
#include <array>
#include <deque>

#include "Classes/UI/everyday/gift_parts.h"

class ActorActivityAck;
class ActorActivityDataAck;
class QXButton;
namespace engine {
class Label;
}

class QXFirstWeekLayer : public HubWindow {
  public:
    enum Tag { claimButton = 2 };
    static constexpr int days = 7;

    static QXFirstWeekLayer* create() { return engine::make<QXFirstWeekLayer>(); }
    bool init() override;
    void onEnter() override;

    void claim();
    int claimable() const { return static_cast<int>(std::count(states_.begin(), states_.end(), open)); }

    static bool isGet;  // something was claimed since the start of the game

  private:
    enum State { closed, open, claimed };

    void ask();
    void told(const ActorActivityDataAck& answer);
    void answered(const ActorActivityAck& answer);
    void show();
    void showClaimable();
    // Afterwards the servers have nothing for the player any more.
    bool isOver() const { return told_ && today_ >= days && claimable() == 0; }

    std::array<State, days> states_{};
    bool told_ = false;
    std::deque<int> claims_;  // on their way, in order
    int today_ = days + 1;    // counted from 0
    int landed_ = 0;          // claims that were granted
    engine::Node *board_ = nullptr, *marks_ = nullptr;
    engine::Label* hint_ = nullptr;
    QXButton* claim_ = nullptr;
};
