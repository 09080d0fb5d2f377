-- Stages that differ only in their numbers.

-- City after city, with reinforcements once on the way.
local function siege(plan)
    plan.arms = plan.arms or {1, 2, 3}
    plan.win = plan.win or 4
    plan.raids = plan.raids or {100, 50, 1}
    plan.goals = {win(), within(plan.time or 280), sparing(plan.squads or 12)}
    plan.aim = plan.aim or "Take all of the enemy's cities."
    plan.story = {{80, function(c)
        if plan.from then march(c, plan, plan.from, 3, 101, c:GetStronghold(2, 1)) end
    end}}
    return stage(plan)
end

-- A general who comes out when his lair has fallen.
local function hunt(plan)
    plan.fall = {plan.boss}
    plan.taken = {[plan.lair] = function(c)
        c:SummonHero(4, plan.boss, 0, 0)
        c:HeroSpeakByType(plan.boss, 2)
        c:MoveHero(plan.boss, plan.lair)
    end}
    return siege(plan)
end
