-- What duels bring: honour, and the goods that it buys.
local page = require "page"

local prizes = {
    { "15 honour", "For each victory, at once" },
    { "A tenth of your score", "In honour, when the season ends" },
    { "Goods", "The shop of honour sells souls, stones and gems" }
}

return function(proxy)
    proxy:getNode "heading":setText "Prizes"
    page.list(proxy, #prizes, function(cell, row)
        page.text(cell, prizes[row][1], 40, 60, 26, page.gold)
        page.text(cell, prizes[row][2], 40, 28, 20)
    end)
end
