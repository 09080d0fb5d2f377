// Something the game wants, with the recipe for its bytes: a picture row, a sound row, a file to copy.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "content/pack/archive.h"
#include "content/paint/art.h"

struct Source {
    std::string path;     // as the game asks for it
    std::string where;    // file:line, for messages
    uint64_t recipe = 0;  // changes with everything the bytes depend on
    std::function<std::vector<File>()> make;
};

// 64 bits that tell texts apart; `seed` chains several texts.
uint64_t fingerprint(const std::string& text, uint64_t seed = 0xcbf29ce484222325);

std::string readFile(const std::string& path);

// What all recipes may draw on. Outlives the sources made with it.
struct Workshop {
    paint::Art art;
    std::string motions;  // folder of the animations that many figures share
    std::string views;    // folder of the lands that menus show
    std::string maps;     // and of those where battles are fought
    uint8_t mapMask = 0;
};

// The rows of all lists in a folder; see README.md for the notation.
std::vector<Source> readLists(const std::string& folder, const Workshop& shop);
// The files of a folder, taken over as they are or converted for the game.
std::vector<Source> readFiles(const std::string& folder, const Workshop& shop);
// Battlefields, one description a file: see content/maps.
std::vector<Source> readMaps(const std::string& folder, const Workshop& shop);
