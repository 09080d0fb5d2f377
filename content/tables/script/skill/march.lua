local function share(skill) return 20 + 10 * skill:GetLevel() end

function Skill6.KeepTime() return 1 end

function Skill6.Init(skill) skill:IncreaseMoveSpeedPercent(2, 1, share(skill), 150) end

function Skill6.Description(skill)
    return "Your troops march " .. share(skill) .. "% faster for 15 seconds."
end
