/*
 * Ties a screen's stay to the account connection and the platform. Entering starts to listen for
 * replies and to watch for silence; leaving stops the listening and pops the platform's view.
 * Replies that didn't fail reach the derived screen through accountReplied. A screen that
 * overrides one of the three hooks has to call the one here too, or its half of this is lost.
 */
#include "Classes/UI/login/account_screen.h"

#include "Classes/UI/components/qx_net_loading_view.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/server_list.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/short_conn_mgr.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"

namespace {

constexpr float patienceSeconds = 5;

bool isWaiting() {
    constexpr MessageId replies[] = {MessageId::Servers, MessageId::LoginServerAws, MessageId::QueryRolesRes,
                                     MessageId::CreateRoleRes};
    return std::any_of(std::begin(replies), std::end(replies),
                       [](MessageId id) { return QXNet::instance()->isWaitTheMsg(id); });
}

}  // namespace

bool AccountScreen::isLoggedIn() { return savedLogin().naccountid() > 0 && !savedLogin().ssession().empty(); }

void AccountScreen::addBackground(engine::Node* parent) {
    addPicture(parent, {"ui/login/create/chuangjianjuese_bg.jpg", engine::windowCentre()});
}

void AccountScreen::addWayBack(engine::Node* parent, const PartAt& button, std::function<void()> leave) {
    // One less than the loading view's own priority, which puts the button ahead of that view
    // while it covers the screen.
    constexpr int aheadOfWaits = QXNetLoadingView::priority - 1;
    const auto tapped = [leave = std::move(leave)] {
        // Cleared before leaving, so that waits begun by the next screen are not lost.
        QXNet::instance()->clearWaitMsg();
        leave();
    };
    addButton(parent, button, tapped)->setHandlerPriority(aheadOfWaits);
}

void AccountScreen::onEnter() {
    Layer::onEnter();
    engine::notices().observe<ShortResp>(this, "NOTIFY_SHORT_CONN_SOCKET_MSG",
                                         [this](const ShortResp& reply) {
                                             if (!reply.failed) accountReplied(reply.frame);
                                         });
    // Requests go on being tried; the player only has to know why nothing happens.
    schedule("silence", patienceSeconds, [waited = false](float) mutable {
        // The tip needs two checks in a row that find a wait. One that begins at second 3 is noted
        // at 5 and told at 10, so a short wait across a single check stays silent. The flag lives
        // in the lambda from one call to the next.
        if (isWaiting() && waited) QXDialogTips::popTips(gameText("UI_CHECK_NET"));
        waited = isWaiting();
    });
}

void AccountScreen::onEntered() {
    Layer::onEntered();
    platform().onSceneInit(name_);
}

void AccountScreen::onLeave() {
    engine::notices().ignoreAll(this);
    platform().popAdapterViewStack();
    Layer::onLeave();
}
