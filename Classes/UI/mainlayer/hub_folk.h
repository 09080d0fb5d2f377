#pragma once
// Who lives in the town: the generals of the line-up, who walk about and talk, and the gatekeeper. They stand
// among the buildings, on the node that this one is on.

#include <array>

#include "engine/action/action.h"
#include "engine/anim/animation.h"
#include "engine/app/director.h"

class CardModel;

// Over all that stands in the town. Of two neighbours, the lower one on the screen stands before the other.
constexpr int townFront = 2000;
inline engine::Size townSize() { return engine::director().windowSize(); }

class HubFolk : public engine::Node, public engine::AnimationListener {
  public:
    static HubFolk* create() { return engine::make<HubFolk>(); }
    bool init() override;

    // Whoever is in the line-up now.
    void gather();
    // Those further down are nearer.
    void update(float seconds) override;

    // A general who is touched shows what he can do. True when the gatekeeper was.
    bool touched(engine::Vec2 point);
    void onSectionEnd(int id, const std::string& section) override;

    const std::array<engine::Ref<engine::Animation>, 5>& walkers() const { return walkers_; }

  private:
    void invite(size_t place, const CardModel& general);
    void inviteGatekeeper();
    // What someone does next: he rests, and perhaps says something, or walks.
    void live(engine::Animation* figure);
    void rest(engine::Animation* figure);
    void walk(engine::Animation* figure);
    void then(engine::Animation* figure, engine::TimedAction* first);
    float strollToRoom(const engine::Animation* figure, float direction);
    void say(const engine::Animation* speaker, const std::string& nameOfText);

    std::array<engine::Ref<engine::Animation>, 5> walkers_;
    std::array<float, 5> goals_{};  // where each walker stands or goes to, from left to right
    engine::Ref<engine::Animation> gatekeeper_;
    engine::Ref<engine::Node> bubble_;
};
