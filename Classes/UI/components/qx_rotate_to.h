#pragma once
// Turns a node to fixed angles at once when half of its time is over, as a card shows its other side.

#include "engine/action/action.h"

class QXRotateTo : public engine::TimedAction {
  public:
    static QXRotateTo* create(float duration, float angleX, float angleY);
    static QXRotateTo* create(float duration, float angle) { return create(duration, angle, angle); }

    void progress(float part) override;
    Action* copy() const override { return create(duration(), angleX_, angleY_); }

  private:
    QXRotateTo(float duration, float angleX, float angleY)
        : TimedAction(duration), angleX_(angleX), angleY_(angleY) {}
    float angleX_, angleY_;
};
