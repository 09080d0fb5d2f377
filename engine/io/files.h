#pragma once
// Finding, reading and writing files: shipped ones through the search directories, the player's own in the
// writable directory.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Bytes = std::vector<uint8_t>;

// Text is taken apart, and may need fifty times its size then.
constexpr size_t longestText = 4 << 20;

// Told with the path, as std::string, of each picture, sheet, animation, map, layout and script that is
// broken.
inline constexpr std::string_view fileUnreadable = "file unreadable";

class Files {
  public:
    // Both end with "/".
    void setWritableDirectory(std::string path);
    const std::string& writableDirectory() const { return writable_; }
    void addSearchDirectory(std::string path, bool first = false);
    void setSearchDirectories(std::vector<std::string> paths);

    // Absolute path of a name; the name itself when it is found nowhere.
    std::string fullPath(const std::string& name) const;
    bool exists(const std::string& name) const;
    // Empty, with a log line unless `quiet`, when there is no such file.
    Bytes read(const std::string& name, bool quiet = false) const;
    // The same for what is longer than a text may be.
    std::string readText(const std::string& name, bool quiet = false) const;
    // For the player alone. Whole or not at all: a crash in between leaves the old file.
    bool write(const std::string& path, const void* data, size_t size) const;
    bool write(const std::string& path, const std::string& text) const;
    // Also through a loss of power. Takes some milliseconds.
    bool writeLasting(const std::string& path, const std::string& text) const;
    // In the writable directory; none where nothing may be written.
    uint64_t freeBytes() const;
    bool remove(const std::string& path) const;
    // True when the path, with its links followed, lies in a search directory or the writable one. Scripts
    // may name absolute paths, but only such.
    bool owns(const std::string& path) const;
    bool makeDirectories(const std::string& path) const;

  private:
    static bool store(const std::string& path, const void* data, size_t size, bool lasting);

    std::string writable_ = "./";
    std::vector<std::string> search_;
};

Files& files();

// The one judge of paths that came from outside: relative, and climbing nowhere.
bool isSafeRelativePath(const std::string& path);

}  // namespace engine
