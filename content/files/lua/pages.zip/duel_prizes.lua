-- What duels bring: honour, and the goods that it buys.
local page = require "page"

local prizes = {
    { "15 honour", "For each victory, at once" },
    { "A tenth of your score", "In honour, when the season ends" },
    { "Goods", "The shop of honour sells souls, stones and gems" }
}

return function(proxy) page.explain(proxy, "Rewards", prizes) end
