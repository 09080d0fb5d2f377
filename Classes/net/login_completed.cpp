// Six replies complete a login. They are counted, not told apart; then the player is led into the game.

#include "Classes/model/card_addition.h"
#include "Classes/model/feature.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/soldier_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/send.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_vol.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

namespace {

constexpr int repliesToComplete = 6;

void readTables() {
    ModelMgr* models = ModelMgr::instance();
    models->getLimitModelMgr()->init();
    QXVol::preload();
    models->getSoldierModelMgr()->init();
    models->getCardAdditionModelMgr()->init();
}

// The servers may know kinds that this game's tables lack: their series' first kind stands in for them.
void replaceUnknownSoldiers() {
    QXPlayer& player = GameGlobal::instance()->players[OWNER_PLAYER];
    for (int type = 0; type < soldierSeries; ++type) {
        const SoldierSeries* series = ModelMgr::instance()->getSoldierModelMgr()->getSoldierSeries(type);
        const SoldierModel* first = series->getSolderModelBySubID(0);
        if (first && !series->getSolderModelByID(player.getSoldierID(type)))
            player.setSoldierID(type, first->getID());
    }
}

// Who is a friend decides what the chat offers.
void askForFriends() {
    constexpr int atMost = 200;
    ModelMgr* models = ModelMgr::instance();
    if (!models->getFriendList().empty() || !isOpen(Feature::friends)) return;
    FriendListReq friends;
    friends.set_page(1);
    friends.set_count(atMost);
    sendMessage(MessageId::FriendListReq, &friends, {Await::never});
}

void enterHub() {
    engine::notices().post("NOTIFY_REMOVE_WEBVIEW");
    GameGlobal* global = GameGlobal::instance();
    QXNet& net = *QXNet::instance();
    const bool alreadyInside = global->getInGame() && !net.isFullSync();
    net.setReconnType(QXNet::KEEP_MODELS);
    if (alreadyInside) {
        engine::log("not call startGameMenu");
        return engine::notices().post("QXINGAME");
    }
    global->setInGame(true);
    QXNetCallBack::startGameMenu();
}

}  // namespace

void QXNetCallBack::recvKeyMsg() {
    QXNet& net = *QXNet::instance();
    net.setKeyReplies(net.getKeyReplies() + 1);
    engine::logf("recvKeyMsg count:%d", net.getKeyReplies());
    if (net.getKeyReplies() < repliesToComplete) return;
    if (net.isWaitTheMsg(MessageId::TutorialStep) || net.getLoginCompleted()) return;
    // Where these answers were lost he has no name, and cannot fight: his armoury seems full.
    ModelMgr& models = *ModelMgr::instance();
    if (!models.getUserInfo()->has_uidactor() || models.getGoodsContainerSize()[CONTAINER_EQUIP] == 0) return;
    net.setLoginCompleted(true);
    net.recvWaitMsg(QXNet::e_wait_conn);
    readTables();
    replaceUnknownSoldiers();
    askForFriends();
    if (GameGlobal::instance()->gScene) return net.setReconnType(QXNet::KEEP_MODELS);
    if (!Front::instance().leadNewPlayer()) return enterHub();
    GameGlobal::instance()->setInGame(true);
    net.setReconnType(QXNet::KEEP_MODELS);
}
