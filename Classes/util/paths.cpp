/*
 * Splits paths at their last slash by string work alone, without looking at the disk, and asks the
 * engine or the system about files and directories.
 */
#include "Classes/util/paths.h"

#include <sys/stat.h>
#include <unistd.h>

#include "Classes/util/fault.h"
#include "engine/io/files.h"

namespace {

// A "/" at the very start is no directory of its own to these functions.
constexpr size_t onlyRoot = 0;

}  // namespace

// "a/b.txt" gives "a/", "b.txt" gives an empty string, and "/b.txt" comes back whole.
std::string getPathFromFile(const std::string& path) {
    const size_t slash = path.rfind('/');
    if (slash == std::string::npos) return {};
    return slash == onlyRoot ? path : path.substr(0, slash + 1);
}

std::string getPathFromFile(const std::string& path, std::string& name) {
    const size_t slash = path.rfind('/');
    // For "/b.txt" both results are the whole path, extension included.
    if (slash == onlyRoot) return name = path;
    const size_t start = slash == std::string::npos ? 0 : slash + 1;
    const std::string file = path.substr(start);
    const std::string directory = path.substr(0, start);
    // Only the last extension goes: "b.tar.gz" becomes "b.tar". Without a dot, rfind() gives npos
    // and the whole name stays.
    name = file.substr(0, file.rfind('.'));
    return directory;
}

std::string getPathFromFileEx(const std::string& path, std::string& name) {
    const size_t slash = path.rfind('/');
    if (slash == std::string::npos || slash == onlyRoot) return name = path;
    const std::string directory = path.substr(0, slash);
    name = path.substr(slash + 1);
    return directory;
}

bool isFileExists(const std::string& path) { return engine::files().exists(path); }

bool isDirExists(const std::string& path) { return access(path.c_str(), R_OK | W_OK) == 0; }

// mkdir() makes one level only, so the parent must exist already; a failure is reported and
// returns false.
bool createDir(const std::string& path) {
    if (isDirExists(path) || mkdir(path.c_str(), 0700) == 0) return true;
    REPORT_FAULT("no directory");
    return false;
}
