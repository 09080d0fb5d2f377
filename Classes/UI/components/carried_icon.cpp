#include "Classes/UI/components/carried_icon.h"

#include "Classes/UI/components/screen_parts.h"

bool CarriedIcon::follow(TouchIcon* icon, engine::Touch* touch) {
    constexpr int aboveAll = 100, faded = 110;
    // One whose picture has not come yet cannot be shown under the finger.
    if (icon_ ? touch != finger_ : isTap(*touch) || !icon->texture()) return false;
    const bool lifts = !icon_;
    if (lifts) {
        engine::touches().takeOver(icon, touch);  // pages and lists no longer move
        icon_ = icon;
        finger_ = touch;
        picture_ = engine::Sprite::createWith(icon->texture());
        screen_->addChild(picture_, aboveAll);
        setOpacityOfAll(icon, faded);
    }
    picture_->setPosition(screen_->toNode(touch));
    return lifts;
}

std::optional<CarriedIcon::Drop> CarriedIcon::letGo(const engine::Touch* touch) {
    if (!icon_ || touch != finger_) return {};
    // Not where the picture is: a lesson may have led the finger to its aim.
    const Drop drop{icon_, touch->location()};
    putBack();
    return drop;
}

void CarriedIcon::putBack() {
    if (!icon_) return;
    std::exchange(picture_, nullptr)->removeFromParent();
    setOpacityOfAll(std::exchange(icon_, nullptr), 255);
    finger_ = nullptr;
}
