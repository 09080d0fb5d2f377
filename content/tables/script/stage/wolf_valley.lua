-- Chests, and those who sit on them.
Chapter7 = stage {
    level = 7, enemy = {4}, win = 4, arms = {1, 3}, guards = 4, muster = {14, 4}, walls = 160,
    raids = {130, 45, 2},
    aim = "Drive the robbers out of their fortress. Their loot is yours.",
    goals = {win(), within(240), sparing(8)},
    first = {"Robbers! Whoever guards a chest gives it up when he falls. " ..
        "Between the walls they keep a prisoner: free him, and he fights for you."},
    start = function(c)
        for _, den in ipairs {61, 62} do c:Monster(den, 0) end
        c:Chest(61, 4, 5, 10, "Free at last! Let me at them.")
        c:Chest(62, 1, 150, 0, "")
        c:Chest(63, 3, 1, 1, "")
    end,
}
