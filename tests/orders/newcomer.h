#pragma once
// Somebody in the live tutorial. He follows the lesson's finger and, where there is none, presses what his
// screen offers. Only the fighting is done for him.

#include <functional>

#include "tests/net/game.h"

// What his fingers do at each step before they do what is asked.
enum class Fingers {
    steady,
    slip,        // from the place shown
    comeInTwos,  // and move the map
    hurry,       // on to every other button, within one frame
    rush         // ahead of the lessons of a battle: they build, and send everybody off
};

class Newcomer {
  public:
    // The servers know him as he is when that lesson begins, and nobody else.
    static void prepare(int lesson, bool hasLinedUp = false);
    // As the table "guide2" numbers the one on show: 603. Else 0.
    static int step();

    // Starts the game and logs in.
    explicit Newcomer(Fingers fingers = Fingers::steady);
    // False when he is stuck. The goal is asked after each frame, `beforeActing` when he has looked round.
    bool goOnUntil(
        const std::function<bool()>& goal, const std::function<void()>& beforeActing = [] {});
    void wait(int seconds) { game_.wait(seconds); }

  private:
    bool fumbles();

    Game game_;
    const Fingers fingers_;
    int fumbledAt_ = 0;
};
