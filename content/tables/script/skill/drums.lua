local function share(skill) return 10 + 5 * skill:GetLevel() end

function Skill5.KeepTime() return 1 end

function Skill5.Init(skill)
    skill:IncreaseMoraleTemp(2, 1, 10)
    skill:IncreaseAttackTempPercent(2, 1, share(skill), 100)
end

function Skill5.Description(skill)
    return "Your troops take heart and strike " .. share(skill) .. "% harder for 10 seconds."
end
