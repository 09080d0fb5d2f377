WorldBoss_FightTimeInterval = 60

-- Seconds until the raid begins or ends, and whether it is on.
function CheckWorldBossOpen(secondOfDay, flag)
    local opens, closes = 10 * 3600, 22 * 3600
    if secondOfDay < opens then return opens - secondOfDay, false end
    if secondOfDay < closes then return closes - secondOfDay, true end
    return opens + 24 * 3600 - secondOfDay, false
end

function GetWorldBossOpenInfo()
    return "The raid is on every day from 10:00 to 22:00."
end

function GetWorldBossRule()
    return "All players fight the same enemy. What you take from his strength stays taken.",
        "Coins and general points grow with the damage you do.",
        "The best of the day and whoever strikes the last blow get gifts by mail."
end

function GetRMBCostWorldBossFight()
    return 50
end

function GetWorldBossFightExTip()
    return "Go in with full force: your troops strike twice as hard in the next fight.", "Cost: 50 ingots"
end

function GetWorldBossKillString(name)
    return "The last blow was struck by " .. name .. "."
end
