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
