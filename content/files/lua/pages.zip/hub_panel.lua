-- A tab at the edge of the hub. The first time it shows for a moment what it holds, then when it is tapped.
local activity = require "activity"
local page = require "page"

-- Low enough to leave the town's houses in sight.
local width, height, bottom, edge = 330, 140, 18, 10
local level = 2  -- of the player's attributes
local shownBefore = false

return function(hub)
    local panel = ScriptLayer:create()
    panel:setStageHandler(function(event)
        -- The game calls for the panel only after another page was up.
        if event == "leave" and QXLuaCallCpp:getRunActiveId() == 10000 then QXLuaCallCpp:setRunActiveId(0) end
    end)
    -- Beginners are being shown around.
    local open = not shownBefore and QXLuaCallCpp:getUserInfoByKey(level) > 1
    shownBefore = true

    local back = NineSlice:create "ui/public/text_bg_0.png"
    back:setContentSize(size(width, height))
    back:setAnchor(vec2(0, 0))
    panel:addChild(back)
    page.text(panel, "For you today", 20, height - 24, 22, page.gold)

    local function place() return vec2(open and 0 or -width, bottom) end
    panel:setPosition(place())

    local tab = QXButton:create(page.picture "tab.png")
    tab:setPosition(width + 26, height / 2)
    local function slide()
        open = not open
        panel:unschedule "close"
        panel:stopAllActions()
        panel:runAction(action.easeOut(action.moveTo(0.3, place()), 2))
    end
    tab:onTap(slide)
    if open then panel:scheduleOnce("close", 12, slide) end
    panel:addChild(tab)

    local entries = activity.today()
    local column = (width - 2 * edge) / #entries
    for number, entry in ipairs(entries) do
        local x = edge + (number - 0.5) * column
        local button = QXButton:create(page.picture(entry.icon))
        button:setPosition(x, 68)
        button:onTap(function()
            if entry.screen then return QXLuaCallCpp:luatoxxui(entry.screen) end
            QXLuaCallCpp:setRunActiveId(entry.id)
            page.open(entry.page)
        end)
        panel:addChild(button)
        local name = QXLuaCallCpp:getConfigAsString("active", activity.row(entry.id), "name")
        page.text(panel, name, x, 22, 17):setAnchor(vec2(0.5, 0.5))
    end
    hub:addChild(panel, 100)
    page.watchConnection(panel)
end
