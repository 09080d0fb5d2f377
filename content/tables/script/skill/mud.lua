local function share(skill) return 20 + 6 * skill:GetLevel() end

function Skill7.KeepTime() return 1 end

function Skill7.Init(skill) skill:ReduceMoveSpeedPercent(1, 1, share(skill), 100) end

function Skill7.Description(skill)
    return "All enemies march " .. share(skill) .. "% slower for 10 seconds."
end
