// Enters the game on a device of its own, so that a test can kill it: DIRECTORY HOST.

#include <chrono>
#include <thread>

#include "Classes/UI/login/config_loading_scene.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "engine/app/director.h"
#include "engine/app/window.h"
#include "engine/io/files.h"

namespace {

void runFrame() {
    engine::director().advance(engine::director().frameInterval());
    engine::releaseFrameObjects();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

bool isLoading() { return dynamic_cast<ConfigLoadingScene*>(engine::director().runningScene()); }

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) return 2;
    const auto window = engine::Window::open("test", {1024, 768}, engine::WindowMode::headless);
    engine::files().setWritableDirectory(arguments[1]);
    engine::files().setSearchDirectories({"content/files", "content"});
    ModelMgr::instance()->getServerConfigModel()->set_sresaddress(arguments[2]);
    ModelMgr::instance()->getQueryRolesRes()->set_rescode(1);
    engine::director().runScene(ConfigLoadingScene::create());
    do runFrame();
    while (isLoading());
    std::_Exit(0);  // what a proper end leaves behind is not of interest
}
