-- Sides: 1 the caster's opponents, 2 his own. Ways: 1 everyone, 2 someone, 3 shared out, 4 the weakest.
Skill1.TimeCountNum = 1
Skill1.TimeCount1 = 10

local function share(skill) return 6 + 2 * skill:GetLevel() end

function Skill1.KeepTime() return 3.5 end

function Skill1.TimeOut1(skill) skill:DamagePercent(1, 1, share(skill)) end

function Skill1.Description(skill)
    return "Enemies in the circle lose " .. share(skill) .. "% of their hit points every second, three times."
end
