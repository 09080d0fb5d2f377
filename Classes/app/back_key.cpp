#include "Classes/app/back_key.h"

#include <algorithm>
#include <string_view>

#include "engine/app/director.h"
#include "engine/app/seen.h"
#include "engine/input/touch.h"
#include "engine/scene/node.h"

namespace {

// By how their names end: arrows, crosses, and where there is neither what answers "no" or "I have read it".
constexpr std::string_view arrow = "back.png";
// Means "yes", unless it is the only answer.
constexpr std::string_view confirm = "dialog/queren.png";
constexpr std::string_view waysBack[] = {arrow,
                                         "/guan.png",
                                         "guanbi.png",
                                         "/fhlb.png",
                                         "close_small.png",
                                         "btn_close.png",
                                         "/quxiao.png",
                                         "/button_cancel.png",
                                         "hud/fanhui.png",
                                         "gameover/queding.png",
                                         "/btn_continue.png",
                                         "/zanting.png",
                                         confirm};

bool shows(const engine::Node& node, std::string_view ending) {
    const std::string picture = node.shownPicture();
    return picture.size() >= ending.size() &&
           picture.compare(picture.size() - ending.size(), ending.size(), ending) == 0;
}

bool leadsBack(const engine::Node& node) {
    return std::any_of(std::begin(waysBack), std::end(waysBack),
                       [&](std::string_view ending) { return shows(node, ending); });
}

// The picture stands in a button, and that on the screen.
const engine::Node* screenOf(const engine::Node& picture) {
    return picture.parent() ? picture.parent()->parent() : nullptr;
}

// Whether the finger presses the button that the picture stands in, or something that lies over it.
bool isPressed(const engine::Node* picture, const engine::Touch* finger) {
    for (const engine::Node* node = picture; node; node = node->parent()) {
        const auto* button = dynamic_cast<const engine::TouchDelegate*>(node);
        const engine::TouchHandler* handler = button ? engine::touches().find(button) : nullptr;
        if (handler && handler->owns(finger)) return true;
    }
    return false;
}

bool press(const engine::Node* picture) {
    const engine::Vec2 at = picture->worldBox().centre();
    // Told apart from the player's own fingers, which may be down meanwhile.
    constexpr int keyFinger = 1000;
    const engine::Ref<engine::Touch> touch =
        engine::Touch::create(keyFinger, engine::fromTopLeft(at.x, at.y));
    engine::touches().dispatch(engine::TouchPhase::began, {touch});
    const bool pressed = isPressed(picture, touch);
    engine::touches().dispatch(pressed ? engine::TouchPhase::ended : engine::TouchPhase::cancelled, {touch});
    return pressed;
}

}  // namespace

void goBack() {
    std::vector<engine::Seen> found = engine::seenNodes(leadsBack);
    std::reverse(found.begin(), found.end());
    for (const engine::Seen& topmost : found) {
        const engine::Node* chosen = topmost.node;
        for (const engine::Seen& other : found)
            if ((shows(*other.node, arrow) || shows(*chosen, confirm)) &&
                screenOf(*other.node) == screenOf(*chosen))
                chosen = other.node;
        if (press(chosen)) return;
    }
}
