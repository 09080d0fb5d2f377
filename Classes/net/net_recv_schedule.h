#pragma once
// The pump: once a frame it moves everything that the client hears and says, and decides what a player
// without a connection gets to see. It owns what waits to be sent to the gate, frame by frame.

#include <deque>
#include <string>

#include "Classes/net/message_id.h"
#include "engine/base/object.h"

class QXNet;

class NetRecvSchedule : public engine::Object {
  public:
    explicit NetRecvSchedule(QXNet& net);
    void update(float seconds) override;

    // Held back until the gate has let the player in.
    void pushNetPacks(std::string frame);
    // Of those with that id, how many have yet to go.
    size_t count(MessageId id) const;
    bool holds(MessageId id) const { return count(id) > 0; }
    size_t requestsFor(MessageId reply) const;
    // As soon as there is a connection, ahead of the ordinary ones.
    void pushNetPacksTo0Chanel(std::string frame) { priority_.push_back(std::move(frame)); }
    // At once or never. False without a connection.
    bool sendPackFrom0Chanel(std::string frame);

    // False when some had to stay.
    bool sendAllPackets() { return send(ordinary_); }
    void clearSend();
    void syncDissConn();

  private:
    using Queue = std::deque<std::string>;
    bool send(Queue& queue);
    bool sendOnePacket(Queue& queue);
    void sendFailed(const std::string& frame);
    void connected();
    void keepAlive();
    void talkToGate();
    void noticeLoss();

    QXNet& net_;
    Queue ordinary_, priority_, immediate_;
    // The frame that is only partly out: nothing may come between its parts, and on a new connection it
    // begins anew.
    Queue* underWay_ = nullptr;
    size_t sent_ = 0;

    bool knowsConnection_ = false;
    float sinceKeepAlive_ = 0;
};
