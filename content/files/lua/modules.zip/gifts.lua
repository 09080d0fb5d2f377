-- The gifts of an activity, as a list on a page.
local activity = require "activity"
local page = require "page"
local gifts = {}

-- Those of a table, counted from 0: all, or the ones with that number in a column.
function gifts.rows(name, column, wanted)
    local rows = {}
    for row = 0, QXLuaCallCpp:getConfigRows(name) - 1 do
        if not column or QXLuaCallCpp:getConfigAsInt(name, row, column) == wanted then table.insert(rows, row) end
    end
    return rows
end

-- `plan` tells of them. Its functions are given a gift: gift "level" is the number in that column.
--   id, table, rows  the activity, and where its gifts stand
--   key, first       the column that numbers them, and how many the servers count before; none when missing
--   title (gift)
--   isDue (gift)     whether the player may claim it; missing where gifts come by themselves
--   waiting (gift)   what a gift says until then
--   news (progress)  how far the servers say that the player is; may be missing
function gifts.list(proxy, plan)
    local claimed, chosen = 0, nil

    -- The gift, whether the player has it, and whether he may claim it.
    local function read(row)
        local function gift(column) return QXLuaCallCpp:getConfigAsInt(plan.table, row, column) end
        local has = QXLuaCallCpp:getBitOperFlag(claimed, gift(plan.key) + (plan.first or 0)) == 1
        return gift, has, not has and plan.isDue and plan.isDue(gift)
    end

    local function isOpen(index) return (select(3, read(plan.rows[index]))) end
    local list = page.list(proxy, #plan.rows, function(cell, index)
        local gift, has, open = read(plan.rows[index])
        page.row(cell, plan.title(gift), "", has and "gift_open.png" or "gift.png")
        page.gains(cell, activity.gains(plan.table, plan.rows[index]), 108, 36)
        if open then
            local claim = Sprite:create "ui/mission/lingqu.png"
            claim:setPosition(880, 53)
            cell:addChild(claim)
        else
            local state = page.text(cell, has and "Claimed" or plan.waiting(gift), 880, 53, 20, page.quiet)
            state:setAnchor(vec2(0.5, 0.5))
        end
    end, function(index)
        if not isOpen(index) then return end
        chosen = plan.rows[index]
        activity.claim(plan.id, (read(chosen))(plan.key))
    end, isOpen)

    function page.listener(id, answer)
        if id == activity.claimed and answer[1] == 1 and chosen then
            QXLuaCallCpp:beginGetPrize()
            for _, gain in ipairs(activity.gains(plan.table, chosen)) do
                QXLuaCallCpp:addGetItem(gain.id, gain.count)
            end
            QXLuaCallCpp:endGetPrize()
            activity.ask(plan.id)
        end
        if id ~= activity.data or answer[2] ~= plan.id then return end
        claimed = answer[4] or 0
        if plan.news then plan.news(answer[3] or 0) end
        list:reloadData()
    end
    activity.ask(plan.id)
    return list
end

return gifts
