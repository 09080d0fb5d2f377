#pragma once
// The rules of a guild's banquet: when it is on, and what a meal there is worth.

#include <optional>
#include <string>

#include "Classes/proto/Gang.pb.h"

// Seconds; none while no banquet is on. Clocks may differ a little: a banquet that opens within the next
// seconds is on already.
std::optional<int> banquetTimeLeft(const GangInfo& guild, int64_t now);

// That, for the player; empty without one.
std::string banquetTimeText(std::optional<int> left);

// What one member can eat at a banquet of that guild.
BangquetInfo banquetOf(int guildLevel);
// Of that, in percent, by the points for generals.
int eatenPercent(const BangquetInfo& all, const BangquetInfo& eaten);
// That share, in percent, of what is left.
BangquetInfo mealOf(const BangquetInfo& all, const BangquetInfo& eaten, int share);

// A race of taps: ten courses within twenty seconds. Whoever has eaten before goes on where he was.
class Meal {
  public:
    static constexpr int courses = 10, tapsACourse = 18;
    static constexpr float seconds = 20;
    explicit Meal(int eatenPercent);

    enum Bite { tooLate, bite, lastOfCourse, lastOfAll };
    Bite tap();
    void pass(float time) { elapsed_ += time; }

    bool isOver() const { return course() >= courses || elapsed_ >= seconds; }
    int secondsLeft() const;
    // Finished ones.
    int course() const { return taps_ / tapsACourse; }
    int percentage() const;
    // Nobody leaves hungry.
    int share() const;

  private:
    int taps_ = 0;
    float elapsed_ = 0;
};
