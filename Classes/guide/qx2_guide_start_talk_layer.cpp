/*
 * Tells the opening talk as a column of lines that grows from below. The layer owns the guide
 * layer it adds on entering and is called back by it: doStartDialog pushes the earlier lines up
 * and puts the new one beneath them, and finishMainStep opens the battle, or goes home if that
 * fails.
 */
#include "Classes/guide/qx2_guide_start_talk_layer.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/render/nine_slice.h"

namespace {

constexpr float margin = 15;

// The speaker at the window's edge and his words beside him. Hangs below its position.
engine::Node* createLine(const QX2GuideTalkData& line) {
    constexpr float textWidth = 400, overlap = 6, lower = 10;
    constexpr engine::Vec2 textInBox{16, 20};
    constexpr engine::Colour black{0, 0, 0};
    const bool left = line.side == QX2GuideTalkData::left;
    const std::string folder = QX2GuideManager::getResPath() + "guide2/start_dialog/";

    engine::Node* node = engine::Node::create();
    engine::Sprite* speaker = addPicture(node, {(folder + line.image).c_str(), {}, 0, 1});
    // Each speaker hangs from his outer top corner, so the node's position is the point at the
    // window's edge on either side.
    speaker->setAnchor({left ? 0.0f : 1.0f, 1});
    const engine::Size picture = speaker->contentSize();

    QXMarkupTextBox* text = QXMarkupTextBox::create(textWidth, markedUp(line.content, 30, black));
    const engine::Size box{textWidth + 2 * textInBox.x, text->getAllTextHeight() + 2 * textInBox.y};
    // The box covers 6 of the picture on both sides. With a picture 200 wide and a box of 432, it
    // starts at 194 on the left; on the right it starts at -626 and so ends at -194.
    const engine::Vec2 corner{left ? picture.width - overlap : overlap - picture.width - box.width, -lower};
    const std::string frame = folder + "frame_" + std::to_string(left ? 1 : 2) + ".png";
    // Without the frame the words are still shown, only bare.
    if (engine::NineSlice* back = engine::NineSlice::create(frame)) {
        back->setAnchor({0, 1});
        back->setContentSize(box);
        back->setPosition(corner);
        node->addChild(back);
    }
    text->setPosition(corner + engine::Vec2{textInBox.x, -textInBox.y});
    node->addChild(text);
    // The height decides how far doStartDialog lifts the earlier lines, so it must count the box's
    // lower start: a box of 100 reaches down to 110.
    node->setContentSize({picture.width + box.width, std::max(picture.height, box.height + lower)});
    return node;
}

}  // namespace

engine::Scene* QX2GuideStartTalkLayer::createScene() { return engine::Scene::createWith(create()); }

void QX2GuideStartTalkLayer::onEntered() {
    Layer::onEntered();
    addPicture(this, {"ui/login/create/chuangjianjuese_bg.jpg", engine::windowCentre(), 0, -1});
    platform().luaaddJuanZhou("shipei/chuangjianjuese_bg_1.jpg", "shipei/chuangjianjuese_bg_2.jpg");
    QX2GuideLayer* guide = QX2GuideManager::getInstance()->createGuideLayer(this);
    // Above the lines, which lie at 0 and 1. The check below counts on the guide having entered
    // and chosen its step by then.
    addChild(guide, 2);
    setTouchEnabled(true);
    // Without anything to tell, nothing else would lead on.
    if (!guide->isGuiding()) finishMainStep();
}

void QX2GuideStartTalkLayer::onLeave() {
    QX2GuideManager::getInstance()->removeGuideLayer();
    // Takes down the pictures put up on entering, or those a step has set in their place.
    platform().popAdapterViewStack();
    Layer::onLeave();
}

void QX2GuideStartTalkLayer::finishMainStep() {
    if (!engine::openScreen(screens::battle)) goHome();
}

void QX2GuideStartTalkLayer::doStartDialog(const QX2GuideTalkData& line) {
    const bool left = line.side == QX2GuideTalkData::left;
    engine::Node* node = createLine(line);
    const float step = node->contentSize().height + margin;
    for (engine::Node* earlier : lines_) earlier->setPosition(earlier->position() + engine::Vec2{0, step});
    const float x = left ? margin : engine::director().windowSize().width - margin;
    node->setPosition({x, step});
    addChild(node, left ? 1 : 0);
    lines_.push_back(node);
}
