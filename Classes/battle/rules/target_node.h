#pragma once
// Who aims at whom. Everyone on the field knows his target and all who have targeted him, so that whoever
// leaves releases them.

#include <vector>

#include "Classes/battle/rules/vectors.h"
#include "Classes/util/property.h"
#include "engine/base/object.h"

class TargetNode : public engine::Object {
  public:
    enum class Kind { fighter, soldier, squad, building };

    explicit TargetNode(Kind kind = Kind::fighter) : kind_(kind) {}
    ~TargetNode() override { clearTargetAndListeners(); }
    Kind kind() const { return kind_; }

    Vec2 getPosition() const { return position_; }
    void setPosition(Vec2 position) { position_ = position; }

    TargetNode* getTarget() const { return target_; }
    virtual void setTarget(TargetNode* target);
    const std::vector<TargetNode*>& getListeners() const { return listeners_; }
    void clearTargetAndListeners();

    PROPERTY(int, CollideRadius, 0)

  private:
    Kind kind_;
    Vec2 position_;
    TargetNode* target_ = nullptr;
    std::vector<TargetNode*> listeners_;
};
