/*
 * Blocks touches by claiming them at an early priority, and gives widgets inside a blocker a
 * priority to match. Entering the scene also cancels touches already under way, except in a
 * battle.
 */
#include "Classes/UI/components/qx_block_touch_layer.h"

#include "Classes/model/game_global.h"

QXBlockTouchLayer* QXBlockTouchLayer::create() { return engine::make<QXBlockTouchLayer>(); }

bool QXBlockTouchLayer::init() {
    setTouchPriority(getBlockPriority());
    setTouchEnabled(true);
    return true;
}

void QXBlockTouchLayer::onEnter() {
    Layer::onEnter();
    letGoBeneath();
}

bool QXBlockTouchLayer::touchBegan(engine::Touch*) { return visible(); }

void QXBlockTouchLayer::touchEnded(engine::Touch*) {
    if (touchRemove_) removeFromParent();
}

void letGoBeneath() {
    // In a battle windows come by themselves, too, while the player drags a skill onto the field.
    if (!GameGlobal::instance()->getInBattle()) engine::touches().cancelOthers();
}

// Lower numbers are heard earlier, so the lowest among the enclosing blockers counts. Within one
// at -129, a usual 0 becomes -129 while -140 stays.
int priorityWithin(const engine::Node* node, int usual) {
    for (node = node->parent(); node; node = node->parent()) {
        if (const auto* blocker = dynamic_cast<const QXBlockTouchLayer*>(node))
            usual = std::min(usual, blocker->touchPriority());
    }
    return usual;
}
