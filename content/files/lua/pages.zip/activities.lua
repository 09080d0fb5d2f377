-- Everything that the servers have in store, to choose from.
local activity = require "activity"
local page = require "page"

local pages = { unpack(activity.daily) }
table.insert(pages,
    { screen = 2, title = "Handbook", about = "Every general there is, and who is yours", icon = "book.png" })

return function(proxy)
    proxy:getNode "heading":setText "Activities"
    proxy:getNode "note":setText "Something for every day. Tap a row to open it."
    page.list(proxy, #pages, function(cell, number)
        local entry = pages[number]
        local function told(column) return QXLuaCallCpp:getConfigAsString("active", activity.row(entry.id), column) end
        page.icon(cell, entry.icon)
        page.text(cell, entry.title or told "name", 110, 60, 28, page.gold)
        page.text(cell, entry.about or told "descript", 110, 28, 20)
    end, function(number)
        local entry = pages[number]
        if entry.screen then QXLuaCallCpp:luatoxxui(entry.screen) else page.open(entry.page, "activities") end
    end)
end
