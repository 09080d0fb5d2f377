// Downloaded scripts may call anything in any order. Native code must stand that.

#include <gtest/gtest.h>

#include "Classes/app/screens.h"
#include "engine/app/director.h"
#include "engine/io/files.h"
#include "engine/script/script_engine.h"
#include "tests/lineup/owner.h"

namespace {

TEST(AnyCall, LeavesTheGameRunning) {
    for (const int seed : {1, 2, 3}) {
        SCOPED_TRACE(seed);
        Owner player(30);
        player.ownMany(20);
        player.ownPiece(100, 2001, 1);
        addScreens();
        engine::director().replaceScene(engine::Scene::create());
        Owner::frames(1);
        engine::scripts().runText("math.randomseed(" + std::to_string(seed) + ")");
        ASSERT_TRUE(engine::scripts().runText(engine::files().readText(SCRIPTS "any_call.lua")));
        for (int frame = 0; frame < 200; ++frame) {
            engine::scripts().call("callAnything", {30}, 0);
            player.press({static_cast<float>(frame * 37 % 1024), static_cast<float>(frame * 53 % 768)});
            player.lift();
            Owner::frames(1, true);
        }
        EXPECT_TRUE(engine::scripts().runText("assert(Node:create():tag())"));
    }
}

}  // namespace
