// Six replies complete a login. They are counted, not told apart; then the player is led into the game.

#include "Classes/config/qx_config.h"
#include "Classes/model/card_addition.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/soldier_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_vol.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

namespace {

constexpr int repliesToComplete = 6;

QXNet& net() { return *QXNet::instance(); }

void readTables() {
    ModelMgr* models = ModelMgr::instance();
    models->getLimitModelMgr()->init();
    QXVol::preload();
    models->getSoldierModelMgr()->init();
    models->getCardAdditionModelMgr()->init();
}

// The tutorial begins in a battle: until these stages are won, they come before the hub.
struct FirstBattle {
    int stage;
    short step;  // of the tutorial
    const char* screen;
};
constexpr FirstBattle firstBattles[] = {{1, 1, screens::openingTalk}, {2, 3, screens::battle}};

bool fightFirst(const FirstBattle& battle, PointModel* stage) {
    // It shows itself in the next frame.
    if (!engine::openScreen(battle.screen)) return false;
    engine::logf("Point %d In", battle.stage);
    GameGlobal* global = GameGlobal::instance();
    global->setGuide2Step(battle.step, 1);
    global->g_chapter_id = 1;
    global->g_point_id = battle.stage;
    global->g_level_id = 0;
    global->setCurPointModel(stage);
    global->setPVEMode(PVE_MODE_CHAPTER);
    global->setInGame(true);
    net().setReconnType(QXNet::KEEP_MODELS);
    return true;
}

bool goOnWithTutorial() {
    const ChapterModel* chapter = ModelMgr::instance()->getChapters()->getChapter(1, false);
    if (!chapter || !QXConfig::instance()->getGuide2Open()) return false;
    for (const FirstBattle& battle : firstBattles) {
        PointModel* stage = chapter->getPointModelByPointID(battle.stage);
        if (stage && !stage->isPass()) return fightFirst(battle, stage);
    }
    return false;
}

void enterHub() {
    engine::notices().post("NOTIFY_REMOVE_WEBVIEW");
    GameGlobal* global = GameGlobal::instance();
    const bool alreadyInside = global->getInGame() && !net().isFullSync();
    net().setReconnType(QXNet::KEEP_MODELS);
    if (alreadyInside) return engine::notices().post("QXINGAME");
    global->setInGame(true);
    QXNetCallBack::startGameMenu();
}

}  // namespace

void QXNetCallBack::recvKeyMsg() {
    net().setKeyReplies(net().getKeyReplies() + 1);
    engine::logf("recvKeyMsg count:%d", net().getKeyReplies());
    if (net().getKeyReplies() < repliesToComplete) return;
    if (net().isWaitTheMsg(MessageId::TutorialStep) || net().getLoginCompleted()) return;
    net().setLoginCompleted(true);
    net().recvWaitMsg(QXNet::e_wait_conn);
    readTables();
    if (GameGlobal::instance()->gScene) return net().setReconnType(QXNet::KEEP_MODELS);
    if (!goOnWithTutorial()) enterHub();
}
