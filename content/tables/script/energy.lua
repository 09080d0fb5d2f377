function GetEnergyMax(level)
    return math.min(60 + 2 * level, 150)
end

-- A new level gives back some strength.
function GetEnergyRecover(level)
    return 20 + math.floor(level / 2)
end
