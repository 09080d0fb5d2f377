-- A strong assistant lends more of his strength, in thousandths.
function AssistantCard_GetBuff(power)
    return math.min(5 + math.floor(power / 100), 30)
end
