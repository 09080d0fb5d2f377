#pragma once
// How much of the game's time and memory scripts may take. They are downloaded: one that never ends, or asks
// for ever more, must cost the player no more than its own screen.

#include <chrono>
#include <cstddef>
#include <lua.hpp>

namespace engine {

// The longest that native code waits for scripts; read when the state is opened. They save up the time that
// passes between their calls, half of it all, so that frames stay short whatever many handlers do.
inline std::chrono::milliseconds scriptPatience{2000};

// What the whole game may take beyond what it had before there were scripts, for these to get more: several
// times what its largest screen needs.
inline size_t scriptMemory = 256 << 20;

// Waits shrink for good once a script ran without end; a new script gets the full time again.
void restoreScriptPatience();

// False while the scripts have used up their time: the call is left out.
bool scriptsHaveTime();
// Around each call from native code that is not within another.
void beginScriptCall(lua_State* state);
void endScriptCall();

// An error of the script once its time is over; for native functions that may run long.
void checkScriptTime(lua_State* state);
// Ends the whole call with an error, also when the script catches it.
void refuseScript(lua_State* state, const char* why);
// The last call took too much, of whatever, and is not to be made again.
bool scriptOverran();
// What scripts make outside of their own memory in one call: a unit is a new object, or 16 bytes of text.
void spendNativeWork(lua_State* state, size_t units);
// Before such a text is used: shown, one letter takes hundreds of bytes.
void checkText(lua_State* state, size_t length);
// An error when more than `before` is there of what scripts have made, and too much in all.
void checkTally(lua_State* state, size_t objectsBefore, size_t lettersBefore);
// Whether it has grown by a quarter of what was left of a limit since it was last remembered, or was least.
bool scriptsMadeMore(lua_State* state);
void rememberWhatScriptsMade(lua_State* state);
// The same limit for the memory of the whole game.
void beginMeasuringMemory();
void checkMemory(lua_State* state);

}  // namespace engine
