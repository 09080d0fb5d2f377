// All stand-in servers in one place: who listens where, and what the control words do.
#pragma once

#include <string>

#include "Classes/net/deployment.h"
#include "server/net/loop.h"
#include "server/session.h"

namespace stand_in {

struct ServerFolders {
    std::string players = "server/players.txt";
    std::string tables = "content/tables";
    std::string files = "build/release/content/download";
    std::string memory{};  // file that keeps what players did; empty: forgotten at the end
};

// How the answer to a line begins that is none of the control words.
inline constexpr char kNoCommand[] = "error: no command ";

class StandInServers {
  public:
    StandInServers(const Deployment& deployment, const ServerFolders& folders);

    void run();
    void quit() { loop_.quit(); }

    void catchUp(const Connection& but) { loop_.catchUp(but); }

    // Where they listen; differs from the settings where those say 0.
    const Ports& ports() const { return ports_; }
    // One line in, one line out.
    std::string control(const std::string& line);

  private:
    void listen(const char* name, std::uint16_t Ports::*port, ServerKind kind);
    void openGates();

    std::string memory_;
    World world_;
    Town town_;
    Loop loop_;
    Ports ports_;
};

}  // namespace stand_in
