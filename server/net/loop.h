// Waits on all sockets of the stand-in servers, on one thread. Everything listens on loopback only.
#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace stand_in {

// One peer. What is sent goes out as fast as the peer takes it. One who leaves too much unread is dropped,
// with an exception where he is the one being answered: an answer without end would never let the others
// speak.
class Connection {
  public:
    explicit Connection(int socket) : socket_(socket) {}
    ~Connection();
    Connection(const Connection&) = delete;

    void send(std::string_view bytes);
    void closeWhenSent() { closing_ = true; }

  private:
    friend class Loop;
    short awaited() const;
    bool flush();  // false when the connection is over

    int socket_;
    std::string waiting_;
    bool closing_ = false, heard_ = false, dropped_ = false;
};

// What a server does with one peer; gone when the peer is.
class Talk {
  public:
    virtual ~Talk() = default;
    virtual void hear(std::string_view bytes) = 0;
};

using MakeTalk = std::function<std::unique_ptr<Talk>(Connection&)>;

class Loop {
  public:
    Loop();
    ~Loop();

    // Port 0 takes a free one. Throws std::system_error when the port is taken.
    std::uint16_t listen(const std::string& name, std::uint16_t port, MakeTalk talk);
    // All servers of that name. Stopping also drops their connections; starting takes the same ports again.
    bool stop(const std::string& name);
    bool start(const std::string& name);

    // Soon after peers were heard `afterwards` runs, once for all that they have said until then.
    void run(const std::function<void()>& afterwards);
    // Hears and answers what everyone but one has sent by now; he is about to ask about it.
    void catchUp(const Connection& but);
    void quit();  // from any thread, or from a signal handler

  private:
    struct Server;
    struct Peer;
    // Both tell whether there was anything.
    bool accept(Server& server);
    bool serve(Peer& peer, short events);
    // Waits that long for anybody but that one, and serves whoever is there. False: nobody said anything.
    bool look(int milliseconds, const Connection* but = nullptr);
    static void hear(Peer& peer, std::string_view bytes);
    void flush();
    void sweep();
    int millisecondsLeft() const;  // until `afterwards` is due; -1: it is not

    std::list<Server> servers_;
    std::list<Peer> peers_;
    int wake_;
    bool catchingUp_ = false;  // who asks for it then is himself being caught up with
    std::optional<std::chrono::steady_clock::time_point> due_;
    std::atomic<bool> quit_{false};
};

}  // namespace stand_in
