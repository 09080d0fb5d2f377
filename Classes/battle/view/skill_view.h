#pragma once
// What is seen and heard of a skill: its opening over the whole window, then the ground and the air of the
// place where it works.

#include "Classes/battle/view/field_view.h"
#include "engine/anim/animation.h"

class SkillLogic;

class SkillView : public FieldView {
  public:
    static SkillView* create(const SkillLogic& skill, engine::Node* field) {
        return engine::make<SkillView>(skill, field);
    }
    bool init(const SkillLogic& skill, engine::Node* field);
    void follow(float) override {}

    void open();
    void begin();
    void strike(Vec2 at, float after);
    void onLeave() override;

  private:
    engine::Node* play(const char* section, Vec2 at, int z, int times, Vec2 anchor = {0.5f, 0.5f});

    engine::Node* field_ = nullptr;
    std::string file_;
    Vec2 centre_;
    std::vector<engine::Ref<engine::Node>> area_;
};
