/*
 * Lays a speech across the foot of the window and calls the given function at each touch. The text
 * is laid out first, because its height decides the height of the frame and with it where the
 * speaker stands. Speaker, frame and words lie on layers 0, 1 and 2, and the speech still works
 * when either picture is missing.
 */
#include "Classes/battle/view/talk_bubble.h"

#include <algorithm>

#include "Classes/UI/components/qx_markup_text_box.h"
#include "Classes/UI/components/tap_hint.h"
#include "Classes/model/game_global.h"
#include "engine/app/director.h"
#include "engine/render/nine_slice.h"

using namespace engine;

bool TalkBubble::init(const std::string& text, const std::string& image, int side,
                      std::function<void()> tapped) {
    constexpr int overEverything = -141;
    constexpr float widest = 650, margin = 70, lowest = 150;
    tapped_ = std::move(tapped);
    setTouchPriority(overEverything);
    setTouchEnabled(true);

    const float window = director().windowSize().width;
    const auto bottom = static_cast<float>(GameGlobal::instance()->getScreenFixBottomHeight(false));
    QXMarkupTextBox* words = QXMarkupTextBox::create(widest, markedUp(text, 22));
    // A text 60 high would need 130 and is raised to 150; one 200 high gets 270.
    const float textHeight = words->getAllTextHeight(), height = std::max(textHeight + margin, lowest);
    if (Sprite* speaker = Sprite::create(image)) {
        const Size size = speaker->contentSize();
        const bool right = side == 1;
        // His lower edge is 12 below the top of the frame, which covers it, so no gap shows
        // between them.
        speaker->setPosition(
            {right ? window - size.width / 2 : size.width / 2, bottom + height + size.height / 2 - 12});
        speaker->setFlipX(right);
        addChild(speaker);
    }
    if (NineSlice* frame = NineSlice::create("ui/hud/talk_frame.png")) {
        frame->setAnchor({});
        frame->setPosition({0, bottom});
        frame->setContentSize({window, height});
        addChild(frame, 1);
    }
    // This is the upper edge of a text centred in the frame: with a height of 150 and a text of 60
    // it lies 105 above the bottom, which leaves 45 on either side.
    words->setPosition({(window - widest) / 2, bottom + (height + textHeight) / 2});
    addChild(words, 2);
    addTapHint(this, {window - 30, bottom + 30}, 2);
    return true;
}

bool TalkBubble::touchBegan(Touch*) {
    if (tapped_) tapped_();
    return true;
}
