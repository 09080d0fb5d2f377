local function share(skill) return 20 + 8 * skill:GetLevel() end

function Skill3.KeepTime() return 1 end

-- Soldiers get half of what is given, and their general the other half.
function Skill3.Init(skill) skill:HealPercent(2, 1, 2 * share(skill)) end

function Skill3.Description(skill)
    return "Your troops in the circle regain " .. share(skill) .. "% of their hit points."
end
