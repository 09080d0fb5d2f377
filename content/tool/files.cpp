#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "content/pack/scramble.h"
#include "content/tool/source.h"

namespace fs = std::filesystem;

uint64_t fingerprint(const std::string& text, uint64_t seed) {
    for (unsigned char c : text) seed = (seed ^ c) * 0x100000001b3;
    return (seed ^ text.size()) * 0x100000001b3;
}

std::string readFile(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    if (!in) throw std::runtime_error(path + ": can't be read");
    std::ostringstream bytes;
    bytes << in.rdbuf();
    return bytes.str();
}

std::vector<Source> readFiles(const std::string& folder, uint8_t mapMask) {
    std::vector<Source> sources;
    const std::string battle = ".battle.tmx";
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        const std::string from = entry.path().string();
        std::string path = fs::relative(entry.path(), folder).generic_string();
        std::string bytes = readFile(from);
        // Battles read their maps through the same mask as the stored tables.
        if (path.size() > battle.size() &&
            path.compare(path.size() - battle.size(), battle.size(), battle) == 0) {
            path.replace(path.size() - battle.size(), battle.size(), ".tmx");
            bytes = scramble(bytes, mapMask);
        }
        sources.push_back({path, from + ":1", fingerprint(bytes), [path, bytes] {
                               return std::vector<File>{{path, bytes}};
                           }});
    }
    std::sort(sources.begin(), sources.end(),
              [](const Source& a, const Source& b) { return a.path < b.path; });
    return sources;
}
