-- Fire from a tower, until it is taken.
Chapter9 = stage {
    level = 9, enemy = {3, 4}, win = 4, arms = {1, 2}, raids = {100, 45, 1},
    aim = "Silence the tower, then take the town behind it.",
    goals = {win(), within(240), sparing(9)},
    first = {"From that tower they throw fire at whoever fights. Take it quickly!"},
}
Chapter9.TimeCountNum, Chapter9.TimeCount2 = 2, 200
function Chapter9.TimeOut2(c)
    local x, y = c:GetFighterPos(2)
    if x > 0 and c:GetStrongholdSide(1, 3) then c:CastSkillEx(1, 1, 1, x, y) end
end
