-- Against another player's line-up, played by the computer. Without a free general nobody recruits here, so few
-- squads decide it.
RTPK1 = stage {
    level = 1, enemy = {3}, win = 3, arms = {0}, guards = 2, muster = {40, 3}, walls = 12,
    raids = {60, 60, 1},
    aim = "Take your opponent's city.",
    goals = {win(), within(180), unbroken()},
}
