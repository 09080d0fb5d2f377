/*
 * Turns a folder of files into sources whose final bytes are made later, on demand. readFiles
 * walks the folder and hands regular files to sourceOf, which reads the text at once, picks a
 * conversion by the path's ending and packs both into a closure. The recipe is the fingerprint of
 * the text before conversion. fingerprint and readFile also serve the readers of lists, maps and
 * tables.
 */
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "content/layout/layout_writer.h"
#include "content/tool/animation.h"
#include "content/tool/source.h"
#include "content/tool/word_list.h"

namespace fs = std::filesystem;

// FNV-1a over the bytes, with the length mixed in last: chained through `seed`, "ab" then "c"
// therefore takes other steps than "a" then "bc". Recipes and table versions rest on this result,
// so another formula renumbers them.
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

namespace {

// Sources of formats that only the game reads: "a.sam.json" becomes "a.sam".
struct Conversion {
    const char* from;
    const char* to;
    std::vector<File> (*make)(const std::string& path, const std::string& text, const Workshop& shop);
};

std::vector<File> convertLayout(const std::string& path, const std::string& text, const Workshop&) {
    const std::vector<uint8_t> bytes = writeLayout(text);
    return {{path, std::string(bytes.begin(), bytes.end())}};
}

std::vector<File> convertAnimation(const std::string& path, const std::string& text, const Workshop& shop) {
    return makeAnimation(path, text, shop.art);
}

std::vector<File> convertWordList(const std::string& path, const std::string& text, const Workshop&) {
    return {{path, makeWordList(text)}};
}

std::vector<File> copy(const std::string& path, const std::string& text, const Workshop&) {
    return {{path, text}};
}

// The first fitting ending wins. The empty one fits any path, so it has to stay last: it also ends
// the search in sourceOf, which has no other bound.
constexpr Conversion kConversions[] = {
    {".layout.xml", ".layout", convertLayout},
    {".sam.json", ".sam", convertAnimation},
    {".anim.json", ".anim", convertAnimation},
    {".th4.txt", ".th4", convertWordList},
    {"", "", copy},
};

bool endsWith(const std::string& text, const std::string& end) {
    return text.size() >= end.size() && text.compare(text.size() - end.size(), end.size(), end) == 0;
}

Source sourceOf(const std::string& file, std::string path, const Workshop& shop) {
    const std::string text = readFile(file);
    const Conversion* conversion = kConversions;
    while (!endsWith(path, conversion->from)) ++conversion;
    // "a.sam.json" loses its nine last characters and gains ".sam". For a plain copy both endings
    // are empty and the path stays as it was.
    path.replace(path.size() - std::string(conversion->from).size(), std::string::npos, conversion->to);
    // Path and text are copied into the closure, but the shop is held by reference and must
    // outlive the source. The converter gets the path already renamed.
    return {path, file + ":1", fingerprint(text), [=, &shop] { return conversion->make(path, text, shop); }};
}

}  // namespace

std::vector<Source> readFiles(const std::string& folder, const Workshop& shop) {
    std::vector<Source> sources;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file())
            sources.push_back(
                sourceOf(entry.path().string(), fs::relative(entry.path(), folder).generic_string(), shop));
    // A directory is walked in no promised order; sorting gives the same list on each run.
    std::sort(sources.begin(), sources.end(),
              [](const Source& a, const Source& b) { return a.path < b.path; });
    return sources;
}
