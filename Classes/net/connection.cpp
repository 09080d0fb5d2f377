/*
 * Opens one IPv4 TCP connection and moves bytes over it without blocking the caller. A numeric
 * address is opened at once; a name goes to a detached thread first, and the socket is made when
 * its answer is there. Opening advances only through state(), so the caller has to go on polling
 * it: until then send gives nothing and receive reads nothing. Failures end in lose(), after which
 * this object does not open again.
 */
#include "Classes/net/connection.h"

#include <arpa/inet.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <thread>
#include <utility>

#include "Classes/net/frame.h"
#include "engine/base/log.h"

namespace {

bool isNumeric(const std::string& host) {
    in_addr ignored;
    return inet_pton(AF_INET, host.c_str(), &ignored) == 1;
}

// Without an answer the name itself is tried.
std::string findAddress(const std::string& host) {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(host.c_str(), nullptr, &wanted, &found) != 0) return host;
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr, text, sizeof text);
    freeaddrinfo(found);
    return text;
}

bool isLater(int error) { return error == EAGAIN || error == EINTR || error == EINPROGRESS; }

}  // namespace

// Name servers may take long and cannot be interrupted, so whoever asks them is left behind at an end.
struct Connection::Lookup {
    std::atomic<bool> done{false};
    std::string address;
};

Connection::Connection(const std::string& host, int port) : port_(port) {
    if (isNumeric(host)) {
        open(host);
        return;
    }
    lookup_ = std::make_shared<Lookup>();
    // The thread holds its own share of the Lookup and a copy of the host, not this object, so the
    // Connection may be destroyed while getaddrinfo still runs.
    std::thread([lookup = lookup_, host] {
        lookup->address = findAddress(host);
        // Set last: finishOpening reads the address only after it has seen done, and the atomic
        // makes the finished text visible to it.
        lookup->done = true;
    }).detach();
}

Connection::~Connection() { lose(); }

void Connection::open(const std::string& address) {
    sockaddr_in to{};
    to.sin_family = AF_INET;
    to.sin_port = htons(static_cast<uint16_t>(port_));
    if (inet_pton(AF_INET, address.c_str(), &to.sin_addr) != 1) {
        engine::log("dns parse fail " + address);
        return lose();
    }
    socket_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int on = 1;
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    // A device that changed its network would otherwise go on sending into nothing for many minutes.
    const unsigned unheardMilliseconds = 20000;
    setsockopt(socket_, IPPROTO_TCP, TCP_USER_TIMEOUT, &unheardMilliseconds, sizeof unheardMilliseconds);
    // A non-blocking connect normally reports EINPROGRESS, which is no failure; finishOpening
    // learns the outcome later.
    if (connect(socket_, reinterpret_cast<const sockaddr*>(&to), sizeof to) != 0 && !isLater(errno)) lose();
}

void Connection::finishOpening() {
    if (lookup_) {
        if (!lookup_->done) return;
        open(std::exchange(lookup_, nullptr)->address);
        if (state_ == State::lost) return;
    }
    pollfd wait{socket_, POLLOUT, 0};
    // A timeout of 0 only looks: no event means that connect is still under way. An event comes
    // for success and failure alike, so SO_ERROR has to tell them apart.
    if (poll(&wait, 1, 0) <= 0) return;
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(socket_, SOL_SOCKET, SO_ERROR, &error, &size);
    if (error) return lose();
    state_ = State::open;
    opening_.reset();
}

void Connection::lose() {
    state_ = State::lost;
    lookup_.reset();
    opening_.reset();
    if (socket_ < 0) return;
    shutdown(socket_, SHUT_RDWR);
    // The exchange leaves -1 behind, so a second lose(), as from the destructor, cannot close a
    // descriptor number that has been given out again.
    close(std::exchange(socket_, -1));
}

Connection::State Connection::state() {
    if (state_ == State::opening) finishOpening();
    return state_;
}

std::optional<size_t> Connection::send(std::string_view bytes) {
    if (state_ != State::open) return std::nullopt;
    // Without MSG_NOSIGNAL, writing to a connection that the peer has closed would raise SIGPIPE
    // and could end the process.
    const ssize_t sent = ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (sent >= 0) return static_cast<size_t>(sent);
    if (isLater(errno)) return 0;
    lose();
    return std::nullopt;
}

void Connection::receive(FrameReader& reader) {
    constexpr int mostReads = 64;  // the rest comes in the next frame
    char bytes[16384];
    // At most 64 reads of 16384 bytes, 1 MiB in a call, so a fast sender cannot hold up the
    // caller.
    for (int i = 0; i < mostReads && state_ == State::open; ++i) {
        const ssize_t size = recv(socket_, bytes, sizeof bytes, 0);
        if (size > 0)
            reader.add({bytes, static_cast<size_t>(size)});
        else if (size == 0 || !isLater(errno))
            lose();
        else
            return;
    }
}
