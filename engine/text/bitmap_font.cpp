/*
 * Reads bitmap fonts from text descriptors and keeps one for each path. BitmapFont::load asks the
 * cache first; for a new path init goes through the lines, and Entry picks values out of them by
 * key. A purge by the director drops the fonts that the cache alone still holds.
 */
#include <cstdlib>
#include <sstream>

#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/text/picture_label.h"

namespace engine {

namespace {

using Fonts = std::unordered_map<std::string, Ref<BitmapFont>>;

void dropUnused(Fonts& fonts) {
    // One reference is the map's own. erase gives the next entry, so the loop doesn't step by
    // itself.
    for (auto font = fonts.begin(); font != fonts.end();)
        font = font->second->references() == 1 ? fonts.erase(font) : std::next(font);
}

Fonts& loadedFonts() {
    static Fonts& fonts = *[] {
        director().onPurge([] { dropUnused(loadedFonts()); });
        return new Fonts;
    }();
    return fonts;
}

// One line of a descriptor: a word, then key=value pairs; values with spaces stand in quotes.
struct Entry {
    std::string line;

    std::string text(const std::string& key) const {
        // The space and the `=` keep `x` from matching `xoffset=`. In `char id=65 x=10` the key
        // `x` is found at 10, its value begins at 13 and runs to the end of the line.
        const size_t found = line.find(' ' + key + '=');
        if (found == std::string::npos) return {};
        const size_t begin = found + key.size() + 2;
        if (begin < line.size() && line[begin] == '"')
            return line.substr(begin + 1, line.find('"', begin + 1) - begin - 1);
        return line.substr(begin, line.find_first_of(" \r", begin) - begin);
    }
    float number(const std::string& key) const { return std::strtof(text(key).c_str(), nullptr); }
    int whole(const std::string& key) const { return std::atoi(text(key).c_str()); }
    // The space after the word keeps a `chars` line from passing as `char`.
    bool is(const char* word) const { return line.rfind(std::string(word) + ' ', 0) == 0; }
};

}  // namespace

BitmapFont* BitmapFont::load(const std::string& path) {
    Fonts& fonts = loadedFonts();
    if (const auto found = fonts.find(path); found != fonts.end()) return found->second;
    BitmapFont* font = make<BitmapFont>(path);
    // A font that failed isn't kept, so the next call reads its file again.
    if (font) fonts[path] = font;
    return font;
}

bool BitmapFont::init(const std::string& path) {
    // `fonts/a.fnt` gives `fonts/`. Without a slash npos + 1 is 0, and the directory is empty.
    const std::string directory = path.substr(0, path.rfind('/') + 1);
    std::istringstream lines(files().readText(path));
    for (Entry entry; std::getline(lines, entry.line);) {
        if (entry.is("common")) {
            lineHeight_ = entry.number("lineHeight");
        } else if (entry.is("page")) {
            Texture* page = textures().load(directory + entry.text("file"));
            if (!page) return false;
            pages_[entry.whole("id")] = page;
        } else if (entry.is("char")) {
            const auto page = pages_.find(entry.whole("page"));
            // Characters are skipped when their page hasn't been read yet, so page lines must come
            // first.
            if (page == pages_.end()) continue;
            characters_[static_cast<char32_t>(entry.whole("id"))] = {
                {entry.number("x"), entry.number("y"), entry.number("width"), entry.number("height")},
                {entry.number("xoffset"), entry.number("yoffset")},
                entry.number("xadvance"),
                page->second};
        }
    }
    if (characters_.empty()) logf("No characters in the bitmap font %s", path.c_str());
    return !characters_.empty();
}

const BitmapFont::Character* BitmapFont::find(char32_t character) const {
    const auto found = characters_.find(character);
    return found == characters_.end() ? nullptr : &found->second;
}

}  // namespace engine
