#pragma once
// Two signs that take a value up and down within its bounds. Sends valueChanged.

#include "engine/ui/control.h"

namespace engine {

class Stepper : public Control {
  public:
    // Null when a sign is missing.
    static Stepper* create(Node* minus, Node* plus);
    bool init(Node* minus, Node* plus);

    void setValue(double value);
    double value() const { return value_; }
    // An upper bound below the lower one moves the lower one, and the other way round.
    void setMinimum(double minimum);
    void setMaximum(double maximum);
    double minimum() const { return minimum_; }
    double maximum() const { return maximum_; }
    void setStep(double step) { step_ = step; }
    // Past one end it goes on at the other.
    void setWraps(bool wraps) { wraps_ = wraps; }

    Node* minus() const { return minus_; }
    Node* plus() const { return plus_; }
    // The "-" and "+" written on the signs.
    void setSignsShown(bool shown);

    void touchEnded(Touch* touch) override;

  protected:
    void refresh() override;

  private:
    Ref<Node> minus_, plus_, minusSign_, plusSign_;
    double value_ = 0, minimum_ = 0, maximum_ = 100, step_ = 1;
    bool wraps_ = false, goesUp_ = false;
};

}  // namespace engine
