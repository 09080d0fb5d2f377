// Turns the sources into the two trees the game lives on: assets/ is shipped, download/ is served.
#pragma once

#include <string>

struct BuildReport {
    int written = 0;
    int kept = 0;
};

// `content` is the source folder, `out` the one written to. Throws with file and line on any mistake.
BuildReport buildContent(const std::string& content, const std::string& out, const std::string& toolMark);
