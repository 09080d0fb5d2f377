/*
 * Builds the Lua state that scripts run in and loads their text into it. openSandbox makes the
 * state on an allocator that counts bytes against a limit, opens five libraries, then takes away
 * or replaces functions in them; this order matters, since the replacements wrap or delete what is
 * already there. Text from `load`, `loadstring` and `require` reaches the compiler through
 * loadScriptText. WholeMemory lifts the limit of the same allocator for a while, so that native
 * work can finish when a script has used up its share.
 */
#include "engine/script/script_sandbox.h"

#include <climits>
#include <cstdlib>
#include <string>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"
#include "engine/script/script_limits.h"
#include "engine/script/script_patterns.h"

namespace engine {
namespace {

constexpr size_t longestScript = 1 << 20;
constexpr size_t longestPath = 1 << 16;
constexpr size_t longestPrinted = 1 << 12;

struct Memory {
    size_t used = 0;
    size_t limit = mostLuaMemory;
};

void* allocate(void* owner, void* block, size_t had, size_t wanted) {
    auto* memory = static_cast<Memory*>(owner);
    // Lua gives the old size as `had`, 0 for a new block. With 100 bytes left, growing a block
    // from 50 to 200 needs 150 more and is refused, which Lua turns into a memory error.
    if (wanted > had && memory->used + wanted - had > memory->limit) return nullptr;
    void* moved = wanted == 0 ? nullptr : std::realloc(block, wanted);
    if (wanted == 0) std::free(block);
    // When a block shrinks from 200 to 50 the unsigned difference wraps, and the sum still comes
    // out 150 lower. If realloc fails, the old block lives on, so the count stays.
    if (moved || wanted == 0) memory->used += wanted - had;
    return moved;
}

size_t& limitOf(lua_State* state) {
    void* memory = nullptr;
    lua_getallocf(state, &memory);
    return static_cast<Memory*>(memory)->limit;
}

int print(lua_State* state) {
    std::string line;
    const int count = lua_gettop(state);
    lua_getglobal(state, "tostring");
    for (int i = 1; i <= count; ++i) {
        lua_pushvalue(state, count + 1);
        lua_pushvalue(state, i);
        lua_call(state, 1, 1);
        size_t length = 0;
        const char* text = lua_tolstring(state, -1, &length);
        if (!text) return luaL_error(state, "'tostring' must return a string to 'print'");
        if (i > 1) line += '\t';
        line.append(text, std::min(length, longestPrinted));
        lua_pop(state, 1);
    }
    log(line);
    return 0;
}

// nil and the message, as Lua's own loaders answer.
int finishLoad(lua_State* state, int status) {
    if (status == 0) return 1;
    lua_pushnil(state);
    lua_insert(state, -2);
    return 2;
}

int loadString(lua_State* state) {
    checkScriptTime(state);
    size_t length = 0;
    const char* text = luaL_checklstring(state, 1, &length);
    return finishLoad(state, loadScriptText(state, text, length, luaL_optstring(state, 2, text)));
}

// load(function, name): the function gives the text piece by piece.
int loadPieces(lua_State* state) {
    luaL_checktype(state, 1, LUA_TFUNCTION);
    const char* name = luaL_optstring(state, 2, "=(load)");
    luaL_Buffer text;  // counts as the script's memory
    luaL_buffinit(state, &text);
    // The length starts at 1 just to enter the loop. nil and an empty string both give length 0
    // and end it; a number counts as text.
    for (size_t length = 1; length > 0;) {
        checkScriptTime(state);
        lua_pushvalue(state, 1);
        lua_call(state, 0, 1);
        if (!lua_tolstring(state, -1, &length) && !lua_isnil(state, -1))
            return luaL_error(state, "reader function must return a string");
        if (length > 0)
            luaL_addvalue(&text);
        else
            lua_pop(state, 1);
    }
    luaL_pushresult(&text);
    size_t length = 0;
    const char* whole = lua_tolstring(state, -1, &length);
    return finishLoad(state, loadScriptText(state, whole, length, name));
}

std::string replaceAll(std::string text, char from, const std::string& to) {
    for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
        text.replace(at, 1, to);
    return text;
}

// The loader behind `require`: tries each pattern of package.path in the game's own files.
int findModule(lua_State* state) {
    const std::string name = luaL_checkstring(state, 1);
    lua_getglobal(state, "package");
    lua_getfield(state, -1, "path");
    const std::string patterns = lua_isstring(state, -1) ? lua_tostring(state, -1) : "";
    if (name.size() > 255 || patterns.size() > longestPath) return luaL_error(state, "module name too long");
    std::string tried;
    for (size_t begin = 0; begin < patterns.size();) {
        const size_t end = std::min(patterns.find(';', begin), patterns.size());
        // Module `a.b` with the pattern `lib/?.lua` gives `lib/a/b.lua`: the dots of the name are
        // changed before it is put in, so the one in the pattern stays.
        const std::string path =
            replaceAll(patterns.substr(begin, end - begin), '?', replaceAll(name, '.', "/"));
        begin = end + 1;
        if (!files().exists(path) || !files().owns(path)) {
            tried += "\n\tno file '" + path + "'";
            continue;
        }
        const std::string text = files().readText(path);
        const bool loaded = loadScriptText(state, text.data(), text.size(), ("@" + path).c_str()) == 0;
        // An empty file compiles to a chunk that does nothing, so loading it succeeds and the
        // notice is the one sign of it here.
        if (!loaded || text.empty()) notices().post(fileUnreadable, path);
        if (loaded) return 1;
        return luaL_error(state, "error loading module '%s':\n\t%s", name.c_str(), lua_tostring(state, -1));
    }
    // A string as answer tells `require` that nothing was found; it adds the text to its error
    // message.
    lua_pushlstring(state, tried.data(), tried.size());
    return 1;
}

// With an end far from its start the library's own writes beyond the stack.
int unpack(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);
    // 64 bits, so that the count can't overflow: from the lowest int to the highest there are 2^32
    // entries, which as an int would wrap to 0.
    const int64_t first = luaL_optint(state, 2, 1);
    const int64_t last = lua_isnoneornil(state, 3) ? int64_t(lua_objlen(state, 1)) : luaL_checkint(state, 3);
    if (first > last) return 0;
    const int64_t count = last - first + 1;
    if (count > INT_MAX || !lua_checkstack(state, int(count)))
        return luaL_error(state, "too many results to unpack");
    for (int64_t i = first; i <= last; ++i) lua_rawgeti(state, 1, int(i));
    return int(count);
}

// The next three call the library's own function on the same arguments.
int insertChecked(lua_State* state) {
    // The library moves entries up one by one until it reaches the position; with -2000000000 that
    // would be one native call of some two billion steps.
    if (lua_gettop(state) > 2) luaL_argcheck(state, luaL_checkint(state, 2) > 0, 2, "position out of bounds");
    return lua_tocfunction(state, lua_upvalueindex(1))(state);
}

int repeatChecked(lua_State* state) {
    size_t length = 0;
    luaL_checklstring(state, 1, &length);
    if (length == 0) lua_settop(state, 1);  // without end when asked for often enough
    return length == 0 ? 1 : lua_tocfunction(state, lua_upvalueindex(1))(state);
}

// A whole window of steps could be calls of what takes a second on full memory.
int callTimed(lua_State* state) {
    checkScriptTime(state);
    return lua_tocfunction(state, lua_upvalueindex(1))(state);
}

// Comparisons written in Lua are steps, after which the time is looked at.
constexpr char sortInSteps[] =
    "local sort = table.sort "
    "function table.sort(list, before)"
    "  sort(list, before and function(a, b) return before(a, b) end or function(a, b) return a < b end)"
    "end";

// The library's function becomes upvalue 1 of the guard, which is where the guards look for it.
// The library must be open already.
void guardFunction(lua_State* state, const char* library, const char* name, lua_CFunction guard) {
    lua_getglobal(state, library);
    lua_getfield(state, -1, name);
    lua_pushcclosure(state, guard, 1);
    lua_setfield(state, -2, name);
    lua_pop(state, 1);
}

void openLibrary(lua_State* state, const char* name, lua_CFunction open) {
    lua_pushcfunction(state, open);
    lua_pushstring(state, name);
    lua_call(state, 1, 0);
}

void removeFields(lua_State* state, std::initializer_list<const char*> names) {
    for (const char* name : names) {
        lua_pushnil(state);
        lua_setfield(state, -2, name);
    }
}

void limitPackages(lua_State* state) {
    lua_getglobal(state, "package");
    removeFields(state, {"loadlib", "cpath", "config"});
    lua_pushliteral(state, "");
    lua_setfield(state, -2, "path");
    lua_getfield(state, -1, "loaders");  // the first looks into package.preload, the others at the disk
    lua_pushcfunction(state, findModule);
    lua_rawseti(state, -2, 2);
    // `require` stops at the first empty place in this list, so findModule is the last one asked.
    for (int loader = 3; loader <= 4; ++loader) {
        lua_pushnil(state);
        lua_rawseti(state, -2, loader);
    }
    lua_pop(state, 2);
}

// xpcall(function, handler). Lua's own calls the handler where the error happened: for one that ends a script
// which runs too long, that is where nobody looks at the time.
int callHandled(lua_State* state) {
    luaL_checkany(state, 2);
    lua_settop(state, 2);
    lua_insert(state, 1);
    const bool succeeded = lua_pcall(state, 0, LUA_MULTRET, 0) == 0;
    // The stack now holds the handler and the error. If the handler fails too, its own error
    // stands in for its answer. The failed function has been unwound by now, so a traceback made
    // here doesn't show it.
    if (!succeeded) lua_pcall(state, 1, 1, 0);
    lua_pushboolean(state, succeeded);
    // With results r1 and r2 the stack is handler, r1, r2, true, and `true` takes the handler's
    // place. After a failure it is answer, false, and `false` goes beneath.
    if (succeeded)
        lua_replace(state, 1);
    else
        lua_insert(state, 1);
    return lua_gettop(state);
}

// Nothing that runs while the collector does, or that calls native functions without end.
void limitLibraries(lua_State* state) {
    lua_pushvalue(state, LUA_GLOBALSINDEX);
    // dofile and loadfile would read the disk themselves. newproxy makes userdata with a
    // metatable, whose __gc would let a script's function run inside the collector.
    removeFields(state, {"dofile", "loadfile", "newproxy"});
    lua_getglobal(state, LUA_TABLIBNAME);
    removeFields(state, {"foreach", "foreachi"});
    lua_getglobal(state, LUA_STRLIBNAME);
    addPatternFunctions(state);
    lua_pop(state, 3);
    lua_register(state, "load", loadPieces);
    lua_register(state, "loadstring", loadString);
    lua_register(state, "print", print);
    lua_register(state, "xpcall", callHandled);
    lua_register(state, "unpack", unpack);
    guardFunction(state, LUA_TABLIBNAME, "insert", insertChecked);
    guardFunction(state, LUA_STRLIBNAME, "rep", repeatChecked);
    guardFunction(state, LUA_TABLIBNAME, "concat", callTimed);
    guardFunction(state, LUA_TABLIBNAME, "maxn", callTimed);
    guardFunction(state, "_G", "collectgarbage", callTimed);
    // To be run once, since the chunk wraps whatever `sort` it finds. The size leaves out the
    // closing zero.
    luaL_loadbuffer(state, sortInSteps, sizeof sortInSteps - 1, "=table.sort");
    lua_call(state, 0, 0);
}

}  // namespace

std::shared_ptr<lua_State> openSandbox() {
    restoreScriptPatience();
    beginMeasuringMemory();
    auto* memory = new Memory;
    // The deleter runs for a null state too, so Memory is freed when lua_newstate fails. lua_close
    // frees its blocks through allocate, which is why Memory goes last.
    std::shared_ptr<lua_State> owner(lua_newstate(allocate, memory), [memory](lua_State* state) {
        memory->limit = SIZE_MAX;  // what is collected now must not fail
        if (state) lua_close(state);
        delete memory;
    });
    lua_State* state = owner.get();
    if (!state) return owner;
    openLibrary(state, "", luaopen_base);
    openLibrary(state, LUA_LOADLIBNAME, luaopen_package);
    openLibrary(state, LUA_TABLIBNAME, luaopen_table);
    openLibrary(state, LUA_STRLIBNAME, luaopen_string);
    openLibrary(state, LUA_MATHLIBNAME, luaopen_math);
    limitPackages(state);
    limitLibraries(state);
    // The first release of a reference takes memory, and later ones happen where an error can't be caught.
    lua_pushboolean(state, true);
    luaL_unref(state, LUA_REGISTRYINDEX, luaL_ref(state, LUA_REGISTRYINDEX));
    return owner;
}

int loadScriptText(lua_State* state, const char* text, size_t length, const char* name) {
    // A refusal looks like a syntax error to callers: the message on the stack and LUA_ERRSYNTAX.
    // One byte is enough to judge by, since Lua itself tells bytecode from text by the first. A
    // text of exactly 1048576 bytes still passes.
    const char* refusal = length > longestScript                      ? "too long"
                          : length > 0 && text[0] == LUA_SIGNATURE[0] ? "bytecode is refused"
                                                                      : nullptr;
    if (!refusal) return luaL_loadbuffer(state, text, length, name);
    lua_pushfstring(state, "%s: %s", name, refusal);
    return LUA_ERRSYNTAX;
}

// limit_ is declared first and so is bound before the exchange writes through it. Nested ones must
// end in reverse order: the inner one puts back SIZE_MAX, the outer one the real limit.
WholeMemory::WholeMemory(lua_State* state)
    : limit_(limitOf(state)), before_(std::exchange(limit_, SIZE_MAX)) {}

void collectScriptGarbage(lua_State* state) {
    const WholeMemory whole(state);
    lua_gc(state, LUA_GCCOLLECT, 0);
    // A script may have stopped the collector with collectgarbage("stop"); this turns it on again.
    lua_gc(state, LUA_GCRESTART, 0);
}

}  // namespace engine
