-- A champion who calls for his equals.
Chapter15 = stage {
    level = 15, enemy = {2, 3, 4}, win = 4, fall = {2}, arms = {1, 2, 3}, guards = 2, muster = {10, 4},
    raids = {100, 50, 1},
    aim = "Defeat Hua Xiong and open the gate.",
    goals = {win(), within(280), sparing(12)},
    first = {"Three heroes came to this gate today. Their heads are on it. Who is next?", 29},
    taken = {
        [2] = function(c)
            c:SummonHero(3, 2, 0, 0)
            c:MoveHero(2, 2)
            say(c, 29, "So you can fight! Then fight me.")
        end,
    },
    slain = {
        [2] = function(c)
            say(c, nil, c:GetPlayerCardId(1) and "The wine we poured for Guan Yu is still warm!"
                or "Hua Xiong has fallen. The gate is open!")
        end,
    },
}
