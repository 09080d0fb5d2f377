-- Gifts for growing up: one for each level in the table, once.
local gifts = require "gifts"
local page = require "page"

local growingUp, level = 6, 2

return function(proxy)
    proxy:getNode "heading":setText "Growth"
    proxy:getNode "note":setText "A gift waits at each of these levels."
    gifts.list(proxy, {
        id = growingUp, table = "levelup_bonus", rows = gifts.rows "levelup_bonus", key = "id",
        title = function(gift) return "Level " .. gift "level" end,
        isDue = function(gift) return QXLuaCallCpp:getUserInfoByKey(level) >= gift "level" end,
        waiting = function() return "Not yet" end
    })
end
