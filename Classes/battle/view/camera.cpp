// How the map lies in the window.

#include <algorithm>

#include "Classes/battle/view/game_layer.h"
#include "Classes/model/game_global.h"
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
    const auto held = [](float value, float low, float high) {
        return low <= high ? std::clamp(value, low, high) : (low + high) / 2;
    };
    const Vec2 to = map_->position() + Vec2{dx, dy};
    map_->setPosition(
        {held(to.x, window.width - map.width, 0), held(to.y, window.height - map.height - above, below)});
}

void GameLayer::setShakeMap() {
    constexpr int shaking = 1234;
    if (actionByTag(shaking)) return;
    runAction(sequence({moveBy(0.1f, {-5, -5}), moveBy(0.15f, {6, 15}), moveBy(0.06f, {-6, -12}),
                        moveBy(0.1f, {4, 6}), moveTo(0.05f, {})}))
        ->setTag(shaking);
}
