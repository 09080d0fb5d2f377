#pragma once
// What the game offers to scripts.

class QXLuaCallCpp {
  public:
    // A screen that a script builds is up.
    static bool isInLuaUIIng() { return false; }
    // A count handed to the next screen that a script builds.
    static void setActiveNums(int) {}
    // Downloads that have not ended.
    static int getLoadRequestSize();
};
