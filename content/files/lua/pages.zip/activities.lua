-- Everything that the servers have in store, to choose from.
local activity = require "activity"
local page = require "page"

local pages = activity.daily

return function(proxy)
    proxy:getNode "heading":setText "Events"
    proxy:getNode "note":setText "Something for every day. Tap a row to open it."
    page.list(proxy, #pages, function(cell, number)
        local entry = pages[number]
        local function told(column) return QXLuaCallCpp:getConfigAsString("active", activity.row(entry.id), column) end
        page.icon(cell, entry.icon)
        page.text(cell, told "name", 110, 60, 28, page.gold)
        page.text(cell, told "descript", 110, 28, 20)
    end, function(number) page.open(pages[number].page, "activities") end)
end
