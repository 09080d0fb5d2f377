#pragma once
// What is seen of one thing on the field. It follows the rules after each step and never moves them.

#include "Classes/battle/rules/vectors.h"
#include "engine/scene/node.h"

// What lies on the field, from the ground up. Within the people and the icons whoever stands lower on the map
// is drawn over the others, however high it is.
enum FieldZ {
    groundZ = -10000,
    waysZ,
    cratersZ,
    peopleZ = 1001,
    iconsZ = 5000,
    skyZ = 10000,
    missilesZ,
    wordsZ
};

class FieldView : public engine::Node {
  public:
    virtual void follow(float seconds) = 0;

  protected:
    void stand(Vec2 place, FieldZ among = peopleZ) {
        setPosition(place);
        setZ(among - static_cast<int>(place.y + 0.5f));
    }
};
