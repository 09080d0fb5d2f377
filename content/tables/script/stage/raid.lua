-- A boss whom all players fight together: what counts is how much he loses in the time there is.
local function raid(boss)
    return stage {
        level = 20, enemy = {3, 4}, win = 0, fall = {boss}, arms = {1, 2}, raids = {70, 40, 1},
        aim = "Hurt him as much as you can.",
        goals = {win(), within(120), unbroken()},
        start = function(c)
            c:SetInitRes(250, 150)
            c:SummonHeroWithDmgBuff(3, boss, 0, 0, 100)
            c:MoveHero(boss, 2)
        end,
    }
end
