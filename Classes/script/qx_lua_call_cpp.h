#pragma once
// What the game offers to scripts.

class QXLuaCallCpp {
  public:
    // A screen that a script builds is up.
    static bool isInLuaUIIng() { return false; }
    // A count handed to the next screen that a script builds.
    static void setActiveNums(int) {}
    // What the running activity has come to, for the screen that a script builds for it.
    static void setActiveData(int data) { activeData_ = data; }
    static int getActiveData() { return activeData_; }
    // Downloads that have not ended.
    static int getLoadRequestSize();

  private:
    inline static int activeData_ = 0;
};
