-- Gifts for the time that a new player plays on each of the first days.
local activity = require "activity"
local page = require "page"

local onlineTime, giftsADay, registered = 110, 6, 27
local secondsADay = 86400

local function rowsOf(day)
    local rows = {}
    for row = 0, QXLuaCallCpp:getConfigRows "online_bonus" - 1 do
        if QXLuaCallCpp:getConfigAsInt("online_bonus", row, "day") == day then table.insert(rows, row) end
    end
    return rows
end

return function(proxy)
    local played, claimed, chosen = 0, 0, nil
    local day = math.floor((GameGlobal:instance():getServerTime() - QXLuaCallCpp:getUserInfoByKey(registered)) / secondsADay)
    local rows = rowsOf(day + 1)
    proxy:getNode "heading":setText "Time Well Spent"

    local function number(row, column) return QXLuaCallCpp:getConfigAsInt("online_bonus", row, column) end
    local function isOpen(row)
        local has = QXLuaCallCpp:getBitOperFlag(claimed, number(row, "line") + giftsADay * day) == 1
        return not has and played >= number(row, "time"), has
    end

    local list = page.list(proxy, #rows, function(cell, index)
        local row = rows[index]
        local open, has = isOpen(row)
        page.icon(cell, has and "gift_open.png" or "gift.png")
        local minutes = number(row, "time") / 60
        page.text(cell, minutes .. (minutes == 1 and " minute" or " minutes"), 110, 60, 28, page.gold)
        page.text(cell, activity.gifts("online_bonus", row), 110, 28, 20)
        page.text(cell, has and "Received" or open and "Tap to claim" or "Play on", 620, 44, 22,
                  open and page.gold or page.quiet)
    end, function(index)
        if not isOpen(rows[index]) then return end
        chosen = rows[index]
        activity.claim(onlineTime, number(chosen, "line"))
    end)

    function page.listener(id, answer)
        if id == activity.claimed and answer[1] == 1 and chosen then
            QXLuaCallCpp:beginGetPrize()
            QXLuaCallCpp:addGetPrize(activity.gifts("online_bonus", chosen))
            QXLuaCallCpp:endGetPrize()
            activity.ask(onlineTime)
        end
        if id ~= activity.data or answer[2] ~= onlineTime then return end
        played, claimed = answer[3] or 0, answer[4] or 0
        proxy:getNode "note":setText(#rows == 0 and "These gifts were for your first days. There will be others."
            or "You have played for " .. math.floor(played / 60) .. " minutes today.")
        list:reloadData()
    end
    activity.ask(onlineTime)
end
