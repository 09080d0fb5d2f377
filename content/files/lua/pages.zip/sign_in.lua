-- The gifts for coming every day, and how many days it has been.
local gifts = require "gifts"

local signIn = 51

return function(proxy)
    local days = 0
    proxy:getNode "heading":setText "Sign In"
    gifts.list(proxy, {
        id = signIn, table = "day_sign", rows = gifts.rows "day_sign", key = "id",
        title = function(gift) return "Day " .. gift "day" end,
        waiting = function(gift)
            local left = gift "day" - days
            return left == 1 and "Tomorrow" or left > 1 and "In " .. left .. " days" or ""
        end,
        news = function(progress)
            days = progress
            proxy:getNode "note":setText("You have come on " .. days .. (days == 1 and " day." or " days.")
                .. " Each gift is yours as soon as you log in.")
        end
    })
end
