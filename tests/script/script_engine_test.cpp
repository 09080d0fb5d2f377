/*
 * Checks the engine's C++ side of Lua: calling functions, passing values, reading and setting
 * globals by dotted path, and loading text and modules. Tests define Lua functions with run, then
 * use call, find and set on the same state, which lives until TearDown shuts it down. Failures
 * come back as results that give defaults, and their messages go to the recent log or to a handler
 * the script defines. The last tests check which libraries, bytecode and directories are refused.
 */
#include "engine/script/script_engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"

namespace engine {
namespace {

using testing::HasSubstr;

class ScriptTest : public testing::Test {
  protected:
    // Modules are accepted from below this directory, so the tests that load files need it. The
    // directory itself is a member and is still there when TearDown runs.
    void SetUp() override { files().setWritableDirectory(home.path()); }
    void TearDown() override { scripts().shutDown(); }
    bool run(const std::string& text) { return scripts().runText(text, "test"); }
    engine::TemporaryDirectory home;
};

TEST_F(ScriptTest, PassesTypedValuesBothWays) {
    // select('#') also counts nil arguments, so a nil in the middle doesn't end the list. Strings
    // are described by their length, which shows that zero bytes get through.
    ASSERT_TRUE(
        run("function describe(...) local s = '' for i = 1, select('#', ...) do local v = select(i, ...)"
            " s = s .. type(v) .. ':' .. (type(v) == 'string' and #v or tostring(v)) .. ' ' end return s end"
            " function three() return 7.9, true, 'a\\0b' end"
            " function ids() return {4, 5, {6}} end"));
    const auto described = scripts().call(
        "describe", {3, 0.5f, "text", std::string("\0\0", 2), true, ScriptValue(), ScriptValue::List{1, 2}});
    // The text ends at "table:" because the address after it differs from run to run.
    EXPECT_THAT(described->text(),
                HasSubstr("number:3 number:0.5 string:4 string:2 boolean:true nil:nil table:"));

    // The number of results wanted is the third argument. 7.9 becomes 7, the fraction being cut
    // off. A boolean gives integer its default, here 9, but answer turns true into 1.
    const ScriptResult three = scripts().call("three", {}, 3);
    EXPECT_EQ(three[0].integer(), 7);
    EXPECT_TRUE(three[1].truth());
    EXPECT_EQ(three[2].text(), std::string("a\0b", 3));
    EXPECT_EQ(three[1].integer(9), 9) << "a boolean is no number";
    EXPECT_EQ(three[1].answer(), 1);

    const ScriptResult ids = scripts().call("ids");
    ASSERT_EQ(ids->list().size(), 3u);
    EXPECT_EQ(ids->list()[1].integer(), 5);
    // Lists are read one level deep: the inner {6} keeps its place as the third entry but arrives
    // as nil.
    EXPECT_TRUE(ids->list()[2].isNil());
}

TEST_F(ScriptTest, ReachesIntoTables) {
    ASSERT_TRUE(
        run("Chapter12 = { wintable = { HeroDead = {3, 4} }, Init = function(c) return c.step end }"
            " Chapter = { step = 5 }"));
    EXPECT_EQ(scripts().find("Chapter12.wintable.HeroDead").list().size(), 2u);
    // A missing step anywhere on the path gives nil and no error.
    EXPECT_TRUE(scripts().find("Chapter12.losetable.HeroDead").isNil());
    EXPECT_TRUE(scripts().find("nothing.at.all").isNil());
    EXPECT_TRUE(scripts().isTable("Chapter12.wintable"));
    // ScriptGlobal passes the table of that name, so Init reads step from the live table, first 5
    // and then 6 after the set.
    EXPECT_EQ(scripts().call("Chapter12.Init", {ScriptGlobal{"Chapter"}})->integer(), 5);
    EXPECT_TRUE(scripts().set("Chapter.step", 6));
    // set changes tables that exist but makes none on the way.
    EXPECT_FALSE(scripts().set("Absent.step", 6));
    EXPECT_EQ(scripts().call("Chapter12.Init", {ScriptGlobal{"Chapter"}})->integer(), 6);
    // The empty braces are an empty value, so the global turns nil rather than into an empty
    // table.
    EXPECT_TRUE(scripts().set("Chapter12", {}));
    EXPECT_FALSE(scripts().isTable("Chapter12"));
}

TEST_F(ScriptTest, FailuresGiveTheDefaultAndAreReported) {
    // Every way to fail below must leave Lua's stack as high as it was, which the last line
    // compares. One forgotten entry for each failure would add up.
    const int depth = lua_gettop(scripts().state());
    EXPECT_FALSE(scripts().call("absent", {1, 2}).succeeded());
    ASSERT_TRUE(run("function fail() error('no luck') end"));
    EXPECT_EQ(scripts().call("fail")->integer(8), 8);
    EXPECT_THAT(recentLog().back(), HasSubstr("test:1: no luck"));
    // It would be shown.
    ASSERT_TRUE(run("function talk() return ('x'):rep(1e6) end"));
    // The call itself works, but a result of a million letters is refused and counts as failed.
    EXPECT_FALSE(scripts().call("talk").succeeded());
    EXPECT_FALSE(run("if then"));
    EXPECT_THAT(recentLog().back(), HasSubstr("test:1:"));

    // With this function defined, a message goes to it and no longer to the log, which is why the
    // log is emptied first.
    ASSERT_TRUE(run("function __G__TRACKBACK__(message) heard = message end"));
    clearRecentLog();
    EXPECT_FALSE(scripts().call("fail").succeeded());
    EXPECT_THAT(scripts().find("heard").text(), HasSubstr("no luck"));
    EXPECT_TRUE(recentLog().empty());
    // When the handler fails as well, the first message must not get lost: the log gets "no luck".
    ASSERT_TRUE(run("function __G__TRACKBACK__() error('twice') end"));
    EXPECT_FALSE(scripts().call("fail").succeeded());
    EXPECT_THAT(recentLog().back(), HasSubstr("no luck"));
    EXPECT_EQ(lua_gettop(scripts().state()), depth);
}

TEST_F(ScriptTest, KeepsFunctionsUntilNobodyWantsThem) {
    int hits = 0;
    // Lua takes plain functions only, so the lambda below can't capture hits and reaches it
    // through this static pointer.
    static int* counter;
    counter = &hits;
    constexpr luaL_Reg library[] = {{"keep",
                                     [](lua_State* state) {
                                         static ScriptFunction kept;
                                         const ScriptFunction given(state, 1);
                                         *counter += kept == given;
                                         kept = given;
                                         return 0;
                                     }},
                                    {nullptr, nullptr}};
    scripts().addLibrary("native", library);
    // Only the second call finds the same function kept: 0, 1, 0, 0. The last call passes nothing
    // and so leaves kept empty, and the static holds no function beyond the test.
    ASSERT_TRUE(run(
        "local function f() end native.keep(f) native.keep(f) native.keep(function() end) native.keep()"));
    EXPECT_EQ(hits, 1);

    ASSERT_TRUE(
        run("watch = setmetatable({}, {__mode = 'k'})"
            " function make() local f = function(x) return x + 1 end watch[f] = true return f end"
            " function watched() return next(watch) ~= nil end"));
    lua_State* state = scripts().state();
    lua_getglobal(state, "make");
    lua_call(state, 0, 1);
    // Takes the function from the top of the stack. After the pop nothing else holds it, so the
    // collection would free it if this object did not keep it.
    ScriptFunction function(state, -1);
    lua_pop(state, 1);
    scripts().collectGarbage();
    const std::function<int(int)> native = function;
    EXPECT_EQ(native(4), 5);
    scripts().shutDown();
    // The copy in std::function outlives the Lua state. Calling it then gives the default of its
    // result type, 0 for int.
    EXPECT_EQ(native(4), 0) << "the scripts are gone";
}

TEST_F(ScriptTest, OffersNothingThatLeavesTheGame) {
    for (const char* name : {"os", "io", "debug", "dofile", "loadfile", "package.loadlib", "package.cpath",
                             "tolua.takeownership"})
        EXPECT_TRUE(scripts().find(name).isNil()) << name;
    // load asks its reader for pieces until it gets nil, so pieces hands out the whole once and
    // then nothing.
    ASSERT_TRUE(
        run("code = string.dump(function() end) text = 'return 3'"
            " function pieces(whole) return function() local part = whole whole = nil return part end end"));
    for (const char* call : {"loadstring(code)", "load(pieces(code))"}) {
        // Refusal is the usual pair of nil and a message, not a raised error, so the run itself
        // succeeds.
        ASSERT_TRUE(run(std::string("f, why = ") + call));
        EXPECT_TRUE(scripts().find("f").isNil()) << call;
        EXPECT_THAT(scripts().find("why").text(), HasSubstr("bytecode"));
    }
    EXPECT_TRUE(run("assert(loadstring(text)() == 3 and load(pieces(text))() == 3)"));
    EXPECT_FALSE(scripts().runText(scripts().find("code").text()));
}

TEST_F(ScriptTest, RequiresModulesFromItsDirectoriesOnly) {
    engine::TemporaryDirectory elsewhere;
    ASSERT_TRUE(files().makeDirectories(home / "scr/ui"));
    files().write(home / "scr/ui/shop.lua", "count = (count or 0) + 1 return {name = ...}");
    // Begins with the bytes that mark compiled Lua code, so require has to refuse it like the
    // strings above.
    files().write(home / "scr/dumped.lua", "\x1bLua");
    files().write(elsewhere / "secret.lua", "return 1");
    scripts().addSearchDirectory(home / "scr");
    scripts().addSearchDirectory(home / "scr/");
    // Equal tables and a count of 1 show that the file ran once, though its directory was added
    // twice, with and without the slash at the end.
    EXPECT_TRUE(run("assert(require('ui.shop') == require('ui.shop') and count == 1)"));
    EXPECT_FALSE(run("require 'dumped'"));
    // This directory exists but lies outside the writable one, so a module in it is not loaded.
    scripts().addSearchDirectory(elsewhere.path());
    EXPECT_FALSE(run("require 'secret'"));
    EXPECT_THAT(recentLog().back(), HasSubstr("secret.lua'"));
    EXPECT_FALSE(scripts().runFile(home / "scr/none.lua"));
}

}  // namespace
}  // namespace engine
