#pragma once
// A player behind the login, on a device that has the game's own content, with as many generals as one wants.

#include "Classes/UI/lineup/qx_card_choose_layer.h"
#include "Classes/net/frame.h"
#include "Classes/net/message_id.h"
#include "engine/input/touch.h"

// What the servers say to an order.
enum Result { success = 1, refused = 19 };

class Owner {
  public:
    explicit Owner(int level);
    ~Owner();

    // Database ids are given in order, from 1.
    CardModel* own(int modelId, int level = 1);
    // Generals 1 to 30 again and again.
    void ownMany(int count);
    // Equipment, worn by the card with that database id or in the bag.
    void ownPiece(int id, int modelId, int wearer = 0, int level = 0);
    // Whether the game waits for that reply, and the reply.
    static bool asked(MessageId answer);
    template <class Answer>
    static void answer(MessageId id, const Answer& body) {
        hear({id, 0, writeBody(body)});
    }
    template <class Answer>
    static void answer(MessageId id, int result) {
        Answer body;
        body.set_rescode(result);
        answer(id, body);
    }

    static void standInLine(const std::vector<int>& dbIds);

    QXCardChooseLayer* openLineUp();
    static void show(engine::Layer* screen);
    static void frames(int count, bool drawn = false);

    // Points of the screen, from its lower left.
    void press(engine::Vec2 point);
    void move(engine::Vec2 point);
    void lift();
    void cancel();
    void drag(engine::Vec2 from, engine::Vec2 to);
    // Which one presses, moves and lifts from now on; the other stays where it is.
    void useFinger(size_t finger) { used_ = finger; }

  private:
    static void hear(const Frame& frame);

    int owned_ = 0;
    engine::Ref<engine::Touch> fingers_[2];
    size_t used_ = 0;
};

// All that is written there, each text on a line of its own.
std::string textsOn(const engine::Node* node);
