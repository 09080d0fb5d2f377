-- Whether battles may be skipped, from which VIP level and chapter on, and what the player reads.
function GetPVEStageVIPSkipCondition()
    return true, 4, 2,
        "Reach VIP 4 to skip battles.",
        "Skip this battle? Your generals will settle it among themselves."
end
