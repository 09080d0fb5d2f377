/*
 * Copies game files into one folder below the writable directory and keeps a ledger in memory of
 * what each copy takes, so that their sum stays within a fixed budget. copyAsset checks the names,
 * reads the source, books the space and only then writes; removeCopies empties folder and ledger
 * together, as the two have to agree.
 */
#include "Classes/UI/lua/copies.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/io/files.h"
#include "engine/script/script_limits.h"

using engine::files;

namespace {

constexpr uint64_t mostSpace = 32 << 20;
constexpr uint64_t block = 4096;  // what the smallest file or folder takes

std::map<std::string, uint64_t> copies;  // with the space that each takes

// Apart from the tables, settings and scripts of the game, which nobody's copy may replace.
std::string home() { return files().writableDirectory() + "copies/"; }

bool hasRoomFor(const std::string& name, uint64_t size) {
    // Counts one block for the file and one for each folder in its name: a/b/c.png with 5000 bytes
    // books 5000 + 3 * 4096 = 17288.
    const uint64_t space =
        size + block * static_cast<uint64_t>(1 + std::count(name.begin(), name.end(), '/'));
    uint64_t total = space;
    // A copy made again under the same name replaces its old entry, so the old size does not
    // count.
    for (const auto& [other, taken] : copies)
        if (other != name) total += taken;
    if (total > mostSpace) return false;
    copies[name] = space;
    return true;
}

}  // namespace

void removeCopies() {
    std::error_code none;
    std::filesystem::remove_all(home(), none);
    copies.clear();
}

engine::ScriptValue copyAsset(const std::string& source, const std::string& destination, lua_State* script) {
    const std::string name = destination.empty() ? source : destination;
    if (!engine::isSafeRelativePath(name) || !files().owns(files().fullPath(source))) return {};
    const engine::Bytes content = files().read(source);
    if (content.empty()) return {};
    if (!hasRoomFor(name, content.size())) engine::refuseScript(script, "fills the device");
    const std::string path = home() + name;
    // The name may contain folders, so everything up to the last slash has to exist before the
    // write.
    const bool copied = files().makeDirectories(path.substr(0, path.rfind('/') + 1)) &&
                        files().write(path, content.data(), content.size());
    return copied ? engine::ScriptValue(path) : engine::ScriptValue();
}
