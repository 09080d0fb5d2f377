-- The gifts for coming every day, and how many days it has been.
local activity = require "activity"
local page = require "page"

local signIn, rows = 51, QXLuaCallCpp:getConfigRows "day_sign"

return function(proxy)
    local days, claimed = 0, 0
    proxy:getNode "heading":setText "Sign In"

    local list = page.list(proxy, rows, function(cell, number)
        local day = QXLuaCallCpp:getConfigAsInt("day_sign", number - 1, "day")
        local has = QXLuaCallCpp:getBitOperFlag(claimed, QXLuaCallCpp:getConfigAsInt("day_sign", number - 1, "id")) == 1
        page.icon(cell, has and "gift_open.png" or "gift.png")
        page.text(cell, "Day " .. day, 110, 60, 28, page.gold)
        page.text(cell, activity.gifts("day_sign", number - 1), 110, 28, 20)
        local left = day - days
        local state = has and "Received" or left == 1 and "Tomorrow" or left > 1 and "In " .. left .. " days" or ""
        page.text(cell, state, 620, 44, 22, has and page.quiet or nil)
    end)

    function page.listener(id, answer)
        if id ~= activity.data or answer[2] ~= signIn then return end
        days, claimed = answer[3] or 0, answer[4] or 0
        proxy:getNode "note":setText("You have come on " .. days .. (days == 1 and " day." or " days.")
            .. " Each gift is yours as soon as you log in.")
        list:reloadData()
    end
    activity.ask(signIn)
end
