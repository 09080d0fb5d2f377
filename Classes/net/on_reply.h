#pragma once
// How a screen hears the replies it waits for, once the models and the scripts have taken them in.

#include "Classes/net/frame.h"
#include "Classes/net/message_table.h"
#include "engine/base/notices.h"

// Call it on appearing. The screen hears nothing while it is off stage.
template <class Body, class Screen>
void onReply(Screen* screen, MessageId id, void (Screen::*method)(const Body&)) {
    engine::notices().observe<Frame>(screen, describe(id), [=](const Frame& frame) {
        if (screen->running()) (screen->*method)(readBody<Body>(frame.payload));
    });
}
