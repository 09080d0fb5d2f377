Chapter2 = stage {
    level = 2, enemy = {2, 3}, win = 3, arms = {1, 2}, guards = 2, muster = {12, 2}, walls = 32,
    raids = {240, 60, 1},
    aim = "Free the village, then take the town behind it.",
    goals = {win(), done "Free the village", done "Take the town behind it"},
    first = {"Rebels hold the village halfway, too. Free it first: from there the way is short."},
    start = function(c)
        c:Chest(53, 1, 120, 0, "")
    end,
    taken = {
        [2] = function(c, plan)
            say(c, nil, "The villagers cheer! They tell of grain hidden north of the rebels' town, " ..
                "and of more rebels on the southern road.")
            march(c, plan, 41, 1, 101, 2)
        end,
    },
}
