/*
 * Builds the bubble from the bottom up: the height of the text decides that of the frame, the
 * frame's upper edge places the speaker, and the speaker places the emoticon.
 */
#include "Classes/guide/guide_bubble.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/tap_hint.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "engine/app/director.h"

namespace {

// Has to stay above the z of the pointing hand in guide_nodes.cpp, which is 1, or the hand would
// cover the words.
constexpr int aboveFingers = 2;
constexpr float textWidth = 650, bubbleMargin = 50, lowest = 112;
constexpr float raised = 0.2f;  // the middle of the speaker above the frame, in parts of his height

void addEmoticon(engine::Node* parent, const QX2GuideTalkData& talk, const engine::Sprite& speaker) {
    const bool left = talk.side == QX2GuideTalkData::left;
    // Shifted towards the middle of the screen: a speaker on the left has it on his right.
    const engine::Vec2 at =
        speaker.position() + engine::Vec2{left ? 100.0f : -100.0f, speaker.contentSize().height * 0.3f};
    const std::string folder = QX2GuideManager::getResPath() + "guide2/";
    addPicture(parent, {(folder + "emoticon_frame.png").c_str(), at, 0, aboveFingers})->setFlipX(left);
    // The joined name lives until the end of this statement, so addPicture must be done with the
    // pointer by then.
    addPicture(parent, {(folder + "emoticon/" + talk.emoticon).c_str(), at, 0, aboveFingers});
}

}  // namespace

void addGuideBubble(engine::Node* parent, const QX2GuideTalkData& talk, float bottom, bool awaitsTap) {
    const float width = engine::director().windowSize().width;
    QXMarkupTextBox* text = QXMarkupTextBox::create(textWidth, markedUp(talk.content, 20));
    const float textHeight = text->getAllTextHeight();
    // A text 100 high gives 150; one 40 high would give 90 and is raised to 112.
    const float height = std::max(textHeight + bubbleMargin, lowest), top = bottom + height;

    const std::string picture = QX2GuideManager::getResPath() + "image/" + talk.image;
    engine::Sprite* speaker = addPicture(parent, {picture.c_str(), {}, 0, aboveFingers});
    const engine::Size size = speaker->contentSize();
    // Half the picture's width from the edge, so that the speaker stands flush with his side.
    const float x = talk.side == QX2GuideTalkData::left ? size.width / 2 : width - size.width / 2;
    speaker->setPosition({x, top + size.height * raised});

    const std::string frameFile = QX2GuideManager::getResPath() + "guide2/talk_frame.png";
    engine::Sprite* frame = addPicture(parent, {frameFile.c_str(), {width / 2, top}, 0, aboveFingers});
    frame->setAnchor({0.5f, 1});
    // Stretched across the whole screen: a picture 320 wide on a screen of 640 gets the scale 2. A
    // width of 0 is left out, as it would divide by zero.
    if (const float drawn = frame->contentSize().width; drawn > 0) frame->setScaleX(width / drawn);

    // This is the upper left corner of a centred text: with bottom 0, height 150 and a text 100
    // high, y is 125, which leaves 25 above and below.
    text->setPosition({(width - textWidth) / 2, bottom + (height + textHeight) / 2});
    parent->addChild(text, aboveFingers);
    constexpr engine::Vec2 hintFromCorner{-24, 22};
    if (awaitsTap) addTapHint(parent, engine::Vec2{width, bottom} + hintFromCorner, aboveFingers);
    if (!talk.emoticon.empty()) addEmoticon(parent, talk, *speaker);
}
