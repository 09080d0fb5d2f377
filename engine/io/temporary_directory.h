#pragma once
// A directory of its own that ends with it: for a game played once, and for tests.

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

namespace engine {

class TemporaryDirectory {
  public:
    TemporaryDirectory() : path_(std::filesystem::temp_directory_path() / "lumbrasky-XXXXXX") {
        if (!mkdtemp(path_.data())) throw std::runtime_error("cannot make " + path_);
        path_ += "/";
    }
    ~TemporaryDirectory() {
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }
    TemporaryDirectory(const TemporaryDirectory&) = delete;
    TemporaryDirectory& operator=(const TemporaryDirectory&) = delete;

    // Ends with "/".
    const std::string& path() const { return path_; }
    std::string operator/(const std::string& name) const { return path_ + name; }

  private:
    std::string path_;
};

}  // namespace engine
