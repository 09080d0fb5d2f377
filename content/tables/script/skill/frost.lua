local function seconds(skill) return 2 + skill:GetLevel() end

function Skill4.KeepTime() return 1 end

function Skill4.Init(skill) skill:Freeze(1, 1, 0, 10 * seconds(skill)) end

function Skill4.Description(skill)
    return "Enemies in the circle can't move or fight for " .. seconds(skill) .. " seconds."
end
