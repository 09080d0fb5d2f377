/*
 * Runs a script line by line: split() cuts a line into words, and perform() looks the first one up
 * in a table and calls the member function named there. A command fails by throwing; play() turns
 * that into its return text with the line's number, and the script ends there. While other_ holds
 * a name, lines other than `player` go whole to stage_.other instead of the table. Game time
 * passes through frame(), on which run() and beginNewSecond() build.
 */
#include "engine/app/script_player.h"

#include <algorithm>
#include <cmath>
#include <iostream>
#include <stdexcept>
#include <thread>

#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/pending.h"
#include "engine/base/scheduler.h"

namespace engine {
namespace {

using WallClock = std::chrono::steady_clock;
constexpr std::chrono::milliseconds realFrame(33);

// play() skips these lines, so perform() can take the first word without asking whether there is
// one.
bool isBlank(const std::string& line) {
    const size_t first = line.find_first_not_of(" \t\r");
    return first == std::string::npos || line[first] == '#';
}

}  // namespace

struct ScriptPlayer::Command {
    const char* name;
    size_t fewest, most;  // words after the name
    void (ScriptPlayer::*perform)(const Words&);
};

// perform() checks both limits, inclusive, before the call. A function may thus index the words up
// to its fewest unasked, but must look before it uses an optional one, as player() does with
// empty().
const ScriptPlayer::Command ScriptPlayer::commands[] = {
    {"player", 0, 1, &ScriptPlayer::player},
    {"wait", 1, 1, &ScriptPlayer::wait},
    {"until", 2, 3, &ScriptPlayer::until},
    {"tap", 1, 2, &ScriptPlayer::tap},
    {"doubletap", 1, 2, &ScriptPlayer::doubleTap},
    {"taps", 3, 3, &ScriptPlayer::taps},
    {"drag", 4, 5, &ScriptPlayer::drag},
    {"pan", 4, 5, &ScriptPlayer::pan},
    {"type", 1, 1, &ScriptPlayer::type},
    {"key", 1, 1, &ScriptPlayer::key},
    {"shot", 1, 1, &ScriptPlayer::shot},
    {"tree", 0, 0, &ScriptPlayer::tree},
    {"open", 1, 9, &ScriptPlayer::open},
    {"buttons", 1, 9, &ScriptPlayer::buttons},
    {"server", 1, 99, &ScriptPlayer::server},
    {"background", 0, 0, &ScriptPlayer::background},
    {"foreground", 0, 0, &ScriptPlayer::foreground},
    {"quit", 0, 0, &ScriptPlayer::quit},
    {"kill", 0, 0, &ScriptPlayer::kill},
};

// A # starts a comment only where a word could start: `a#b` is one word, `a #b` is the word a.
ScriptPlayer::Words ScriptPlayer::split(const std::string& line) {
    Words words;
    size_t at = 0;
    while ((at = line.find_first_not_of(" \t\r", at)) != std::string::npos && line[at] != '#') {
        Word word{{}, line[at] == '"'};
        if (word.quoted) ++at;
        for (; at < line.size(); ++at) {
            if (word.quoted ? line[at] == '"' : std::isspace(static_cast<unsigned char>(line[at]))) break;
            // In quotes a backslash takes the next character as it is, except that \n gives a line
            // break. So "a\"b" is one word of three characters.
            const bool escaped = word.quoted && line[at] == '\\' && at + 1 < line.size();
            if (escaped) ++at;
            word.text += escaped && line[at] == 'n' ? '\n' : line[at];
        }
        // Steps over the closing quote. If the loop ran to the end of the line instead, there was
        // none.
        if (word.quoted && at++ == line.size()) throw std::runtime_error("a quote that does not end");
        words.push_back(word);
    }
    return words;
}

std::string ScriptPlayer::play(std::istream& script) {
    std::string line;
    for (int number = 1; std::getline(script, line); ++number) {
        if (isBlank(line)) continue;
        const int present = number;
        further_.clear();
        // Only where they may follow: to look ahead asks whoever gives the orders for the next one.
        const bool mayLead = line.rfind("buttons ", 0) == 0;
        for (std::string next; mayLead && script.peek() == ' ' && std::getline(script, next); ++number)
            further_.push_back(next);
        if (other_.empty()) report_ << "> " << line << std::endl;  // the others tell it themselves
        try {
            perform(line);
        } catch (const std::exception& error) {
            return "line " + std::to_string(present) + " failed: " + line + "\n" + error.what();
        }
    }
    return {};
}

void ScriptPlayer::perform(const std::string& line) {
    Words words = split(line);
    // `player` is never handed over, or there would be no way back to this game's own player.
    if (!other_.empty() && words.front().text != "player") return stage_.other(other_, line);
    const std::string name = words.front().text;
    words.erase(words.begin());
    const auto* command = std::find_if(std::begin(commands), std::end(commands),
                                       [&](const Command& known) { return name == known.name; });
    if (command == std::end(commands)) throw std::runtime_error("no such command");
    if (words.size() < command->fewest || words.size() > command->most)
        throw std::runtime_error("too few or too many words");
    if (director().ended()) throw std::runtime_error("the game has ended");
    (this->*command->perform)(words);
}

// Refusing a name without stage_.other ensures that perform() has a function to call whenever
// other_ is set.
void ScriptPlayer::player(const Words& words) {
    if (!words.empty() && !stage_.other) throw std::runtime_error("nobody else plays here");
    other_ = words.empty() ? "" : words[0].text;
}

void ScriptPlayer::frame() {
    // A result that arrives lets the game go on at once.
    const auto due = WallClock::time_point(WallClock::duration(lastFrame_)) + realFrame;
    const auto mustWait = [this] {
        return !stage_.answersAtOnce && Pending::any() && !PendingAnswer::only() && !scheduler().hasPosted();
    };
    while (mustWait() && WallClock::now() < due) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // Taken before the frame runs, so its own work counts towards the 33 ms: after a frame of 20
    // ms at most 13 are slept.
    lastFrame_ = WallClock::now().time_since_epoch().count();
    stage_.frame();
}

// The end is fixed in the game's clock, not in real time. Zero seconds run no frame.
void ScriptPlayer::run(double seconds) {
    const int64_t end = clock().milliseconds() + std::llround(seconds * 1000);
    while (clock().milliseconds() < end && !director().ended()) frame();
}

// Runs at least one frame. Begun at 12.4 s, it returns after the first frame that brings the clock
// to 13 s or later.
void ScriptPlayer::beginNewSecond() {
    const int64_t present = clock().seconds();
    while (clock().seconds() == present) frame();
}

}  // namespace engine
