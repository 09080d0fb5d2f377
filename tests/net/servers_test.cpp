// What becomes of the server that the player used last.

#include <gtest/gtest.h>

#include "Classes/UI/login/had_login.h"
#include "Classes/UI/login/server_info_layer.h"
#include "Classes/UI/login/server_list.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "tests/net/game.h"

namespace {

bool listIsUp() {
    engine::Scene* scene = Game::runningScene();
    return scene && !scene->children().empty() &&
           dynamic_cast<ServerInfoLayer*>(scene->children().front().get());
}

TEST(LastServer, ThatHasClosedLeadsToTheListWhereAnotherCanBeChosen) {
    {
        Game game;
        ASSERT_TRUE(game.enterHub());
    }
    Game::server("servers 1=0 2=1");
    Game game;
    ASSERT_TRUE(game.until(listIsUp));
    game.seconds(1);
    constexpr engine::Vec2 secondServer{512, 160};
    Game::tap(secondServer);
    // Sooner than the list would log in by itself.
    ASSERT_TRUE(game.until([] { return dynamic_cast<HadLogin*>(Game::runningScene()); }, 2));
    EXPECT_EQ(savedLogin().nserverid(), 2);

    Game::server("servers 1=9 2=1");
}

}  // namespace
