#pragma once
// How the player asked to play.

#include <optional>
#include <string>
#include <vector>

struct Options {
    std::string account = "player";
    // A new player on a new device: nothing of an earlier game is there, and nothing is kept.
    bool fresh = false;
    bool refuseLogin = false;
    std::string script;  // empty: a person plays, in a window
    std::string shots = "shots";
    // Where the settings of running servers lie, when another game's script tells this one what to do.
    std::string servers;
    size_t words = 0;  // that said all this
};

// Nothing, with the reason on the error stream, when the words make no sense.
std::optional<Options> readOptions(const std::vector<std::string>& words);
