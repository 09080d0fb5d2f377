-- Where generals will be won over, once there are any to meet. The handbook tells of them; closed, it leads back here.
local page = require "page"

local handbook = 2

return function(proxy)
    proxy:getNode "heading":setText "Tavern"
    proxy:getNode "note":setText(QXLuaCallCpp:txtForKey "TXT_NOT_BUILT")
    local house = Sprite:create "ui/mainlayer/jiuguan.png"
    house:setPosition(512, 260)
    house:setScale(1.6)
    proxy:addChild(house)
    page.list(proxy, 1, function(cell)
        page.icon(cell, "book.png")
        page.text(cell, "Handbook", 110, 60, 28, page.gold)
        page.text(cell, "Every general there is, and who is yours", 110, 28, 20)
    end, function() QXLuaCallCpp:luatoxxui(handbook) end)
end
