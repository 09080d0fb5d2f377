#pragma once
// What the game offers to scripts.

class QXLuaCallCpp {
  public:
    // A count handed to the next screen that a script builds.
    static void setActiveNums(int) {}
};
