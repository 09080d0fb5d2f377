-- The way is free at first; then it closes behind you.
Chapter19 = stage {
    level = 19, enemy = {4}, win = 4, arms = {1, 2, 5}, guards = 4, muster = {12, 2}, walls = 72,
    raids = {120, 50, 1},
    aim = "Take the palace.",
    goals = {win(), within(260), unbroken()},
    first = {"No guard at the gate, no flag on the wall. I don't like it."},
    story = {
        {55, function(c, plan)
            say(c, 18, "Welcome to my house. Now bar the doors behind them!")
            march(c, plan, 51, 3, 101, 3)
            march(c, plan, 52, 2, 102, 2)
        end},
    },
}
