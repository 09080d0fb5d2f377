-- How duels go.
local page = require "page"

local rules = {
    { "Fight a line-up", "The servers choose a player of about your score. The computer leads his troops." },
    { "Take his city", "You have five minutes. Nobody can raise new troops without a free general." },
    { "Rest", "After each duel your troops rest for two minutes. Ingots end the rest." },
    { "Rise", "A victory brings 20 points, a defeat costs 10. The season lasts for 30 days." }
}

return function(proxy)
    proxy:getNode "heading":setText "Rules"
    page.list(proxy, #rules, function(cell, row)
        page.text(cell, rules[row][1], 40, 60, 26, page.gold)
        page.text(cell, rules[row][2], 40, 28, 19)
    end)
end
