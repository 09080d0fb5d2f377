/*
 * Holds what the gift windows share: the count of open windows over the hub, and the stamp on
 * claimed gifts.
 */
#include "Classes/UI/everyday/gift_parts.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/model/game_global.h"
#include "engine/action/actions.h"

void HubWindow::onEnter() {
    QXBlockTouchLayer::onEnter();
    // Paired with the removal in onLeave.
    global().addMainLayerPopDlg();
}

void HubWindow::onLeave() {
    QXBlockTouchLayer::onLeave();
    global().removeMainLayerPopDlg();
}

engine::Sprite* addStamp(engine::Node* parent, engine::Vec2 at) {
    constexpr int aboveGifts = 2;
    return addPicture(parent, {"ui/mission/QianDao/yiling.png", at, engine::Node::noTag, aboveGifts});
}

void strike(engine::Sprite* stamp, float after) {
    constexpr float high = 2.5f, deep = 0.65f, fall = 0.25f;
    stamp->setVisible(false);
    stamp->setScale(high);
    // Falls to 0.65 in 0.25 seconds and springs back to 1 in the other 0.15, so it ends
    // stampSeconds after the delay.
    stamp->runAction(engine::sequence({engine::delay(after), engine::show(), engine::scaleTo(fall, deep),
                                       engine::scaleTo(stampSeconds - fall, 1)}));
}
