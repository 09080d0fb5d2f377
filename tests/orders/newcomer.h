#pragma once
// Somebody in the live tutorial. He follows the lesson's finger and, where there is none, presses what his
// screen offers. Only the fighting is done for him.

#include <functional>

#include "tests/net/game.h"

class Newcomer {
  public:
    // The servers know him as he is when that lesson begins, and nobody else.
    static void prepare(int lesson, bool hasLinedUp = false);
    // As the table "guide2" numbers the one on show: 603. Else 0.
    static int step();

    // Starts the game and logs in.
    Newcomer();
    // False when he is stuck. The goal is asked after each frame, `beforeActing` when he has looked round.
    bool goOnUntil(
        const std::function<bool()>& goal, const std::function<void()>& beforeActing = [] {});
    void wait(int seconds) { game_.wait(seconds); }

  private:
    Game game_;
};
