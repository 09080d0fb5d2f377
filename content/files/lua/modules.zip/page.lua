-- What the pages have in common: a heading, a way back, and a list.
local page = { listener = nil } -- told of each answer of the servers: its id, its fields and its bytes

local folder = QXLuaCallCpp:l2cGetPathFromFile(__LUA_STARTUP_FILE__)
local pictures = QXLuaCallCpp:l2cGetPathFromFile(QXResMgr:LuaGetZipGroupPath(10003))
local parchment, gold, quiet = lookColour "cream", lookColour "golden", lookColour "pale"
page.gold, page.quiet = gold, quiet

function page.picture(name) return pictures .. name end

function page.text(parent, text, x, y, size, tint)
    local label = Label:create(text, size)
    label:setAnchor(vec2(0, 0.5))
    label:setPosition(x, y)
    label:setColour(tint or parchment)
    parent:addChild(label)
    return label
end

-- At the left end of a row.
function page.icon(row, name)
    local icon = Sprite:create(page.picture(name))
    icon:setPosition(56, 46)
    row:addChild(icon)
end

-- While the servers are away the game goes on, and what it wants of them waits. The player should know.
function page.watchConnection(node)
    local patience, lost = 3, 0
    node:schedule("connection", 1, function()
        lost = GameGlobal:instance().g_popDisconnDlg and lost + 1 or 0
        if lost == patience then QXLuaCallCpp:popTips(QXLuaCallCpp:txtForKey "UI_CHECK_NET") end
    end)
end

function page.goHome()
    local transition = QXTranslationScene:create(MainLayerScene:create(), Sprite:create "ui/mainlayer/beijing.jpg",
        0, "shipei/beijing_1.jpg", "shipei/beijing_2.jpg")
    director():replaceScene(transition)
end

-- Fills an empty scene. The back button leads to the page `from`, or wherever that function does; without one it
-- leads to the hub.
function page.build(scene, name, from)
    local proxy = QXLayoutFileProxy:create()
    proxy:addChild(proxy:readLayoutFromFile(folder .. "page.layout"))
    proxy:handleButtonEvent(proxy:getNode "back", function()
        if type(from) == "function" then from() elseif from then page.open(from) else page.goHome() end
    end)
    scene:addChild(proxy)
    scene:setSides "IllustratedHandbookScene"
    page.watchConnection(proxy)
    page.listener = nil
    require(name)(proxy)
end

-- On a screen of its own.
function page.open(name, from)
    director():setDesign(size(1024, 768), ResolutionPolicy.showAll)
    local scene = QXScene:create()
    page.build(scene, name, from)
    director():replaceScene(scene)
end

-- Rows of one height. `fill` gets a row's empty cell and its number from 1; `tapped` only the number, and so does
-- `leads`, which may tell that there is nothing to tap.
function page.list(proxy, count, fill, tapped, leads)
    local width, height, room = 800, 92, 500
    local handler = LuaEventHandler:create(function(event, _, subject, spare)
        if event == "cellSize" then return size(width, height) end
        if event == "numberOfCells" then return count end
        if event == "isTappable" then return tapped and (not leads or leads(subject + 1)) end
        if event == "cellTouched" and tapped then tapped(subject:index() + 1) end
        if event ~= "cellAtIndex" then return end
        local cell = spare or TableCell:create()
        cell:removeAllChildren()
        local panel = NineSlice:create "ui/public/text_bg_0.png"
        panel:setContentSize(size(width - 20, height - 8))
        panel:setPosition(width / 2 - 10, height / 2)
        cell:addChild(panel)
        fill(cell, subject + 1)
        return cell
    end)
    local list = LuaTableView:createWithHandler(handler, size(width, room))
    list:setPosition(112, 60)
    proxy:addChild(list)
    local bar, track = NineSlice:create(page.picture "bar.png"), NineSlice:create(page.picture "track.png")
    list:setScrollBar(bar, track)
    return list
end

-- A page of text: each row has a title and what there is to say of it.
function page.explain(proxy, heading, rows)
    proxy:getNode "heading":setText(heading)
    page.list(proxy, #rows, function(cell, row)
        page.text(cell, rows[row][1], 40, 60, 26, gold)
        page.text(cell, rows[row][2], 40, 28, 19)
    end)
end

return page
