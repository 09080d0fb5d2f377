#pragma once
// Where the game keeps what it writes: one directory for each player, a passing one for a new player.

#include <string>

#include "host/options.h"

class PlayerDirectory {
  public:
    explicit PlayerDirectory(const Options& options);
    ~PlayerDirectory();
    PlayerDirectory(const PlayerDirectory&) = delete;
    PlayerDirectory& operator=(const PlayerDirectory&) = delete;

    const std::string& path() const { return path_; }

  private:
    std::string path_;
    bool passing_;
};
