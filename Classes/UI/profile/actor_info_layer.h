#pragma once
// Another player: who he is, the generals of his line-up, and the bonds between them.

#include "Classes/UI/profile/player_sheet.h"
#include "engine/app/view.h"

class ActorPVPInfoRes;

class ActorInfoLayer : public PlayerSheet {
  public:
    // Null when the reply tells of nobody.
    static ActorInfoLayer* create(const ActorPVPInfoRes& reply);
    using Layer::init;
    bool init(const ActorPVPInfoRes& reply);
    void onEnter() override;
    void onLeave() override;

  private:
    engine::Size designBefore_;
    engine::ResolutionPolicy policyBefore_ = engine::ResolutionPolicy::showAll;
};
