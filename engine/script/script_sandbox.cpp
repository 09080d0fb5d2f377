#include "engine/script/script_sandbox.h"

#include <string>

#include "engine/base/log.h"
#include "engine/io/files.h"

namespace engine {
namespace {

constexpr int stepsBetweenLooks = 100000;
constexpr int looksAllowed = 3000;  // seconds on a slow device
int looksLeft = looksAllowed;

void look(lua_State* state, lua_Debug* place) {
    if (--looksLeft >= 0) return;
    // Now at every step, or a pcall in a loop would swallow the error and go on.
    lua_sethook(state, look, LUA_MASKCOUNT, 1);
    lua_getinfo(state, "Sl", place);
    luaL_error(state, "%s:%d: runs without end", place->short_src, place->currentline);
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
        line.append(text, length);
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
    size_t length = 0;
    const char* text = luaL_checklstring(state, 1, &length);
    return finishLoad(state, loadScriptText(state, text, length, luaL_optstring(state, 2, text)));
}

// load(function, name): the function gives the text piece by piece.
int loadPieces(lua_State* state) {
    luaL_checktype(state, 1, LUA_TFUNCTION);
    std::string text;
    for (;;) {
        lua_pushvalue(state, 1);
        lua_call(state, 0, 1);
        size_t length = 0;
        const char* piece = lua_tolstring(state, -1, &length);
        if (!piece && !lua_isnil(state, -1)) return luaL_error(state, "reader function must return a string");
        if (length == 0) break;
        text.append(piece, length);
        lua_pop(state, 1);
    }
    return finishLoad(state,
                      loadScriptText(state, text.data(), text.size(), luaL_optstring(state, 2, "=(load)")));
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
    std::string tried;
    for (size_t begin = 0; begin < patterns.size();) {
        const size_t end = std::min(patterns.find(';', begin), patterns.size());
        const std::string path =
            replaceAll(patterns.substr(begin, end - begin), '?', replaceAll(name, '.', "/"));
        begin = end + 1;
        if (!files().exists(path) || !files().owns(path)) {
            tried += "\n\tno file '" + path + "'";
            continue;
        }
        const std::string text = files().readText(path);
        if (loadScriptText(state, text.data(), text.size(), ("@" + path).c_str()) == 0) return 1;
        return luaL_error(state, "error loading module '%s':\n\t%s", name.c_str(), lua_tostring(state, -1));
    }
    lua_pushlstring(state, tried.data(), tried.size());
    return 1;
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
    for (int loader = 3; loader <= 4; ++loader) {
        lua_pushnil(state);
        lua_rawseti(state, -2, loader);
    }
    lua_pop(state, 2);
}

}  // namespace

void openSandbox(lua_State* state) {
    openLibrary(state, "", luaopen_base);
    openLibrary(state, LUA_LOADLIBNAME, luaopen_package);
    openLibrary(state, LUA_TABLIBNAME, luaopen_table);
    openLibrary(state, LUA_STRLIBNAME, luaopen_string);
    openLibrary(state, LUA_MATHLIBNAME, luaopen_math);
    limitPackages(state);
    lua_pushvalue(state, LUA_GLOBALSINDEX);
    removeFields(state, {"dofile", "loadfile"});
    lua_pop(state, 1);
    lua_register(state, "load", loadPieces);
    lua_register(state, "loadstring", loadString);
    lua_register(state, "print", print);
    renewScriptSteps(state);
}

int loadScriptText(lua_State* state, const char* text, size_t length, const char* name) {
    if (length > 0 && text[0] == LUA_SIGNATURE[0]) {
        lua_pushfstring(state, "%s: bytecode is refused", name);
        return LUA_ERRSYNTAX;
    }
    return luaL_loadbuffer(state, text, length, name);
}

void renewScriptSteps(lua_State* state) {
    looksLeft = looksAllowed;
    lua_sethook(state, look, LUA_MASKCOUNT, stepsBetweenLooks);
}

}  // namespace engine
