/*
 * Makes a uniquely named folder and removes it with its contents on destruction; copying is
 * forbidden, as two owners would delete the same folder.
 */
#pragma once
// A folder of the test's own that ends with it.

#include <cstdlib>
#include <filesystem>
#include <string>

class TemporaryDirectory {
  public:
    TemporaryDirectory() {
        std::string pattern = std::filesystem::temp_directory_path() / "game-test-XXXXXX";
        // The closing slash lets operator/ simply append names.
        path_ = std::string(::mkdtemp(pattern.data())) + "/";
    }
    ~TemporaryDirectory() { std::filesystem::remove_all(path_); }
    TemporaryDirectory(const TemporaryDirectory&) = delete;
    TemporaryDirectory& operator=(const TemporaryDirectory&) = delete;

    const std::string& path() const { return path_; }
    std::string operator/(const std::string& name) const { return path_ + name; }

  private:
    std::string path_;
};
