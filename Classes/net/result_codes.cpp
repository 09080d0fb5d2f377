/*
 * Turns result codes into what the player sees: a tip, a screen for what ran short, or the way
 * back to the server list. Codes arrive as signals and pass through errorCodeProc, which may both
 * tip and act on the same code. The ways out of a lost session meet in gotoServerDownLayer, which
 * sets the net step to WAIT; the handling of an update answer later reads that same step.
 */
#include <algorithm>
#include <utility>

#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "Classes/util/front.h"
#include "engine/app/message_box.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"

namespace {

enum ResultCode {
    coinsShort = 2,
    currencyShort = 3,
    reconnected = 13,
    serverClosed = 15,
    serverLeft = 16,
    silent = 17,
    sessionOver = 18,
    cardBagFull = 500,
    itemBagFull = 503,
};

enum Exchange { forCurrency = 0, forCoins = 4 };

bool isBagFull(int code) { return code >= cardBagFull && code <= itemBagFull; }

// Having a tip does not exclude an action: 3 and 15 are not in the list, so they show their text
// and still reach their case in errorCodeProc, while 2 only opens the exchange.
bool hasTip(int code) {
    constexpr int without[] = {resultSuccess, coinsShort, reconnected, serverLeft, silent, sessionOver};
    return !isBagFull(code) && std::find(std::begin(without), std::end(without), code) == std::end(without);
}

// In the coming frame: where the scene changes, the tip belongs on the new one.
void tellSoon(const std::string& text) {
    // Captured by copy, because the caller's string may be gone when the task runs.
    engine::scheduler().post([text] { popTip(text); });
}

void tellBagFull(int code) {
    engine::openScreen(screens::bagFull, {code});
    engine::notices().post("K_PACKET_FULL");
}

}  // namespace

QXNetCallBack::QXNetCallBack() {
    addFireSlot2Int();
    addFireSlot3();
}

void QXNetCallBack::onSlot2FireInt(SIGNAL_EVENT_MSG event, int value) {
    if (event == SIGNAL_EVENT_RESULT_CODE) errorCodeProc(value);
    if (event != SIGNAL_EVENT_UPDATE_ANSWER) return;
    if (value == 1) platform().appOpenUrl(ModelMgr::instance()->getServerConfigModel()->supdateaddress());
    // Without the new version there is no gate for him; from the list he can try again.
    if (QXNet::instance()->getNetStep() == QXNet::WAIT) gotoServerDownLayer();
}

void QXNetCallBack::onSlot3Fire(SIGNAL_EVENT_MSG event, int value, const SignalTexts&) {
    if (event != SIGNAL_EVENT_RESULT_CODE) return;
    engine::log("result " + std::to_string(value) + ": " + ModelMgr::instance()->getErrorCodeInfo(value));
    errorCodeProc(value);
}

void QXNetCallBack::errorCodeProc(int code) {
    // Dropped, not kept for later, and told_ stays as it was.
    if (GameGlobal::instance()->getInBattle()) return;
    // Swallows only a direct repeat: during delivery 3, 3, 15, 3 is handled as 3, 15, 3. Otherwise
    // told_ is neither read nor changed.
    if (delivering_ && std::exchange(told_, code) == code) return;
    if (hasTip(code)) tellSoon(ModelMgr::instance()->getErrorCodeInfo(code));
    if (isBagFull(code)) return tellBagFull(code);
    switch (code) {
        case coinsShort:
            engine::openScreen(screens::currencyExchange, {forCoins});
            return;
        case currencyShort:
            engine::openScreen(screens::currencyExchange, {forCurrency});
            return;
        case serverClosed:
            // Unlike serverLeft, this also forgets the saved server.
            savedLogin().set_nserverid(0);
            return gotoServerDownLayer();
        case serverLeft:
            return gotoServerDownLayer();
        case sessionOver:
            return savedLogin().set_ssession("");
    }
}

void QXNetCallBack::gotoServerDownLayer(const char* tipKey) {
    QXNet::instance()->setNetStep(QXNet::WAIT);
    engine::openScreen(screens::serverList);
    QXNet::instance()->clearWaitMsg();
    if (tipKey) tellSoon(gameText(tipKey));
}

void QXNetCallBack::leaveWith(const char* textKey) {
    engine::showMessageBox(gameText(textKey));
    gotoServerDownLayer();
}

void QXNetCallBack::startGameMenu() {
    engine::log("startGameMenu");
    engine::openScreen(screens::hub, {true});
}
