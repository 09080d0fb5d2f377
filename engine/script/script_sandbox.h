#pragma once
// What scripts can use of Lua itself. They are downloaded and may be hostile: nothing of it leaves the game's
// own files, touches foreign memory, or ends or holds up the process. Native code touches the state only in
// protected calls, since memory can run out at any point.

#include <lua.hpp>
#include <memory>

namespace engine {

constexpr size_t mostLuaMemory = 64 << 20;
std::shared_ptr<lua_State> openSandbox();

// Like luaL_loadbuffer, for text only: bytecode is not checked by Lua and could do anything.
int loadScriptText(lua_State* state, const char* text, size_t length, const char* name);

// As long as it lives, nothing fails for want of the scripts' own memory.
class WholeMemory {
  public:
    explicit WholeMemory(lua_State* state);
    WholeMemory(const WholeMemory&) = delete;
    ~WholeMemory() { limit_ = before_; }

  private:
    size_t& limit_;
    const size_t before_;
};

// Never fails, also when the memory of the scripts is full or their collector stopped.
void collectScriptGarbage(lua_State* state);

}  // namespace engine
