local function seconds(skill) return 2 + skill:GetLevel() end

function Skill9.KeepTime() return 1 end

function Skill9.Init(skill) skill:NoAttack(1, 1, 10 * seconds(skill)) end

function Skill9.Description(skill)
    return "No enemy attacks for " .. seconds(skill) .. " seconds."
end
