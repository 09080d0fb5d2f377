-- The way into every page that comes with the content: the game sets which one it wants and runs this file.
local page = require "page"
local message = require "message"
local activity = require "activity"

local resultCode, done = 0x20000001, 1

-- Every answer of the servers while one of these pages is up.
function recvNetMsg(id, payload)
    if not page.listener then return end
    local answer = message.read(payload)
    if id == activity.claimed and answer[1] ~= done then QXLuaCallCpp:FireSlot2Int(resultCode, answer[1] or 0) end
    page.listener(id, answer, payload)
end

-- Once a second while something is being loaded.
function tohereDispatchEvent() end

local hub, season = 10000, 100001
-- The tavern has two numbers, for beginners and for everyone else.
local pages = {
    [24] = "level_gifts", [1001] = "tavern", [1002] = "tavern", [100002] = "ladder_prizes",
    [100004] = "duel_rules", [100005] = "duel_prizes"
}
local function toDuels() QXLuaCallCpp:luatoxxui(4) end
local ways = { duel_rules = toDuels, duel_prizes = toDuels }
for _, entry in ipairs(activity.daily) do pages[entry.id] = entry.page end

page.listener = nil
local id = QXLuaCallCpp:getRunActiveId()
local scene = director():runningScene()
if id == hub then
    require "hub_panel" (scene)
elseif id == season then
    require "season_rules" (scene)
else
    local name = pages[id] or "activities"
    page.build(scene, name, ways[name])
end
