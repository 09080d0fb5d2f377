-- What the pages have in common, so that they look like those that come with the game.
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

-- A row's name and the line below it, behind an icon if there is one.
function page.row(cell, name, line, icon)
    local left = icon and 108 or 28
    page.text(cell, name, left, line and 74 or 53, 24, gold)
    if line then page.text(cell, line, left, 36, 20) end
    if not icon then return end
    local sprite = Sprite:create(page.picture(icon))
    sprite:setPosition(58, 53)
    cell:addChild(sprite)
end

-- "10,000", but "5000".
local function amount(number)
    if number < 10000 then return tostring(number) end
    return (tostring(number):reverse():gsub("(%d%d%d)", "%1,"):reverse():gsub("^,", ""))
end

-- What can be won, as icons with their counts: a list of models and amounts, those below 0 coins and the like.
function page.gains(cell, gains, x, y)
    for _, gain in ipairs(gains) do
        local icon = QXModelIcon:getModelIcon(gain.id, 0, false)
        icon:setScale(0.55)
        icon:setPosition(x + 22, y)
        cell:addChild(icon)
        local count = page.text(cell, (gain.id < 0 and "" or "x") .. amount(gain.count), x + 50, y, 20, lookColour "green")
        x = x + 72 + count:contentSize().width
    end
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

-- Fills an empty scene. The cross leads to the hub, an arrow to the page `from`, or wherever that function does.
function page.build(scene, name, from)
    local proxy = QXLayoutFileProxy:create()
    proxy:addChild(proxy:readLayoutFromFile(folder .. "page.layout"))
    proxy:handleButtonEvent(proxy:getNode "close", page.goHome)
    proxy:getNode "back":setVisible(from ~= nil)
    proxy:handleButtonEvent(proxy:getNode "back", function()
        if type(from) == "function" then from() else page.open(from) end
    end)
    scene:addChild(proxy)
    scene:setSides "IllustratedHandbookScene"
    page.watchConnection(proxy)
    page.listener = nil
    function page.again() page.open(name, from) end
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
    local width, height, room = 960, 106, 594
    local handler = LuaEventHandler:create(function(event, _, subject, spare)
        if event == "cellSize" then return size(width, height) end
        if event == "numberOfCells" then return count end
        if event == "isTappable" then return tapped and (not leads or leads(subject + 1)) end
        if event == "cellTouched" and tapped then tapped(subject:index() + 1) end
        if event ~= "cellAtIndex" then return end
        local cell = spare or TableCell:create()
        cell:removeAllChildren()
        local panel = NineSlice:create "ui/public/panel_dark.png"
        panel:setContentSize(size(width, height - 8))
        panel:setPosition(width / 2, height / 2)
        cell:addChild(panel)
        fill(cell, subject + 1)
        return cell
    end)
    local list = LuaTableView:createWithHandler(handler, size(width, room))
    list:setPosition(32, 30)
    proxy:addChild(list)
    return list
end

-- A page of text: each row has a title and what there is to say of it.
function page.explain(proxy, heading, rows)
    proxy:getNode "heading":setText(heading)
    page.list(proxy, #rows, function(cell, row) page.row(cell, rows[row][1], rows[row][2]) end)
end

return page
