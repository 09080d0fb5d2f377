/*
 * Passes a layer's touches, keys and stage events on to script functions. Setting a touch or key
 * handler also switches that input on or off, and the base class takes each stage step before the
 * script hears of it.
 */
#include "engine/script/script_layer.h"

namespace engine {

ScriptLayer* ScriptLayer::create() { return make<ScriptLayer>(); }

void ScriptLayer::setTouchHandler(const ScriptFunction& handler) {
    touchHandler_ = handler;
    setTouchEnabled(static_cast<bool>(handler));
}

void ScriptLayer::setKeyHandler(const ScriptFunction& handler) {
    keyHandler_ = handler;
    setKeysEnabled(static_cast<bool>(handler));
}

bool ScriptLayer::tellTouch(const char* event, Touch* touch) {
    const ScriptFunction handler = touchHandler_;  // the script may replace it
    const Vec2 at = touch->location();
    // Only touchBegan() uses this answer; for the other events it is dropped.
    return handler({event, at.x, at.y})->answer() != 0;
}

void ScriptLayer::onEnter() {
    Layer::onEnter();
    tell(stageHandler_, "enter");
}

void ScriptLayer::onEntered() {
    Layer::onEntered();
    tell(stageHandler_, "entered");
}

void ScriptLayer::onLeaving() {
    Layer::onLeaving();
    tell(stageHandler_, "leaving");
}

void ScriptLayer::onLeave() {
    Layer::onLeave();
    tell(stageHandler_, "leave");
}

}  // namespace engine
