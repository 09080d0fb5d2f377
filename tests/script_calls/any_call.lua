-- Calls whatever scripts can call, with whatever they have: each call on its own may fail, the game may not.
local pick = math.random
local sizes = { 0, 1, -1, 2, 0.5, 33, 100, 2001, 3001, 1e9, -1e9, 2 ^ 31, 0 / 0, 1 / 0 }
local texts = { "", "x", "%s%d%n", "<f c=1,2,3 s=20/>x", "<f", "../x", "active", "Sprite", "back", "ui/public/back.png",
    "sample/general.sam", "attack", "particle/fire/particle_fire1.plist", "sample/soldier.plist", "font.fnt" }

local callOne, nested = nil, 0
local function callback()
    if pick(40) == 1 then error "in a callback" end
    if nested < 3 and pick(2) == 1 then
        nested = nested + 1
        callOne()
        nested = nested - 1
    end
    return ({ true, 3, size(50, 50) })[pick(6)]
end

local makers = {
    number = function() return sizes[pick(#sizes)] end,
    string = function() return texts[pick(#texts)] end,
    boolean = function() return pick(2) == 1 end,
    ["function"] = function() return callback end,
    table = function() return { 1, "x" } end,
    Vec2 = function() return vec2(pick(1000) - 200, pick(800) - 100) end,
    Size = function() return size(pick(1000) - 100, pick(800) - 100) end,
    Rect = function() return rect(pick(100), pick(100), pick(100), pick(100)) end,
    Colour = function() return colour(1, 2, 3) end,
    ColourA = function() return colourA(1, 2, 3, 4) end
}

-- Up to twenty of each kind.
local found = {}
local function keep(object)
    local kind = tolua.type(object)
    found[kind] = found[kind] or {}
    found[kind][#found[kind] < 20 and #found[kind] + 1 or pick(20)] = object
end
for _, service in ipairs { director, scheduler, textures, frames } do keep(service()) end
keep(QXLuaCallCpp:luaGetModelMgr())

local function make(kind)
    if makers[kind] then return makers[kind]() end
    local fitting = {}
    for name, objects in pairs(found) do
        if name == kind or tolua.cast(objects[1], kind) then fitting[#fitting + 1] = objects[pick(#objects)] end
    end
    return fitting[pick(math.max(#fitting, 1))]
end

local functions = {}
local notOfTheGame = { _G = true, package = true, string = true, table = true, math = true, coroutine = true }
for name, class in pairs(_G) do
    for member, call in pairs(type(class) == "table" and not notOfTheGame[name] and class or {}) do
        if type(call) == "function" and name .. member ~= "Directorpause" then
            table.insert(functions, { name = name .. "." .. member, class = name, call = call })
        end
    end
end
table.sort(functions, function(a, b) return a.name < b.name end)

-- The errors tell what is missing; one argument that fits nowhere makes them tell what may be left out, too.
local unfit = coroutine.create(function() end)
local function try(entry)
    local class = _G[entry.class]
    local arguments, count = { pick(2) == 1 and class or make(entry.class) or class }, 1
    local asks = pick(4) > 1
    for _ = 1, 12 do
        last = entry.name
        arguments[count + 1] = unfit
        local results = { pcall(entry.call, unpack(arguments, 1, asks and count + 1 or count)) }
        if results[1] then
            for i = 2, #results do if type(results[i]) == "userdata" then keep(results[i]) end end
            return
        end
        local place, kind = tostring(results[2]):match "argument #(%d+) is '.-'; '(.-)' expected"
        place = tonumber(place)
        if not place then return end
        if kind == "[no object]" then
            count, asks = place - 1, false
        else
            for skipped = count + 1, place do arguments[skipped] = nil end
            if pick(8) > 1 then arguments[place] = make(place == 1 and entry.class or kind) end
            count = math.max(count, place)
        end
    end
end

function callOne() try(functions[pick(#functions)]) end

function callAnything(times)
    nested = 0
    for _ = 1, times do callOne() end
end
