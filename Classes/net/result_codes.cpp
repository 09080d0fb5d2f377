#include <algorithm>

#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/dialog/packet_full_dialog.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/login/server_info_layer.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/UI/mainlayer/qx_rmb_exchange_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"
#include "engine/render/sprite.h"

namespace {

enum ResultCode {
    success = 1,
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

constexpr int abovePanels = 2000;

bool isBagFull(int code) { return code >= cardBagFull && code <= itemBagFull; }

bool hasTip(int code) {
    constexpr int without[] = {success, coinsShort, reconnected, serverLeft, silent, sessionOver};
    return !isBagFull(code) && std::find(std::begin(without), std::end(without), code) == std::end(without);
}

ClientUserModel& login() { return *ModelMgr::instance()->getUserModel()->getClientUserModel(); }

// Replies may come before the first scene.
void offerCoins() {
    engine::Scene* scene = engine::director().runningScene();
    if (scene) scene->addChild(QXRMBExchangeLayer::create(EXCHANGE_MONEY), abovePanels);
}

void offerCurrency() {
    if (engine::Scene* scene = engine::director().runningScene()) QXRMBExchangeLayer::rmbExchangeLayer(scene);
}

void tellBagFull(int code) {
    PacketFullDialog::AddPacketFullDialog(code);
    engine::notices().post("K_PACKET_FULL");
}

}  // namespace

QXNetCallBack::QXNetCallBack() {
    addFireSlot2Int();
    addFireSlot3();
}

void QXNetCallBack::onSlot2FireInt(SIGNAL_EVENT_MSG event, int value) {
    if (event == SIGNAL_EVENT_RESULT_CODE) errorCodeProc(value);
    if (event == SIGNAL_EVENT_UPDATE_ANSWER && value == 1)
        Wyx::WyxPlatFormAdapter::initSingleton()->appOpenUrl(
            ModelMgr::instance()->getServerConfigModel()->supdateaddress());
}

void QXNetCallBack::onSlot3Fire(SIGNAL_EVENT_MSG event, int value, const SignalTexts&) {
    if (event != SIGNAL_EVENT_RESULT_CODE) return;
    engine::log("result " + std::to_string(value) + ": " + ModelMgr::instance()->getErrorCodeInfo(value));
    errorCodeProc(value);
}

void QXNetCallBack::errorCodeProc(int code) {
    if (GameGlobal::instance()->getInBattle()) return;
    if (hasTip(code)) {
        // In the coming frame: some codes change the scene, and the tip belongs on the new one.
        engine::scheduler().post(
            [text = ModelMgr::instance()->getErrorCodeInfo(code)] { QXDialogTips::popTips(text); });
    }
    if (isBagFull(code)) return tellBagFull(code);
    switch (code) {
        case coinsShort:
            return offerCoins();
        case currencyShort:
            return offerCurrency();
        case serverClosed:
            login().set_nserverid(0);
            return gotoServerDownLayer();
        case serverLeft:
            return gotoServerDownLayer();
        case sessionOver:
            return login().set_ssession("");
    }
}

void QXNetCallBack::gotoServerDownLayer() {
    QXNet::instance()->setNetStep(QXNet::WAIT);
    engine::director().replaceScene(
        engine::Scene::createWith(ServerInfoLayer::create(ServerInfoLayer::R_LANDING)));
    QXNet::instance()->clearWaitMsg();
}

void QXNetCallBack::startGameMenu() {
    engine::log("startGameMenu");
    constexpr int framesToWait = 5;
    auto* hub = newScene<MainLayerScene>();
    hub->setNeedOpenBillboard(true);
    engine::director().replaceScene(
        QXTranslationScene::create(hub, engine::Sprite::create("ui/mainlayer/beijing.jpg"), framesToWait,
                                   "shipei/beijing_1.jpg", "shipei/beijing_2.jpg"));
}
