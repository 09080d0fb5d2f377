-- How far the player has come in an activity, and what it gives.
local message = require "message"
local activity = {
    data = 0x1001004a,    -- result, activity, progress, claimed
    claimed = 0x1001003f, -- result, activity
    -- Those with something for every day, and their pages, or numbers of the game's own screens. Some are only for a
    -- player's first days.
    daily = {
        { id = 13, screen = 5, icon = "ingots.png", days = 7 },
        { id = 51, page = "sign_in", icon = "calendar.png" },
        { id = 110, page = "online_gifts", icon = "clock.png", days = 3 }
    }
}

-- Midnights since the player registered.
function activity.daysHere()
    local registered = 27  -- of his attributes
    return daysBetween(QXLuaCallCpp:getUserInfoByKey(registered), GameGlobal:instance():getServerTime())
end

-- Of the daily ones, those that have something for him.
function activity.today()
    local entries = {}
    for _, entry in ipairs(activity.daily) do
        if not entry.days or activity.daysHere() < entry.days then table.insert(entries, entry) end
    end
    return entries
end

function activity.ask(id) message.ask(0x10000042, { 1, id }, activity.data) end
function activity.claim(id, step) message.ask(0x1000003b, { 1, id, 2, step }, activity.claimed) end

-- What a row of a table gives, for page.gains().
function activity.gains(table_, row)
    local coins, ingots, generalPoints = -1, -2, -9
    local gains = {}
    local function add(id, count)
        if count > 0 then table.insert(gains, { id = id, count = count }) end
    end
    local function number(column) return QXLuaCallCpp:getConfigAsInt(table_, row, column) end
    add(coins, number "money")
    add(ingots, number "rmb" + number "yuanbao")
    add(generalPoints, number "hero_point")
    for _, column in ipairs { "item_drop", "bonus" } do
        for id, count in QXLuaCallCpp:getConfigAsString(table_, row, column):gmatch "{(%d+),(%d+)}" do
            add(tonumber(id), tonumber(count))
        end
    end
    return gains
end

-- The row of "active" for an activity, counted from 0.
function activity.row(id)
    for row = 0, QXLuaCallCpp:getConfigRows "active" - 1 do
        if QXLuaCallCpp:getConfigAsInt("active", row, "id") == id then return row end
    end
end

return activity
