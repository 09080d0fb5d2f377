#include "content/tool/troops.h"

#include <lua.hpp>
#include <memory>
#include <sstream>
#include <stdexcept>

namespace {

// The stage without a battle: first nobody does anything until the time is up, then everything falls. Gives
// back who came meanwhile.
constexpr char kRehearsal[] = R"(
    local sent, now = {}, 0
    local function sendAny() for arm = 1, 5 do sent[arm] = true end end  -- whoever there is
    local function send(_, _, arm)
        if arm >= 1 and arm <= 5 then sent[arm] = true else sendAny() end
    end
    local battle = setmetatable({
        Summon = send,
        SummonArmy = send,
        Monster = sendAny,
        GetUseTime = function() return now end,
        GetSoldierNum = function() return 0 end,
        GetStrongholdSide = function(_, side) return side == 1 end,
    }, {__index = function() return function() return 1, 1 end end})
    local function tell(hook, ...)
        if stage[hook] then stage[hook](battle, ...) end
    end
    tell "Init"
    for second = 1, seconds do
        now = second
        for timer = 1, stage.TimeCountNum or 0 do tell("TimeOut" .. timer) end
    end
    for id = 1, 200 do  -- of cities, generals and armies
        tell("BuildChangeOwner", id, 2, 0)
        tell("ChapterSquadDead", 1, id)
    end
    return sent
)";

// Leaves what it returns on the stack. Mistakes are told by that name.
void run(lua_State* lua, const std::string& text, const std::string& name) {
    // The "=" makes Lua show the name as it stands in its messages. On failure the message lies on
    // top of the stack, where it is picked up for the exception.
    if (luaL_loadbuffer(lua, text.data(), text.size(), ('=' + name).c_str()) != 0 ||
        lua_pcall(lua, 0, LUA_MULTRET, 0) != 0)
        throw std::runtime_error(lua_tostring(lua, -1));
}

}  // namespace

void keepOnlySentTroops(Json::Value& stage) {
    // Closes the state on return and also when a script throws.
    const std::unique_ptr<lua_State, decltype(&lua_close)> state(luaL_newstate(), lua_close);
    lua_State* lua = state.get();
    luaL_openlibs(lua);
    const std::string name = "Chapter" + stage["id"].asString();
    run(lua, stage["point_AI"].asString(), name);
    // The stage's script has to run first, since this chunk looks up the global it defines. For id
    // 5 and limit 90 it starts with "local stage, seconds = Chapter5, 90". The table it returns
    // stays on top of the stack for the loops below.
    run(lua, "local stage, seconds = " + name + ", " + stage["time_limit"].asString() + kRehearsal, name);
    for (const char* column : {"AI_soldier", "normal_soldier", "hard_soldier"}) {
        if (!stage.isMember(column)) continue;
        std::istringstream arms(stage[column].asString());
        std::string kept;
        char separator = 0;
        int arm = 0;
        // Reads pairs of a sign and a number. With arms 1 and 3 sent, "{3,4,5}" is rebuilt as
        // "{3", ",0", ",5": zeros keep the later arms in their positions. The closing brace is
        // read as a sign without a number, which ends the loop, so it is added again afterwards.
        for (int soldier = 0; arms >> separator >> soldier;) {
            lua_rawgeti(lua, -1, ++arm);
            kept += separator + std::to_string(lua_isnil(lua, -1) ? 0 : soldier);
            // Brings the table of sent arms back to the top, where the next lookup expects it.
            lua_pop(lua, 1);
        }
        stage[column] = kept + '}';
    }
}
