/*
 * One thread polls the wake-up descriptor, the listeners and the peers, and turns each event into
 * a call of accept or serve. Bytes that were read go to the peer's Talk; what it sends piles up in
 * its Connection until flush writes it. While talks may be running, peers are only marked as gone;
 * sweep, called from run between two looks, destroys them. The first bytes heard set a due time,
 * and run calls its callback when that has come.
 */
#include "server/net/loop.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <stdexcept>
#include <system_error>
#include <utility>
#include <vector>

namespace stand_in {

namespace {

constexpr auto kSoon = std::chrono::seconds(1);

[[noreturn]] void fail(const std::string& what) {
    throw std::system_error(errno, std::generic_category(), what);
}

int bindOnLoopback(std::uint16_t port, bool listens) {
    const int listener = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    // With this option Linux lets two sockets bind the same port while neither listens. That is
    // how the placeholder and the listener share one.
    const int on = 1;
    ::setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (::bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof address) ||
        (listens && ::listen(listener, 64))) {
        // close may overwrite errno, which fail reads for its exception.
        const int reason = errno;
        ::close(listener);
        errno = reason;
        fail("port " + std::to_string(port));
    }
    return listener;
}

std::uint16_t portOf(int listener) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

}  // namespace

struct Loop::Server {
    std::string name;
    std::uint16_t port;
    MakeTalk talk;
    int place;  // keeps the port while nobody listens there
    int listener;
};

struct Loop::Peer {
    Peer(const Server& server, int socket) : server(&server), connection(socket) {}

    const Server* server;
    // Members are destroyed in reverse order: the talk goes first, while the connection it was
    // given still exists.
    Connection connection;
    std::unique_ptr<Talk> talk;
    bool gone = false;
};

Connection::~Connection() { ::close(socket_); }

// A closing peer is no longer read from, and POLLOUT is asked for only while bytes wait; otherwise
// poll would return at once for a writable socket.
short Connection::awaited() const {
    return static_cast<short>((closing_ ? 0 : POLLIN) | (waiting_.empty() ? 0 : POLLOUT));
}

void Connection::send(std::string_view bytes) {
    constexpr std::size_t kMostUnread = 4 << 20;
    // The limit is tested before appending: with 4194303 bytes waiting, one more piece of any
    // length is taken, with 4194304 the peer is dropped.
    if (waiting_.size() < kMostUnread && !dropped_) return void(waiting_.append(bytes));
    dropped_ = true;
    waiting_.clear();
    // Thrown only during this peer's own hear, where Loop::hear catches it. When another peer's
    // talk sends here, that one must not suffer, so the next flush ends this connection quietly.
    if (heard_) throw std::length_error("too much for one peer");
}

bool Connection::flush() {
    while (!waiting_.empty()) {
        const ssize_t sent = ::send(socket_, waiting_.data(), waiting_.size(), MSG_NOSIGNAL);
        // A full socket buffer is no failure: the rest stays in waiting_ until poll reports
        // POLLOUT.
        if (sent < 0) return errno == EAGAIN || errno == EINTR;
        waiting_.erase(0, static_cast<std::size_t>(sent));
    }
    return !closing_ && !dropped_;
}

Loop::Loop() : wake_(::eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {
    if (wake_ < 0) fail("eventfd");
}

Loop::~Loop() {
    peers_.clear();
    for (const Server& server : servers_)
        for (const int socket : {server.place, server.listener})
            if (socket >= 0) ::close(socket);
    ::close(wake_);
}

std::uint16_t Loop::listen(const std::string& name, std::uint16_t port, MakeTalk talk) {
    const int place = bindOnLoopback(port, false);
    const std::uint16_t given = portOf(place);
    // With port 0 the placeholder has already been given a number, and the listener must ask for
    // that same one.
    servers_.push_back({name, given, std::move(talk), place, bindOnLoopback(given, true)});
    return servers_.back().port;
}

bool Loop::stop(const std::string& name) {
    bool found = false;
    for (Server& server : servers_) {
        if (server.name != name) continue;
        found = true;
        if (server.listener >= 0) ::close(server.listener);
        server.listener = -1;
        // Removing peers here could destroy a Talk that is still in a call, so they are left to
        // sweep.
        for (Peer& peer : peers_)
            if (peer.server == &server) peer.gone = true;
    }
    return found;
}

bool Loop::start(const std::string& name) {
    bool found = false;
    for (Server& server : servers_) {
        if (server.name != name) continue;
        found = true;
        if (server.listener < 0) server.listener = bindOnLoopback(server.port, true);
    }
    return found;
}

bool Loop::accept(Server& server) {
    const int socket = ::accept4(server.listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (socket < 0) return false;
    const int on = 1;
    ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    // The peer gets its final place in the list first, because its talk is handed a reference to
    // the connection.
    Peer& peer = peers_.emplace_back(server, socket);
    peer.talk = server.talk(peer.connection);
    // True makes catchUp look once more, which reads what the new peer may have sent already.
    return true;
}

// Whatever goes wrong with what a peer says, the others stay.
void Loop::hear(Peer& peer, std::string_view bytes) {
    peer.connection.heard_ = true;
    try {
        peer.talk->hear(bytes);
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "server %s: peer dropped: %s\n", peer.server->name.c_str(), failure.what());
        peer.gone = true;
    }
    peer.connection.heard_ = false;
}

bool Loop::serve(Peer& peer, short events) {
    if (peer.gone || !(events & (POLLIN | POLLERR))) return false;
    char bytes[16384];
    // A catchUp inside an earlier action of the same look may have emptied this socket, so EAGAIN
    // is expected here. More than 16384 bytes are left for the next poll.
    const ssize_t size = ::recv(peer.connection.socket_, bytes, sizeof bytes, 0);
    // Only the first bytes set the time; steady traffic cannot put the callback off.
    if (size > 0 && !due_) due_ = std::chrono::steady_clock::now() + kSoon;
    if (size > 0)
        hear(peer, {bytes, static_cast<std::size_t>(size)});
    else if (size == 0)
        peer.connection.closeWhenSent();  // the peer may still read
    else if (errno != EAGAIN && errno != EINTR)
        peer.gone = true;
    return size > 0;
}

// Asking each of them in turn would cost the scripted game more than all else that it does in a frame.
bool Loop::look(int milliseconds, const Connection* but) {
    // Both vectors share their indices. The wake-up count is never read, so after quit poll keeps
    // returning at once.
    std::vector<pollfd> waits{{wake_, POLLIN, 0}};
    std::vector<std::function<bool(short)>> actions{[](short) { return false; }};
    for (Server& server : servers_) {
        if (server.listener < 0) continue;
        waits.push_back({server.listener, POLLIN, 0});
        actions.emplace_back([this, &server](short) { return accept(server); });
    }
    for (Peer& peer : peers_) {
        if (&peer.connection == but) continue;
        waits.push_back({peer.connection.socket_, peer.connection.awaited(), 0});
        actions.emplace_back([this, &peer](short events) { return serve(peer, events); });
    }
    if (::poll(waits.data(), waits.size(), milliseconds) < 0 && errno != EINTR) fail("poll");
    bool heard = false;
    for (std::size_t i = 0; i < waits.size(); ++i)
        if (waits[i].revents) heard |= actions[i](waits[i].revents);
    return heard;
}

void Loop::catchUp(const Connection& but) {
    // A talk that is heard during a catch-up may ask for one itself; it returns here instead of
    // recursing.
    if (std::exchange(catchingUp_, true)) return;
    while (look(0, &but)) {
    }
    catchingUp_ = false;
    // Not sweep: the talk that asked for this is still running, and so its peer must not be
    // destroyed.
    flush();
}

// An answer may have gone to any peer.
void Loop::flush() {
    for (Peer& peer : peers_)
        if (!peer.gone && !peer.connection.flush()) peer.gone = true;
}

void Loop::sweep() {
    flush();
    peers_.remove_if([](const Peer& peer) { return peer.gone; });
}

int Loop::millisecondsLeft() const {
    using namespace std::chrono;
    if (!due_) return -1;
    // Rounded up, so that 0.4 ms left gives 1, and 0 means that the time has really come.
    return std::max(0, static_cast<int>(ceil<milliseconds>(*due_ - steady_clock::now()).count()));
}

void Loop::run(const std::function<void()>& afterwards) {
    while (!quit_) {
        look(millisecondsLeft());
        sweep();
        // This also skips -1, when nothing was heard. A callback still pending at quit is not run;
        // StandInServers::run saves once more for that.
        if (millisecondsLeft() != 0) continue;
        due_.reset();
        afterwards();
    }
}

void Loop::quit() {
    // The flag comes before the write, so that the woken loop finds it set.
    quit_ = true;
    const std::uint64_t one = 1;
    if (::write(wake_, &one, sizeof one) < 0) return;  // full: the loop is awake already
}

}  // namespace stand_in
