-- Builds one of each kind that the game offers to scripts, and uses it. The player has twenty generals and a sword.
samples = {}

local back = "ui/public/back.png"
local function card() return QXLuaCallCpp:createModelCard(1, true) end

function samples.QXLuaCallCpp()
    QXLuaCallCpp:setActiveData(7)
    assert(QXLuaCallCpp:getActiveData() == 7 and QXLuaCallCpp:createCardModel(1))
    QXLuaCallCpp:popTips "Hello"
end
function samples.ByteString()
    local bytes = pb.new_iostring()
    bytes:write "\0ab"
    assert(bytes:length() == 3 and bytes:sub(2) == "ab")
end

-- What the player has.
function samples.ModelMgr()
    assert(QXLuaCallCpp:luaGetModelMgr():getCardModelByDBID(1) and ModelMgr:getContainerType(1))
end
function samples.CardModel()
    local model = QXLuaCallCpp:createCardModel(1)
    model:setStarLevel(4)
    assert(model:getStarLevel() == 4 and #model:getCardName() > 0)
end
function samples.ItemModel()
    local item = ItemModel:create()
    item:parseData { [1] = 3001, [3] = 5 }
    assert(item:getCount() >= 0 and item:toProtobuf() == nil)
end
function samples.EquipModel()
    local worn = QXLuaCallCpp:luaGetModelMgr():getEquipModelsByCardDBId(1)
    assert(#worn == 1 and #worn[1]:getEquipName() > 0)
end
function samples.StoneModel() assert(QXLuaCallCpp:luaGetModelMgr():getStoneModelByDBID(5) == nil) end
function samples.ChipModel()
    local chip = QXLuaCallCpp:createChipModel(5001)
    assert(chip:getModelId() == 5001 and ChipModel:SwitchCardModelID(5001))
end
function samples.AreanTitleModelManager()
    local titles = QXLuaCallCpp:luaGetModelMgr():getArenaTitleModelManager()
    assert(titles:getArenaTitleModelNum() >= 0)
end
function samples.ArenaTitleModel()
    local title = QXLuaCallCpp:luaGetModelMgr():getArenaTitleModelManager():getArenaTitle(0)
    assert(not title or #title:getName() > 0)
end
function samples.QXResMgr() assert(QXResMgr:LuaGetZipGroupPath(1)) end

-- What belongs to no screen.
function samples.GameGlobal()
    local game = GameGlobal:instance()
    game.g_level_id = 2
    assert(game.g_level_id == 2 and game.gScene == nil and game.gGuide == nil)
    assert(game.gEffectMgr and #game.g_loadRequests >= 0 and #game.g_reloadRequests == 0)
    assert(game.g_levelConfig == nil and game.m_pPassInstance == nil)
    game:addPvpRewardPoint "\8\100\24\5"
    game:clearPvpRewardPoint()
end
function samples.QXPlayer()
    local sides = GameGlobal:instance().players
    assert(sides[1]:getFightCardNum() >= 0 and sides[2] and sides[3] == nil)
end
function samples.QXCardGroupSkillModel()
    local skill = GameGlobal:instance():getCardGroupSkills()[1]
    GameGlobal:instance():addCGSOK(skill)
    assert(#skill.name > 0 and GameGlobal:instance():getCGSOKNum() == 1)
end

-- Screens.
function samples.QXScene() assert(QXScene:create():initQXScene()) end
function samples.LuaScene() assert(LuaScene.onTranslationSceneExit) end
function samples.MainLayerScene() assert(MainLayerScene:create()) end
function samples.MainLayer() assert(MainLayer:create():childCount() > 0) end
function samples.QXArenaScene() assert(QXArenaScene:create():childCount() == 1) end
function samples.QXTranslationScene() QXTranslationScene:create(QXScene:create()):setBGSprite(Sprite:create(back)) end
function samples.LoadingUI() QXLuaCallCpp:getLoadingUI():setDelegate(function() end) end
function samples.BroadcastLayer() assert(BroadcastLayer:create(BroadcastLayer.kLocationLadderArena)) end

-- Widgets.
function samples.QXMarkupTextBox()
    local box = QXMarkupTextBox:create(300, "<f c=red />Red")
    box:appendString " and more"
    assert(box:getString():find "more" and box:getAllRow() == 1)
    box:setString(200, false, "Other")
    assert(box:getMaxWidth() == 200 and QXMarkupTextBox:create(200, true, "Safe"):getString() == "Safe")
end
function samples.QXIconTextBox() QXIconTextBox:create(Sprite:create(back), "Text"):setString "Other" end
function samples.QXTouchAbleSprite() QXTouchAbleSprite:create(back):setMenuHandler(function() end) end
function samples.QXButton() QXButton:create(back):onTap(function() end) end
function samples.QXBlockTouchLayer() QXBlockTouchLayer:create():setTouchRemove(true) end
function samples.QXYesNoDialog()
    local dialog = QXYesNoDialog:create()
    dialog:setDialogMsg "Sure?"
    dialog:setHandler(LuaEventHandler:create(function() end))
end
function samples.PriorityMenu() assert(PriorityMenu:createWithPriority(-130)) end
function samples.UINumber()
    local number = UINumber:create "ui/arena/num.png"
    number:setAlign(UINumber.NumberAlignCenter)
    number:setNumber(120)
    assert(number:getShowWidth() > 0 and number:isAnimStop())
end
function samples.QXExpData() assert(QXExpData:create(50, 0) and QXExpData:create(0, 0) == nil) end
function samples.QXExpBar()
    local bar = QXExpBar:create(Sprite:create(back))
    bar:setCurrentLevel(3)
    bar:addExpData(QXExpData:create(50, 1), true)
    assert(bar:getCurrentLevel() == 3)
end
function samples.QXWebView() assert(QXWebView:getFullScreenSize().width > 0 and QXWebView:create()) end
function samples.QXPageEntityLayer() assert(QXPageEntityLayer:create()) end
function samples.QXPagePointCursorLayer() QXPagePointCursorLayer:create(back, back, 20):setTotalNum(3) end
function samples.QXPageLayer()
    local pages = QXPageLayer:create(300, 200)
    pages:addPages { QXPageEntityLayer:create(), QXPageEntityLayer:create() }
    assert(pages:getTotalPageNum() == 2)
end
function samples.QXRMBExchangeLayer() QXRMBExchangeLayer:create(QXRMBExchangeLayer.EXCHANGE_ENERGY):refreshData() end
function samples.ShareDialog() ShareDialog:popTips("Look", true):setDialogMsg "Look here" end

-- Cards and icons.
function samples.QXRemoteSprite() assert(QXRemoteSprite:createWithResId(1).m_resId == 1) end
function samples.TipsSprite() assert(TipsSprite:createWithImgName(back)) end
function samples.QXModelIcon() assert(QXModelIcon:getModelIcon(3001, 2)) end
function samples.QXScaleScrollViewCell() card():inView() end
function samples.QXScaleScrollView()
    local list = QXScaleScrollView:create()
    list:list_Add(card())
    list:list_Click(0)
    assert(list:getCellNum() == 1 and list:filterFuncDefault(list:getCellByIndex(0)))
end
function samples.QXCard()
    assert(card():getModelID() == 1 and QXCard:createChip(5001, true))
    QXCard:createChip(QXLuaCallCpp:createChipModel(5001), true, true):setChipModel(5002, true)
end
function samples.NewGenerals() NewGenerals:create():add(1) end
function samples.QXCardDetail() assert(QXCardDetail:create(QXLuaCallCpp:createCardModel(1))) end

-- Only handed on.
for _, class in ipairs { "SkillModel", "GameScene", "GameLayer", "NetRecvSchedule", "QXNetCallBack", "TouchIcon",
    "ScriptHttpResponse" } do
    samples[class] = function() assert(_G[class]) end
end

-- Pages made from files.
function samples.CursorTextField()
    local field = CursorTextField:createWithPlaceHolder "Name"
    field:setMaxLength(5)
    assert(field:getMaxLength() == 5)
end
function samples.LuaEventHandler() assert(LuaEventHandler:create(function() end)) end
function samples.LuaCallFuncInterval() Node:create():runAction(LuaCallFuncInterval:create(1, function() end)) end
function samples.SuperAnimNode() SuperAnimNode:create("sample/general.sam", 1) end
function samples.LuaTableView()
    local handler = LuaEventHandler:create(function(event) return event == "cellSize" and size(10, 10) or 0 end)
    LuaTableView:createWithHandler(handler, size(100, 100)):reloadData()
end
function samples.QXLayoutFileProxy() assert(QXLayoutFileProxy:create():getNode "nobody" == nil) end

-- The first tutorial, switched off.
local function step(class, number, check)
    samples[class] = function()
        local made = _G[class]:Create(number, number + 1)
        made.m_time_end, made.m_exception_id = 2, 9
        made:addGuideRect(QXGuideRect:Create(rect(1, 2, 30, 40), GEL_ARROW_BIG, GEL_ARROW_DIR_UP, "Here"))
        if check then check(made) end
        assert(made.m_time_end == 2 and made.m_exception_id == 9)
        QXGuide:create():setguidedata(made)
    end
end
local function dragged(made)
    made.m_rect_tbegin, made.m_rect_tend = rect(0, 0, 9, 9), rect(20, 20, 9, 9)
    assert(made.m_rect_tend:origin().x == 20)
end
step("QXGuideDataDelayTime", 0)
step("QXGuideDataAnyKey", 1)
step("QXGuideDataTouchDrag", 2, dragged)
step("QXGuideDataTouchDragRect", 3, dragged)
step("QXGuideDataTouchClick", 4, function(made) made.m_rect_touch = rect(0, 0, 9, 9) end)
step("QXGuideDataWaitNotify", 5, function(made)
    made.m_notify_id = GUIDE_NOTIFY_ID_GETMAXPOWER
    assert(made.m_notify_id == 16 and GUIDE_NOTIFY_ID_SKILLHEAL2 == 14)
end)
step("QXGuideDataGamePause", 6)
step("QXGuideDataGameResume", 7)
samples.QXGuideData = samples.QXGuideDataAnyKey
function samples.QXGuideRect() assert(QXGuideRect:Create(1, 2, 30, 40)) end
function samples.QXGuide()
    local guide = QXGuide:create()
    guide:open(director():runningScene(), "lesson", "function lesson() error 'switched off' end")
    guide:showHeroDialogGuider("Welcome", QXGuide.ICON_SHOW_RIGHT)
    assert(QXGuide:GetRunGuide() == nil and guide:getStep() == 0 and lesson == nil)
end
