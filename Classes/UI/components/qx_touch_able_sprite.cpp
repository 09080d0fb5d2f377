/*
 * Makes a sprite touchable while it is on stage and has a handler. A finger that lands on its
 * visible part calls the handler, at once unless a subclass puts that off; the lifting of fingers
 * is watched for double taps, which go to the delegate.
 */
#include "Classes/UI/components/qx_touch_able_sprite.h"

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/util/qx_vol.h"
#include "engine/ui/scroll_view.h"

QXTouchAbleSprite* QXTouchAbleSprite::createWithImgName(const std::string& picture, Handler touched) {
    return engine::make<QXTouchAbleSprite>(picture, std::move(touched));
}

QXTouchAbleSprite* QXTouchAbleSprite::createWithFrameName(const std::string& frame, Handler touched) {
    QXTouchAbleSprite* sprite = createWithImgName({}, std::move(touched));
    sprite->setFrame(engine::frames().find(frame));
    return sprite;
}

bool QXTouchAbleSprite::init(const std::string& picture, Handler touched) {
    if (!picture.empty()) setTexture(engine::textures().load(picture));
    setMenuHandler(std::move(touched));
    return true;
}

void QXTouchAbleSprite::setMenuHandler(Handler touched) {
    touched_ = std::move(touched);
    if (running()) registerTouch();
}

void QXTouchAbleSprite::setHandlerPriority(int priority) {
    priority_ = priority;
    if (running()) registerTouch();
}

void QXTouchAbleSprite::registerTouch() {
    // Taking the old entry out first lets a new priority replace it, and leaves none when the
    // handler has been emptied.
    engine::touches().remove(this);
    if (touched_) engine::touches().addTargeted(this, priorityWithin(this, priority_), true);
}

void QXTouchAbleSprite::onEnter() {
    registerTouch();  // before the children, which are on top
    Sprite::onEnter();
}

void QXTouchAbleSprite::onLeave() {
    engine::touches().remove(this);
    Sprite::onLeave();
}

bool QXTouchAbleSprite::touchBegan(engine::Touch* touch) {
    if (!visibleInTree() || !containsPoint(touch->location()) || engine::isClippedAway(this, touch))
        return false;
    // A belated touch is claimed, but it neither sounds nor calls the handler.
    if (touch->isBelated()) return true;
    if (soundsOnTouch()) QXVol::playEffect(VOL_PRESS);
    if (answersAtOnce()) answer();
    return true;
}

void QXTouchAbleSprite::answer() {
    // The handler may take this sprite or a parent off the stage; these references keep them alive
    // until it returns.
    const auto held = engine::holdWithAncestors(this);
    const Handler touched = touched_;  // it may be replaced meanwhile
    touched(this);
}

void QXTouchAbleSprite::touchEnded(engine::Touch*) {
    // Without a delegate no lift is recorded, and a subclass's own tappedTwice is not called
    // either.
    if (!delegate_.hold()) return;
    const int now = GameGlobal::instance()->getServerTime();
    if (now == lastTouchEnd_) return tappedTwice();
    lastTouchEnd_ = now;
}

void QXTouchAbleSprite::tappedTwice() {
    if (auto delegate = delegate_.hold()) delegate->indxDoubleClick(tag());
}
