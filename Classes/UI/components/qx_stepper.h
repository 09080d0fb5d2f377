#pragma once
// A stepper whose signs are the screen's own pictures, wherever it puts them.

#include "engine/ui/stepper.h"

class QXStepper : public engine::Stepper {
  public:
    struct Sign {
        engine::Node* picture;
        engine::Vec2 position;
    };
    // Null when a picture is missing. `signsShown`: also a "-" and a "+" on the pictures.
    static QXStepper* create(const Sign& minus, const Sign& plus, bool signsShown);
    using Stepper::init;
    bool init(const Sign& minus, const Sign& plus, bool signsShown);
    bool isInside(const engine::Touch* touch) const override;
};
