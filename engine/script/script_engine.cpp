#include "engine/script/script_engine.h"

#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/script/bindings.h"
#include "engine/script/script_sandbox.h"

namespace engine {
namespace {

std::string errorText(lua_State* state) {
    const char* text = lua_isstring(state, -1) ? lua_tostring(state, -1) : nullptr;
    return text ? text : "an error without words";
}

// Tells the scripts' own error function, or the log when there is none or it fails itself.
int reportError(lua_State* state) {
    lua_pushliteral(state, "__G__TRACKBACK__");
    lua_rawget(state, LUA_GLOBALSINDEX);
    if (lua_isfunction(state, -1)) {
        lua_pushvalue(state, 1);
        if (lua_pcall(state, 1, 0, 0) == 0) return 0;
    }
    lua_settop(state, 1);
    log("script: " + errorText(state));
    return 0;
}

void close(lua_State* state) {
    if (state) lua_close(state);
}

std::shared_ptr<lua_State> open() {
    std::shared_ptr<lua_State> state(luaL_newstate(), close);
    if (!state) return state;
    openSandbox(state.get());
    openBindings(state.get());
    return state;
}

}  // namespace

const std::shared_ptr<lua_State>& ScriptEngine::shared() {
    if (!state_) state_ = open();
    return state_;
}

void ScriptEngine::shutDown() { state_.reset(); }

// Replaces the function and its arguments by the results, or by nothing when it fails.
bool ScriptEngine::runPushed(int arguments, int results) {
    const std::shared_ptr<lua_State> state = shared();  // the script may shut everything down
    const int handler = lua_gettop(state.get()) - arguments;
    lua_pushcfunction(state.get(), reportError);
    lua_insert(state.get(), handler);
    if (depth_++ == 0) renewScriptSteps(state.get());
    const int status = lua_pcall(state.get(), arguments, results, handler);
    --depth_;
    lua_remove(state.get(), handler);
    if (status == 0) return true;
    if (status != LUA_ERRRUN) log("script: ended by a fault in native code or for want of memory");
    lua_pop(state.get(), 1);
    return false;
}

bool ScriptEngine::runText(const std::string& text, const std::string& name) {
    lua_State* state = this->state();
    if (loadScriptText(state, text.data(), text.size(), ("=" + name).c_str()) == 0) return runPushed(0, 0);
    log("script: " + errorText(state));
    lua_pop(state, 1);
    return false;
}

bool ScriptEngine::runFile(const std::string& path) {
    if (files().exists(path)) return runText(files().readText(path), path);
    log("script: no file " + path);
    return false;
}

void ScriptEngine::addSearchDirectory(const std::string& directory) {
    const std::string pattern =
        directory + (directory.empty() || directory.back() == '/' ? "?.lua" : "/?.lua");
    const std::string path = find("package.path").text();
    if ((";" + path + ";").find(";" + pattern + ";") == std::string::npos)
        set("package.path", path.empty() ? pattern : path + ";" + pattern);
}

void ScriptEngine::pushFound(const std::string& name) { ScriptValue(ScriptGlobal{name}).push(state()); }

ScriptValue ScriptEngine::find(const std::string& name) {
    pushFound(name);
    ScriptValue value = ScriptValue::read(state(), lua_gettop(state()));
    lua_pop(state(), 1);
    return value;
}

bool ScriptEngine::isFunction(const std::string& name) {
    pushFound(name);
    const bool is = lua_isfunction(state(), -1);
    lua_pop(state(), 1);
    return is;
}

bool ScriptEngine::isTable(const std::string& name) {
    pushFound(name);
    const bool is = lua_istable(state(), -1);
    lua_pop(state(), 1);
    return is;
}

bool ScriptEngine::set(const std::string& name, const ScriptValue& value) {
    const size_t dot = name.rfind('.');
    if (dot == std::string::npos)
        lua_pushvalue(state(), LUA_GLOBALSINDEX);
    else
        pushFound(name.substr(0, dot));
    const bool there = lua_istable(state(), -1);
    if (there) {
        const std::string field = name.substr(dot + 1);
        lua_pushlstring(state(), field.data(), field.size());
        value.push(state());
        lua_rawset(state(), -3);
    }
    lua_pop(state(), 1);
    return there;
}

void ScriptEngine::addLibrary(const std::string& name, const luaL_Reg* functions) {
    if (!isTable(name)) {
        lua_newtable(state());
        lua_setglobal(state(), name.c_str());
    }
    pushFound(name);
    luaL_register(state(), nullptr, functions);
    lua_pop(state(), 1);
}

ScriptResult ScriptEngine::callPushed(ScriptArguments arguments, int results) {
    const std::shared_ptr<lua_State> state = shared();
    if (!lua_isfunction(state.get(), -1)) {
        lua_pop(state.get(), 1);
        return {};
    }
    for (const ScriptValue& argument : arguments) argument.push(state.get());
    if (!runPushed(static_cast<int>(arguments.size()), results)) return {};
    ScriptValue::List values;
    for (int i = results; i > 0; --i)
        values.push_back(ScriptValue::read(state.get(), lua_gettop(state.get()) - i + 1));
    lua_pop(state.get(), results);
    return ScriptResult(std::move(values));
}

ScriptResult ScriptEngine::call(const std::string& name, ScriptArguments arguments, int results) {
    pushFound(name);
    return callPushed(arguments, results);
}

ScriptResult ScriptEngine::call(const ScriptFunction& function, ScriptArguments arguments, int results) {
    function.push(state());
    return callPushed(arguments, results);
}

void ScriptEngine::collectGarbage() {
    if (state_) lua_gc(state_.get(), LUA_GCCOLLECT, 0);
}

ScriptEngine& scripts() {
    static ScriptEngine& shared = *new ScriptEngine;  // objects that end after main() still ask it
    return shared;
}

}  // namespace engine
