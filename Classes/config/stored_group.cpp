/*
 * Keeps a resource group and its version mark in step on the disk. keep writes a single file or
 * passes an archive on to unpack; both check the content first, then drop the old marks, write,
 * and set the new mark. isMarked and hasMainFile later read back what these steps left.
 */
#include "Classes/config/stored_group.h"

#include <algorithm>
#include <filesystem>

#include "Classes/util/paths.h"
#include "engine/base/log.h"
#include "engine/io/archive.h"

namespace {

constexpr std::string_view archiveEnding = ".zip";

// Some servers answer with a page of their own where the file should be.
bool isWebPage(const engine::Bytes& content) {
    // To be written in lower case, since just the byte from the content is lowered before they are
    // compared.
    constexpr std::string_view starts[] = {"<!doctype html", "<html"};
    return std::any_of(std::begin(starts), std::end(starts), [&](std::string_view start) {
        return content.size() >= start.size() &&
               std::equal(start.begin(), start.end(), content.begin(),
                          [](char wanted, uint8_t byte) { return wanted == std::tolower(byte); });
    });
}

// For the mark "7.zip" the file "7.zip12" is a version; "7.zip" has no digits and "7.zip1a" a
// letter, so neither is.
bool isVersionOf(const std::string& file, const std::string& mark) {
    return file.size() > mark.size() && file.compare(0, mark.size(), mark) == 0 &&
           file.find_first_not_of("0123456789", mark.size()) == std::string::npos;
}

}  // namespace

bool StoredGroup::isArchive() const {
    return file.size() > archiveEnding.size() &&
           file.compare(file.size() - archiveEnding.size(), archiveEnding.size(), archiveEnding) == 0;
}

// "a/7.zip" with the ending ".ok" becomes "a/7/7.ok".
std::string StoredGroup::folderFile(const char* ending) const {
    std::string name;
    const std::string directory = getPathFromFile(file, name);
    return directory + name + "/" + name + ending;
}

std::string StoredGroup::mainPath() const { return isArchive() ? folderFile(mainFile) : file; }

bool StoredGroup::isMarked() const { return isFileExists(mark + std::to_string(version)); }
bool StoredGroup::hasMainFile() const { return isFileExists(mainPath()); }

bool StoredGroup::keep(engine::Bytes content) const {
    if (isArchive()) return unpack(engine::Archive(std::move(content), file));
    if (content.empty() || isWebPage(content)) return false;
    // The old marks go before the first byte is written: otherwise a write cut short would leave a
    // mark that vouches for half a file.
    forgetMarks();
    return engine::files().makeDirectories(getPathFromFile(file)) &&
           engine::files().write(file, content.data(), content.size()) && setMark();
}

bool StoredGroup::unpack(engine::Archive archive) const {
    const std::vector<std::string> names = archive.names();
    // An archive that tries to leave its folder is not the one that was made for the game.
    if (names.empty() || !std::all_of(names.begin(), names.end(), engine::isSafeRelativePath)) return false;
    forgetMarks();
    // extract writes the ".ok" file itself; a group with another main file must have brought it in
    // the archive.
    return extract(archive) && hasMainFile() && setMark();
}

bool StoredGroup::extract(engine::Archive& archive) const {
    const std::string unpacked = folderFile(".ok");
    return archive.extractAll(getPathFromFile(file)) &&
           engine::files().makeDirectories(getPathFromFile(unpacked)) && engine::files().write(unpacked, "o");
}

void StoredGroup::forgetMarks() const {
    std::error_code none;
    std::string name;
    // With the error code a missing folder of marks gives an empty loop instead of an exception.
    // Marks of all versions go, not just that of this one.
    for (const auto& entry : std::filesystem::directory_iterator(getPathFromFileEx(mark, name), none))
        if (isVersionOf(entry.path().filename(), name)) engine::files().remove(entry.path());
}

bool StoredGroup::setMark() const {
    const std::string digits = std::to_string(version);
    return engine::files().makeDirectories(getPathFromFile(mark)) &&
           engine::files().write(mark + digits, digits.substr(0, 1));
}
