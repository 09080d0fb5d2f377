-- A friend to protect.
Chapter5 = stage {
    level = 5, enemy = {3}, win = 3, fall = {1}, keep = {12}, arms = {1, 2}, guards = 2,
    muster = {14, 3}, walls = 280, raids = {90, 55, 1},
    aim = "Defeat Wen Chou and take his town. Gongsun Zan must live.",
    fail = "You lose when Gongsun Zan falls or when you hold no city.",
    goals = {win(), within(240), unbroken()},
    first = {"Gongsun Zan holds the village alone, and Wen Chou is after his head. Help him!"},
    start = function(c)
        c:SummonFriendHero(2, 12, 0, 1, 1)
    end,
    story = {
        {60, function(c)
            c:SummonHero(3, 1, 0, 0)
            say(c, 30, "Gongsun Zan! My spear has your name on it.")
            c:MoveHero(1, 2)
        end},
    },
    slain = {
        [1] = function(c) say(c, nil, "Wen Chou has fallen! Now their town.") end,
    },
}
