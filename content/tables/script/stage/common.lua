-- What every stage has: a garrison in the enemy's cities, raids on the player's, a story that goes by the clock, and
-- three goals. A stage says in its plan what is its own:
--   enemy    the cities that the enemy holds at first
--   win      how many cities the player needs; fall: the generals who must fall as well
--   keep     friends who must live; least: so few cities are too few
--   arms     whom the enemy sends: 1 foot, 2 archers, 3 riders, 4 machines, 5 sages
--   guards   squads in each of his cities; muster: {seconds until a fallen one is replaced, how many}
--   raids    {first second, seconds between, squads}
--   walls    how much his last city stands, in hit points of one of his soldiers
--   first    {what is said before the fight, by whom}
--   story    {second, what happens}; taken and slain: what happens when a city or general falls
--   goals    see below; win and lose texts: aim, fail
-- The first goal is always the stage's aim.
local function win() return {"", function() return 1 end} end
local function within(seconds)
    return {"Win within " .. seconds .. " seconds",
            function(c) return c:GetUseTime() <= seconds and 1 or 0 end}
end
local function unbroken()
    return {"Lose none of your cities", function(_, stage) return stage.lost == 0 and 1 or 0 end}
end
local function sparing(squads)
    return {"Lose no more than " .. squads .. " squads",
            function(_, stage) return stage.fallen <= squads and 1 or 0 end}
end

-- What whoever wins has done: for the first battles, in which a lesson takes its time.
local function done(deed) return {deed, function() return 1 end} end

-- Everything waits meanwhile. `who` is the number of a general's card; without one it is the player's adviser.
local function say(c, who, text)
    local picture = who and "general_" .. who .. ".png" or "icon_guider.png"
    local readASecond = 13  -- letters
    c:HeroHalfSpeak(picture, who and 1 or 0, text, "", math.max(4, #text / readASecond))
end

-- New squads leave one of the enemy's cities for the player's nearest.
local function send(c, from, arms, squads)
    for i = 1, squads do c:Summon(from, arms[i % #arms + 1], 1) end
    c:Move(from, c:GetStronghold(2, 1), squads)
end

-- Damage and hit points of the enemy's soldiers, as his level and the difficulty make them; the same as in the table
-- of levels, which rise faster after the first chapter.
local function strength(c, plan)
    local rate = ({1, 1.3, 1.8})[c:GetHardSet() + 1]
    local growth = plan.level + 3 * math.max(0, plan.level - 10)
    return (150 + 20 * growth) * rate, (1100 + 150 * growth) * rate
end

-- An army from the open land. `name` is the number by which it is known.
local function march(c, plan, from, arm, name, to)
    local damage, hp = strength(c, plan)
    c:SummonArmy(from, arm, 0, 2 * damage, 2 * hp, name)  -- the game takes half
    c:ArmyMove(name, to)
end

local function stage(plan)
    local self = {lost = 0, fallen = 0}
    local told, raid = 1, plan.raids and plan.raids[1]
    local function happens(list, id, c)
        local event = list and list[id]
        if not event then return end
        list[id] = nil
        event(c, plan)
    end

    local function enemyCities(c)
        local held = {}
        for city = 1, 4 do if c:GetStrongholdSide(1, city) then held[#held + 1] = city end end
        return held
    end

    -- Soldiers who come late stand in the city with the fewest.
    local pause, reserve = unpack(plan.muster or {10, 6})
    local mustered = 0
    local function muster(c, now)
        if now < mustered + pause or reserve == 0 then return end
        mustered = now
        for _, city in ipairs(enemyCities(c)) do
            if c:GetSoldierNum(city) < (plan.guards or 3) then
                reserve = reserve - 1
                return c:Summon(city, plan.arms[now % #plan.arms + 1], 1)
            end
        end
    end

    -- With nowhere left to go they bar the gates.
    local barred = false
    local function bar(c)
        local held = enemyCities(c)
        if barred or #held ~= 1 then return end
        barred = true
        local _, hp = strength(c, plan)
        c:SetStrongholdHp(held[1], (plan.walls or 64) * hp)
    end

    self.StrongholdTable = plan.enemy
    self.wintable = {PlayerStrongholdNum = plan.win, HeroDead = plan.fall}
    self.losetable = {PlayerStrongholdNum = plan.least, HeroDead = plan.keep}
    self.TimeCountNum, self.TimeCount1 = 1, 10

    function self.Init(c)
        for _, city in ipairs(plan.enemy) do
            for i = 1, plan.guards or 3 do c:Summon(city, plan.arms[i % #plan.arms + 1], 1) end
        end
        if plan.start then plan.start(c, plan) end
    end

    function self.TimeOut1(c)
        local now, first = c:GetUseTime(), plan.first
        if first then
            plan.first = nil
            return say(c, first[2], first[1])
        end
        muster(c, now)
        bar(c)
        local event = plan.story and plan.story[told]
        if event and now >= event[1] then
            told = told + 1
            event[2](c, plan)
        end
        if raid and now >= raid then
            raid = now + plan.raids[2]
            local from = c:GetStronghold(1, 1)
            if from > 0 then send(c, from, plan.arms, plan.raids[3]) end
        end
    end

    function self.BuildChangeOwner(c, city, side, repaired)
        if repaired == 1 then return end
        if side == 1 then self.lost = self.lost + 1 else happens(plan.taken, city, c) end
    end

    function self.ChapterSquadDead(c, side, name)
        if side == 2 then self.fallen = self.fallen + 1 end
        happens(plan.slain, name, c)
    end

    function self.Star(c)
        local goals = plan.goals
        return goals[1][2](c, self), goals[2][2](c, self), goals[3][2](c, self)
    end
    function self.StarDescript() return plan.aim:match "[^.]+", plan.goals[2][1], plan.goals[3][1] end
    function self.WinDescript() return plan.aim end
    function self.LoseDescript() return plan.fail or "You lose when you hold no city." end
    return self
end
