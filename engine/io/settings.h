#pragma once
// What the player's device remembers between starts: switches, progress marks, the last login.

#include <map>
#include <string>

namespace engine {

class Settings {
  public:
    // Reads the file; a missing one is an empty store.
    explicit Settings(std::string path);

    // Absent keys read as false, 0 and empty text.
    bool truth(const std::string& key) const;
    int integer(const std::string& key) const;
    const std::string& text(const std::string& key) const;

    void setTruth(const std::string& key, bool value) { setText(key, value ? "1" : "0"); }
    void setInteger(const std::string& key, int value) { setText(key, std::to_string(value)); }
    void setText(const std::string& key, const std::string& value);

    // Nothing is on disk before this. False when the file cannot be written.
    bool flush();

  private:
    std::string path_;
    std::map<std::string, std::string> values_;
    bool changed_ = false;
};

// The game's own, in the writable directory: that must be set before the first call.
Settings& settings();

}  // namespace engine
