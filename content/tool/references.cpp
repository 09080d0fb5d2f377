/*
 * Checks that media names in tables and text files belong to something the sources make.
 * checkReferences first gathers the known names, then scans the tables and the text files below
 * "files", and the first unknown name ends the check with an exception. The tables must still hold
 * their text as read from disk, since numberResources rewrites it and line numbers would no longer
 * fit.
 */
#include "content/tool/references.h"

#include <algorithm>
#include <cctype>
#include <cstring>
#include <filesystem>
#include <set>
#include <stdexcept>

namespace {

// Every path and every tail of it after a slash: texts name files relative to folders of their own.
std::set<std::string> knownNames(const std::vector<Source>& sources) {
    std::set<std::string> names;
    auto add = [&names](std::string path) {
        // "a/b/c.png" also adds "b/c.png" and "c.png". The loop can stop at a name already
        // present, because its tails went in along with it.
        while (names.insert(path).second && path.find('/') != std::string::npos)
            path.erase(0, path.find('/') + 1);
    };
    for (const Source& source : sources) {
        add(source.path);
        const std::string stem = source.path.substr(0, source.path.rfind('.'));
        const std::string ending = source.path.substr(stem.size());
        // A frame list or font comes with a picture of the same stem that is not a source by
        // itself, so its name is added here.
        if (ending == ".plist" || ending == ".fnt") add(stem + ".png");
    }
    return names;
}

bool isNameSign(char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || std::strchr("_./-", c) != nullptr;
}

bool namesMedia(const std::string& word) {
    static const std::set<std::string> kEndings = {".png", ".jpg", ".mp3", ".fnt", ".plist"};
    const auto dot = word.rfind('.');
    // A bare ending such as ".png" is no name: the dot must have something before it.
    return dot != std::string::npos && dot > 0 && kEndings.count(word.substr(dot)) > 0;
}

// Looks at whole texts only: what stands between quotes or tags.
void checkText(const std::string& file, const std::string& text, const std::set<std::string>& names) {
    for (size_t at = 0; at < text.size(); ++at) {
        // The opening sign may be a quote or the end of a tag, and the closing one a quote or the
        // start of a tag. "ui/a.png" in quotes is checked; "ui/%d.png" is not, because the percent
        // sign ends the run before the closing quote.
        if (text[at] != '"' && text[at] != '>') continue;
        size_t end = at + 1;
        while (end < text.size() && isNameSign(text[end])) ++end;
        const std::string word = text.substr(at + 1, end - at - 1);
        if (end == text.size() || (text[end] != '"' && text[end] != '<') || !namesMedia(word)) continue;
        if (names.count(word) > 0) continue;
        // Lines count from 1: the line breaks before the opening sign, plus one.
        const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(at), '\n');
        throw std::runtime_error(file + ":" + std::to_string(line) + ": nothing makes " + word);
    }
}

bool isText(const std::filesystem::path& path) {
    static const std::set<std::string> kEndings = {".xml", ".plist", ".lua", ".tmx", ".json", ".txt", ".html"};
    return kEndings.count(path.extension().string()) > 0;
}

}  // namespace

void checkReferences(const std::string& content, const std::vector<Source>& sources,
                     const std::vector<Table>& tables) {
    const std::set<std::string> names = knownNames(sources);
    for (const Table& table : tables) checkText(table.file, table.text, names);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(content + "/files"))
        if (entry.is_regular_file() && isText(entry.path()))
            checkText(entry.path().string(), readFile(entry.path().string()), names);
}
