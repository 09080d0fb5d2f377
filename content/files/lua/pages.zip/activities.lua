-- Everything that the servers have in store, to choose from.
local activity = require "activity"
local page = require "page"

local pages = { { id = 51, name = "sign_in", icon = "calendar.png" }, { id = 110, name = "online_gifts", icon = "clock.png" } }

return function(proxy)
    proxy:getNode "heading":setText "Activities"
    proxy:getNode "note":setText "Something for every day. Tap a row to open it."
    page.list(proxy, #pages, function(cell, number)
        local row = activity.row(pages[number].id)
        page.icon(cell, pages[number].icon)
        page.text(cell, QXLuaCallCpp:getConfigAsString("active", row, "name"), 110, 60, 28, page.gold)
        page.text(cell, QXLuaCallCpp:getConfigAsString("active", row, "descript"), 110, 28, 20)
    end, function(number) page.open(pages[number].name, "activities") end)
end
