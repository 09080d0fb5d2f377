/*
 * Runs as a small state machine on step_, moved on by update once a frame. At 0 the stage is read
 * and the shared pictures are requested; from 1 each frame loads one portion of animations; from
 * 80 on it waits for the stage's downloads. Then the map's pictures are fetched and the battle
 * replaces this scene. While a fetch runs, fetching_ holds the whole machine still, so no step is
 * entered twice.
 */
#include "Classes/battle/view/loading_scene.h"

#include <algorithm>

#include "Classes/UI/components/loading_ui.h"
#include "Classes/battle/view/game_scene.h"
#include "Classes/battle/view/map_picture.h"
#include "Classes/battle/view/qx_anim_cache.h"
#include "Classes/battle/way_back.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/point_model.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/app/director.h"
#include "engine/io/http.h"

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
    // Finished groups push the bar only in the waiting phase, since before that step_ selects the
    // work to do. The byte count starts again at 0 because the next download counts from its own
    // beginning. The callback captures this scene, so onLeave has to remove it.
    QXResMgr::registerNetResDownOKCallBack(this, [this](unsigned) {
        if (step_ >= animationsLoaded) step_ += stepsPerDownload;
        sinceProgress_ = 0;
        received_ = 0;
    });
}

void LoadingScene::onLeave() {
    GameGlobal::instance()->setPreparingBattle(false);
    unscheduleUpdate();
    QXResMgr::removeNetResDownOKCallBack(this);
    Scene::onLeave();
}

void LoadingScene::update(float seconds) {
    if (fetching_) return;
    if (step_ == 0)
        prepareStage();
    else if (step_ < animationsLoaded)
        loadAnimations();
    else
        awaitDownloads(seconds);
}

void LoadingScene::prepareStage() {
    engine::director().purgeCaches();
    GameGlobal* global = GameGlobal::instance();
    global->g_levelConfig = std::make_shared<QXLevelConfig>(global->g_chapter_id, global->g_point_id);
    // If this already yields true, awaitDownloads finds the stage ready in its first frame.
    global->setLoadOK(global->g_levelConfig->loadData(true));
    QXAnimCache::instance()->resetPVEAnim();
    overlay_->setPercent(stagePrepared);
    // step_ stays 0 until the pictures are there; fetching_ keeps update from preparing the stage
    // a second time meanwhile.
    fetch(QXAnimCache::pictures(), [this] { step_ = 1; });
}

// Decoded beside the game, so that the bar moves.
void LoadingScene::fetch(const engine::PictureList& pictures, std::function<void()> then) {
    // Set before the request, so that even a callback that came at once would leave it false.
    fetching_ = true;
    engine::loadAhead(this, pictures, [this, then = std::move(then)] {
        fetching_ = false;
        then();
    });
}

void LoadingScene::loadAnimations() {
    overlay_->setPercent(step_ * percentPerAnimation);
    step_ = QXAnimCache::instance()->loadPVEAnim() ? animationsLoaded : step_ + 1;
}

// What a file server doesn't have is asked for again and again, and must not hold the player for ever.
bool LoadingScene::isStuck(float seconds) {
    constexpr float patience = 20;
    const uint64_t received = engine::http().progress().received;
    // Any new byte sets the clock back to 0. A download that starts over from fewer bytes counts
    // as progress only once it passes the highest mark so far.
    sinceProgress_ = received > received_ ? 0 : sinceProgress_ + seconds;
    received_ = std::max(received_, received);
    return sinceProgress_ > patience;
}

void LoadingScene::awaitDownloads(float seconds) {
    GameGlobal* global = GameGlobal::instance();
    // A finished download may have lifted step_ from 99 to 101; this brings it back to 99, so that
    // 100 is shown only when ready.
    step_ = std::min(step_ + 1, almostDone);
    // Where nothing is on its way any more, waiting does not help.
    const bool ready = global->getLoadOK() || QXLuaCallCpp::getLoadRequestSize() == 0 || isStuck(seconds);
    overlay_->setPercent(ready ? 100 : step_);
    if (!ready) return;
    const PointModel* stage = global->getCurPointModel();
    const std::string map =
        stage ? QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(stage->mapId)) : std::string();
    fetch(map.empty() ? engine::PictureList() : MapPicture::pictures(map), [this] { startBattle(); });
}

void LoadingScene::startBattle() {
    // Without this the next update would find everything ready again and start over, even where no
    // battle could be made and this scene stays.
    unscheduleUpdate();
    if (GameScene* battle = GameScene::CreateWithLevel()) {
        engine::director().replaceScene(battle);
        return;
    }
    overlay_->setTouchEnabled(false);
    tellAndLeaveBattle(gameText("PVE_NO_BATTLE"));
}
