#pragma once
// A gate that does only what its test tells it, to try what no sound server does.

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>

#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/ClientUserModel.pb.h"

class FakeGate {
  public:
    // On any free port, or in the place of a server that was stopped.
    explicit FakeGate(int port = 0) : listener_(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<uint16_t>(port));
        const int on = 1;
        setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        bind(listener_, reinterpret_cast<sockaddr*>(&address), sizeof address);
        listen(listener_, 8);
        socklen_t size = sizeof address;
        getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
        port_ = ntohs(address.sin_port);
    }
    ~FakeGate() {
        hangUp();
        close(listener_);
        for (const int caller : callers_)
            if (caller >= 0) close(caller);
    }

    int port() const { return port_; }

    // Like a machine that is off: whoever calls hears nothing at all.
    void playDead() {
        listen(listener_, 0);
        sockaddr_in address{};
        socklen_t size = sizeof address;
        getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
        for (int& caller : callers_) {  // they fill its queue
            caller = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
            connect(caller, reinterpret_cast<sockaddr*>(&address), size);
        }
    }

    // The game leaves its gate for this one.
    void takeOver() const {
        ModelMgr::instance()->getUserModel()->getClientUserModel()->set_nport(port_);
        QXNet::instance()->setConn(false);
    }
    // True when the game is at the line; another call then waits for the next time.
    bool accept() { return (peer_ = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK)) >= 0; }
    void hangUp() {
        if (peer_ >= 0) close(peer_);
        peer_ = -1;
        reader_.clear();
    }

    void send(const std::string& bytes) const { ::send(peer_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
    void tell(MessageId id, const google::protobuf::MessageLite& body) const { send(pack(id, body)); }
    static std::string pack(MessageId id, const google::protobuf::MessageLite& body) {
        return *packFrame({id}, &body, &QXNet::instance()->cipher());
    }
    std::optional<Frame> hear() {
        if (auto frame = reader_.next(&QXNet::instance()->cipher())) return frame;
        char bytes[65536];
        const ssize_t size = recv(peer_, bytes, sizeof bytes, 0);
        if (size > 0) reader_.add({bytes, static_cast<size_t>(size)});
        return reader_.next(&QXNet::instance()->cipher());
    }

  private:
    int listener_, peer_ = -1, port_ = 0;
    int callers_[3] = {-1, -1, -1};
    FrameReader reader_;
};
