/*
 * Runs scripts that reach for foreign memory, fill the memory, never end or use up the stack, and
 * checks that the engine stops them and works on. The first tests look at single texts and at what
 * these leave behind, the later ones at the length of frames when timers do too much. The fixture
 * shortens the global scriptPatience, so that endless scripts end soon, and puts it back
 * afterwards. Two further tests check that xpcall and the text patterns still behave as Lua
 * defines them under these limits.
 */
#include "engine/script/script_limits.h"

#include <gtest/gtest.h>

#include <cstring>
#include <thread>

#include "engine/app/director.h"
#include "engine/base/tally.h"
#include "engine/script/script_engine.h"
#include "tests/support/frame_time.h"

namespace engine {
namespace {

class SandboxTest : public testing::Test {
  protected:
    void SetUp() override { scriptPatience = std::chrono::milliseconds(200); }
    // The patience is a global that outlives the test and has to be put back for the tests that
    // follow.
    void TearDown() override {
        director().shutDown();
        scripts().shutDown();
        scriptPatience = usual;
    }
    // Read when the fixture is constructed, which is before SetUp changes the value.
    const std::chrono::milliseconds usual = scriptPatience;
};

TEST_F(SandboxTest, HostileScriptsEndWithAnError) {
    // This name hides the function scripts(), hence engine::scripts() below. Several texts wrap
    // the endless part in pcall, a coroutine or an error handler, so a stop which Lua code could
    // catch and ignore is not enough. Others spend their time inside a single library call, where
    // no Lua instruction runs: for '%b()' on a million open brackets, each start searches to the
    // end, some 5e11 steps. Sixty rounds of together(a, a) would double one action to 2^60.
    const char* const scripts[] = {
        // foreign memory
        "Vec2['.set'].x(Node:create(), 2.26)",
        "vec2(1, 2)['.get'].x(Node:create())",
        "Node.__index({})",
        "Node:create().__gc(Node:create())",
        "setmetatable(Node, {})",
        "setmetatable(Node:create(), {})",
        "tolua.inherit({}, Node:create())",
        "tolua.setpeer(Node:create(), 0)",
        "tolua.type()",
        "newproxy(true)",
        "unpack({}, -2147483647, 1)",
        "unpack({}, 1, 2147483647)",
        // memory without limit
        "local s = 'x' while true do s = s .. s end",
        "collectgarbage('stop') while true do local t = {} end",
        "load(math.random)",
        "while true do Node:create() end",
        "while true do pcall(function() kept = {kept, Node:create()} end) end",
        "local t = ('a'):rep(1e6) while true do Label:create(t) end",
        // time without end
        "local function f() pcall(f) pcall(f) end f()",
        "while true do pcall(coroutine.wrap(function() while true do end end)) end",
        "table.insert({}, -2147483647, 1)",
        "local s, t = ('a'):rep(1e7), {} for i = 1, 1e5 do t[i] = s end table.sort(t)",
        "local t = {} for i = 1, 1e5 do t[i] = i end while true do table.concat(t) end",
        "('a'):rep(60):find(('a-'):rep(30) .. 'b')",
        "('('):rep(1e6):find('%b()')",
        "function __G__TRACKBACK__() while true do end end error('x')",
        "function __G__TRACKBACK__() while true do end end while true do end",
        "xpcall(function() while true do end end, function() while true do end end)",
        // the stack
        "('a'):rep(1e6):find(('a?'):rep(9e5))",
        "local function f() return coroutine.wrap(f)() end f()",
        "local a = action.show() for i = 1, 60 do a = action.together(a, a) end",
        "action.times(action.show(), 2147483647)",
    };
    for (const char* text : scripts) {
        EXPECT_FALSE(engine::scripts().runText(text)) << text;
        // Runs in the same state as the text before it, which must be usable after the stop and
        // not only after a restart.
        EXPECT_TRUE(engine::scripts().runText("still = 'there'")) << text;
        engine::scripts().shutDown();
        // Nodes made in an endless loop would otherwise be held on into the next text.
        releaseFrameObjects();
    }
}

TEST_F(SandboxTest, TheGameOutlivesWhatScriptsLeaveBehind) {
    // These texts succeed, and the harm shows only later: globals that raise errors when touched,
    // full memory, a timer without end, a billion rows of no size. The number appended to each
    // long string makes them differ, as Lua stores equal strings once and the memory would not
    // fill.
    const char* const scripts[] = {
        "setmetatable(_G, {__newindex = error, __index = error})",
        "setfenv(0, setmetatable({}, {__newindex = error, __index = error}))",
        "kept = {} pcall(function() while true do kept[#kept + 1] = ('x'):rep(1e6) .. #kept end end)",
        "local b = ControlButton:create(Node:create()) b:setTitleColour(colour(1, 2, 3), 99)",
        "local b = ControlButton:create(Node:create()) b:setBackground(b, 1) b:setColour(colour(1, 2, 3))"
        " b:setBackground(Node:create(), 1)",
        "local s = Scene:create() s:schedule('a', 0, function() while true do end end)"
        " director():replaceScene(s)",
        "TableView:create(size(9, 9), function(e) if e == 'count' then return 1e9 end return 0, 0 end)",
    };
    scriptPatience = std::chrono::seconds(4);  // enough to fill the memory under the sanitizers
    constexpr luaL_Reg library[] = {{"f", [](lua_State*) { return 0; }}, {nullptr, nullptr}};
    for (const char* text : scripts) {
        EXPECT_TRUE(engine::scripts().runText(text)) << text;
        // Timers and widgets left by the text get their turn here.
        for (int frame = 0; frame < 3; ++frame) director().mainLoop(1.0f / 30);
        // The engine's own calls need memory and the global table, both of which the text may have
        // spoilt. Their results are not looked at, since they may fail; what counts is that the
        // program goes on. The last one passes a string of 1,048,576 letters.
        engine::scripts().addLibrary("later", library);
        engine::scripts().set("number", 5);
        engine::scripts().addSearchDirectory("scripts");
        engine::scripts().call("later.f", {std::string(1 << 20, 'x')});
        director().shutDown();
        engine::scripts().shutDown();
    }
}

TEST_F(SandboxTest, AnErrorIsHandledOnceTheCallHasEnded) {
    // A nil at the end still counts, so true, 1 and nil make 3. Level 0 keeps the position out of
    // the message, which gives exactly 'broken!'. A handler that fails itself still yields false,
    // and a missing handler is an error.
    EXPECT_TRUE(scripts().runText(
        "assert(select('#', xpcall(function() return 1, nil end, error)) == 3)"
        " local fine, said = xpcall(function() error('broken', 0) end, function(e) return e .. '!' end)"
        " assert(fine == false and said == 'broken!')"
        " assert(xpcall(error, error) == false and not pcall(xpcall, error))"));
}

// Whatever a script does in each frame: it is stopped, and frames are as short again as the game needs them.
TEST_F(SandboxTest, FramesStayShort) {
    const char* const scripts[] = {
        "for i = 1, 300 do top:schedule('x' .. i, 0, function() for j = 1, 1e7 do end end) end",
        "top:schedule('x', 0, function() while true do top:addChild(Node:create()) end end)",
        "top:schedule('x', 0, function() for i = 1, 500 do top:addChild(Node:create()) end end)",
        "top:schedule('x', 0, function() pcall(function()"
        " for i = 1, 500 do top:addChild(Label:create(('long '):rep(100))) end end) end)",
        "local n = 0 top:schedule('x', 0, function() n = n + 1"
        " top:schedule(('x'):rep(1e5) .. n, 1e9, function() end) end)",
        "for i = 1, 4000 do top:addChild(Label:create('text', 10 + i / 50)) end",
    };
    for (const char* text : scripts) {
        SCOPED_TRACE(text);
        int failures = 0;
        engine::scripts().onFailure([&] { ++failures; });
        ASSERT_TRUE(engine::scripts().runText("top = Scene:create() director():replaceScene(top)"));
        engine::scripts().runText(text);
        // 150 frames would add up without a stop: 500 nodes in each make 75,000, above the 30,000
        // allowed. 500 labels of 500 letters are 250,000 in a frame and pass 2^20 in the fifth.
        // The pcall around them must not help, nor may the long timer names pile up.
        for (int frame = 0; frame < 150; ++frame) director().mainLoop(1.0f / 30);
        EXPECT_LT(usualFrameSeconds(), 1.0 / 30);
        EXPECT_LT(Tally::objects, 30000u);
        EXPECT_LT(Tally::letters, 1u << 20);
        // Only the last text contains "4000". It is heavy but allowed and must run without a
        // failure, while each of the others must fail at least once.
        EXPECT_EQ(failures > 0, !std::strstr(text, "4000"));
        director().shutDown();
        director().mainLoop(1.0f / 30);  // timers that ended go then
        EXPECT_EQ(Tally::objects, 0u);
        EXPECT_EQ(Tally::letters, 0u);
    }
    // The handler refers to a variable of the loop above and must not stay set after it.
    engine::scripts().onFailure({});
}

// What one of them takes is not saved up for the next.
TEST_F(SandboxTest, ManyHandlersHoldAFrameNoLongerThanOne) {
    constexpr luaL_Reg library[] = {
        {"seconds", [](lua_State* state) { return lua_pushnumber(state, gameThreadSeconds()), 1; }},
        {nullptr, nullptr}};
    scripts().addLibrary("spent", library);
    // work keeps busy by the same clock that the test measures with below.
    ASSERT_TRUE(
        scripts().runText("top = Scene:create() director():replaceScene(top)"
                          " function work(seconds) local stop = spent.seconds() + seconds"
                          " while spent.seconds() < stop do end end"));
    director().mainLoop(1.0f / 30);
    // Run one by one to their end, 300 timers of 0.01 would take 3 seconds. The frame has to stay
    // under 0.3, so the time must be limited for all of them together and not for each.
    ASSERT_TRUE(
        scripts().runText("for i = 1, 300 do top:schedule('x' .. i, 0, function() work(0.01) end) end"));
    const double before = gameThreadSeconds();
    director().mainLoop(1.0f / 30);
    EXPECT_LT(gameThreadSeconds() - before, 0.3);

    // Who takes less than half of each frame is heard in all of them.
    scriptPatience = std::chrono::milliseconds(50);
    // Each turn lasts at least 38 milliseconds, 18 of work and 20 of sleep, so the script takes
    // under half. Over 40 frames it works 720 milliseconds, far more than its patience of 50,
    // which therefore must be renewed as frames go by.
    ASSERT_TRUE(
        scripts().runText("top:unscheduleAll() heard = 0"
                          " top:schedule('x', 0, function() work(0.018) heard = heard + 1 end)"));
    constexpr int frames = 40;
    for (int frame = 0; frame < frames; ++frame) {
        director().mainLoop(1.0f / 30);
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    EXPECT_EQ(scripts().find("heard").integer(), frames);
}

TEST_F(SandboxTest, TextPatternsWorkAsScriptsKnowThem) {
    // Each entry is one Lua expression that must be true. find gives start and end, so '12' in
    // 'hero 12' lies at 6 to 7. An empty pattern matches before each letter and once at the end,
    // six dashes for 'hello'. A key missing from the table leaves '$b' as it was, and '()'
    // captures a position. The last entry wants errors for broken patterns and for a capture that
    // doesn't exist.
    const char* const truths[] = {
        "('hero 12, 34'):find('%d+') == 6 and select(2, ('hero 12'):find('%d+')) == 7",
        "('  trim me  '):match('^%s*(.-)%s*$') == 'trim me'",
        "('a.b'):find('.', 1, true) == 2 and ('a.b'):find('%.') == 2 and ('ab'):find('', 3) == 3",
        "('key = value'):gsub('(%w+) = (%w+)', '%2 = %1 %%%0') == 'value = key %key = value'",
        "('hello'):gsub('', '-') == '-h-e-l-l-o-' and select(2, ('aaa'):gsub('a', 'b', 2)) == 2",
        "('$a $b'):gsub('%$(%w)', {a = 1}) == '1 $b' and ('abc'):gsub('%w', string.upper) == 'ABC'",
        "('f(a(b)c)d'):match('%b()') == '(a(b)c)' and ('THE (quick) fox'):find('%f[%a]%a+%f[%A]') == 1",
        "('[]]x-'):match('[]]+') == ']]' and ('a-b'):match('[a%-]+') == 'a-' and ('x'):match('[^%d]') == 'x'",
        "('\"it\\'s\"'):match('([\"\\'])(.-)%1') == '\"' and ('abc'):match('()b()') == 2",
        "('a\\0b'):match('%z') == '\\0' and ('caab'):match('a-b') == 'aab' and ('color'):match('colou?r')",
        "(function() local s = '' for k, v in ('a=1, b=2'):gmatch('(%w)=(%w)') do s = s .. v .. k end"
        " return s end)() == '1a2b'",
        "not pcall(string.find, 'a', '[a') and not pcall(string.find, 'a', '%') and "
        "not pcall(string.rep) and not pcall(string.gsub, 'a', 'a', '%2')",
    };
    for (const char* truth : truths)
        EXPECT_TRUE(scripts().runText(std::string("assert(") + truth + ")")) << truth;
}

}  // namespace
}  // namespace engine
