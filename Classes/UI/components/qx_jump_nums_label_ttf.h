#pragma once
// A label that counts from one number to another.

#include "engine/text/label.h"

class QXJumpNumsLabelTTF : public engine::Label {
  public:
    static QXJumpNumsLabelTTF* create(const std::string& text, const Style& style);

    void startShowing(const std::string& prefix, int from, int to, int seconds);
    // From the number on show.
    void startShowing(int to, int seconds);
    // Stays where it is.
    void stopUpdate();

  private:
    void showNumber(int number) { setText(prefix_ + std::to_string(number)); }
    void step(float seconds);

    std::string prefix_;
    int from_ = 0, to_ = 0;
    float seconds_ = 0, elapsed_ = 0;
};
