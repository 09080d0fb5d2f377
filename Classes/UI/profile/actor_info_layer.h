#pragma once
// Another player: who he is, the generals of his line-up, and the bonds between them. A bond explains itself
// while a finger lies on it.

#include <vector>

#include "Classes/model/card_group_skill.h"
#include "engine/app/view.h"
#include "engine/scene/layer.h"

class ActorPVPInfoRes;
class CombatStatistics;
class QXCardGroupSkillDes;
class QXCardGroupSkillNode;

class ActorInfoLayer : public engine::Layer {
  public:
    // Null when the reply tells of nobody.
    static ActorInfoLayer* create(const ActorPVPInfoRes& reply);
    using Layer::init;
    bool init(const ActorPVPInfoRes& reply);

    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void onEnter() override;
    void onLeave() override;

  private:
    void addPlayer(const ActorPVPInfoRes& reply);
    void addBonds(const CardGroupSkills& bonds);
    void addGenerals(const CombatStatistics& side, const CardGroupSkills& bonds);
    void addAssistance(const CombatStatistics& side);

    std::vector<QXCardGroupSkillNode*> bonds_;
    QXCardGroupSkillDes* description_ = nullptr;
    engine::Size designBefore_;
    engine::ResolutionPolicy policyBefore_ = engine::ResolutionPolicy::showAll;
};
