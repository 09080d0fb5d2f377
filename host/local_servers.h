#pragma once
// The servers of local play: started on free ports for this one game, and ended with it.

#include <sys/types.h>

#include <memory>
#include <string>

#include "engine/io/temporary_directory.h"

class LocalServers {
  public:
    // `memory`: the file in which they keep what players did.
    explicit LocalServers(const std::string& memory);
    // Those of another game, which keeps them.
    static std::unique_ptr<LocalServers> join(const std::string& settingsDirectory);
    ~LocalServers();
    LocalServers(const LocalServers&) = delete;
    LocalServers& operator=(const LocalServers&) = delete;

    // Once they listen: where to find their settings.json. Throws std::runtime_error when they don't.
    const std::string& settingsDirectory();
    // One line there, one line back. Throws std::runtime_error with their reason when they refuse.
    std::string tell(const std::string& words);

  private:
    LocalServers() = default;
    void start(int output, const std::string& memory);
    void writeSettings(const std::string& ready);

    engine::TemporaryDirectory directory_;
    std::string settings_ = directory_.path();
    pid_t process_ = 0;
    int output_ = -1, control_ = -1;
};
