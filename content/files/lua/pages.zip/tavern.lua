-- Where generals will be won over, once there are any to meet.
return function(proxy)
    proxy:getNode "heading":setText "Tavern"
    proxy:getNode "note":setText(QXLuaCallCpp:txtForKey "TXT_NOT_BUILT")
    local house = Sprite:create "ui/mainlayer/jiuguan.png"
    house:setPosition(512, 330)
    house:setScale(1.6)
    proxy:addChild(house)
end
