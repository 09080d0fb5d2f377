/*
 * Tells a listener, as long as there is one, what a finger does to an icon, and fades the icon
 * from one picture to the next.
 */
#include "Classes/UI/components/touch_icon.h"

#include "Classes/util/touch_guard.h"
#include "engine/action/actions.h"

void TouchIcon::touchMoved(engine::Touch* touch) {
    if (auto delegate = delegate_.hold()) delegate->nodeTouchMoved(this, touch);
}

// A tap that the guard turns down reaches the listener as a cancelled touch, and the base class
// does not hear of its end.
void TouchIcon::touchEnded(engine::Touch* touch) {
    if (tutorialListens() && delegate_.hold() && !TouchGuard::instance().offerTap(touch))
        return touchCancelled(touch);
    QXTouchAbleSprite::touchEnded(touch);
    if (auto delegate = delegate_.hold()) delegate->nodeTouchEnded(this, touch);
}

void TouchIcon::touchCancelled(engine::Touch* touch) {
    if (auto delegate = delegate_.hold()) delegate->nodeTouchCancel(touch);
}

void TouchIcon::tappedTwice() {
    if (auto delegate = delegate_.hold()) delegate->nodeDoubleClick(this);
}

// The old picture becomes a child, drawn over the icon, and fades for 0.3 seconds while the new
// one already stands beneath it.
void TouchIcon::showPicture(const std::string& path) {
    constexpr float fadeSeconds = 0.3f;
    engine::Texture* picture = engine::textures().load(path);
    if (!picture || picture == texture()) return;
    if (running() && texture()) {
        engine::Sprite* old = engine::Sprite::createWith(texture());
        old->setPosition(engine::Rect({}, contentSize()).centre());
        addChild(old);
        old->runAction(engine::sequence({engine::fadeOut(fadeSeconds), engine::removeSelf()}));
    }
    setTexture(picture);
}
