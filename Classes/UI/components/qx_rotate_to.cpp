/*
 * Sets the same angles at every step from one half on, so no step needs to hit the half exactly.
 */
#include "Classes/UI/components/qx_rotate_to.h"

QXRotateTo* QXRotateTo::create(float duration, float angleX, float angleY) {
    auto* action = new QXRotateTo(duration, angleX, angleY);
    action->autorelease();
    return action;
}

void QXRotateTo::progress(float part) {
    if (part >= 0.5f && target()) target()->setRotation(angleX_, angleY_);
}
