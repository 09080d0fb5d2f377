#pragma once
// Generals who fight better together, on screen: a badge for each bond, its description, and the list of all.

#include "Classes/model/card_group_skill.h"
#include "engine/render/sprite.h"
#include "engine/scene/layer.h"

namespace engine {
class Label;
}

class QXCardGroupSkillNode : public engine::Sprite {
  public:
    static QXCardGroupSkillNode* create(QXCardGroupSkillModel* skill);
    using Sprite::init;
    bool init(QXCardGroupSkillModel* skill);
    QXCardGroupSkillModel* getCGSModel() const { return skill_; }
    // Green: the bond is in force.
    void setHighLight(bool on);
    bool getHighLight() const { return lit_; }

  private:
    engine::Ref<QXCardGroupSkillModel> skill_;
    engine::Label* name_ = nullptr;
    bool lit_ = false;
};

class QXCardGroupSkillDes : public engine::Sprite {
  public:
    static QXCardGroupSkillDes* create() { return engine::make<QXCardGroupSkillDes>(); }
    bool init() override;
    // Stays until it is sent away; white for a bond that is not in force.
    void showSkill(const QXCardGroupSkillModel& skill, bool inForce = true);
    // After a while, for those who are still reading.
    void fadeAway();
    void setOpacity(int opacity) override;

  private:
    engine::Label* text_ = nullptr;
};

// 320 wide, and as high as the skills need.
class QXCGSViewLayer : public engine::Layer {
  public:
    static QXCGSViewLayer* create(const CardGroupSkills& skills);
    using Layer::init;
    bool init(const CardGroupSkills& skills);
    bool touchBegan(engine::Touch* touch) override { return worldBox().contains(touch->location()); }
};
