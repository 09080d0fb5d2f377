#pragma once
// A player enters the game, whose content comes from a server of the test.

#include "Classes/UI/login/config_loading_scene.h"
#include "Classes/app/screens.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "engine/app/director.h"
#include "tests/io/game_thread.h"
#include "tests/support/content_server.h"
#include "tests/support/device.h"

class Entering : public Device {
  protected:
    Entering() { addScreens(); }
    // True when he comes out behind the loading scene.
    bool start() {
        begin();
        return arrive();
    }
    void begin() {
        forgetEverything();
        ModelMgr::instance()->getServerConfigModel()->set_sresaddress(server.host());
        ModelMgr::instance()->getQueryRolesRes()->set_rescode(1);
        engine::director().runScene(ConfigLoadingScene::create());
        runFrames(1);
    }
    static bool hasArrived() { return !dynamic_cast<ConfigLoadingScene*>(engine::director().runningScene()); }
    static bool arrive() {
        return stepUntil([] {
            runFrames(1);
            return hasArrived();
        });
    }

    ContentServer server;
};
