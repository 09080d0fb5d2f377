-- A city to hold: the one who decides it only watches.
Chapter4 = stage {
    level = 4, enemy = {3}, win = 0, fall = {11}, least = 1, arms = {1, 2, 3}, raids = {60, 50, 1},
    aim = "Hold both your cities until Zhang Fei arrives.",
    fail = "You lose when one of your cities falls.",
    goals = {win(), unbroken(), sparing(8)},
    first = {"The whole camp marches on us! Zhang Fei rides round the hills to their chief. " ..
        "Hold the village until he is there."},
    start = function(c)
        c:SummonHero(42, 11, 0, 0)
        c:ChangeStateFight(11, 0)
    end,
    story = {
        {40, function(c) c:HeroSpeak(11, "Forward! They are few!") end},
        {80, function(c, plan)
            march(c, plan, 41, 3, 101, 2)
            say(c, nil, "Riders from the south! Keep your squads together at the village.")
        end},
        {120, function(c) c:HeroSpeak(11, "What takes you so long?") end},
        {150, function(c)
            say(c, 3, "You up there on the hill! Zhang Fei of Yan is here. Turn round!")
            c:KillHero(11)
        end},
    },
}
