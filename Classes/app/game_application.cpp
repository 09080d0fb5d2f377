/*
 * Carries the game from launch through pauses to its end. launchFinished sets up the picture, then
 * the services, then the screens, and only then runs the first scene, because scenes rely on what
 * comes before them. Going to the background stops the animation, saves the settings and ends
 * audio; coming back starts the animation and applies the sound settings again. The destructor
 * first silences the sources of late answers and then lets QXGameExit take the services down.
 */
#include "Classes/app/game_application.h"

#include "Classes/UI/components/qx_net_loading_view.h"
#include "Classes/UI/login/pre_video_scene.h"
#include "Classes/UI/login/qx_video_scene.h"
#include "Classes/UI/lua/lua_event_handler.h"
#include "Classes/app/back_key.h"
#include "Classes/app/screens.h"
#include "Classes/app/services.h"
#include "Classes/battle/view/qx_anim_cache.h"
#include "Classes/model/game_global.h"
#include "Classes/model/player_identity.h"
#include "Classes/platform/problem_report.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"
#include "engine/app/director.h"
#include "engine/app/panels.h"
#include "engine/base/log.h"
#include "engine/base/worker.h"
#include "engine/input/keys.h"
#include "engine/io/http.h"
#include "engine/io/settings.h"

namespace {

constexpr engine::Size design{1024, 768};
constexpr float frameInterval = 1.0f / 30;

void addSpinner() {
    QXNetLoadingView* spinner = QXNetLoadingView::create();
    // Without a spinner nothing is stored, and the code that shows it has to check for null.
    if (!spinner) return;
    GameGlobal::instance()->g_topSeeNode->addChild(spinner, 0, 1);
    GameGlobal::instance()->setNetloadingView(spinner);
}

}  // namespace

bool GameApplication::launchFinished() {
    raiseAnalytics(AnalyticsRecord::started, {"onStart"});
    engine::Director& director = engine::director();
    director.setDesign(design, engine::ResolutionPolicy::showAll);
    // One thirtieth of a second, which makes 30 frames a second.
    director.setFrameInterval(frameInterval);
    engine::panels().setPictures("ui/dialog/notice.png", "ui/dialog/notice_button.png");
    QXGameInit();
    addScreens();
    addSpinner();
    engine::keys().setDefault([](engine::DeviceKey key) {
        if (key == engine::DeviceKey::back) goBack();
    });
    // The spinner hangs on this node, so as part of the overlay it doesn't depend on which scene
    // is running.
    director.setOverlay(GameGlobal::instance()->g_topSeeNode);
    director.runScene(PreVideoScene::create());
    return true;
}

void GameApplication::enteredBackground() {
    engine::director().stopAnimation();
    engine::settings().flush();
    QXVol::pauseBackgroundMusic();
    QXVol::pauseAllEffects();
    QXVol::stopAllEffects();
    engine::audio().end();
    engine::director().purgeCaches();
    LuaEventHandler::applicationStateChange(LuaEventHandler::background);
}

void GameApplication::enteringForeground() {
    engine::director().startAnimation();
    engine::audio().end();
    // The setting is written back to itself: the player's choice stays as it was, and the setter
    // runs again after audio was ended.
    QXVol::setMusicOn(QXVol::getMusicOn());
    QXVol::resumeAllEffects();
    LuaEventHandler::applicationStateChange(LuaEventHandler::foreground);
    // The cast gives null for another kind of scene and also when no scene is running, so
    // cancelPlay is called only on the video scene.
    if (dynamic_cast<QXVideoScene*>(engine::director().runningScene())) {
        engine::log("cancelPlay");
        Wyx::WyxPlatFormAdapter::initSingleton()->cancelPlay();
    }
    raiseReturningPlayer();
}

GameApplication::~GameApplication() {
    QXVol::close();
    // Answers that come later would bring services back to life.
    engine::http().stop();
    engine::scriptHttp().stop();
    engine::worker().stop();
    postman().stop();
    QXAnimCache::destroy();
    // This comes after the network, the worker and the postman have stopped, since their answers
    // could reach the services deleted here.
    QXGameExit();
}

std::unique_ptr<engine::Application> engine::createApplication() {
    return std::make_unique<GameApplication>();
}
