-- The first general who fights for himself.
Chapter3 = stage {
    level = 3, enemy = {3, 4}, win = 4, fall = {10}, arms = {1, 2}, guards = 2, muster = {60, 1}, walls = 210,
    raids = {130, 60, 1},
    aim = "Cross the river and defeat Cheng Yuanzhi.",
    goals = {win(), done "Take both towns beyond the river", done "Defeat Cheng Yuanzhi"},
    first = {"Two fords and a bridge lead over the river. Their chief waits on the other bank."},
    taken = {
        [3] = function(c)
            c:SummonHero(4, 10, 0, 0)
            c:HeroSpeak(10, "Who wades through my marsh?")
            c:MoveHero(10, 3)
            say(c, nil, "There he comes! He strikes several at once: meet him with all you have.")
        end,
    },
}
