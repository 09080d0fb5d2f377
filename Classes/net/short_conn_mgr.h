#pragma once
// Exchanges of one request and one reply, each on a connection of its own: with the account server and the
// lookup of chat servers. One after the other; the account server is tried until it answers.

#include <deque>
#include <memory>
#include <string>

#include "Classes/net/frame.h"
#include "Classes/util/patience.h"
#include "Classes/util/singleton.h"

class Connection;

struct ShortRequest {
    std::string host;
    int port;
    std::string frame;
    MessageId tag;
};

// What "NOTIFY_SHORT_CONN_SOCKET_MSG" carries.
struct ShortResp {
    MessageId tag;  // the request's
    bool failed;    // there is no reply from the chat lookup
    Frame frame;
};

class ShortConnMgr : public Singleton<ShortConnMgr> {
  public:
    ShortConnMgr();
    ~ShortConnMgr() override;

    void sendPacket(ShortRequest request);
    // Called every frame: goes on with the oldest request, and tells of its reply.
    void procRecvData(float seconds);

  private:
    struct Exchange;
    void open();
    bool sendRest();
    void failed();
    void answered(Frame frame);
    void finish(const ShortResp& reply);
    void probeAccountServer();
    void watchProbe();

    std::deque<ShortRequest> requests_;
    std::unique_ptr<Exchange> exchange_;
    GrowingPause pause_;
    float untilRetry_ = 0;
    std::unique_ptr<Connection> probe_;
};
