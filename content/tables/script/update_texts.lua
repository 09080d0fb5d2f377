function GetClientUpdateForceTips()
    return "A new version of the game is out. You need it to go on. Fetch it now?"
end

function GetClientUpdateOptmizeTips()
    return "A new version of the game is out. Fetch it now?"
end
