#pragma once
// The overlay of the first tutorial, which is switched off.

class QXGuide {
  public:
    bool isWaitForNotify(int) const { return false; }
};
