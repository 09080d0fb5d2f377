-- The rules of the points arena, on a panel that the game puts into the season's pages.
local page = require "page"

local panelTag = 100001
local rules = {
    { "Fights", "For six days you challenge players about as strong as you.",
        "Whoever is harder to beat brings more points." },
    { "Spirits", "A fight takes one of your five spirits, at full force all of them.",
        "One rises every half hour. Clarions lift them at once." },
    { "Rewards", "Claim the rewards for season points before the season ends.",
        "All your points together raise your title, which gives strength." },
    { "Exchange", "Spend what you win at any time. Each season has other goods.",
        "On the seventh day nobody fights, and the ten best get rewards." },
    { "Afterwards", "A new season begins, and everybody has 0 season points.",
        "Points that you have not spent stay yours." }
}

return function(scene)
    local panel = Node:create()
    panel:setTag(panelTag)
    local y = 520
    for _, rule in ipairs(rules) do
        page.text(panel, rule[1], 40, y, 22, page.gold)
        page.text(panel, rule[2], 184, y, 18)
        page.text(panel, rule[3], 184, y - 30, 18, page.quiet)
        y = y - 94
    end
    scene:addChild(panel)
end
