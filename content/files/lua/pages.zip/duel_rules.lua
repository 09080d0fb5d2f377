-- How duels go.
local page = require "page"

local rules = {
    { "Fight a line-up", "It belongs to a player of about your score. The computer leads it." },
    { "Take his city", "You have five minutes. New troops need a free general." },
    { "Rest", "After each duel your troops rest for two minutes. Ingots end the rest." },
    { "Rise", "A victory brings 20 points, a defeat costs 10. The season lasts for 30 days." }
}

return function(proxy) page.explain(proxy, "Rules", rules) end
