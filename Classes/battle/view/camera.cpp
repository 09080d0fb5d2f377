// How the map lies in the window.

#include <algorithm>

#include "Classes/battle/view/game_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/util/lessons.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"

using namespace engine;

// Up to the map's edge, also where the device cuts the picture off above and below.
void GameLayer::moveMap(float dx, float dy) {
    if (!getMapMoveFlag()) return;
    const GameGlobal* global = GameGlobal::instance();
    const Size map = map_->contentSize(), window = director().windowSize();
    const auto above = static_cast<float>(global->getScreenFixTopHeight(false)),
               below = static_cast<float>(global->getScreenFixBottomHeight(false));
    // A map smaller than the room left for it makes low exceed high, which std::clamp does not
    // allow, so it is centred instead. Window 768, map 600 and nothing cut off give 168 and 0,
    // hence y = 84.
    const auto held = [](float value, float low, float high) {
        return low <= high ? std::clamp(value, low, high) : (low + high) / 2;
    };
    const Vec2 to = map_->position() + Vec2{dx, dy};
    const float lowest = window.height - map.height - above;
    map_->setPosition({held(to.x, window.width - map.width, 0), held(to.y, lowest, below)});
    constexpr float almost = 10;
    // Tested on the place asked for, before it is held, so pushing against an edge counts as well.
    if (to.y > below - almost) tellLesson(GUIDE_NOTIFY_ID_SCREENMOVETOP);
    if (to.y < lowest + almost) tellLesson(GUIDE_NOTIFY_ID_SCREENMOVEDOWN);
}

void GameLayer::zoom(Vec2 around, float scale, float seconds) {
    constexpr int zooming = 1235;
    stopActionByTag(zooming);
    // At scale 2 a point 100 right of the centre shifts the layer 100 left; scale 1 gives no
    // offset and brings the layer home.
    const Vec2 off = (around - windowCentre()) * (1 - scale);
    runAction(together({scaleTo(seconds, scale), moveTo(seconds, off)}))->setTag(zooming);
}

void GameLayer::setShakeMap() {
    constexpr int shaking = 1234;
    if (actionByTag(shaking)) return;
    // The four relative steps add up to (-1, 4), so the last one goes to the origin outright and
    // no drift is left behind.
    runAction(sequence({moveBy(0.1f, {-5, -5}), moveBy(0.15f, {6, 15}), moveBy(0.06f, {-6, -12}),
                        moveBy(0.1f, {4, 6}), moveTo(0.05f, {})}))
        ->setTag(shaking);
}
