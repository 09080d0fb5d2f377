/*
 * Runs Lua for the game in one state that opens at its first use. Running, calling, reading and
 * writing go through guarded(), which counts nesting in depth_, limits the outermost call and
 * catches what is raised; runPushed() adds an inner protected call, so that the scripts' own error
 * function can hear of an error. A failure is at first only marked, and the game is told when
 * depth_ is back at 0. Results leave an action through captured variables, which keep their
 * defaults when it ends early.
 */
#include "engine/script/script_engine.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"
#include "engine/script/bindings.h"
#include "engine/script/script_islands.h"
#include "engine/script/script_limits.h"
#include "engine/script/script_module.h"
#include "engine/script/script_sandbox.h"

namespace engine {
namespace {

std::string errorText(lua_State* state, int status = LUA_ERRRUN) {
    if (status == LUA_ERRMEM) return "needs too much memory";
    const char* text = status > 0 && lua_isstring(state, -1) ? lua_tostring(state, -1) : nullptr;
    return text ? std::string(text).substr(0, 4096) : "an error without words";
}

}  // namespace

void ScriptEngine::fail(const std::string& error) {
    log("script: " + error);
    failureDue_ = true;
}

void ScriptEngine::tellFailure() {
    // A nested call leaves the mark for the outermost one. It is cleared before failed_ runs,
    // which may thus call scripts without hearing of the same failure again.
    if (depth_ == 0 && std::exchange(failureDue_, false) && failed_) failed_();
}

// The error is on top of the stack. There may be no error function of the scripts, or it fails itself. It is
// called only now: as a handler of the failed call it would run where nobody looks at the time.
void ScriptEngine::reportError(lua_State* state) {
    const int error = lua_gettop(state);
    lua_pushliteral(state, "__G__TRACKBACK__");
    lua_rawget(state, LUA_GLOBALSINDEX);
    bool told = lua_isfunction(state, -1);
    if (told) {
        // A copy, because lua_pcall takes its arguments off the stack and the original is still
        // needed for the log and for runPushed() to pop.
        lua_pushvalue(state, error);
        told = lua_pcall(state, 1, 0, 0) == 0;
    }
    lua_settop(state, error);
    if (!told) fail(errorText(state));
}

const std::shared_ptr<lua_State>& ScriptEngine::shared() {
    if (state_) return state_;
    // Must be set before guarded(), which asks shared() for the state and would otherwise open one
    // without end.
    state_ = openSandbox();
    guarded([this](lua_State* state) {
        openScriptModule(state, openBindings);
        for (const lua_CFunction open : modules_) openScriptModule(state, open);
    });
    return state_;
}

// A call in progress holds its own copy, so the state ends no sooner than that call. modules_
// stays, for the next state to open.
void ScriptEngine::shutDown() { state_.reset(); }

void ScriptEngine::addModule(lua_CFunction open) {
    if (std::find(modules_.begin(), modules_.end(), open) != modules_.end()) return;
    modules_.push_back(open);
    if (state_) guarded([open](lua_State* state) { openScriptModule(state, open); });
}

// Lua ends the process when an error, or want of memory, meets no protected call.
bool ScriptEngine::guarded(const std::function<void(lua_State*)>& action) {
    const std::shared_ptr<lua_State> state = shared();  // the script may shut everything down
    // Captures nothing, or it would not convert to a lua_CFunction. The action travels as the
    // light userdata that lua_cpcall puts at index 1.
    const auto act = [](lua_State* state) {
        (*static_cast<const std::function<void(lua_State*)>*>(lua_touserdata(state, 1)))(state);
        return 0;
    };
    // Set up for the outermost call alone: otherwise a script would get fresh time whenever it
    // calls back into the engine.
    if (depth_++ == 0) beginScriptCall(state.get());
    // Whatever an action leaves on the stack is gone afterwards; only an error adds one value,
    // popped below.
    const int status = lua_cpcall(state.get(), act, const_cast<void*>(static_cast<const void*>(&action)));
    if (--depth_ == 0) endScriptCall();
    if (status != 0) {
        fail(errorText(state.get(), status));
        lua_pop(state.get(), 1);
        if (status == LUA_ERRMEM) collectScriptGarbage(state.get());
    }
    tellFailure();
    return status == 0;
}

// Replaces the function and its arguments by the results, or by nothing when it fails.
bool ScriptEngine::runPushed(lua_State* state, int arguments, int results) {
    const int status = lua_pcall(state, arguments, results, 0);
    if (status == 0) return true;
    if (status == LUA_ERRRUN)
        reportError(state);
    else
        fail(errorText(state, status));
    lua_pop(state, 1);
    if (status == LUA_ERRMEM) collectScriptGarbage(state);
    return false;
}

bool ScriptEngine::runText(const std::string& text, const std::string& name) {
    // The answer of guarded() is not enough: it is true as well when runPushed() has caught the
    // error and dealt with it.
    bool succeeded = false;
    if (depth_ == 0) restoreScriptPatience();
    guarded([&](lua_State* state) {
        // A leading "=" makes Lua show the name as it stands in messages.
        if (loadScriptText(state, text.data(), text.size(), ("=" + name).c_str()) == 0)
            succeeded = runPushed(state, 0, 0);
        else {
            fail(errorText(state));
            notices().post(fileUnreadable, name);
        }
    });
    return succeeded;
}

bool ScriptEngine::runFile(const std::string& path) {
    if (!files().exists(path)) {
        log("script: no file " + path);
        return false;
    }
    const std::string text = files().readText(path);
    if (text.empty()) notices().post(fileUnreadable, path);
    return runText(text, path);
}

void ScriptEngine::addSearchDirectory(const std::string& directory) {
    // "src" and "src/" both give "src/?.lua", and "" gives "?.lua".
    const std::string pattern =
        directory + (directory.empty() || directory.back() == '/' ? "?.lua" : "/?.lua");
    const std::string path = find("package.path").text();
    // The semicolons around both let only whole entries match: "a/?.lua" would otherwise be found
    // within "data/?.lua" and not be added.
    if ((";" + path + ";").find(";" + pattern + ";") == std::string::npos)
        set("package.path", path.empty() ? pattern : path + ";" + pattern);
}

ScriptValue ScriptEngine::find(const std::string& name) {
    ScriptValue value;
    guarded([&](lua_State* state) {
        ScriptValue(ScriptGlobal{name}).push(state);
        value = ScriptValue::read(state, lua_gettop(state));
    });
    return value;
}

ScriptValue ScriptEngine::entry(const std::string& table, int key) {
    ScriptValue value;
    guarded([&](lua_State* state) {
        ScriptValue(ScriptGlobal{table}).push(state);
        if (!lua_istable(state, -1)) return;
        lua_rawgeti(state, -1, key);
        value = ScriptValue::read(state, lua_gettop(state));
    });
    return value;
}

// By way of a list, whose limits then hold.
std::vector<std::string> ScriptEngine::texts(const std::string& table) {
    std::vector<std::string> texts;
    guarded([&](lua_State* state) {
        ScriptValue(ScriptGlobal{table}).push(state);
        if (!lua_istable(state, -1)) return;
        lua_newtable(state);
        const int list = lua_gettop(state), source = list - 1, key = list + 1;
        lua_pushnil(state);
        // The key must stay on top for lua_next. From {a = "x", b = 5, c = "y"} the list gets two
        // texts, under 1 and 2: lua_type, unlike lua_isstring, does not take a number for a text.
        for (int count = 0; lua_next(state, source); lua_settop(state, key))
            if (lua_type(state, -1) == LUA_TSTRING) lua_rawseti(state, list, ++count);
        for (const ScriptValue& text : ScriptValue::read(state, list).list()) texts.push_back(text.text());
    });
    return texts;
}

bool ScriptEngine::is(int type, const std::string& name) {
    bool is = false;
    guarded([&](lua_State* state) {
        ScriptValue(ScriptGlobal{name}).push(state);
        is = lua_type(state, -1) == type;
    });
    return is;
}

bool ScriptEngine::isFunction(const std::string& name) { return is(LUA_TFUNCTION, name); }

bool ScriptEngine::isTable(const std::string& name) { return is(LUA_TTABLE, name); }

bool ScriptEngine::set(const std::string& name, const ScriptValue& value) {
    const size_t dot = name.rfind('.');
    bool there = false;
    guarded([&](lua_State* state) {
        if (dot == std::string::npos)
            lua_pushvalue(state, LUA_GLOBALSINDEX);
        else
            ScriptValue(ScriptGlobal{name.substr(0, dot)}).push(state);
        if (!lua_istable(state, -1)) return;
        // For "a.b.c" the table is "a.b" and the key "c". Without a dot, npos + 1 wraps to 0 and
        // the whole name is the key.
        ScriptValue(name.substr(dot + 1)).push(state);
        value.push(state);
        lua_rawset(state, -3);
        there = true;
    });
    return there;
}

void ScriptEngine::addLibrary(const std::string& name, const luaL_Reg* functions) {
    if (!isTable(name)) set(name, ScriptValue::List{});
    for (; functions->name; ++functions)
        guarded([&](lua_State* state) {
            ScriptValue(ScriptGlobal{name}).push(state);
            lua_pushstring(state, functions->name);
            pushTallied(state, functions->func);
            lua_rawset(state, -3);
        });
}

// Told once, until the scripts have time again.
bool ScriptEngine::leavesOut() {
    // Asked only from outside: a script that is running has its deadline already, and its nested
    // calls must not be dropped halfway.
    const bool leavesOut = depth_ == 0 && !scriptsHaveTime();
    if (leavesOut && !leavingOut_) {
        fail("the scripts take too long, calls are left out");
        // No guarded() follows that would tell it.
        tellFailure();
    }
    return leavingOut_ = leavesOut;
}

ScriptResult ScriptEngine::callValue(const ScriptValue& function, ScriptArguments arguments, int results) {
    ScriptResult result;
    if (leavesOut()) return result;
    guarded([&](lua_State* state) {
        function.push(state);
        if (!lua_isfunction(state, -1)) return;
        for (const ScriptValue& argument : arguments) argument.push(state);
        if (!runPushed(state, static_cast<int>(arguments.size()), results)) return;
        ScriptValue::List values;
        // The results lie on top in order. With two of them above the action at index 1, the top
        // is 3, and indices 2 and 3 are read.
        for (int i = results; i > 0; --i)
            values.push_back(ScriptValue::read(state, lua_gettop(state) - i + 1));
        result = ScriptResult(std::move(values));
    });
    return result;
}

ScriptResult ScriptEngine::call(const std::string& name, ScriptArguments arguments, int results) {
    return callValue(ScriptGlobal{name}, arguments, results);
}

ScriptResult ScriptEngine::call(const ScriptFunction& function, ScriptArguments arguments, int results) {
    return callValue(function, arguments, results);
}

void ScriptEngine::collectGarbage() {
    if (state_) collectScriptGarbage(state_.get());
}

void ScriptEngine::step(bool sceneChanged) {
    // A collection is costly, so it waits for a changed scene or for growth by a quarter of what
    // is left up to a limit: with 4,000 objects remembered of 20,000 allowed, that begins above
    // 8,000.
    if (!state_ || depth_ > 0 || !(sceneChanged || scriptsMadeMore(state_.get()))) return;
    if (sceneChanged) collectGarbage();  // values on their way out would still seem to hold their nodes
    collectIslands(state_.get());
    rememberWhatScriptsMade(state_.get());
}

ScriptEngine& scripts() {
    static ScriptEngine& shared = *new ScriptEngine;  // objects that end after main() still ask it
    return shared;
}

}  // namespace engine
