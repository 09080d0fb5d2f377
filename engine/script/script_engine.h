#pragma once
// The one Lua state, for screens, stages, skills and formulas. Nothing a script does reaches the caller: an
// error is told to the script's own __G__TRACKBACK__, or else logged and reported to the game, and the result
// is the default.

#include <functional>
#include <lua.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/script/script_value.h"

namespace engine {

class ScriptEngine {
  public:
    // False, with a log line, when the text cannot be understood or fails. `name` stands in messages.
    bool runText(const std::string& text, const std::string& name = "script");
    bool runFile(const std::string& path);
    // Where `require` looks; grows only.
    void addSearchDirectory(const std::string& directory);

    // Names reach into tables: "Chapter12.wintable.HeroDead".
    ScriptValue find(const std::string& name);
    // For tables that need not be lists: what stands under a number, and all texts in the table's own order.
    ScriptValue entry(const std::string& table, int key);
    std::vector<std::string> texts(const std::string& table);
    bool isFunction(const std::string& name);
    bool isTable(const std::string& name);
    // The tables on the way must exist; false when one does not.
    bool set(const std::string& name, const ScriptValue& value);
    // A global table of native functions; those of the same name are replaced.
    void addLibrary(const std::string& name, const luaL_Reg* functions);

    // Calls nothing when there is no such function.
    ScriptResult call(const std::string& name, ScriptArguments arguments = {}, int results = 1);
    ScriptResult call(const ScriptFunction& function, ScriptArguments arguments = {}, int results = 1);

    // A generated `tolua_NAME_open`, or any other function that registers globals; for this state and each
    // later one. See "Binding classes to scripts" in the engine's README.
    void addModule(lua_CFunction open);

    // Called after the script has ended; for the game to tell the player.
    void onFailure(std::function<void()> failed) { failed_ = std::move(failed); }

    void collectGarbage();
    // Called each frame. Ends the functions of nodes that no script can reach any more, when there may be
    // many.
    void step(bool sceneChanged);
    // Ends the state and everything the scripts held; the next use starts afresh.
    void shutDown();
    // For libraries written in the Lua way. Leave its stack as it was, and do nothing that may fail outside
    // of a protected call: it would end the process.
    lua_State* state() { return shared().get(); }

  private:
    friend class ScriptFunction;

    const std::shared_ptr<lua_State>& shared();
    bool guarded(const std::function<void(lua_State*)>& action);
    bool leavesOut();
    ScriptResult callValue(const ScriptValue& function, ScriptArguments arguments, int results);
    bool runPushed(lua_State* state, int arguments, int results);
    bool is(int type, const std::string& name);
    void fail(const std::string& error);
    void tellFailure();
    void reportError(lua_State* state);

    std::shared_ptr<lua_State> state_;
    std::vector<lua_CFunction> modules_;
    std::function<void()> failed_;
    bool failureDue_ = false, leavingOut_ = false;
    int depth_ = 0;
};

ScriptEngine& scripts();

}  // namespace engine
