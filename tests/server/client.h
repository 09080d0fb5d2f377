// A player's end of the wire, for tests.
#pragma once

#include <gtest/gtest.h>
#include <openssl/evp.h>

#include <string>
#include <thread>
#include <vector>

#include "Classes/net/frame.h"
#include "Classes/net/message_table.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/OperatorRole.pb.h"
#include "server/servers.h"
#include "tests/server/socket.h"

class Client {
  public:
    Client(std::uint16_t port, const WireKey* key) : socket_(port) {
        if (key) cipher_ = std::make_unique<AES>(*key);
    }

    bool open() const { return socket_.open(); }

    void ask(MessageId id, const google::protobuf::Message* body = nullptr) {
        socket_.send(*packFrame({id}, body, cipher_.get()));
    }
    void ask(MessageId id, const google::protobuf::Message& body) { ask(id, &body); }

    // Reads on until a frame with the id comes; what came before it stays in heard().
    Frame await(MessageId id) {
        for (;;) {
            while (auto frame = reader_.next(cipher_.get())) {
                heard_.push_back(*frame);
                if (frame->id == id) return *frame;
            }
            const std::string bytes = socket_.receive();
            if (bytes.empty()) {
                ADD_FAILURE() << describe(id) << " did not come";
                return {};
            }
            reader_.add(bytes);
        }
    }
    template <class Body>
    Body await(MessageId id) {
        return readBody<Body>(await(id).payload);
    }

    // Of the frames with the id, until the server hangs up or falls silent.
    int countUntilEnd(MessageId id) {
        int count = 0;
        for (std::string bytes; !(bytes = socket_.receive()).empty();) {
            reader_.add(bytes);
            while (const auto frame = reader_.next(cipher_.get())) count += frame->id == id;
        }
        return count;
    }

    std::vector<Frame>& heard() { return heard_; }

  private:
    Socket socket_;
    std::unique_ptr<AES> cipher_;
    FrameReader reader_;
    std::vector<Frame> heard_;
};

// All servers on free ports, on a thread of their own.
class ServerTest : public testing::Test {
  protected:
    explicit ServerTest(const std::string& memory = {})
        : deployment_(readDeployment("content/settings.json")),
          servers_(onFreePorts(deployment_), {"server/players.txt", TABLES, "server", memory}),
          thread_([this] { servers_.run(); }) {}
    ~ServerTest() override {
        servers_.quit();
        thread_.join();
    }

    Client connect(std::uint16_t Ports::*port) { return {servers_.ports().*port, &deployment_.wire}; }

    // Logs the account in and opens the gate, up to the point where a role is chosen.
    LoginServerAws logIn(const std::string& token) {
        Client client = connect(&Ports::account);
        LoginServer request;
        request.set_token(encode(token));
        client.ask(MessageId::LoginServer, request);
        return client.await<LoginServerAws>(MessageId::LoginServerAws);
    }
    static Rapid rapidOf(const LoginServerAws& login) {
        Rapid request;
        request.set_sessiondata(login.sessiondata());
        request.set_accountid(login.accountid());
        request.set_mainversion(2);
        request.set_subversion(2);
        request.set_devversion(0);
        return request;
    }

    std::string control(const std::string& line) {
        Socket socket(servers_.ports().control);
        socket.send(line + '\n');
        return socket.receive();
    }

    Deployment deployment_;
    stand_in::StandInServers servers_;

  private:
    static std::string encode(const std::string& token) {
        std::string text(token.size() * 2 + 4, '\0');
        text.resize(static_cast<std::size_t>(EVP_EncodeBlock(
            reinterpret_cast<unsigned char*>(text.data()),
            reinterpret_cast<const unsigned char*>(token.data()), static_cast<int>(token.size()))));
        return text;
    }
    static Deployment onFreePorts(Deployment deployment) {
        deployment.ports = {0, 0, 0, 0, 0, 0, 0};
        return deployment;
    }

    std::thread thread_;
};

// One of the prepared players, who is in the game.
class AnswersTest : public ServerTest {
  protected:
    static constexpr char usualStart[] = "time 1600000000";  // before all that the tests set

    // Without a start he plays by the system's clock, where the machine stands.
    explicit AnswersTest(const char* token = "local-veteran", int role = 101, const std::string& memory = {},
                         const char* start = usualStart)
        : ServerTest(memory), gate(connect(&Ports::gate)) {
        if (start) control(start);
        enter(gate, token, role);
    }

    void enter(Client& client, const std::string& token, int role) {
        client.ask(MessageId::Rapid, rapidOf(logIn(token)));
        SelectRole select;
        select.set_roleid(role);
        client.ask(MessageId::SelectRole, select);
        client.await(MessageId::ActorTaskInitAck);
        client.heard().clear();
    }

    template <class Reply>
    Reply ask(MessageId id, const google::protobuf::Message* request = nullptr) {
        gate.heard().clear();
        gate.ask(id, request);
        return gate.await<Reply>(findMessage(id)->replies[0]);
    }
    template <class Reply>
    Reply ask(MessageId id, const google::protobuf::Message& request) {
        return ask<Reply>(id, &request);
    }

    // The last value that was pushed for one of the player's attributes before the reply came.
    int pushed(int attribute) {
        int value = -1;
        for (const Frame& frame : gate.heard()) {
            if (frame.id != MessageId::ObjectPropUpdate) continue;
            const auto update = readBody<ObjectPropUpdate>(frame.payload);
            if (update.propinfoarray(0).npropid() == attribute) value = update.propinfoarray(0).npropvalue();
        }
        return value;
    }

    Client gate;
};
