// Whole lives of the game. Run them with a sanitizer: what they look for is what stays behind or comes too
// late.

#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>

#include "Classes/UI/login/had_login.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/net/qx_net.h"
#include "engine/app/application.h"
#include "engine/base/scheduler.h"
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

// As it does when the window system goes away: from the depths of a frame, with everything still up.
TEST(Exit, InTheMiddleOfAFrameTouchesNothing) {
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    EXPECT_EXIT(
        {
            Game game;
            playToHub(game, 10000);
            engine::scheduler().post([] { std::exit(3); });
            game.frames(2);
        },
        testing::ExitedWithCode(3), "");
}

}  // namespace
