#pragma once
// Tells the scripts what happens to the game as a whole.

class LuaEventHandler {
  public:
    enum ApplicationState { background = 2, foreground = 3 };
    static void applicationStateChange(ApplicationState) {}
};
