-- A boss with three faces.
local function rises(c, text, skill)
    if c:HeroDeadId(3) then return end
    say(c, 28, text)
    local x, y = c:GetEnemyPos(2)
    if x > 0 then c:CastSkillEx(skill, 1, 1, x, y) end
end
Chapter10 = stage {
    level = 10, enemy = {3, 4}, win = 4, fall = {3}, arms = {1, 2, 5}, raids = {90, 45, 1},
    aim = "Defeat Zhang Jiao and take his cities.",
    goals = {win(), within(260), sparing(10)},
    first = {"The blue heaven is dead. Come over the river, and I will show you the yellow one.", 28},
    story = {
        {50, function(c) rises(c, "Feel the thunder!", 2) end},
        {100, function(c) rises(c, "Now the fire!", 1) end},
    },
    taken = {
        [3] = function(c)
            c:SummonHero(4, 3, 0, 0)
            c:MoveHero(3, 3)
            say(c, 28, "Enough! I come myself.")
        end,
    },
    slain = {
        [3] = function(c)
            say(c, nil, "The healer has fallen, and his people lay down their scarves. Take the last city!")
        end,
    },
}
