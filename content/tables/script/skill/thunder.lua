local function share(skill) return 10 + 4 * skill:GetLevel() end

function Skill2.KeepTime() return 1 end

function Skill2.Init(skill) skill:DamagePercent(1, 1, share(skill)) end

function Skill2.Description(skill)
    return "All enemies lose " .. share(skill) .. "% of their hit points."
end
