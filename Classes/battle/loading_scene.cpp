/*
 * Loads a battle in small parts, one with each update, so that the bar can move in between. step_
 * decides the part: 0 prepares the stage, 1 to 79 load animations, and from 80 on it waits for the
 * load to be reported as done, then changes to the battle.
 */
#include "Classes/battle/loading_scene.h"

#include <algorithm>

#include "Classes/UI/components/loading_ui.h"
#include "Classes/battle/game_scene.h"
#include "Classes/battle/qx_anim_cache.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/game_global.h"
#include "engine/app/director.h"

namespace {

constexpr int overlayTag = 123;
constexpr int stagePrepared = 5, animationsLoaded = 80, almostDone = 99;
constexpr int percentPerAnimation = 10, stepsPerDownload = 2;

}  // namespace

bool LoadingScene::init() {
    GameGlobal::instance()->setLoadOK(false);
    return true;
}

void LoadingScene::onEntered() {
    Scene::onEntered();
    GameGlobal::instance()->setPreparingBattle(true);
    overlay_ = LoadingUI::create(LoadingUIType::battle);
    addChild(overlay_, 0, overlayTag);
    overlay_->setPercent(0);
    scheduleUpdate();
    // Downloads push the bar once the animations are in. The callback holds this scene, so onLeave
    // has to remove it.
    QXResMgr::registerNetResDownOKCallBack(this, [this](unsigned) {
        if (step_ >= animationsLoaded) step_ += stepsPerDownload;
    });
}

void LoadingScene::onLeave() {
    GameGlobal::instance()->setPreparingBattle(false);
    unscheduleUpdate();
    QXResMgr::removeNetResDownOKCallBack(this);
    Scene::onLeave();
}

void LoadingScene::update(float) {
    if (step_ == 0)
        prepareStage();
    else if (step_ < animationsLoaded)
        loadAnimations();
    else
        awaitDownloads();
}

void LoadingScene::prepareStage() {
    engine::director().purgeCaches();
    GameGlobal* global = GameGlobal::instance();
    global->g_levelConfig = std::make_shared<QXLevelConfig>(global->g_chapter_id, global->g_point_id);
    global->setLoadOK(global->g_levelConfig->loadData(true));
    // Without the reset a second battle would find the count already full and skip the loading.
    QXAnimCache::instance()->resetPVEAnim();
    step_ = 1;
    overlay_->setPercent(stagePrepared);
}

void LoadingScene::loadAnimations() {
    overlay_->setPercent(step_ * percentPerAnimation);
    // The eighth part is the last: the bar goes from 10 to 80 and step_ then jumps to 80.
    step_ = QXAnimCache::instance()->loadPVEAnim() ? animationsLoaded : step_ + 1;
}

void LoadingScene::awaitDownloads() {
    // Stops at 99, also after a download's extra steps, until the load is done.
    step_ = std::min(step_ + 1, almostDone);
    const bool ready = GameGlobal::instance()->getLoadOK();
    overlay_->setPercent(ready ? 100 : step_);
    if (!ready) return;
    unscheduleUpdate();
    engine::director().replaceScene(GameScene::CreateWithLevel());
}
