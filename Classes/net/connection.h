#pragma once
// One TCP connection that never makes its caller wait: it opens by itself, and sending and receiving do what
// can be done at once. It begins with nothing received and ends with the object.

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/pending.h"

class FrameReader;

class Connection {
  public:
    Connection(const std::string& host, int port);
    ~Connection();
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    enum class State { opening, open, lost };
    // As it is by now; opening goes on with each call.
    State state();

    // How many bytes it took, perhaps none; nothing when the connection is lost.
    std::optional<size_t> send(std::string_view bytes);
    // Takes over what has arrived, also what came before a loss.
    void receive(FrameReader& reader);

  private:
    struct Lookup;
    void open(const std::string& address);
    void finishOpening();
    void lose();

    State state_ = State::opening;
    int socket_ = -1;
    int port_;
    std::shared_ptr<Lookup> lookup_;  // until the host's address is known
    std::optional<engine::Pending> opening_{std::in_place};
};
