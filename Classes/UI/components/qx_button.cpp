/*
 * Stacks a background and an optional title, and puts the game's own listeners in front of the
 * engine's control. Moves go to the delegate first, and the end of a touch may be offered to
 * TouchGuard before Control acts on it. The press is shown by a tagged zoom that setHighlighted
 * starts.
 */
#include "Classes/UI/components/qx_button.h"

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/util/touch_guard.h"
#include "engine/action/actions.h"

namespace {

constexpr int zoomTag = static_cast<int>(0xCCCB0001);
constexpr float zoomSeconds = 0.05f, pressedScale = 1.1f;
// Buttons above the tutorial's own dialogs do not concern it.
constexpr int firstTutorialPriority = -140;

}  // namespace

QXButton* QXButton::create(const std::string& picture, engine::Node* title) {
    return engine::make<QXButton>(picture, title);
}

bool QXButton::init(const std::string& picture, engine::Node* title) {
    background_ = engine::Sprite::create(picture);
    // Keeps background_ from being null, so a picture can still be set later.
    if (!background_) background_ = engine::Sprite::createEmpty();
    setContentSize(background_->contentSize());
    const engine::Vec2 centre = engine::Rect({}, contentSize()).centre();
    for (engine::Node* part : {static_cast<engine::Node*>(background_.get()), title}) {
        if (!part) continue;
        part->setAnchor({0.5f, 0.5f});
        part->setPosition(centre);
        addChild(part);
    }
    return true;
}

void QXButton::onEnter() {
    // Waits until now because the enclosing blockers are not known before the button is in the
    // tree.
    setTouchPriority(priorityWithin(this, touchPriority()), swallowsTouches());
    Control::onEnter();
}

void QXButton::onTap(std::function<void(QXButton*)> handler) {
    on(engine::ControlEvent::upInside, [this, handler = std::move(handler)](auto...) { handler(this); });
}

void QXButton::setBackGroudImage(const std::string& picture) {
    // The button's own size and the place of its title stay as init set them from the first
    // picture.
    if (engine::Texture* texture = engine::textures().load(picture)) background_->setTexture(texture);
}

void QXButton::setOpacity(int opacity) {
    Control::setOpacity(opacity);
    for (const auto& child : children()) child->setOpacity(opacity);
}

void QXButton::setHighlighted(bool highlighted) {
    Control::setHighlighted(highlighted);
    if (!showsPress_ || !zooms_) return;
    const bool grown = highlighted && enabled() && !selected();
    // Without this, a quick press and release would leave two zooms running against each other.
    stopActionByTag(zoomTag);
    runAction(engine::scaleTo(zoomSeconds, grown ? pressedScale : 1)->setTag(zoomTag));
}

void QXButton::touchMoved(engine::Touch* touch) {
    if (!isPressedBy(touch)) return;
    if (auto delegate = delegate_.hold()) delegate->nodeTouchMoved(this, touch);
    Control::touchMoved(touch);
}

bool QXButton::tutorialListens() const {
    const engine::TouchHandler* handler = engine::touches().find(this);
    // A button without a registered handler counts as heard. One at -129 is heard as well, one at
    // -141 is not.
    return !handler || handler->priority >= firstTutorialPriority;
}

void QXButton::touchEnded(engine::Touch* touch) {
    if (!isPressedBy(touch)) return;
    // A refused tap still has to end the press, so it goes through touchCancelled instead of just
    // returning. The guard is not asked about buttons that do not concern the tutorial.
    if (tutorialListens() && !TouchGuard::instance().offerTap(touch)) return touchCancelled(touch);
    Control::touchEnded(touch);
}
