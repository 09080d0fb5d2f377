/*
 * Turns the command line into Options by matching each word against two tables, one of plain flags
 * and one of flags that take a value. A new option needs a field and a line in one table.
 */
#include "host/options.h"

#include <iostream>
#include <random>

namespace {

struct Flag {
    const char* name;
    bool Options::*field;
};
struct Value {
    const char* name;
    std::string Options::*field;
};
constexpr Flag flags[] = {{"--fresh", &Options::fresh}, {"--refuse-login", &Options::refuseLogin}};
constexpr Value values[] = {{"--script", &Options::script},
                            {"--shots", &Options::shots},
                            {"--account", &Options::account},
                            {"--servers", &Options::servers}};

using Words = std::vector<std::string>;

bool take(Words::const_iterator& word, Words::const_iterator end, Options& options) {
    for (const Flag& flag : flags) {
        if (*word == flag.name) return options.*flag.field = true;
    }
    for (const Value& value : values) {
        // A flag whose value is missing or empty doesn't match, so the error message names the
        // flag itself.
        if (*word != value.name || word + 1 == end || (word + 1)->empty()) continue;
        // Stops on the value; the loop in readOptions() then steps past it.
        options.*value.field = *++word;
        return true;
    }
    return false;
}

}  // namespace

std::optional<Options> readOptions(const Words& words) {
    Options options;
    // Empty now means that no name was given, which the default "player" would hide.
    options.account.clear();
    options.words = words.size();
    for (auto word = words.begin(); word != words.end(); ++word) {
        if (take(word, words.end(), options)) continue;
        std::cerr << "not understood: " << *word << "; ./play --help tells what is\n";
        return std::nullopt;
    }
    if (options.account.empty())
        options.account = options.fresh ? "new-" + std::to_string(std::random_device()()) : "player";
    // The name becomes part of a path.
    if (options.account.find('/') != std::string::npos || options.account[0] == '.') {
        std::cerr << "no such account: " << options.account << "\n";
        return std::nullopt;
    }
    return options;
}
