#pragma once
// What scripts can use of Lua itself. They are downloaded and may be hostile: nothing of it leaves the game's
// own files, touches foreign memory, or ends or holds up the process. Native code touches the state only in
// protected calls, since memory can run out at any point.

#include <chrono>
#include <lua.hpp>
#include <memory>

namespace engine {

std::shared_ptr<lua_State> openSandbox();

// Like luaL_loadbuffer, for text only: bytecode is not checked by Lua and could do anything.
int loadScriptText(lua_State* state, const char* text, size_t length, const char* name);

// Never fails, also when the memory of the scripts is full or their collector stopped.
void collectScriptGarbage(lua_State* state);

// How long native code waits for a call; read when the state is opened.
inline std::chrono::milliseconds scriptPatience{5000};

// Waits shrink for good once a script ran without end; a new script gets the full time again.
void restoreScriptPatience();

// For each call from native code: time and native work are counted anew.
void renewScriptLimits(lua_State* state);
// An error of the script once its time is over; for native functions that may run long.
void checkScriptTime(lua_State* state);
// The last call was ended so.
bool scriptOverran();
// What scripts make outside of their own memory: a unit is a new object, or 16 bytes of text.
void spendNativeWork(lua_State* state, size_t units);

}  // namespace engine
