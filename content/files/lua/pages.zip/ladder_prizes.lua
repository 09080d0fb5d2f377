-- What a place on the ladder brings.
local page = require "page"

local prizes = {
    { "Every day", "General points and coins, as many as your place is worth" },
    { "The first place", "200 general points and 50000 coins" },
    { "Each place below", "5 general points and 1000 coins less" }
}

return function(proxy) page.explain(proxy, "Rewards", prizes) end
