/*
 * Lays a panel with a notice over a veil, and adds message boxes for a lost server or network once
 * it has entered. As the first scene it also waits for NOTIFY_SERVER_CONFIG and then opens a web
 * page with the news. The button either closes the layer or leads to the server list, depending on
 * the kind.
 */
#include "Classes/UI/notices/system_notice_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/model/game_global.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "engine/app/director.h"
#include "engine/app/message_box.h"

namespace {

constexpr engine::Size size{700, 560};
constexpr engine::Rect newsPlace{228, 208, 570, 360};

}  // namespace

bool SystemNoticeLayer::init(Kind kind, bool first) {
    QXBlockTouchLayer::init();
    kind_ = kind;
    if (!first) addSides(this, "MainLayer");
    addVeil(this);
    engine::Node* frame = addPanel(this, engine::windowCentre(), size);
    addText(frame, gameText("NEWS_TITLE"), {size.width / 2, size.height - 42}, look::title);
    addText(frame, gameText("SYSTEM_MESSAGE"), {size.width / 2, size.height - 80}, look::heading);
    addButton(frame, {"ui/mainlayer/notice/wozhidaol.png", {size.width / 2, 58}}, [this] { leave(); });
    if (first) onNotice(this, "NOTIFY_SERVER_CONFIG", &SystemNoticeLayer::showNews);
    return true;
}

void SystemNoticeLayer::onEntered() {
    QXBlockTouchLayer::onEntered();
    // A server that is down is reported by itself; the network is checked only for the other
    // kinds, so one box appears at most.
    if (kind_ == Kind::serverDown) {
        QXNetCallBack::checkStopReason();
        engine::showMessageBox(gameText("NET_SERVER_DOWN"));
    } else if (!GameGlobal::instance()->getNetWorkOK()) {
        engine::showMessageBox(gameText("UI_CHECK_NET"));
    }
}

void SystemNoticeLayer::onLeave() {
    // The web view is taken down explicitly when the layer leaves. It is null if the news was
    // never shown.
    if (web_) web_->removeWebView();
    QXBlockTouchLayer::onLeave();
}

void SystemNoticeLayer::showNews() {
    web_ = QXWebView::create();
    web_->showPage("broadcast/broadcast.html", newsPlace);
}

void SystemNoticeLayer::leave() {
    // The other kinds set the net step to WAIT before the server list opens.
    if (kind_ == Kind::plain) return removeFromParent();
    QXNet::instance()->setNetStep(QXNet::WAIT);
    openOrTell(screens::serverList);
}
