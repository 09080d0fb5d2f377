/*
 * Keeps a resource number and looks for its picture when the number is set, when the sprite
 * enters, and when a download of that number ends. While the path is empty the old picture stays.
 */
#include "Classes/UI/icons/qx_remote_sprite.h"

#include "Classes/config/qx_res_mgr.h"

QXRemoteSprite* QXRemoteSprite::createWithResId(int resId, Handler touched) {
    auto* sprite = engine::make<QXRemoteSprite>("placeholder.png", std::move(touched));
    sprite->setResId(resId);
    return sprite;
}

void QXRemoteSprite::setResId(int resId) {
    resId_ = resId;
    if (resId <= 0) return;
    const std::string picture = QXResMgr::instance()->getItemPath(static_cast<unsigned>(resId));
    if (!picture.empty()) showPicture(picture);
}

void QXRemoteSprite::onEnter() {
    setResId(resId_);  // it may have arrived meanwhile
    TouchIcon::onEnter();
    QXResMgr::registerNetResDownOKCallBack(this, [this](unsigned arrived) {
        if (static_cast<int>(arrived) == resId_) setResId(resId_);
    });
}

void QXRemoteSprite::onLeave() {
    // The callback holds this sprite's bare pointer, so it must not outlast its time on the
    // screen.
    QXResMgr::removeNetResDownOKCallBack(this);
    TouchIcon::onLeave();
}
