#pragma once
// How a screen hears the replies it waits for, once the models and the scripts have taken them in, and other
// notices. Call them once, in init(): the screen hears nothing while it is off stage.
//   onReply<MessageId::BuyAck>(this, &ShopLayer::bought);
//   onNotice(this, "K_PACKET_FULL", &ShopLayer::stop);
//   onNotice<int>(this, "NOTIFY_CARD_GONE", &ShopLayer::cardGone);

#include <algorithm>

#include "Classes/net/frame.h"
#include "Classes/net/message_table.h"
#include "engine/base/notices.h"

// What a reply carries, so that no screen can read it as another message.
template <MessageId id>
struct BodyOf;

#define TO_SERVER(...)
#define HEAR(id, name, Body, road)   \
    class Body;                      \
    template <>                      \
    struct BodyOf<MessageId::name> { \
        using type = Body;           \
    };
#include "Classes/net/messages.def"

template <MessageId id, class Screen>
void onReply(Screen* screen, void (Screen::*method)(const typename BodyOf<id>::type&)) {
    using Body = typename BodyOf<id>::type;
    engine::notices().observe<Frame>(screen, describe(id), [=](const Frame& frame) {
        if (screen->running()) (screen->*method)(readBody<Body>(frame.payload));
    });
}

// For what the screen has ordered: nobody knows whether it was carried out, and no answer will come any more.
// What the player owns is being told anew, and all that the screen has asked is asked again by itself.
//   onUnanswered(this, {MessageId::BuyAck}, &ShopLayer::close);
constexpr char unansweredNotice[] = "NOTIFY_UNANSWERED";

template <class Screen>
void onUnanswered(Screen* screen, std::vector<MessageId> replies, void (Screen::*method)()) {
    const auto heard = [=](const MessageId& reply) {
        if (screen->running() && std::count(replies.begin(), replies.end(), reply) > 0) (screen->*method)();
    };
    engine::notices().observe<MessageId>(screen, unansweredNotice, heard);
}

template <class Screen>
void onNotice(Screen* screen, std::string_view name, void (Screen::*method)()) {
    engine::notices().observe(screen, name, [=](const engine::Payload&) {
        if (screen->running()) (screen->*method)();
    });
}

template <class Value, class Screen>
void onNotice(Screen* screen, std::string_view name, void (Screen::*method)(const Value&)) {
    engine::notices().observe<Value>(screen, name, [=](const Value& value) {
        if (screen->running()) (screen->*method)(value);
    });
}
