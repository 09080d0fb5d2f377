-- Where generals are won over: who is invited comes to stay. The handbook tells of them; closed, it leads back here.
local activity = require "activity"
local message = require "message"
local page = require "page"

local tavern, handbook, ingots = 1002, 2, 13
local gained = 0x10010040 -- a list of models

local function letters(model)
    local item = QXLuaCallCpp:luaGetModelMgr():getItemModelByModelID(model)
    return item and item:getCount() or 0
end

-- "5 stars 4%   4 stars 16%" and so on.
local function chances()
    local parts = {}
    for row = QXLuaCallCpp:getConfigRows "tavern_guests" - 1, 0, -1 do
        local function cell(column) return QXLuaCallCpp:getConfigAsInt("tavern_guests", row, column) end
        table.insert(parts, cell "stars" .. (cell "stars" == 1 and " star " or " stars ") .. cell "share" .. "%")
    end
    return table.concat(parts, "   ")
end

return function(proxy)
    local invite, answered -- a question does not keep whom it tells

    local function offer(row)
        local function cell(column) return QXLuaCallCpp:getConfigAsInt("tavern", row, column) end
        local guests, letter, price, stars = cell "guests", cell "letter", cell "price", cell "stars"
        local panel = NineSlice:create "ui/public/panel_dark.png"
        panel:setContentSize(size(400, 420))
        panel:setPosition(302 + 420 * row, 375)
        proxy:addChild(panel, 0, 100 + row)
        local function centred(text, y, letterSize, tint)
            page.text(panel, text, 200, y, letterSize, tint):setAnchor(vec2(0.5, 0.5))
        end
        centred(guests == 1 and "One guest" or guests .. " guests", 378, 24, page.gold)
        local icon = QXModelIcon:getModelIcon(letter, 0, false)
        icon:setPosition(200, 286)
        icon:setScale(1.3)
        panel:addChild(icon)
        centred(stars == 1 and "Whoever is near" or "The last has " .. stars .. " stars or more", 202, 20)
        local has = letters(letter)
        centred("Price: " .. (has > 0 and QXModelIcon:getName(letter) or price .. " ingots"), 166, 20, page.gold)
        centred(has > 0 and "You have " .. has or "You have " .. QXLuaCallCpp:getUserInfoByKey(ingots), 136, 18, page.quiet)
        local button = QXButton:create(page.picture "invite.png")
        button:setPosition(200, 56)
        button:onTap(function() invite(cell "id", has == 0 and price or 0) end)
        panel:addChild(button)
    end

    local function show()
        for row = 0, QXLuaCallCpp:getConfigRows "tavern" - 1 do
            proxy:removeChildByTag(100 + row)
            offer(row)
        end
    end

    function invite(way, price)
        if price == 0 then return activity.claim(tavern, way) end
        if QXLuaCallCpp:getUserInfoByKey(ingots) < price then return QXRMBExchangeLayer:rmbExchangeLayer(proxy) end
        local question = QXYesNoDialog:create()
        question:setDialogMsg((QXLuaCallCpp:txtForKey "UI_DIALOG_YUANBAO_GOUMAI_TITLE":gsub("%%d", price)))
        answered = LuaEventHandler:create(function(_, _, yes)
            if yes then activity.claim(tavern, way) end
        end)
        question:setHandler(answered)
        proxy:addChild(question, 50)
    end

    function page.listener(id, _, payload)
        if id == gained then
            local guests = NewGenerals:create()
            for _, guest in ipairs(message.readList(payload, 1)) do guests:add(guest[1]) end
            proxy:addChild(guests)
            QXGuide:FinishGetCardForLua()
        end
        show()
    end

    proxy:getNode "heading":setText "Tavern"
    proxy:getNode "note":setText "Invite generals to your table. Who comes stays with you."
    local odds = page.text(proxy, "Who comes:   " .. chances(), 512, 140, 20)
    odds:setAnchor(vec2(0.5, 0.5))
    local book = QXButton:create(page.picture "handbook.png")
    book:setPosition(512, 88)
    book:onTap(function() QXLuaCallCpp:luatoxxui(handbook) end)
    proxy:addChild(book)
    show()
    QXGuide:CreateActivitiesGuide()
end
