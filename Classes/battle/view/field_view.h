#pragma once
// What is seen of one thing on the field. It follows the rules after each step and never moves them.

#include "Classes/battle/rules/vectors.h"
#include "engine/scene/node.h"

class FieldView : public engine::Node {
  public:
    virtual void follow(float seconds) = 0;

  protected:
    // Who stands lower on the map stands before the others.
    void stand(Vec2 place, float zPlace) {
        setPosition(place);
        setZ(1001 - static_cast<int>(zPlace + 0.5f));
    }
};
