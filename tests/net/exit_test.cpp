// Whole lives of the game. Run them with a sanitizer: what they look for is what stays behind or comes too
// late.

#include <gtest/gtest.h>

#include <iostream>

#include "Classes/UI/login/had_login.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/net/qx_net.h"
#include "engine/app/application.h"
#include "tests/net/game.h"

namespace {

template <class Scene>
bool runs() {
    return dynamic_cast<Scene*>(Game::runningScene()) != nullptr;
}

// How many frames it took.
int playToHub(Game& game, int atMost) {
    int played = 0;
    for (; played < atMost && !runs<MainLayerScene>(); ++played) {
        if (runs<HadLogin>()) Game::tap(Game::enterButton);
        game.frames(1);
    }
    return played;
}

TEST(Exit, AfterTenReconnectsAndATimeInTheBackground) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    for (int i = 0; i < 10; ++i) {
        Game::server("stop gate");
        ASSERT_TRUE(game.until([] { return !QXNet::instance()->isConnected(); }));
        Game::server("start gate");
        ASSERT_TRUE(game.until(
            [] { return QXNet::instance()->isConnected() && !QXNet::instance()->getLoginToGateing(); }));
    }
    engine::sendToBackground();
    game.frames(3);
    engine::bringToForeground();
    game.seconds(1);
    EXPECT_TRUE(runs<MainLayerScene>());
}

TEST(Exit, AtFiftyMomentsOfTheWayToTheHub) {
    constexpr int moments = 50, patience = 10000;
    const int whole = playToHub(*std::make_unique<Game>(), patience);
    ASSERT_LT(whole, patience);
    for (int i = 0; i < moments; ++i) {
        const int frames = whole * i / (moments - 1);
        Game game;
        playToHub(game, frames);
        std::cout << "exit after " << frames << " frames" << std::endl;
    }
}

}  // namespace
