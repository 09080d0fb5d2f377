-- A bridge to take in time.
Chapter6 = stage {
    level = 6, enemy = {3, 4}, win = 4, arms = {1, 2}, guards = 2, muster = {14, 5}, walls = 170,
    raids = {120, 60, 1},
    aim = "Take both cities beyond the river. Their host arrives after 90 seconds.",
    goals = {
        win(),
        {"Take the near city before the host arrives", function(_, self) return self.early and 1 or 0 end},
        sparing(8),
    },
    first = {"A host comes down from the north in a minute and a half. Take the city behind the bridge " ..
        "before, and it will turn back!"},
    taken = {
        [3] = function(c, plan)
            if c:GetUseTime() >= 90 then return end
            plan.turned = true
            Chapter6.early = true
            say(c, nil, "The bridge is ours! The host sees our flags and turns back.")
        end,
    },
    story = {
        {90, function(c, plan)
            if plan.turned then return end
            say(c, nil, "Too late: there they are!")
            for i = 1, 3 do march(c, plan, 53, i, 100 + i, 3) end
        end},
    },
}
