#include "Classes/app/back_key.h"

#include <algorithm>

#include "engine/app/director.h"
#include "engine/app/seen.h"
#include "engine/input/touch.h"
#include "engine/scene/node.h"

namespace {

constexpr const char* arrow = "ui/public/back.png";
constexpr const char* waysBack[] = {arrow, "ui/public/guan.png", "ui/mission/guanbi.png",
                                    "ui/public/close_small.png", "ui/hud/zanting.png"};

bool leadsBack(const engine::Node& node) {
    const std::string picture = node.shownPicture();
    return std::find(std::begin(waysBack), std::end(waysBack), picture) != std::end(waysBack);
}

// The picture stands in a button, and that on the screen.
const engine::Node* screenOf(const engine::Node& picture) {
    return picture.parent() ? picture.parent()->parent() : nullptr;
}

}  // namespace

void goBack() {
    const std::vector<engine::Seen> found = engine::seenNodes(leadsBack);
    if (found.empty()) return;
    const engine::Node* chosen = found.back().node;
    for (const engine::Seen& other : found)
        if (other.node->shownPicture() == arrow && screenOf(*other.node) == screenOf(*chosen))
            chosen = other.node;

    const engine::Vec2 at = chosen->worldBox().centre();
    // Told apart from the player's own fingers, which may be down meanwhile.
    constexpr int keyFinger = 1000;
    const engine::Ref<engine::Touch> touch =
        engine::Touch::create(keyFinger, engine::fromTopLeft(at.x, at.y));
    engine::touches().dispatch(engine::TouchPhase::began, {touch});
    engine::touches().dispatch(engine::TouchPhase::ended, {touch});
}
