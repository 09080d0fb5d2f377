#pragma once
// A skill of the player's, ready to be cast: bright when he has the mana for it, framed while it is chosen.

#include <limits>

#include "Classes/UI/components/qx_button.h"
#include "Classes/model/skill_model.h"

class QXSkillButton : public QXButton {
  public:
    static constexpr int unlimited = std::numeric_limits<int>::max();

    static QXSkillButton* create(SkillModel& skill, int uses) {
        return engine::make<QXSkillButton>(skill, uses);
    }
    using QXButton::init;
    bool init(SkillModel& skill, int uses);

    SkillModel* getSkillModel() const { return skill_; }
    int getUseCount() const { return uses_; }
    void setUseCount(int uses) { uses_ = uses; }

    bool isValid() const { return valid_; }
    void setValid(bool valid);
    void setSelect(bool select);

  private:
    void addCost();
    void refresh() override;

    engine::Ref<SkillModel> skill_;
    engine::Node *cancel_ = nullptr, *flash_ = nullptr;
    int uses_ = unlimited;
    bool valid_ = false, chosen_ = false;
};
