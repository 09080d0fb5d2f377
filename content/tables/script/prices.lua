-- What things cost, in ingots unless told otherwise. The servers read the same functions.

function GetDeleteSkill(server)
    return {}
end

-- Energy: dearer with every purchase of the day.
function GetRMBCostBuyEnergy(bought)
    return 20 + 10 * bought
end

-- Coins: the first purchase of the day is free.
function GetRMBCostBuyMoney(bought)
    return math.min(5 * bought, 100)
end

function GetMoneyByRMB(level)
    return 5000 + 500 * level
end

function GetOneKeyBuyMoneyMaxTimes()
    return 200
end

-- How often one could buy coins at once, for how many ingots, and the coins gained.
function GetOneKeyBuyMoney(bought, allowed, ingots, level)
    local times, cost = 0, 0
    while bought + times < allowed and times < GetOneKeyBuyMoneyMaxTimes() do
        local price = GetRMBCostBuyMoney(bought + times)
        if cost + price > ingots then break end
        cost = cost + price
        times = times + 1
    end
    return times, cost, times * GetMoneyByRMB(level)
end

function GetCardPKGNumByRMB()
    return 5
end

function GetRMBCostBuyCardPKG(purchases)
    return 20 + 10 * purchases
end

function GetRMBCostHeroChapter()
    return 300
end

-- A school's trial, once more on the same day.
function GetRMBCostSkillChapterReset()
    return 20
end

-- Other goods of the merchant, without one of his tokens.
function GetRMBCostRefreshSecretStore()
    return 20
end

function GetRMBCostCreateGuild()
    return 300
end

-- A guild's second banquet of the day.
function GetRMBCostSecondBanquet()
    return 900
end

function GetRMBCostClearLadderCD(seconds)
    return 10
end

function GetRMBCostBuyLadderNum(bought)
    return 20
end

function GetRMBCostLadderChallengeSecial()
    return 188
end

function GetRMBCostBuyGoldClarion()
    return 50
end

function GetArenaPointsMoraleRecoverMAX()
    return 18
end

function GetArenaPointsMoraleRecoverFinishTip()
    return "They rise no more today."
end

-- The season rests in the small hours.
function CheckArenaPointsOpen(secondOfDay)
    return secondOfDay >= 6 * 3600
end

function GetArenaPointsOpenInfo()
    return "Every day", "06:00 - 24:00"
end
