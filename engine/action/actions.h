#pragma once
// The actions that screens put together, as functions that read like the movement:
//   node->runAction(sequence({delay(0.5f), moveBy(0.2f, {0, 40}), fadeOut(0.3f), removeSelf()}));

#include <functional>
#include <vector>

#include "engine/action/action.h"

namespace engine {

class SpriteFrame;

TimedAction* delay(float seconds);
TimedAction* moveTo(float seconds, Vec2 position);
TimedAction* moveBy(float seconds, Vec2 offset);
TimedAction* scaleTo(float seconds, float x, float y);
inline TimedAction* scaleTo(float seconds, float scale) { return scaleTo(seconds, scale, scale); }
TimedAction* scaleBy(float seconds, float x, float y);
TimedAction* rotateTo(float seconds, float degrees);
TimedAction* rotateBy(float seconds, float degrees);
TimedAction* fadeIn(float seconds);
TimedAction* fadeOut(float seconds);
TimedAction* fadeTo(float seconds, int opacity);
TimedAction* tintTo(float seconds, Colour colour);
// Hops: up to `height` and down again, `jumps` times on the way.
TimedAction* jumpBy(float seconds, Vec2 offset, float height, int jumps);
struct Bezier {
    Vec2 control1, control2, end;
};
TimedAction* bezierTo(float seconds, Bezier curve);
TimedAction* bezierBy(float seconds, Bezier curve);
// Calls `set` with values from `from` to `to`: for any property without an action of its own.
TimedAction* tween(float seconds, float from, float to, std::function<void(Node*, float)> set);
// The percentage of a ProgressBar.
TimedAction* progressFromTo(float seconds, float from, float to);
// Frames of a Sprite; `restore` shows the earlier picture again at the end.
TimedAction* animate(std::vector<Ref<SpriteFrame>> frames, float secondsPerFrame, bool restore = true);

TimedAction* call(std::function<void()> callback);
TimedAction* callWithNode(std::function<void(Node*)> callback);
TimedAction* show();
TimedAction* hide();
TimedAction* place(Vec2 position);
TimedAction* removeSelf();

TimedAction* sequence(std::vector<TimedAction*> steps);
TimedAction* together(std::vector<TimedAction*> parts);
TimedAction* repeat(TimedAction* action, int times);
Action* repeatForever(TimedAction* action);

// Progress t becomes t^rate, and t^(1/rate).
TimedAction* easeIn(TimedAction* action, float rate);
TimedAction* easeOut(TimedAction* action, float rate);

}  // namespace engine
