function Arena_RTPK_GetTipFightNum(fought)
    return "<f c=255,255,255 s=20 />Duels today: <f c=255,234,82 s=20 />" .. fought
end

function Arena_RTPK_GetClearCDInfo(seconds)
    local price = math.max(1, math.ceil(seconds / 60))
    return price, "Fight again at once for " .. price .. " ingots?"
end

function Arena_RTPK_GetLogFight(name, rival, score, won)
    local outcome = won == 1 and "<f c=140,220,140 s=22 /> defeated " or "<f c=230,120,100 s=22 /> lost to "
    return name .. outcome .. "<f d=1 />" .. rival .. " (" .. (score > 0 and "+" or "") .. score .. ")"
end

function Arena_RTPK_ResultInfo(won, score, gained)
    return (won == 1 and "Victory! " or "Defeat. ") .. "Score " .. score ..
        " (" .. (gained > 0 and "+" or "") .. gained .. ")"
end
