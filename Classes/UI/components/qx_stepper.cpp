/*
 * Builds a stepper from two pictures that the caller places, and counts a touch as inside anywhere
 * in the smallest box round both, the gap between them included.
 */
#include "Classes/UI/components/qx_stepper.h"

QXStepper* QXStepper::create(const Sign& minus, const Sign& plus, bool signsShown) {
    return engine::make<QXStepper>(minus, plus, signsShown);
}

bool QXStepper::init(const Sign& minus, const Sign& plus, bool signsShown) {
    if (!Stepper::init(minus.picture, plus.picture)) return false;
    setSignsShown(signsShown);
    minus.picture->setPosition(minus.position);
    plus.picture->setPosition(plus.position);
    return true;
}

bool QXStepper::isInside(const engine::Touch* touch) const {
    return minus()->boundingBox().united(plus()->boundingBox()).contains(toNode(touch));
}
