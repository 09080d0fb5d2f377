/*
 * Builds the panel from a title, a picture and a text, then fades it in. It takes its size from
 * the background picture, so whoever places it can read contentSize() right after create().
 */
#include "Classes/UI/icons/item_tips.h"

#include <limits>

#include "Classes/UI/components/screen_parts.h"
#include "engine/action/actions.h"

namespace {

constexpr engine::Vec2 titleAt{140, 300}, pictureAt{140, 200}, textAt{140, 85};
constexpr float textWidth = 230, appearSeconds = 0.12f;

}  // namespace

ItemTips* ItemTips::create(const Item& item) { return engine::make<ItemTips>(item); }

bool ItemTips::init(const Item& item) {
    if (!QXBlockTouchLayer::init()) return false;
    setTouchPriority(std::numeric_limits<int>::min());
    setTouchRemove(true);
    engine::Sprite* background = addPicture(this, {"ui/gem/baishixinbg.png", {}});
    // Puts the picture's lower left corner on the panel's origin, from which the fixed positions
    // are measured.
    background->setAnchor({0, 0});
    setContentSize(background->contentSize());
    addPicture(this, {item.picture.c_str(), pictureAt});
    addText(this, item.title, titleAt, {22});
    addText(this, item.text, textAt, {18, {}, textWidth});
    // Comes after all the parts are added, so that they start unseen together.
    setOpacityOfAll(this, 0);
    runAction(fadeOfAll(appearSeconds, 0, 255));
    return true;
}
