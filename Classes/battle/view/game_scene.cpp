/*
 * Puts the field, the hands that steer it and the HUD into one scene, and sets the screen's
 * resolution for as long as that scene is shown. The layer is made first, because the hands and
 * the HUD are built on it. The guide is added once the scene has entered and is taken away as it
 * begins to leave.
 */
#include "Classes/battle/view/game_scene.h"

#include "Classes/battle/control/qx_hud.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/qx_anim_cache.h"
#include "Classes/config/qx_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/guide/steps/qx_guide.h"
#include "Classes/model/game_global.h"
#include "Classes/platform/wyx_plat_form_adapter.h"

namespace {

constexpr float width = 1024, height = 768;
constexpr int showAll = 2;

}  // namespace

GameScene::GameScene() {
    GameGlobal* global = GameGlobal::instance();
    global->gScene = this;  // the stage's script runs before the scene is shown
    const int policy = global->getPVEResolutionPolicy();
    // Other values leave the policy as it was.
    if (policy == 1 || policy == showAll) global->setResolutionPolicy(policy);
}

GameScene::~GameScene() {
    GameGlobal* global = GameGlobal::instance();
    // Another scene may have put itself there meanwhile; it must not be wiped out.
    if (global->gScene == this) global->gScene = nullptr;
}

bool GameScene::init() {
    layer_ = GameLayer::CreateWithLevel();
    // Without a battle there is no layer, and the scene fails with it.
    if (!layer_) return false;
    addChild(layer_);
    BattleHands* hands = BattleHands::create(*layer_);
    addChild(hands);
    addChild(QXHUD::create(*layer_, *hands), 1);
    return true;
}

void GameScene::onEnter() {
    GameGlobal* global = GameGlobal::instance();
    // Set again, since another scene may have cleared or replaced it after the constructor ran.
    global->gScene = this;
    Wyx::WyxPlatFormAdapter::initSingleton()->popAdapterViewStack();
    global->setDesignResolutionSize(width, height, global->getResolutionPolicy());
    Wyx::WyxPlatFormAdapter::initSingleton()->onSceneInit("GameLayer");
    Scene::onEnter();
}

void GameScene::onEntered() {
    constexpr int aboveHud = 7;
    Scene::onEntered();
    // One of two guides runs: the newer overlay above the HUD, or the older one, which gets the
    // scene itself.
    if (QXConfig::instance()->getGuide2Open())
        addChild(QX2GuideManager::getInstance()->createGuideLayer(layer_), aboveHud);
    else
        QXGuide::CreateWithLevel(this);
}

void GameScene::onLeaving() {
    QX2GuideManager::getInstance()->removeGuideLayer();
    Scene::onLeaving();
}

void GameScene::onLeave() {
    Scene::onLeave();
    // Undoes the design size that onEnter() set for the battle.
    GameGlobal::instance()->setScreenDesign();
    Wyx::WyxPlatFormAdapter::initSingleton()->popAdapterViewStack();
    QXAnimCache::instance()->releasePVEAnim();
    // The next scene enters while this one still lives.
    GameGlobal::instance()->gScene = nullptr;
}
