#pragma once
// The calendar of the gifts for signing in: what each day brings, what the player has, and what comes next.
// The servers give them by themselves.

#include <vector>

#include "Classes/UI/effects/gains.h"
#include "Classes/UI/everyday/gift_parts.h"

class ActorActivityResultAck;

class QXQianDaoPanel : public HubWindow {
  public:
    static QXQianDaoPanel* create() { return engine::make<QXQianDaoPanel>(); }
    bool init() override;
    void onEnter() override;

    // All that a day brings; empty for a day without a gift.
    static Gains giftsOf(int day);
    // The one that its cell shows.
    static PairObject bestOf(int day);
    // How many days are stamped as claimed.
    int stamps() const { return static_cast<int>(stamps_->children().size()); }

  private:
    void addDay(int day);
    void addGifts(const std::string& title, int day, engine::Vec2 at);
    void addGeneral();
    void setState();
    void signedIn(const ActorActivityResultAck& result);

    engine::Node *board_ = nullptr, *progress_ = nullptr, *stamps_ = nullptr;
};
