#pragma once
// A skill in the tree, grey until it is learned, or in one of the places for battle.

#include "Classes/UI/components/touch_icon.h"
#include "Classes/model/skill_model.h"
#include "engine/text/label.h"

class QXSkillIcon : public TouchIcon {
  public:
    static constexpr int inTree = -1;
    static QXSkillIcon* create(SkillModel* skill, QXUIEventDelegate* owner, int slot = inTree) {
        return engine::make<QXSkillIcon>(skill, owner, slot);
    }
    using TouchIcon::init;
    bool init(SkillModel* skill, QXUIEventDelegate* owner, int slot);

    SkillModel* getSkillModel() const { return skill_; }
    int slot() const { return slot_; }
    // As the skill's level is now.
    void refresh();

  protected:
    bool tutorialListens() const override { return true; }

  private:
    engine::Ref<SkillModel> skill_;
    int slot_ = inTree;
    engine::Node *levelFrame_ = nullptr, *badge_ = nullptr;
    engine::Label* level_ = nullptr;
};

// Columns by series, rows by step. One that grows from several others stands in the middle of them.
engine::Vec2 placeInTree(const SkillModel& skill);
