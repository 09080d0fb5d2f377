WorldBoss_FightTimeInterval = 60

-- Raids follow each other by day and night, with a pause to get ready for the next. Seconds until one begins or
-- ends, and whether it is on.
function CheckWorldBossOpen(secondOfDay, flag)
    local period, lasts = 3600, 50 * 60
    local gone = secondOfDay % period
    if gone < lasts then return lasts - gone, true end
    return period - gone, false
end

function GetWorldBossOpenInfo()
    return "The Raid begins every hour and lasts for 50 minutes."
end

function GetWorldBossRule()
    return "All players fight the same enemy. What you take from his strength stays taken.",
        "Coins and general points grow with the damage you do.",
        "The best of each Raid and whoever strikes the last blow get rewards by letter."
end

function GetRMBCostWorldBossFight()
    return 50
end

function GetWorldBossFightExTip()
    return "In your next fight your troops strike and endure twice as much.", "Cost: 50 ingots"
end

function GetWorldBossKillString(name)
    return "Last blow: " .. name
end
