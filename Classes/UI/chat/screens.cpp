/*
 * Registers the chat screen with a maker that returns a QXChatLayer.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/chat/chat_layer.h"
#include "Classes/UI/components/page.h"

void addChat() {
    addLoadedScreen(screens::chat, noPictures, [](const auto&) { return QXChatLayer::create(); });
}
