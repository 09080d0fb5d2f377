local function share(skill) return 15 + 5 * skill:GetLevel() end

function Skill8.KeepTime() return 1 end

function Skill8.Init(skill) skill:ReduceAttackTempPercent(1, 1, share(skill), 100) end

function Skill8.Description(skill)
    return "All enemies strike " .. share(skill) .. "% weaker for 10 seconds."
end
