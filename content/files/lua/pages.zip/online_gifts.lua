-- Gifts for the time that a new player plays on each of the first days.
local activity = require "activity"
local page = require "page"

local onlineTime, giftsADay, registered = 110, 6, 27

local function dayOf(time) return math.floor(time / 86400) end
local function minutesIn(seconds)
    local minutes = math.floor(seconds / 60)
    return minutes .. (minutes == 1 and " minute" or " minutes")
end

local function rowsOf(day)
    local rows = {}
    for row = 0, QXLuaCallCpp:getConfigRows "online_bonus" - 1 do
        if QXLuaCallCpp:getConfigAsInt("online_bonus", row, "day") == day then table.insert(rows, row) end
    end
    return rows
end

return function(proxy)
    local played, claimed, chosen = 0, 0, nil
    local day = dayOf(GameGlobal:instance():getServerTime()) - dayOf(QXLuaCallCpp:getUserInfoByKey(registered))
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
        page.text(cell, minutesIn(number(row, "time")), 110, 60, 28, page.gold)
        page.text(cell, activity.gifts("online_bonus", row), 110, 28, 20)
        page.text(cell, has and "Received" or open and "Tap to claim" or "Play on", 620, 44, 22,
                  open and page.gold or page.quiet)
    end, function(index)
        if not isOpen(rows[index]) then return end
        chosen = rows[index]
        activity.claim(onlineTime, number(chosen, "line"))
    end)

    local function show()
        proxy:getNode "note":setText(#rows == 0 and "These gifts were for your first days. There will be others."
            or "You have played for " .. minutesIn(played) .. " today.")
        list:reloadData()
    end
    proxy:schedule("played", 1, function()
        played = played + 1
        if played % 60 == 0 then show() end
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
        show()
    end
    activity.ask(onlineTime)
end
