-- The ways in which pages may write a call. What a row returns is put on the screen.
local back = "ui/public/back.png"
local game, models = GameGlobal:instance(), QXLuaCallCpp:luaGetModelMgr()
local function general(id) return QXLuaCallCpp:createCardModel(id or 1) end
local function frame()
    assert(frames():loadSheet "sample/soldier.plist")
    return "walk_1.png"
end
local function box(made, width, height, xmlSafe, fromBottom)
    assert(made:getString() == "a" and made:getMaxWidth() == width and made:getShowHeight() == height)
    assert(made:GetForXmlFlag() == xmlSafe and made:getIsFormButton() == fromBottom)
    return made
end
local function shows(sprite)
    assert(sprite:contentSize().width > 0)
    return sprite
end
local function onStage(node)
    director():runningScene():addChild(node)
    return node
end
local function leaving(heard)
    local layer = ScriptLayer:create()
    layer:setStageHandler(function(event) if event == "leave" then heard() end end)
    return layer
end
local function listOfFive()
    local list = QXScaleScrollView:create()
    for _ = 1, 5 do list:list_Add(QXCard:create(general())) end
    return list
end

forms = {
    -- Static functions, of an object and of its class.
    function() assert(models:getContainerType(3001) == 2 and models:getByteValue(0x01020304, 1) == 3) end,
    function() assert(models:getByteValue(0x01020304, 5) == 0 and ModelMgr:getByteValue(0x01020304, -1) == 0) end,
    function() assert(QXLuaCallCpp:createChipModel(5001):SwitchCardModelID(5002) == 2) end,
    function() assert(QXWebView:create():getFullScreenSize().width == QXWebView:getFullScreenSize().width) end,
    function() assert(QXYesNoDialog:create():getBlockPriority() == -129) end,
    function() assert(QXCard:create(general()):isCardNameImageLatestVersion(1, 1, true)) end,
    function() assert(GameGlobal:checkBesetCard() and game:checkBesetCard()) end,
    function()
        game:setGuideCardRebirth(true)
        assert(GameGlobal:checkGuideCardRebirth() and game:checkGuideCardRebirth())
        GameGlobal:postMainLayerStateOK()
        game:postMainLayerStateOK()
    end,
    function()
        local guide = QXGuide:create()
        guide:setKeyValue(2)
        assert(guide:GetActivitiesType() == 2 and QXGuide:GetActivitiesType() == 0)
        assert(guide:GetRunGuide() == nil and guide:getResPath() == QXGuide:getResPath())
    end,
    function()
        local card = general()
        assert(CardModel:CalcHPBaseValue(card) == card:CalcHPBaseValue())
        assert(CardModel:CalcDmgBaseValue(card) == card:CalcDmgBaseValue())
        assert(card:CalcHPBaseValue(general(9)) == general(9):CalcHPBaseValue())
        assert(not pcall(CardModel.CalcHPBaseValue, CardModel, nil))
    end,

    -- Longer and shorter forms.
    function() assert(QXMarkupTextBox:create(300, "<f c=red/>") == nil and QXMarkupTextBox:create(300, "")) end,
    function() return box(QXMarkupTextBox:create(300, 100, true, "a"), 300, 100, true, false) end,
    function() return box(QXMarkupTextBox:create(300, 100, "a", true), 300, 100, false, true) end,
    function() return box(QXMarkupTextBox:create(300, 100, true, "a", true), 300, 100, true, true) end,
    function()
        local made = QXMarkupTextBox:create(200, 50, "b", true)
        assert(made:getAutoCleanCount() == 50)
        made:setAutoCleanCount(9)
        assert(made:getAutoCleanCount() == 9)
        made:setString(300, 100, true, "a")
        box(made, 300, 100, true, true):setString(250, false, "a")
        return box(made, 250, 100, false, true)
    end,
    function()
        local card = QXCard:create(general())
        card:setData(general(2), false)
        assert(card:getModelID() == 2 and not pcall(card.setData, card, nil, false))
        return card
    end,
    function()
        assert(QXCard:createModelCard(1, nil, true):childAt(1):childCount() > 0)
        assert(QXCard:createModelCard(1, nil, false):childAt(1):childCount() == 0)
    end,
    function()
        local chip = QXLuaCallCpp:createChipModel(5001)
        chip:forUIInit(5002)
        chip:parseData { [3] = 5 }
        assert(chip:getModelId() == 5002 and chip:getCount() == 5 and chip:toProtobuf() == nil)
    end,
    function()
        local menu = PriorityMenu:createWithPriority({ MenuItem:createText("a", 20), Node:create() }, -131)
        assert(menu:touchPriority() == -131 and menu:childCount() == 1)
        return menu
    end,
    function()
        local dialog = ShareDialog:create()
        assert(tolua.type(dialog) == "ShareDialog")
        dialog:autoRemoveAfter(0)
        return dialog
    end,
    function()
        local proxy = QXLayoutFileProxy:create()
        assert(proxy:getNodeWithType "nobody" == nil and proxy:handleMenuEvent(nil, print) == proxy)
    end,

    -- Neither target nor selector.
    function() return shows(QXTouchAbleSprite:createWithImgName(back, nil, nil)) end,
    function() return shows(QXTouchAbleSprite:createWithFrameName(frame(), nil, nil)) end,
    function() return shows(QXRemoteSprite:createWithResId(0, nil, nil)) end,
    function()
        local sprite = QXTouchAbleSprite:create()
        assert(sprite:initWithImage(back, nil, nil))
        return shows(sprite)
    end,
    function()
        local sprite = QXTouchAbleSprite:create()
        assert(sprite:initWithFrameName(frame(), nil, nil))
        return shows(sprite)
    end,

    -- Nil for an object.
    function()
        assert(QXCard:create(nil, true, false, true) == nil and QXCard:createChip(nil, true, false) == nil)
        assert(QXCardDetail:create(nil, false, true) == nil and QXTranslationScene:create(nil) == nil)
    end,
    function()
        local card = QXCard:createChip(5001, true)
        card:setChipModel(nil, false, true)
        assert(card:getChipModel() == nil and card:getModelID() == 1)
        return card
    end,
    function()
        local bar = QXExpBar:create(Sprite:create(back))
        bar:addExpData(QXExpData:create(0, 0), true)
        assert(bar:percentage() == 0)
        return bar
    end,
    function()
        game:setGameSkill(0, nil)
        assert(game:getGameSkill(0) == nil)
    end,
    function()
        local pages = QXPageLayer:create(300, 200)
        pages:setHandler(nil)
        pages:setDelegate(nil)
        pages:addPage(nil)
        pages:moveToPage(0)
        assert(pages:getTotalPageNum() == 0)
        return pages
    end,
    function()
        local list, cell = QXScaleScrollView:create(), QXCard:create(general())
        list:list_Add(cell)
        list:list_ReplaceCell(nil, cell)
        assert(list:getCellNum() == 0 and cell:parent() == nil)
        return list
    end,
    function()
        local handler = LuaEventHandler:create(function(event) return event == "cellSize" and size(9, 9) or 3 end)
        local list = LuaTableView:createWithHandler(handler, nil)
        assert(list:contentSize().width == 0 and list:contentSize().height == 0)
        return list
    end,
    function()
        local menu = PriorityMenu:createWithPriority(nil, -131)
        assert(menu:touchPriority() == -131 and menu:childCount() == 0)
        return menu
    end,
    function()
        local sprite = QXTouchAbleSprite:create(back)
        sprite:setUIDelegate(nil)
        return shows(sprite)
    end,
    function()
        local guide = QXGuide:create()
        guide:open(nil, "lesson", true)
        guide:open(nil, "lesson", nil, true)
        assert(guide:parent() == nil)
    end,

    -- What is missing reads as 0, false or empty.
    function()
        QXLuaCallCpp:setActiveData(7)
        QXLuaCallCpp:setActiveData(nil)
        assert(QXLuaCallCpp:getActiveData() == 0 and QXExpData:create(50) and QXExpData:create() == nil)
    end,
    function()
        local card = general()
        card:setDmg()
        assert(QXCard:create(card):getDmg() == 0)
    end,
    function()
        local made = QXMarkupTextBox:create(300, true, "a")
        made:setForXmlFlag()
        made:appendString()
        return box(made, 300, 0, false, false)
    end,

    -- Callbacks that change the very thing that calls them.
    function()
        local list = onStage(listOfFive())
        list:setFilterFunc(function() list:list_Remove(0) return true end)
        assert(list:getCellNum() == 0)
    end,
    function()
        local list = onStage(listOfFive())
        list:setFilterFunc(function() list:list_Add(QXCard:create(general())) return true end)
        assert(list:getCellNum() == 10)
    end,
    function()
        local list = onStage(listOfFive())
        list:onSort(function() list:list_Remove(0) return true end)
        assert(list:getCellNum() == 0)
    end,
    function()
        local list = onStage(listOfFive())
        for i = 0, 4 do list:getCellByIndex(i):addChild(leaving(function() list:list_Remove(0) end)) end
        list:list_Remove(0)
        assert(list:getCellNum() == 0)
    end,
    function()
        local pages = onStage(QXPageLayer:create(300, 200))
        for _ = 1, 5 do pages:addPage(leaving(function() pages:addPage(Node:create()) end)) end
        pages:removeAllPages()
        assert(pages:getTotalPageNum() == 5)
    end,
    function()
        local cells, list = 20, nil
        list = onStage(LuaTableView:createWithHandler(LuaEventHandler:create(function(event)
            if event == "numberOfCells" then return cells end
            if event == "cellSize" then return size(100, 50) end
            if event ~= "cellAtIndex" then return end
            local cell = TableCell:create()
            cell:addChild(leaving(function()
                cells = 0
                list:reloadData()
            end))
            return cell
        end), size(100, 200)))
        list:setOffset(vec2(0, 0))
        assert(cells == 0)
    end
}

-- Each gives something that calls the function when it is touched.
touchables = {
    function(touched) return QXTouchAbleSprite:createWithImgName(back, nil, touched) end,
    function(touched) return QXTouchAbleSprite:createWithFrameName(frame(), nil, touched) end,
    function(touched) return QXRemoteSprite:createWithResId(0, nil, touched) end,
    function(touched)
        local sprite = QXTouchAbleSprite:create()
        sprite:initWithFrameName(frame(), nil, touched)
        sprite:initWithImage(back)
        return sprite
    end,
    function(touched)
        local pages, handler = QXPageLayer:create(300, 200), LuaEventHandler:create(touched)
        pages:addChild(handler)
        pages:setHandler(handler)
        pages:setHandler(nil)
        return pages
    end
}

local function show(node) director():replaceScene(Scene:createWith(node or Node:create())) end
function showForm(row) show(forms[row]()) end
function showTouchable(row)
    local node = touchables[row](function() touchedRow = row end)
    node:setPosition(495, 395)
    show(node)
end
