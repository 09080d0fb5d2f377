/*
 * Asks a server on this machine one question over TCP: it connects, sends a line, closes the
 * sending side to mark the end, and reads until the server closes its own. tellServers() reads the
 * port from the settings and opens a new connection for each call.
 */
#include "host/control.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

#include "Classes/net/deployment.h"

namespace {

class Connection {
  public:
    explicit Connection(uint16_t port) : socket_(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port);
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (connect(socket_, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0)
            fail("the servers of local play do not answer");
    }
    ~Connection() { ::close(socket_); }
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    void send(const std::string& text) {
        // MSG_NOSIGNAL turns a closed connection into an error here instead of a SIGPIPE that
        // could end the program.
        if (::send(socket_, text.data(), text.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(text.size()))
            fail("the servers of local play do not listen");
        shutdown(socket_, SHUT_WR);
    }
    std::string readAll() {
        std::string answer;
        char part[4096];
        // Zero means that the server has closed; an error ends the reading too, and what came
        // until then is the answer.
        for (ssize_t size; (size = recv(socket_, part, sizeof part, 0)) > 0;)
            answer.append(part, static_cast<size_t>(size));
        return answer;
    }

  private:
    [[noreturn]] void fail(const char* reason) {
        ::close(socket_);
        throw std::runtime_error(reason);
    }
    int socket_;
};

}  // namespace

std::string tellServers(const std::string& words) {
    Connection connection(readDeployment(SETTINGS_FILE).ports.control);
    connection.send(words + "\n");
    return connection.readAll();
}
