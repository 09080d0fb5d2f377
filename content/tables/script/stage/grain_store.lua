-- Whoever holds the store eats.
Chapter8 = stage {
    level = 8, enemy = {3, 4}, win = 4, arms = {1, 2}, muster = {12, 5}, raids = {100, 50, 1},
    aim = "Take the grain store, then the town behind it.",
    goals = {win(), within(240), unbroken()},
    first = {"We are short of food, and they are not: their store lies between the walls."},
    start = function(c)
        c:SetInitRes(90, 75)
    end,
    taken = {
        [3] = function(c)
            c:SetInitRes(250, 250)
            say(c, nil, "Full to the roof! Eat, and raise all the soldiers you can.")
        end,
    },
    story = {
        {70, function(c, plan)
            if c:GetStrongholdSide(2, 3) then return end
            say(c, nil, "Well fed they are bold: they come out!")
            send(c, 3, plan.arms, 2)
        end},
    },
}
