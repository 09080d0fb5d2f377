/*
 * Chooses and creates the directory that holds a player's data. A fresh player gets a new
 * temporary one, which the destructor removes; others keep theirs under the data home by account
 * name.
 */
#include "host/player_directory.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

fs::path dataHome() {
    const char* chosen = std::getenv("XDG_DATA_HOME");
    // A relative path is ignored, and HOME decides instead.
    if (chosen && *chosen == '/') return chosen;
    const char* home = std::getenv("HOME");
    return fs::path(home ? home : "/") / ".local/share";
}

std::string makePassing() {
    std::string name = fs::temp_directory_path() / "lumbrasky-XXXXXX";
    if (!mkdtemp(name.data())) throw std::runtime_error("no directory for a new player: " + name);
    // mkdtemp has replaced the X letters in place.
    return name + "/";
}

}  // namespace

PlayerDirectory::PlayerDirectory(const Options& options) : passing_(options.fresh) {
    path_ = passing_ ? makePassing() : (dataHome() / "lumbrasky" / options.account).string() + "/";
    fs::create_directories(path_);
}

PlayerDirectory::~PlayerDirectory() {
    std::error_code ignored;
    if (passing_) fs::remove_all(path_, ignored);
}
