-- Guards
GuildGuard_Names = {"Stone Tiger", "Iron Crane", "Black Tortoise", "Red Phoenix", "Jade Dragon"}
GuildGuard_Intro = {
    "<f c=255,234,82 s=22 />Guards protect the guild's stores from plunder.",
    "<f c=255,255,255 s=20 />Members give them generals; officers arrange their line-up.",
}
GuildGuard_Tips = {"Only the leader and deputies may change the guards."}

function GuildGuard_BaseInfo()
    return 100, 200
end

function GuildGuard_StrengthInfo(level)
    return 50, level, level + 1
end

-- Dungeons
GuildGames_Dungeon_Tips = {
    "Your guild's level is too low for this dungeon.",
    " until the souls return",
    "You have no attempts left today.",
    "Enter this dungeon again for %d ingots?",
}

function GuildGamesTips_inDungeon()
    return "Enter the guild dungeons?"
end

function GuildGamesTips_Dungeon_LvlLimit(level)
    if level > 1 then return "Opens at guild level " .. level end
end

function GuildGames_Dungeon_RMBRefresh(dungeon)
    return 20
end

function GuildGames_Dungeon_RMBReset(dungeon, resets)
    return 20
end

function GuildGames_Dungeon_Info(dungeon, guildLevel, vipLevel)
    return 3, 10800, vipLevel >= 3 and 2 or 1
end

function GuildGames_Dungeon_TipRMBRefresh(dungeon)
    return "Souls now: 20 ingots"
end

-- Plunder
GuildGames_Pluder_Tips1 = {
    "<f c=255,255,255 s=20 />Plunder another guild's stores together with your fellows.",
    "<f c=255,255,255 s=20 />Every round won brings experience for the guild and coins for you.",
}
GuildGames_Pluder_Tips2 = {"<f c=255,255,255 s=20 />Choose two to four partners."}

function GuildGamesTips_inPlunder()
    return "Look for a guild to plunder?"
end

function GuildGames_Plunder_Info(guildLevel, vipLevel)
    return 0, 2, 4
end

-- Experience for the guild, coins, and general points of a full victory.
function GuildGames_Plunder_Prize(ownLevel, targetLevel)
    return 100, 10000, 0
end

function GuildGames_Plunder_PrizeInfo(targetLevel, exp, coins)
    return "Guild experience: up to " .. exp, "Coins: up to " .. coins
end

function GuildGames_Plunder_RevengeLogInfo(level, lost, expLost, expGained)
    if lost == 1 then return "A guild of level " .. level, "got away with", expLost .. " experience" end
    return "A guild of level " .. level, "was beaten back:", "+" .. expGained .. " experience"
end

function GuildGames_Plunder_Result(lead, exp, coins)
    return "Guild experience +" .. exp .. "\nCoins +" .. coins
end

-- Occupation
GuildGames_Occupy_DefenceRule = {
    "<f c=255,255,255 s=20 />Members sign up to hold a city for the guild.",
    "<f c=255,255,255 s=20 />The strongest ten stand on the walls.",
}
