-- Everything that the servers have in store, to choose from.
local activity = require "activity"
local page = require "page"

local guild = 3 -- the screen's number

return function(proxy)
    local pages = activity.today()
    proxy:getNode "heading":setText "Events"
    proxy:getNode "note":setText "Something for every day. Tap a row to open it."
    page.list(proxy, #pages + 1, function(cell, number)
        local entry = pages[number]
        if not entry then
            return page.row(cell, "Guilds", "Found one, join one, and grow together.", "flag.png")
        end
        local function told(column) return QXLuaCallCpp:getConfigAsString("active", activity.row(entry.id), column) end
        page.row(cell, told "name", told "descript", entry.icon)
    end, function(number)
        if not pages[number] then return QXLuaCallCpp:luatoxxui(guild) end
        local entry = pages[number]
        if entry.screen then return QXLuaCallCpp:luatoxxui(entry.screen) end
        page.open(entry.page, "activities")
    end)
end
