/*
 * Shows the launch picture and then fetches the server addresses, either when the timer ends or
 * when the notice MOVIE_OK comes. Two more timers run beside this: one shows or hides a button for
 * the partner's login, the other reports when the start has been silent too long. Leaving drops
 * the notices and pops the platform's view.
 */
#include "Classes/UI/login/qx_video_scene.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/config/txt_config.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/server_config_url_resp.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "engine/app/director.h"
#include "engine/app/message_box.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/render/sprite.h"

void QXVideoScene::onEntered() {
    QXScene::onEntered();
    addChild(QXVideoLayer::create());
}

QXVideoLayer::QXVideoLayer() : addresses_(engine::Ref<ServerConfigUrlResp>::adopt(new ServerConfigUrlResp)) {}
QXVideoLayer::~QXVideoLayer() = default;

void QXVideoLayer::onEntered() {
    Layer::onEntered();
    constexpr float pictureSeconds = 1;
    // With no picture to look at, the delay is 0 and the fetch isn't held up.
    scheduleOnce("movie", addLaunchImage() ? pictureSeconds : 0, [this](float) { getUrl(); });
    // The start goes on by itself as soon as it can.
    constexpr float patienceSeconds = 15;
    // While the partner's login is open the check merely repeats, 15 seconds later. Otherwise the
    // timer ends itself first, so the message appears once.
    schedule("silence", patienceSeconds, [this](float) {
        if (QXNet::instance()->getWebViewLogin()) return;  // the player is typing
        unschedule("silence");
        engine::showMessageBox(gameText("UI_CHECK_NET"), "config");
    });
    offerLogin();
    engine::notices().observe(this, "MOVIE_OK", [this](const engine::Payload&) { getUrl(); });
    platform().luaaddJuanZhou("ui/login/hadlogin/fuwuqi_bg_1.jpg", "ui/login/hadlogin/fuwuqi_bg_2.jpg");
}

void QXVideoLayer::onLeave() {
    engine::notices().ignoreAll(this);
    platform().popAdapterViewStack();
    Layer::onLeave();
}

bool QXVideoLayer::addLaunchImage() {
    engine::Sprite* picture = engine::Sprite::create("ui/launchImage/default.jpg");
    if (!picture) return false;
    picture->setPosition(engine::windowCentre());
    addChild(picture);
    return true;
}

// The partner doesn't tell when the player closes his view, or is refused there.
void QXVideoLayer::offerLogin() {
    constexpr float pauseSeconds = 3;
    constexpr engine::Vec2 buttonAt{512, 120};
    QXButton* button =
        addButton(this, {"ui/login/server/blank01.png", buttonAt}, [] { platform().showPartnerLoginView(); });
    addText(button, gameText("LOGIN_AGAIN"), engine::Rect({}, button->contentSize()).centre(), look::heading);
    // Hidden until a check finds the login open, so it can appear up to three seconds late; a
    // later check hides it again once the login is over.
    button->setVisible(false);
    schedule("login", pauseSeconds,
             [button](float) { button->setVisible(QXNet::instance()->getWebViewLogin()); });
}

void QXVideoLayer::getUrl() {
    engine::log("_MOVIE_OK");
    addresses_->fetch();
}
