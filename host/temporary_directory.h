/*
 * Makes a directory with a unique name under the system's temporary one and removes it with all
 * its contents when the object goes; copying is barred, since two owners would both remove it.
 */
#pragma once
// A directory for the time of the game.

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

class TemporaryDirectory {
  public:
    TemporaryDirectory() : path_(std::filesystem::temp_directory_path() / "lumbrasky-XXXXXX") {
        // mkdtemp replaces the X's in place and wants them at the very end, so the slash can
        // follow only afterwards.
        if (!mkdtemp(path_.data())) throw std::runtime_error("cannot make " + path_);
        path_ += "/";
    }
    ~TemporaryDirectory() {
        // Taking an error code keeps remove_all from throwing file system errors out of the
        // destructor.
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }
    TemporaryDirectory(const TemporaryDirectory&) = delete;
    TemporaryDirectory& operator=(const TemporaryDirectory&) = delete;

    // Ends with "/".
    const std::string& path() const { return path_; }

  private:
    std::string path_;
};
