#include "Classes/UI/components/qx_block_touch_layer.h"

QXBlockTouchLayer* QXBlockTouchLayer::create() { return engine::make<QXBlockTouchLayer>(); }

bool QXBlockTouchLayer::init() {
    setTouchPriority(getBlockPriority());
    setTouchEnabled(true);
    return true;
}

bool QXBlockTouchLayer::touchBegan(engine::Touch*) { return visible(); }

void QXBlockTouchLayer::touchEnded(engine::Touch*) {
    if (touchRemove_) removeFromParent();
}

int priorityWithin(const engine::Node* node, int usual) {
    for (node = node->parent(); node; node = node->parent()) {
        if (const auto* blocker = dynamic_cast<const QXBlockTouchLayer*>(node))
            usual = std::min(usual, blocker->touchPriority());
    }
    return usual;
}
