-- Gifts for the time that a new player plays on each of the first days.
local activity = require "activity"
local gifts = require "gifts"
local page = require "page"

local onlineTime, giftsADay = 110, 6

local function minutesIn(seconds)
    local minutes = math.floor(seconds / 60)
    return minutes .. (minutes == 1 and " minute" or " minutes")
end

return function(proxy)
    local played = 0
    local day = activity.daysHere()
    local rows = gifts.rows("online_bonus", "day", day + 1)
    proxy:getNode "heading":setText "Rewards"

    local function tell()
        if #rows == 0 then proxy:getNode "note":setPosition(512, 380) end
        proxy:getNode "note":setText(#rows == 0 and "These gifts were for your first days."
            or "You have played for " .. minutesIn(played) .. " today.")
    end
    local list = gifts.list(proxy, {
        id = onlineTime, table = "online_bonus", rows = rows, key = "line", first = giftsADay * day,
        title = function(gift) return minutesIn(gift "time") end,
        isDue = function(gift) return played >= gift "time" end,
        waiting = function() return "Play on" end,
        news = function(progress)
            played = progress
            tell()
        end
    })
    proxy:schedule("played", 1, function()
        if activity.daysHere() ~= day then return page.again() end -- which has gifts of its own
        played = played + 1
        if played % 60 ~= 0 then return end
        tell()
        list:reloadData()
    end)
end
