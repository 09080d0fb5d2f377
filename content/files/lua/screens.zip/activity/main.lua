-- The way into every page that comes with the content: the game sets which one it wants and runs this file.
local page = require "page"
local message = require "message"

-- Every answer of the servers while one of these pages is up.
function recvNetMsg(id, payload)
    if page.listener then page.listener(id, message.read(payload)) end
end

-- Once a second while something is being loaded.
function tohereDispatchEvent() end

local hub = 10000
-- The tavern has two numbers, for beginners and for everyone else.
local pages = { [24] = "level_gifts", [51] = "sign_in", [110] = "online_gifts", [1001] = "tavern", [1002] = "tavern" }

page.listener = nil
local id = QXLuaCallCpp:getRunActiveId()
local scene = director():runningScene()
if id == hub then
    require "hub_panel" (scene)
else
    page.build(scene, pages[id] or "activities")
end
