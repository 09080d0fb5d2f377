-- Gifts for growing up: one for each level in the table, once.
local activity = require "activity"
local page = require "page"

local growingUp, level = 6, 2

return function(proxy)
    local claimed, chosen = 0, nil
    proxy:getNode "heading":setText "Growing Up"
    proxy:getNode "note":setText "A gift waits at each of these levels."

    local function number(row, column) return QXLuaCallCpp:getConfigAsInt("levelup_bonus", row, column) end
    local function isOpen(row)
        local has = QXLuaCallCpp:getBitOperFlag(claimed, number(row, "id")) == 1
        return not has and QXLuaCallCpp:getUserInfoByKey(level) >= number(row, "level"), has
    end

    local list = page.list(proxy, QXLuaCallCpp:getConfigRows "levelup_bonus", function(cell, index)
        local row = index - 1
        local open, has = isOpen(row)
        page.icon(cell, has and "gift_open.png" or "gift.png")
        page.text(cell, "Level " .. number(row, "level"), 110, 60, 28, page.gold)
        page.text(cell, activity.gifts("levelup_bonus", row), 110, 28, 20)
        page.text(cell, has and "Received" or open and "Tap to claim" or "Not yet", 620, 44, 22,
                  open and page.gold or page.quiet)
    end, function(index)
        if not isOpen(index - 1) then return end
        chosen = index - 1
        activity.claim(growingUp, number(chosen, "id"))
    end)

    function page.listener(id, answer)
        if id == activity.claimed and answer[1] == 1 and chosen then
            QXLuaCallCpp:beginGetPrize()
            QXLuaCallCpp:addGetPrize(activity.gifts("levelup_bonus", chosen))
            QXLuaCallCpp:endGetPrize()
            activity.ask(growingUp)
        end
        if id ~= activity.data or answer[2] ~= growingUp then return end
        claimed = answer[4] or 0
        list:reloadData()
    end
    activity.ask(growingUp)
end
