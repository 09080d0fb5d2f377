#pragma once
// The pump of the chat: finds the chat server, logs in there, and hands on what it sends. However that fails,
// it begins anew after a pause.

#include <memory>
#include <string>

#include "Classes/net/frame.h"
#include "Classes/util/patience.h"
#include "engine/base/object.h"

class Connection;
class QXChatNet;
struct ShortResp;

class ChatNetRecvSchedule : public engine::Object {
  public:
    explicit ChatNetRecvSchedule(QXChatNet& chat);
    ~ChatNetRecvSchedule() override;
    void update(float seconds) override;

    // Without a pause.
    void retryNow();
    void pushNetPacks(const std::string& frame) { waiting_ += frame; }

  private:
    // Whatever was half sent or half heard goes with it.
    void resetSocket();
    void getChatServerInfo();
    void serverFound(const ShortResp& reply);
    void connect(float seconds);
    void loginChatServer();
    void talk(float seconds);
    void keepAlive(float seconds);
    bool sendAllPackets();
    void OnRecvMsg(const Frame& frame);
    void loginAnswered(const Frame& frame);
    void lost();

    QXChatNet& chat_;
    std::unique_ptr<Connection> connection_;
    FrameReader reader_;
    std::string waiting_;  // to be sent
    std::string host_;
    int port_ = 0;
    float quiet_ = 0, sinceKeepAlive_ = 0, untilRetry_ = 0;
    GrowingPause pause_;
    bool refused_ = false;  // and the player knows it
};
