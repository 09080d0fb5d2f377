#pragma once
// Answers one connection at a time with prepared texts, to test the client against good and bad servers.

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>

class HttpServer {
  public:
    struct Reply {
        std::string text;
        bool hold = false;  // leaves the connection open until the client gives up
    };
    // Takes the request as it came.
    using Answer = std::function<Reply(const std::string& request)>;

    // On any free port, or in the place of a server that was stopped.
    explicit HttpServer(Answer answer, int port = 0) : answer_(std::move(answer)) {
        listener_ = ::socket(AF_INET, SOCK_STREAM, 0);
        const int on = 1;
        ::setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        sockaddr_in address{};
        address.sin_port = htons(static_cast<uint16_t>(port));
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        ::bind(listener_, reinterpret_cast<sockaddr*>(&address), sizeof address);
        ::listen(listener_, 8);
        socklen_t size = sizeof address;
        ::getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
        base_ = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        thread_ = std::thread([this] { serve(); });
    }
    ~HttpServer() {
        ::shutdown(listener_, SHUT_RDWR);
        thread_.join();
        ::close(listener_);
    }
    std::string url(const std::string& path) const { return base_ + path; }

    static Reply ok(const std::string& body) {
        return {"HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
                "\r\n\r\n" + body};
    }

  private:
    void serve() {
        for (int client; (client = ::accept(listener_, nullptr, nullptr)) >= 0; ::close(client)) {
            char buffer[4096];
            const ssize_t size = ::recv(client, buffer, sizeof buffer, 0);
            const Reply reply = answer_(std::string(buffer, size > 0 ? size : 0));
            ::send(client, reply.text.data(), reply.text.size(), MSG_NOSIGNAL);
            while (reply.hold && ::recv(client, buffer, sizeof buffer, 0) > 0) continue;
        }
    }

    Answer answer_;
    int listener_;
    std::string base_;
    std::thread thread_;
};
