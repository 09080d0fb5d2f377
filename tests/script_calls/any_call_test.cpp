// Downloaded scripts may call anything in any order. Native code must stand that, and say what is wrong.

#include <gtest/gtest.h>

#include <filesystem>
#include <regex>

#include "Classes/app/screens.h"
#include "Classes/model/game_global.h"
#include "Classes/model/skill_model.h"
#include "engine/app/director.h"
#include "engine/io/files.h"
#include "engine/script/script_engine.h"
#include "tests/support/owner.h"

namespace {

// Every class that the binding lists offer to scripts.
std::vector<std::string> boundClasses(const std::string& folder) {
    // A name counts only where "class" begins a line, so indented declarations are passed over.
    // "class Foo : public Bar" yields Foo, which is group 2.
    static const std::regex declaration("(^|\n)class (\\w+)");
    std::vector<std::string> classes;
    for (const auto& file : std::filesystem::directory_iterator(SOURCES + folder)) {
        if (file.path().extension() != ".pkg") continue;
        // The iterators below point into this string, so it has to be a variable that outlives the
        // loop.
        const std::string list = engine::files().readText(file.path());
        for (std::sregex_iterator found(list.begin(), list.end(), declaration), end; found != end; ++found)
            classes.push_back((*found)[2]);
    }
    return classes;
}

struct Script {
    Script() : player(30) {
        player.ownMany(20);
        player.ownPiece(100, 2001, 1);
        addScreens();
        engine::director().replaceScene(engine::Scene::create());
        // The new scene takes over with a frame, so one is run before a test's script asks the
        // director for it.
        Owner::frames(1);
    }
    static bool run(const std::string& text) { return engine::scripts().runText(text); }
    Owner player;
};

TEST(AnyClass, CanBeBuiltAndUsed) {
    const Script script;
    ASSERT_TRUE(Script::run(engine::files().readText(SCRIPTS "sample.lua")));
    for (const std::string& name : boundClasses("Classes/UI/lua")) {
        EXPECT_TRUE(Script::run("samples." + name + "()")) << name;
        Owner::frames(1, true);
    }
}

TEST(AnyClass, TakesEveryFormOfItsCalls) {
    Script script;
    ASSERT_TRUE(Script::run(engine::files().readText(SCRIPTS "forms.lua")));
    const auto rows = [](const char* list) { return engine::scripts().find(list).list().size(); };
    // With an empty list the loops below would pass without having called anything. Their rows
    // count from 1, as Lua's tables do.
    ASSERT_TRUE(rows("forms") > 0 && rows("touchables") > 0);
    for (size_t row = 1; row <= rows("forms"); ++row) {
        EXPECT_TRUE(engine::scripts().call("showForm", {row}, 0).succeeded()) << row;
        Owner::frames(2, true);
    }
    for (size_t row = 1; row <= rows("touchables"); ++row) {
        EXPECT_TRUE(engine::scripts().call("showTouchable", {row}, 0).succeeded()) << row;
        Owner::frames(30);  // sooner, the touch would be taken for one that was meant for the last row
        script.player.press({500, 400});
        script.player.lift();
        // It must be this row's number: a touch that reached nothing would leave the last row's
        // number there.
        EXPECT_EQ(engine::scripts().find("touchedRow").number(), row);
    }
}

TEST(AnyClass, ForgetsThePlayerOnceNobodyIsAsking) {
    const Script script;
    SkillModel* skill = SkillModel::ofPlayer(1);
    // Both calls drop the player's models, and the script makes them while native code is still
    // asking the model for its description. The model has to last until the answer is back, and go
    // with the next frame.
    for (const char* forget :
         {"QXLuaCallCpp:luaGetModelMgr():clear()", "GameGlobal:instance():resetGameData()"}) {
        GameGlobal::instance()->setGameSkill(0, skill);
        ASSERT_TRUE(
            Script::run(std::string("function Skill1.Description() ") + forget + " return 'New' end"));
        skill->setLevel(2, true);
        EXPECT_EQ(skill->getDesc(), "New") << forget;
        EXPECT_TRUE(GameGlobal::instance()->getGameSkill(0)) << forget;
        Owner::frames(1);
        EXPECT_FALSE(GameGlobal::instance()->getGameSkill(0)) << forget;
    }
}

TEST(AnyClass, RefusesWhatDoesNotFit) {
    const Script script;
    ASSERT_TRUE(Script::run(engine::files().readText(SCRIPTS "wrong_calls.lua")));
    for (const char* folder : {"Classes/UI/lua", "engine/script/bindings"})
        for (const std::string& name : boundClasses(folder))
            EXPECT_TRUE(Script::run("expectRefusals(" + name + ")")) << name;
}

TEST(AnyCall, LeavesTheGameRunning) {
    // Fixed seeds let a failing run be repeated, and the trace names the seed that failed.
    for (const int seed : {1, 2, 3}) {
        SCOPED_TRACE(seed);
        Script script;
        engine::scripts().runText("math.randomseed(" + std::to_string(seed) + ")");
        ASSERT_TRUE(engine::scripts().runText(engine::files().readText(SCRIPTS "any_call.lua")));
        for (int frame = 0; frame < 200; ++frame) {
            engine::scripts().call("callAnything", {30}, 0);
            // The factors spread the touches over 1024 by 768 points: frame 100 presses at 3700 %
            // 1024 = 628 and 5300 % 768 = 692.
            script.player.press(
                {static_cast<float>(frame * 37 % 1024), static_cast<float>(frame * 53 % 768)});
            script.player.lift();
            Owner::frames(1, true);
        }
        // Zero counts as true in Lua, so any tag will do. What matters is that nodes can still be
        // made and asked.
        EXPECT_TRUE(engine::scripts().runText("assert(Node:create():tag())"));
    }
}

}  // namespace
