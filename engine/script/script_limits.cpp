#include "engine/script/script_limits.h"

#include <algorithm>
#include <array>
#include <ctime>

#include "engine/app/director.h"
#include "engine/base/memory.h"
#include "engine/base/tally.h"
#include "engine/io/http.h"
#include "engine/script/script_sandbox.h"

namespace engine {
namespace {

using std::chrono::milliseconds;
using std::chrono::nanoseconds;

// Few: one step may compare or copy texts of many megabytes.
constexpr int stepsBetweenLooks = 200;
constexpr int unitsOfWork = 100000;
constexpr size_t mostObjects = 20000;
// A page that shows 70,000 may build itself anew: the old ones stay until the next frame.
constexpr size_t mostLetters = 160 << 10;
constexpr milliseconds betweenMeasures{1};

// Shrinks once a script overran: a timer that does so in each frame would freeze the game.
milliseconds patience = scriptPatience;
constexpr milliseconds lostPatience{100};
// A call that has begun gets so much at least, so that none ends for what others took.
constexpr milliseconds shortestTurn{5};
constexpr milliseconds savedBeforeNextTurn{10};

nanoseconds saved{};  // what the scripts may still take
bool exhausted = false;
std::chrono::steady_clock::time_point lastSaved, entered;
nanoseconds began{}, deadline{};
bool overran = false;
constexpr char endless[] = "runs without end";
const char* fault = endless;
int unitsLeft = unitsOfWork;
size_t heldAtFirst = 0, held = 0, heldBeforeCall = 0;
std::chrono::steady_clock::time_point lastMeasured;

// Objects, letters, the scripts' own memory and the game's, which pictures fill.
using Made = std::array<size_t, 4>;
Made remembered{};
Made whatScriptsMade(lua_State* state) {
    return {Tally::objects, Tally::letters, size_t(lua_gc(state, LUA_GCCOUNT, 0)) << 10,
            std::max(heldMemory(), heldAtFirst) - heldAtFirst};
}

// The game's clock stands still in scripted play, and on a busy machine real time runs out without the
// script's doing.
nanoseconds processorTime() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return std::chrono::seconds(used.tv_sec) + nanoseconds(used.tv_nsec);
}

void look(lua_State* state, lua_Debug*) {
    if (processorTime() < deadline) return;
    // Now at every step, or a pcall in a loop would swallow the error and go on.
    lua_sethook(state, look, LUA_MASKCOUNT, 1);
    checkScriptTime(state);
}

template <class Test>
void refuseIf(lua_State* state, Test isTooMuch) {
    if (!isTooMuch()) return;
    collectScriptGarbage(state);  // it does not know how large is what it keeps
    if (isTooMuch()) refuseScript(state, "fills the game's memory");
}

bool fillsMemory() {
    held = heldMemory();
    return held > heldAtFirst + scriptMemory && held > heldBeforeCall;
}

}  // namespace

void beginMeasuringMemory() { heldAtFirst = held = heldMemory(); }

void restoreScriptPatience() {
    patience = scriptPatience;
    saved = patience;
    exhausted = false;
}

bool scriptsHaveTime() {
    overran = false;
    const auto now = std::chrono::steady_clock::now();
    saved = std::min<nanoseconds>(patience, saved + (now - lastSaved));
    lastSaved = now;
    if (saved >= savedBeforeNextTurn) exhausted = false;
    return !exhausted;
}

void beginScriptCall(lua_State* state) {
    Tally::open = true;
    unitsLeft = unitsOfWork;
    overran = false;
    fault = endless;
    // Where memory is short, scripts that take none go on.
    heldBeforeCall = held > heldAtFirst + scriptMemory ? heldMemory() : 0;
    entered = std::chrono::steady_clock::now();
    began = processorTime();
    deadline = began + std::max<nanoseconds>(saved, shortestTurn);
    lua_sethook(state, look, LUA_MASKCOUNT, stepsBetweenLooks);
}

void endScriptCall() {
    Tally::open = false;
    saved -= processorTime() - began;
    // Nothing is saved up meanwhile, or one frame's calls would pay for each other.
    lastSaved += std::chrono::steady_clock::now() - entered;
    if (saved > nanoseconds(0)) return;
    saved = {};
    exhausted = true;
}

void checkScriptTime(lua_State* state) {
    if (processorTime() < deadline) return;
    if (fault == endless) patience = std::min(patience, lostPatience);
    overran = true;
    luaL_where(state, 0);
    if (lua_objlen(state, -1) == 0) luaL_where(state, 1);
    lua_pushfstring(state, "%s%s", lua_tostring(state, -1), fault);
    lua_error(state);
}

bool scriptOverran() { return overran; }

void refuseScript(lua_State* state, const char* why) {
    deadline = {};
    fault = why;
    lua_sethook(state, look, LUA_MASKCOUNT, 1);
    checkScriptTime(state);
}

void spendNativeWork(lua_State* state, size_t units) {
    unitsLeft -= static_cast<int>(std::min<size_t>(units, unitsOfWork + 1));
    if (unitsLeft < 0) refuseScript(state, "asks too much of the game at once");
}

void checkTally(lua_State* state, size_t objectsBefore, size_t lettersBefore) {
    refuseIf(state, [&] {
        return (Tally::objects > mostObjects && Tally::objects > objectsBefore) ||
               (Tally::letters > mostLetters && Tally::letters > lettersBefore);
    });
}

// It may take the place of as many letters as all may have: a page that holds too much can show less again.
void checkText(lua_State* state, size_t length) {
    refuseIf(state, [&] { return length + std::max(Tally::letters, mostLetters) > 2 * mostLetters; });
}

bool scriptsMadeMore(lua_State* state) {
    const Made now = whatScriptsMade(state), most = {mostObjects, mostLetters, mostLuaMemory, scriptMemory};
    // Where the game itself holds as much as scripts may add, each frame would collect.
    const Made least = {0, 0, 0, scriptMemory / 64};
    bool more = false;
    for (size_t i = 0; i < now.size(); ++i) {
        remembered[i] = std::min(remembered[i], now[i]);
        const size_t left = most[i] - std::min(remembered[i], most[i]);
        more |= now[i] > remembered[i] + std::max(left / 4, least[i]);
    }
    return more;
}

void rememberWhatScriptsMade(lua_State* state) { remembered = whatScriptsMade(state); }

void checkMemory(lua_State* state) {
    const auto now = std::chrono::steady_clock::now();
    if (now - lastMeasured < betweenMeasures) return;
    lastMeasured = now;
    if (!fillsMemory()) return;
    collectScriptGarbage(state);
    director().purgeCaches();
    if (!fillsMemory()) return;
    scriptHttp().stop();  // what waits there may be what fills it
    refuseScript(state, "fills the game's memory");
}

}  // namespace engine
