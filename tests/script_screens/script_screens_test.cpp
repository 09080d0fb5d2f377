/*
 * Brings scripts into the game, as the entry page that the server hands out or as text run
 * directly, and checks that native code builds what they ask for, outlives their errors and lets
 * go of what they made. A typical test sets up globals in one text, lets frames pass so that
 * scenes change and dialogs appear, then runs more text or reads the globals back. Object, letter
 * and memory counts are held against bounds or earlier counts. The limits and the clock belong to
 * the whole process, so tests that change them restore them.
 */
#include <filesystem>

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/lua/copies.h"
#include "Classes/UI/lua/lua_scene.h"
#include "Classes/UI/lua/lua_table_view.h"
#include "Classes/UI/lua/qx_layout_file_proxy.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/config/download_tag.h"
#include "Classes/config/qx_config.h"
#include "Classes/model/game_global.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/script/qx_ui_lua.h"
#include "content/layout/layout_writer.h"
#include "engine/base/clock.h"
#include "engine/base/memory.h"
#include "engine/base/tally.h"
#include "engine/input/keys.h"
#include "engine/io/files.h"
#include "engine/script/script_engine.h"
#include "engine/script/script_limits.h"
#include "tests/support/frame_time.h"
#include "tests/tables/entering.h"

namespace {

// The constructor shortens the time a script may run, so that endless loops end soon, and the
// destructor puts it back. offer() sends a script by way of the server, run() hands it straight to
// the engine.
class ScriptScreens : public Entering {
  protected:
    ScriptScreens() { engine::scriptPatience = std::chrono::milliseconds(200); }
    ~ScriptScreens() override {
        engine::scriptPatience = usual_;
        // The active id is shared by the process, so a page opened here would otherwise still
        // count as active in the next test.
        QXLuaCallCpp::setRunActiveId(0);
    }
    // Stores the same script under every group, so that it serves the page a test opens and the
    // hub as well, then starts the game. It returns void because ASSERT_TRUE needs that.
    void offer(const std::string& script) {
        for (const unsigned id : QXUILua::groups) {
            const std::string name = "s" + std::to_string(id);
            server.setGroup(id, "lua/" + name + ".zip", {{name + "/activity/main.lua", script}});
        }
        ASSERT_TRUE(start());
    }
    // Before there is a scene, or with one of another type, the cast gives null and the wait goes
    // on frame by frame.
    template <class Scene>
    static bool reach() {
        return stepUntil([] {
            runFrames(1);
            return dynamic_cast<Scene*>(engine::director().runningScene()) != nullptr;
        });
    }
    static void touch(engine::Vec2 point) {
        engine::Touch* finger = engine::Touch::create(0, point);
        engine::touches().dispatch(engine::TouchPhase::began, {finger});
        engine::touches().dispatch(engine::TouchPhase::ended, {finger});
    }
    static bool run(const std::string& script) { return engine::scripts().runText(script); }
    // Writes a small layout and makes its folder the only one that is searched. Cases below count
    // on the order in it: the button is the root's first child and the menu its second, so
    // childAt(2):childAt(1) is the menu item. A test that needs the game's content, too, has to
    // set the directories again.
    static void writeRow() {
        const std::vector<uint8_t> row = writeLayout(
            "<layout><sequence name=\"open\" seconds=\"1\"/><Node member=\"self\"><ControlButton "
            "member=\"ok\" text=\"OK\"/>"
            "<Menu><MenuItem size=\"9,9\" handler=\"any\"/></Menu></Node></layout>");
        const std::string home = engine::files().writableDirectory();
        engine::files().write(home + "row.lay", std::string(row.begin(), row.end()));
        engine::files().setSearchDirectories({home});
        QXLayoutFileProxy::create()->readLayoutFromFile("row.lay");  // makes what all of them share
    }

  private:
    // Read before the constructor's body lowers the limit, since members are initialised first.
    const std::chrono::milliseconds usual_ = engine::scriptPatience;
};

TEST_F(ScriptScreens, AreBuiltByTheEntryScript) {
    // The script leaves traces to check: built counts how often it ran, and its node carries the
    // active id as a tag. Its assert fails the page if the bindings or the flag aren't ready when
    // it runs.
    offer(
        "assert(QX2Guide and pb and QXLuaCallCpp:isInLuaUIIng())"
        " built = (built or 0) + 1 local made = Node:create() made:setTag(QXLuaCallCpp:getRunActiveId())"
        " director():runningScene():addChild(made)");
    engine::openScreen("LuaScene", {51});
    ASSERT_TRUE(reach<LuaScene>());
    EXPECT_TRUE(engine::director().runningScene()->childByTag(51));
    // Once, though it leaves and comes back.
    EXPECT_TRUE(run("director():pushScene(Scene:create()) QXLuaCallCpp:setLuaUIIng(false)"));
    runFrames(1);
    engine::director().popScene();
    ASSERT_TRUE(reach<LuaScene>());
    EXPECT_EQ(engine::scripts().find("built").integer(), 1);
    // The text above cleared the flag, so the page's return must have set it again.
    EXPECT_TRUE(QXLuaCallCpp::isInLuaUIIng());
    // Also if it does so while its scripts load.
    auto& downloads = GameGlobal::instance()->g_reloadRequests;
    // A pending request keeps the new page waiting, so it can be left and entered again before it
    // has built anything. Once the list is empty and loading is reported done it may build, and
    // the count must go from 1 to 2, not to 3.
    downloads.push_back(std::make_shared<DOWNLOAD_TAG>());
    engine::openScreen("LuaScene", {51});
    runFrames(3);
    ASSERT_TRUE(reach<LuaScene>());
    EXPECT_TRUE(run("director():pushScene(Scene:create())"));
    runFrames(1);
    engine::director().popScene();
    runFrames(1);
    downloads.clear();
    GameGlobal::instance()->setLoadOK(true);
    runFrames(2);
    EXPECT_EQ(engine::scripts().find("built").integer(), 2);
    // The page doesn't stay below the hub.
    EXPECT_TRUE(run("director():pushScene(Scene:create())"));
    runFrames(1);
    EXPECT_TRUE(run("QX2Guide:gotoMainLayerScene()"));
    ASSERT_TRUE(reach<MainLayerScene>());
    EXPECT_EQ(engine::director().sceneCount(), 1u);
    // The same script has its place there, too.
    runFrames(1);
    // In the hub the same script finds 10000 as the active id, and tags its node with it.
    EXPECT_TRUE(engine::director().runningScene()->childByTag(10000));
}

// The player hears of it and is back in the hub.
TEST_F(ScriptScreens, ThatFailLeadBack) {
    // They fail in different ways: text that can't be parsed, an error, too much time or memory, a
    // missing global, a page that takes itself off the stack, nil as object or argument, and a
    // layout that doesn't exist.
    for (const char* script :
         {"no words", "error 'broken'", "while true do end",
          "local t = {} while true do t = {t, t, t, t} end", "nothing:create()", "director():popScene()",
          "Node.addChild(nil, Node:create())", "Node:create():addChild(nil)",
          "local p = QXLayoutFileProxy:create() p:addChild(p:readLayoutFromFile 'none')"}) {
        offer(script);
        engine::openScreen("LuaScene", {51});
        ASSERT_TRUE(reach<LuaScene>()) << script;
        ASSERT_TRUE(reach<MainLayerScene>()) << script;
        // The hub has a panel of scripts, too. Those that are no words are fetched anew before it.
        EXPECT_TRUE(stepUntil([] {
            runFrames(1);
            return QXDialogTips::isExist();
        })) << script;
        EXPECT_FALSE(QXLuaCallCpp::isInLuaUIIng()) << script;
    }
}

// Whenever it happens: the player hears of it, and everything else goes on.
TEST_F(ScriptScreens, MayFailAtAnyTime) {
    // fail() runs one of these once it's due. The number added to each string makes it differ from
    // the others, so memory really grows by about a megabyte a turn. The last one asks a node that
    // was taken off for its parent, which is nil, so the call on it is an error.
    const char* const failures[] = {
        "error 'broken'",
        "while true do end",
        "local t = {} while true do t[#t + 1] = ('x'):rep(1e6) .. #t end",
        "missing:setTag(1)",
        "Node.setTag(nil, 1)",
        "removed:parent():setTag(1)",
    };
    // Each line hooks fail() up to another way into the script. With 6 failures and 9 moments that
    // makes 54 pairs.
    const char* const moments[] = {
        "scene:schedule('tick', 0, fail)",
        "scene:runAction(action.call(fail))",
        "scene:runAction(LuaCallFuncInterval:create(1, fail))",
        "layer:setTouchHandler(fail)",
        "layer:setStageHandler(fail)",
        "list = LuaTableView:createWithHandler(LuaEventHandler:create(fail), size(9, 9))",
        "list = LuaTableView:createWithHandler(LuaEventHandler:create(function(event)"
        " if event == 'cellSize' then return size(9, 9) end"
        " if event == 'cellAtIndex' then fail() end end), size(9, 9))",
        "recvNetMsg = fail",
        "tohereDispatchEvent = fail",
    };
    int64_t now = 1e9;
    for (const char* failure : failures)
        for (const char* moment : moments) {
            SCOPED_TRACE(std::string(failure) + " in " + moment);
            engine::clock().script(now += 60, 1.0f / 30);
            QXLuaCallCpp::setLuaUIIng(true);
            // In Lua, one value for several names gives the rest nil, so this sets due to false
            // and wipes the list and the two hooks of the pair before. Until due is set, fail()
            // does nothing, so a list may already ask its handler during the setup.
            ASSERT_TRUE(
                run(std::string("due, list, recvNetMsg, tohereDispatchEvent = false"
                                " scene, layer, removed = Scene:create(), ScriptLayer:create(), Node:create()"
                                " scene:addChild(layer) scene:addChild(removed) removed:removeFromParent()"
                                " function fail() if due then ") +
                    failure + " end end " + moment + " director():replaceScene(scene)"));
            engine::scripts().set("due", true);
            // All ways in are tried for every pair, whichever one is hooked up: a frame for timers
            // and actions, then a touch, a message, an event and a reload.
            runFrames(1);
            touch({100, 100});
            // The length is given because a string made from the bare literal would stop at its
            // zero byte and be empty.
            engine::scripts().call("recvNetMsg", {5, std::string("\0", 1)});
            engine::scripts().call("tohereDispatchEvent", {"loadOK"});
            if (auto* list = dynamic_cast<LuaTableView*>(engine::scripts().find("list").object()))
                list->reload();
            runFrames(1);
            // Asked before the scene goes and again after, since the news may come at once or only
            // with a later frame.
            const bool told = QXDialogTips::isExist();
            engine::director().replaceScene(engine::Scene::create());
            runFrames(2);
            EXPECT_TRUE(told || QXDialogTips::isExist());
            EXPECT_TRUE(run("assert(Node:create():tag())"));
        }
    engine::clock().followSystem();
}

TEST_F(ScriptScreens, KnowTheGame) {
    // One row, so index 0 is valid and -1 is not. The columns differ in type to show what each
    // getter makes of a value of another kind.
    storeTable("t", readRows(R"([{"n": 5, "s": "five", "b": true, "f": 1, "x": 2.9}])"));
    auto* player = ModelMgr::instance()->getUserInfo();
    player->set_uidactor(1);
    player->set_actorname("Lin");
    // Points into the player's own message, so setting the value below changes the level that the
    // game reads.
    SinglePropInfo* level = player->add_proparr();
    level->set_npropid(ACTOR_PROP_LEVEL);
    // Id 1 leads to a page that depends on the level, with a border between 6 and 7. It's set
    // again in each turn so that the new level is taken into account.
    for (const auto& [levelNow, id] : {std::pair(6, 1001), std::pair(7, 1002)}) {
        level->set_npropvalue(levelNow);
        QXLuaCallCpp::setRunActiveId(1);
        EXPECT_EQ(QXLuaCallCpp::getRunActiveId(), id);
    }
    // Calls and expected answers, both as Lua source, so strings bring their own quotes. A missing
    // row or table gives 0, as does a name with a path in it. The number 1 counts as true, and 2.9
    // is cut to 2. In bits, -65535 is 0xFFFF0001, so its upper word is 0xFFFF, or -1 with a sign.
    // Bit 31 of -1 is set; 32 lies past the end of an int.
    const std::pair<const char*, const char*> cases[] = {
        {"getConfigAsInt('t', 0, 'n')", "5"},
        {"getConfigAsInt('t', -1, 'n')", "0"},
        {"getConfigAsString('t', 0, 'n')", "''"},
        {"getConfigAsString('t', 0, 's')", "'five'"},
        {"getConfigAsBool('t', 0, 'b')", "true"},
        {"getConfigAsBool('t', 0, 'f')", "true"},
        {"getConfigAsInt('t', 0, 'x')", "2"},
        {"getConfigRows('../t')", "0"},
        {"getConfigRows()", "0"},
        {"getQianDaoRewardIndex(6)", "2"},
        {"getQianDaoRewardIndex(1)", "0"},
        {"getQianDaoRewardIndex(-2)", "0"},
        {"getBitFlag(-1, 31)", "-1"},
        {"getBitOperFlag(-1, 31)", "1"},
        {"getBitOperFlag(-1, 32)", "0"},
        {"getWordValue(-65535, 1)", "-1"},
        {"getArenaPointOpenTime()", "'1.1~1.1'"},
        {"getCurUserName()", "'Lin'"},
        {"createCardModel(3):getStarLevel() - 0", "0"},
    };
    for (const auto& [call, expected] : cases) {
        const std::string test = std::string("assert(QXLuaCallCpp:") + call + " == " + expected + ")";
        EXPECT_TRUE(run(test)) << test;
    }
    EXPECT_TRUE(
        run("local folder, name = QXLuaCallCpp:l2cGetPathFromFileRef 'a/b/c.lua'"
            " assert(folder == 'a/b' and name == 'c') QXLuaCallCpp:FireSlot3()"));
}

TEST_F(ScriptScreens, UseTheGamesClasses) {
    // Each text gets a new proxy and runs alone, with asserts as its checks. Connecting the same
    // button twice must leave one connection, so send(32) counts one tap and not two.
    // deliverChildren has to empty one node and keep the order in the other. fixLabel with 2 gives
    // a scale of 1 / 2 = 0.5. Where a call has to be refused, pcall turns the error into a false
    // that the assert can use.
    for (const char* test :
         {"local sides = GameGlobal:instance().players"
          " assert(sides[0] ~= sides[1] and sides[1]:getPowerNum() == 0 and sides[3] == nil)",
          "assert(UINumber.NumberAlignRight == 2 and UINumber.ANIMSPEED_1000 == 1111 and e_sys_icon == 8)",
          "QXRMBExchangeLayer:create(QXRMBExchangeLayer.EXCHANGE_MONEY):doExchange()",
          "assert(#QXLuaCallCpp:luaGetModelMgr():getEquipModelsByCardDBId(5) == 0)",
          "assert(lookColour('ink').r == 50 and lookColour('none').r == 255)",
          "local item = ItemModel:create() item:forUIInit(3001) assert(ItemModel(3001):getCount() == 0)"
          " item:parseData({[1] = 3002, none = 5}) assert(not pcall(item.parseData, item))",
          "QXYesNoDialog:create('yes.png', 'no.png')"
          " assert(QXRMBExchangeLayer.BTN_CANCEL == 0 and QXRMBExchangeLayer.BTN_EXCHANGE == 1)",
          "local model = QXLuaCallCpp:createCardModel(3) local card = QXCard:create(model, true, false, true)"
          " card:setPrewViewShowInfo(1, 9, 70, 80, 1, 5, true) assert(card:getStar() == 5)"
          " assert(QXCardDetail:create(model, false, true))",
          "assert(QXTouchAbleSprite:createWithImgName('none', proxy, function() end))"
          " assert(QXTouchAbleSprite:createWithImgName('none', nil, nil))",
          "QXTranslationScene:create(LuaScene and QXScene:create()):setBGSprite(Sprite:createEmpty())",
          "local taps, button = 0, ControlButton:create('tap', 20) local function tap() taps = taps + 1 end"
          " for i = 1, 2 do proxy:handleButtonEvent(button, tap) end"
          " button:send(32) assert(taps == 1)",
          "assert(copyAssetFileToData 'none' == nil and touchedNodesChild(nil, 0, 0) == nil)",
          "proxy:handleSelector(function() end) assert(proxy:getSelectorHandler())"
          " assert(proxy:handleSelector() == proxy and proxy:getSelectorHandler() == nil)",
          "local from, to = Node:create(), Node:create() for tag = 1, 4 do from:addChild(Node:create(), 0, "
          "tag) end"
          " assert(proxy:deliverChildren(from, to) == proxy and from:childCount() == 0)"
          " assert(to:childAt(1):tag() == 1 and to:childAt(4):tag() == 4)",
          "local taps, button = 0, ControlButton:create(Node:create()) local function tap() taps = taps + 1 "
          "end"
          " for _ = 1, 2 do proxy:handleButtonEvent(button, tap) end button:send(32) assert(taps == 1)",
          "local label = Label:create('text', 20) proxy:fixLabel(label, 2):duplicate(label)"
          " assert(label:scaleX() == 0.5 and proxy:nodeToType(label, 'Label') == label)"
          " assert(proxy:nodeToType(label, 'Sprite') == nil and proxy:getMemberName() == '')",
          "local field = CursorTextField:create() field:setDesignedSize(size(90, 30))"
          " assert(field:getDesignedSize().width == 90 and field:getMaxLength() == 30)"
          " field:setPassword(true) field:setString 'own' assert(field:getString() .. field:text() == "
          "'ownown')"})
        EXPECT_TRUE(run(std::string("proxy = QXLayoutFileProxy:create() ") + test)) << test;
}

// As a page does with its tabs. The panel and what it holds know each other: they end with the scene.
TEST_F(ScriptScreens, MayTakeAPanelOffAndPutItBack) {
    // beforehand runs in the setup, onEntering in the frame's first enter event, meanwhile a frame
    // later, and atLast just before everything is let go. The last two are texts of their own and
    // see only globals, which is why off() is global while connect() can be local.
    const struct {
        const char *name, *beforehand, *onEntering, *meanwhile, *atLast;
    } cases[] = {
        {"back for good", "", "connect()", "off()", ""},
        {"off in the end", "", "connect()", "off()", "off()"},
        {"off while the page enters", "", "connect() off()", "", ""},
        {"off under another scene", "", "connect()", "off() director():pushScene(Scene:create())", ""},
        {"off before the page is shown", "connect() off()", "", "", ""},
        {"off before its frame is on the page",
         "frame:removeFromParent(false) connect() off()"
         " page:addChild(frame)",
         "", "", "off()"},
        {"built ahead, off under another scene", "connect()", "",
         "off() director():pushScene(Scene:create())", ""},
    };
    const auto node = [](const char* name) {
        return static_cast<engine::Node*>(engine::scripts().find(name).object());
    };
    for (const auto& [name, beforehand, onEntering, meanwhile, atLast] : cases) {
        SCOPED_TRACE(name);
        const size_t before = engine::Tally::objects;
        // hear() returns the panel, so the panel holds handlers whose function holds the panel
        // again, a ring that counting references can't end. The enter handler works only while
        // heard is 0, and raises it, so coming back from another scene doesn't connect a second
        // time.
        ASSERT_TRUE(
            run("page, frame, panel = Scene:create(), ScriptLayer:create(), QXLayoutFileProxy:create()"
                " button, heard = ControlButton:create(Node:create()), 0"
                " page:addChild(frame) frame:addChild(panel) panel:addChild(button)"
                " function off() panel:removeFromParent() end"
                " local known = panel local function hear() heard = heard + 1 return known end"
                " local function connect() panel:handleButtonEvent(button, hear):handleKeypad(hear)"
                " panel:setSelectorHandler(LuaEventHandler:create(hear)) end " +
                std::string(beforehand) +
                " frame:setStageHandler(function(event) if event ~= 'enter' or heard > 0 then return end "
                "hear() " +
                onEntering + " end) director():replaceScene(page)"));
        auto* panel = static_cast<QXLayoutFileProxy*>(node("panel"));
        // Named members make more ties, among them one from the panel to the frame that holds it,
        // and let getNode find the button.
        for (const char* member : {"frame", "button"}) panel->assignMember(member, node(member));
        runFrames(1);
        EXPECT_TRUE(run(meanwhile));
        runFrames(1);
        // Two of the cases pushed a scene over the page; the others are on it already.
        if (engine::director().runningScene() != node("page")) engine::director().popScene();
        runFrames(1);

        // The panel is off in every case by now. Put on again, it has to work as before: the
        // button, the menu handler and the menu key must each be heard once, which makes 3.
        EXPECT_TRUE(run("frame:addChild(panel) heard = 0 panel:getNode 'button':send(32)"));
        panel->menuHandler("any")(nullptr);
        engine::keys().press(engine::DeviceKey::menu);
        EXPECT_EQ(engine::scripts().find("heard").integer(), 3);

        // With the globals gone and the scene replaced, the panel and its parts are held by
        // nothing but each other.
        EXPECT_TRUE(run(std::string(atLast) + " page, frame, panel, button = nil"));
        engine::director().replaceScene(engine::Scene::create());
        runFrames(2);
        engine::scripts().collectGarbage();  // the first collection only freed the script's own adapter
        EXPECT_EQ(engine::Tally::objects, before);
    }
}

// Rows, panels and their functions know each other. Each page makes several times of what all may have at
// once.
TEST_F(ScriptScreens, MayRenewWhatTheyShowForEver) {
    writeRow();
    // Each text becomes the body of renew() and has to raise heard exactly once: it calls hear()
    // itself, or leaves a button that renew() presses. Where it loops 50 times, 100 calls make
    // 5000 rows that mustn't pile up. The data of the panel with a list ends in heard, so it's a
    // new string of a megabyte each time, 100 in all.
    const std::pair<const char*, const char*> pages[] = {
        {"rows whose root alone is shown",
         "for i = 1, 50 do local proxy = QXLayoutFileProxy:create()"
         " local root = proxy:readLayoutFromFile 'row.lay' top:addChild(root) button = proxy:getNode 'ok'"
         " proxy:handleButtonEvent(button, function() hear() return proxy end)"
         " proxy:handleSelector(function() return proxy end) end"},
        {"rows that hold their proxy, which knows them by name",
         "for i = 1, 50 do local proxy = QXLayoutFileProxy:create()"
         " local root = proxy:readLayoutFromFile 'row.lay' root:addChild(proxy) top:addChild(root) end "
         "hear()"},
        {"rows connected by the page's own proxy",
         "for i = 1, 50 do local row = Node:create() button = ControlButton:create(Node:create())"
         " row:addChild(button) row:addChild(Node:create()) top:addChild(row)"
         " page:handleButtonEvent(button, function() hear() return row end) end"},
        {"a panel with a list, which gets more data each time",
         "local panel, data = Node:create(), ('x'):rep(1e6) .. heard top:addChild(panel)"
         " button = ControlButton:create(Node:create()) panel:addChild(button)"
         " button:on(32, function() hear() return panel, data end)"
         " panel:addChild(LuaTableView:createWithHandler(LuaEventHandler:create(function(event)"
         " if event == 'cellSize' then return size(9, 9) end return panel and 1 end), size(9, 9)))"},
        {"a list that the page empties by hand",
         "local list list = LuaTableView:createWithHandler(LuaEventHandler:create(function(event)"
         " if event == 'cellSize' then return size(9, 9) end if event == 'numberOfCells' then return 50 end"
         " local cell = TableCell:create() button = ControlButton:create(Node:create()) cell:addChild(button)"
         " button:on(32, function() hear() return list end) return cell end), size(9, 450))"
         " top:addChild(list) list:removeAllChildren()"},
        {"a list that the page empties and fills again",
         "page.list = page.list or LuaTableView:createWithHandler(LuaEventHandler:create(function(event)"
         " if event == 'cellSize' then return size(9, 9) end if event == 'numberOfCells' then return 50 end"
         " local cell = TableCell:create() for i = 1, 5 do cell:addChild(Node:create()) end return cell end),"
         " size(9, 450)) local list = page.list top:addChild(list) list:removeAllChildren() list:reloadData()"
         " hear()"},
        {"pages that are taken out of their layer by hand",
         "local pages = QXPageLayer:create(9, 9) top:addChild(pages) for i = 1, 50 do local shown = "
         "Node:create()"
         " button = ControlButton:create(Node:create()) shown:addChild(button) pages:addPage(shown)"
         " button:on(32, function() hear() return pages end) shown:removeFromParent() end"},
        {"layouts whose animations tell the page of their end",
         "for i = 1, 50 do local root = QXLayoutFileProxy:create():readLayoutFromFile 'row.lay'"
         " top:addChild(root) page:handleAnimationComplate(layoutAnimations(root), function() return root "
         "end)"
         " end hear()"},
        {"layouts whose animations tell a function",
         "for i = 1, 50 do local root = QXLayoutFileProxy:create():readLayoutFromFile 'row.lay'"
         " top:addChild(root) layoutAnimations(root):onCompleted(function() return root end) end hear()"},
        {"rows that know each other by their fields",
         "local last = page for i = 1, 50 do local row = Node:create()"
         " row.last, row.itself, last.following = last, row, row top:addChild(row) last = row end hear()"},
        {"bars whose pictures know them",
         "for i = 1, 50 do local picture = Sprite:createEmpty() local bar = ProgressBar:create(picture)"
         " picture.bar = bar top:addChild(bar) end hear()"},
        {"what layouts hold, put into the page itself",
         "for i = 1, 50 do local proxy = QXLayoutFileProxy:create()"
         " proxy:deliverChildren(proxy:readLayoutFromFile 'row.lay', top) end hear()"},
        {"another panel, while one that is kept goes off and on",
         "kept:removeFromParent() page:addChild(kept) button = kept:childAt(1)"
         " for i = 1, 150 do local spare = ControlButton:create(Node:create())"
         " spare:on(32, function() return spare end) end"},
    };
    for (const auto& [name, renew] : pages) {
        SCOPED_TRACE(name);
        engine::scripts().step(true);
        const size_t before = engine::Tally::objects;
        // page, top, kept and button are locals that renew() closes over, so they live as long as
        // it does. kept stays through all calls, and its handler must still work after a page took
        // it off and put it on again.
        ASSERT_TRUE(
            run("heard = 0 local page, top, kept, button = QXLayoutFileProxy:create(), Node:create(),"
                " QXLayoutFileProxy:create() local function hear() heard = heard + 1 end"
                " kept:addChild(ControlButton:create(Node:create()))"
                " kept:handleButtonEvent(kept:childAt(1), function() hear() return kept end)"
                " page:addChild(top) director():replaceScene(Scene:createWith(page))"
                " function renew() top:removeAllChildren() " +
                std::string(renew) + " if button then button:send(32) end end"));
        constexpr int times = 100;
        for (int i = 0; i < times; ++i) {
            ASSERT_TRUE(run("renew()")) << i;
            runFrames(1);
        }
        // One for each call: fewer would mean that a handler was dropped while its button was
        // still in use.
        EXPECT_EQ(engine::scripts().find("heard").integer(), times);
        // Takes away the last way to the locals of the setup; what remains are their ties to each
        // other.
        engine::scripts().set("renew", {});
        engine::director().replaceScene(engine::Scene::create());
        runFrames(2);
        EXPECT_EQ(engine::Tally::objects, before);
    }
}

// Whatever else is looked through and ended meanwhile.
TEST_F(ScriptScreens, HearWhatAScriptOrTheGameCanStillReach) {
    writeRow();
    // writeRow() left only the writable directory to search, but the case with an animation needs
    // the game's content as well.
    engine::files().setSearchDirectories({engine::files().writableDirectory(), CONTENT});
    // The counterpart to the tests above: what something still reaches mustn't be ended. Locals
    // are gone once their text has run, so a case leaves one path, such as a global, a child of
    // top, a field on a node or a spare cell of a list. press() takes that path and has to make
    // hear() run once. The case with the shared handler sets heard back to 0, since making a list
    // may already ask for its cells.
    const struct {
        const char *name, *script, *meanwhile = "";
    } cases[] = {
        {"a panel from another scene",
         "panel = Node:create() local known = panel button = ControlButton:create(Node:create())"
         " panel:addChild(button) button:on(32, function() hear() return known end) button = nil"
         " function press() top:addChild(panel) panel:childAt(1):send(32) end",
         "top = Node:create() director():replaceScene(Scene:createWith(top))"},
        {"a scene that another one covers",
         "local layer = ScriptLayer:create() top:addChild(layer) covered = false"
         " layer:setStageHandler(function(event) if covered and event == 'enter' then hear() end return "
         "layer end)"
         " function press() director():popScene() end",
         "top, covered = nil, true director():pushScene(Scene:create())"},
        {"a part of a layout that was taken off",
         "proxy = QXLayoutFileProxy:create() top:addChild(proxy:readLayoutFromFile 'row.lay')"
         " local known = proxy proxy:handleButtonEvent(proxy:getNode 'ok', function() hear() return known "
         "end)"
         " proxy:getNode 'ok':removeFromParent() top:removeAllChildren()"
         " function press() proxy:getNode 'ok':send(32) end"},
        {"the handler of a layout whose proxy nobody else knows",
         "local proxy = QXLayoutFileProxy:create() top:addChild(proxy:readLayoutFromFile 'row.lay')"
         " proxy:handleSelector(function() hear() return proxy end)"
         " function press() top:childAt(1):childAt(2):childAt(1):activate() end"},
        {"the handler that a layout has from another one",
         "local other, proxy = QXLayoutFileProxy:create(), QXLayoutFileProxy:create()"
         " other:handleSelector(hear) proxy:setSelectorHandler(other:getSelectorHandler())"
         " top:addChild(proxy:readLayoutFromFile 'row.lay') top:addChild(proxy)"
         " function press() top:childAt(1):childAt(2):childAt(1):activate() end"},
        {"a cell that a list has to spare",
         "local cells, list = 2 list = TableView:create(size(9, 9), function(event, _, cell)"
         " if event == 'count' then return cells end if event == 'size' then return 9, 4 end"
         " if cell then cell:childAt(1):send(32) return cell end cell = TableCell:create()"
         " local button = ControlButton:create(Node:create()) cell:addChild(button)"
         " button:on(32, function() hear() return list end) return cell end)"
         " top:addChild(list) cells = 0 list:reload() cells = 1 function press() list:reload() end"},
        {"a list that shares its handler with a later one",
         "local handler = LuaEventHandler:create(function(event) if event == 'numberOfCells' then hear() end"
         " return 0 end) local list = LuaTableView:createWithHandler(handler, size(9, 9)) top:addChild(list)"
         " LuaTableView:createWithHandler(handler, size(9, 9)) heard, handler = 0"
         " function press() top:childAt(1):reloadData() end"},
        {"what a page noted on its own button",
         "local button = ControlButton:create(Node:create()) top:addChild(button) button.gift = hear"
         " function press() top:childAt(1).gift() end"},
        {"what it noted on a button that it took off with its panel",
         "panel = Node:create() panel:addChild(Node:create()) panel:childAt(1).gift = hear "
         "top:addChild(panel)"
         " panel:removeFromParent() function press() panel:childAt(1).gift() end"},
        {"a scene that the page keeps, and shows again",
         "local button, page = ControlButton:create(Node:create()), top top:addChild(button) scene = "
         "top:parent()"
         " button:on(32, function() hear() return page end)"
         " function press() director():replaceScene(scene) top:childAt(1):send(32) end",
         "director():replaceScene(Scene:create())"},
        {"what an animation without a handler was given",
         "local other, animation = Node:create(), SuperAnimNode:create('ui/loading/loading.sam', 1)"
         " animation:setUserObject(other) top:addChild(animation) other.gift = hear"
         " function press() top:childAt(1):userObject().gift() end"},
        {"what a node on the scene was given",
         "local other = ControlButton:create(Node:create()) top:setUserObject(other)"
         " other:on(32, function() hear() return other end) function press() top:userObject():send(32) end"},
    };
    for (const auto& [name, script, meanwhile] : cases) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(
            run("heard = 0 top = Node:create() director():replaceScene(Scene:createWith(top))"
                " function hear() heard = heard + 1 end " +
                std::string(script)));
        runFrames(1);
        ASSERT_TRUE(run(meanwhile));
        runFrames(1);
        // Two passes, so that what the first one loosens could go in the second. Whatever press()
        // needs has to outlast both.
        for (int i = 0; i < 2; ++i) engine::scripts().step(true);
        EXPECT_TRUE(run("press()"));
        runFrames(1);
        EXPECT_EQ(engine::scripts().find("heard").integer(), 1);
    }
}

// The page below stays, however often it does so.
TEST_F(ScriptScreens, LeaveNothingOfASceneThatTheyPushedOverThemselves) {
    engine::director().replaceScene(engine::Scene::create());
    runFrames(1);
    const size_t before = engine::Tally::objects;
    // The scene holds the button, the button its function and the function the scene. The locals
    // end with the text, so after the pop nothing but this ring keeps them.
    ASSERT_TRUE(
        run("local scene, button = Scene:create(), ControlButton:create(Node:create()) scene:addChild(button)"
            " button:on(32, function() return scene end) director():pushScene(scene)"));
    runFrames(1);
    engine::director().popScene();
    runFrames(1);
    EXPECT_EQ(engine::Tally::objects, before);
}

TEST_F(ScriptScreens, CopyNothingOverWhatTheGameKeeps) {
    const std::string home = engine::files().writableDirectory();
    for (const char* name : {"settings.json", "kept.txt"})
        engine::files().write(home + name, std::string(name));
    // The copy may bear the wanted name but has to land elsewhere, and the call returns its path.
    // A target that leads out of its folder gives nil.
    EXPECT_TRUE(run("local source = '" + home +
                    "kept.txt' "
                    "assert(copyAssetFileToData(source, 'settings.json'):find 'settings.json')"
                    " assert(copyAssetFileToData(source, '../settings.json') == nil)"));
    // Each file was written with its own name as content, so a copy over this one would show as
    // kept.txt.
    EXPECT_EQ(engine::files().readText(home + "settings.json"), "settings.json");
}

// The reward panel makes its parts itself: nothing of them passes through the script.
TEST_F(ScriptScreens, CannotFillTheGameWithPanels) {
    engine::files().setSearchDirectories({CONTENT});
    ASSERT_TRUE(
        run("top = Scene:create() director():replaceScene(top) top:schedule('x', 0, function()"
            " for i = 1, 60 do QXLuaCallCpp:beginGetPrize() QXLuaCallCpp:addGetPrize 'won'"
            " QXLuaCallCpp:endGetPrize() end end)"));
    QXLuaCallCpp::setLuaUIIng(true);
    EXPECT_TRUE(stepUntil([] {
        runFrames(1);
        return QXDialogTips::isExist();
    }));
    const size_t before = engine::Tally::objects;
    runFrames(30);
    // If the timer still ran, 30 frames would have asked for 30 * 60 = 1800 more panels.
    EXPECT_LE(engine::Tally::objects, before);
}

// Shown, a letter takes hundreds of bytes: what is too much must not be there for a single frame.
TEST_F(ScriptScreens, ShowNoMoreTextThanThereIsRoomFor) {
    constexpr size_t mostLetters = 256 << 10;
    constexpr int times = 5;
    // goesOn says whether all five turns must succeed. The first two ask for too much at once. The
    // third gives each box 60000 letters, which makes 300000 in five, more than the 262144
    // allowed. The fourth replaces the text of one box and the fifth drops a panel that knows
    // itself, so old letters must stop counting. The last two hold bytes: a body of 1e6 may be
    // replaced again and again, one of 2e6 is refused.
    const struct {
        const char* script;
        bool goesOn;
    } cases[] = {
        {"QXMarkupTextBox:create(1, ('a '):rep(4e6))", false},
        {"boxes[n]:setString(('a '):rep(7e5))", false},
        {"boxes[n]:setString(('a '):rep(6e4))", false},
        {"boxes[1]:setString(n .. ('a '):rep(35000))", true},
        {"local top, panel = director():runningScene(), Node:create() top:removeAllChildren()"
         " top:addChild(panel) panel.itself = panel"
         " panel:addChild(QXMarkupTextBox:create(500, n .. ('a '):rep(35000)))",
         true},
        // Nobody sees these.
        {"request:setBody(('x'):rep(1e6)) pb.new_iostring():write(('x'):rep(5e5))", true},
        {"request:setBody(('x'):rep(2e6))", false},
    };
    for (const auto& [script, goesOn] : cases) {
        SCOPED_TRACE(script);
        // These are globals because the texts below run on their own. n goes up first in each
        // turn, so boxes[n] is a new box, and a text that starts with n differs from the last one.
        ASSERT_TRUE(
            run("request, boxes, n = HttpRequest:create 'http://none', {}, 0"
                " local top = Scene:create() director():replaceScene(top) for i = 1, " +
                std::to_string(times) +
                " do boxes[i] = QXMarkupTextBox:create(500, '') top:addChild(boxes[i]) end"));
        runFrames(1);
        int done = 0;
        for (int i = 0; i < times; ++i) {
            done += run(std::string("n = n + 1 ") + script);
            EXPECT_LT(engine::Tally::letters, mostLetters);
            runFrames(1);
        }
        // A case that must not go on has to fail at least once, in whichever turn.
        EXPECT_EQ(done == times, goesOn);
    }
    EXPECT_TRUE(run("request, boxes = nil"));
}

// Each in every frame, with calls that alone are harmless.
TEST_F(ScriptScreens, FillNeitherTheMemoryNorTheDevice) {
    constexpr size_t most = 24 << 20, mostLeft = 32 << 20, mostOnDevice = 40 << 20;
    const size_t usual = std::exchange(engine::scriptMemory, most);
    // Each becomes the body of a timer that runs in every frame, and would go on growing without a
    // limit: requests under way, pictures and sounds under new names, files, buffers, addresses
    // and prize texts.
    const char* const scripts[] = {
        "request:setBody(long) for i = 1, 2000 do request:send(nothing) end",
        "for i = 1, 20 do textures():load(copy 'ui/pvp/pvp3.jpg') end",
        "for i = 1, 20 do QXLuaCallCpp:playVolFile(copy 'vol/lose.mp3') end",
        "for i = 1, 20 do copy 'ui/pvp/pvp3.jpg' end",
        "local b = pb.new_iostring() b:write(long) table.insert(kept, b)",
        "for i = 1, 10 do table.insert(kept, HttpRequest:create(long:sub(1, 1e5))) end",
        "for i = 1, 10 do QXLuaCallCpp:addGetPrize(long:sub(1, 1e5)) end",
    };
    engine::files().setSearchDirectories({CONTENT});
    server.setFault([](auto&) { return HttpServer::Reply{"", true}; });
    int64_t now = 2e9;
    for (const char* script : scripts) {
        SCOPED_TRACE(script);
        forgetEverything();
        engine::clock().script(now += 60, 1.0f / 30);
        QXLuaCallCpp::setLuaUIIng(true);
        const size_t before = engine::heldMemory();
        // copy() puts a running number before the last four characters, so ui/pvp/pvp3.jpg is
        // stored as 1.jpg, then 2.jpg and so on, and no copy passes for an earlier one.
        ASSERT_TRUE(
            run("local top, n = Scene:create(), 0 director():replaceScene(top)"
                " local long, kept, request = ('x'):rep(1e6), {}, HttpRequest:create 'http://" +
                server.host() +
                "'"
                " local function nothing() end"
                " local function copy(file) n = n + 1 return copyAssetFileToData(file, n .. file:sub(-4)) end"
                " QXLuaCallCpp:beginGetPrize()"
                " top:schedule('x', 0, function() " +
                std::string(script) + " end)"));
        size_t highest = 0;
        // The peak is taken after each frame, since it matters as well as what remains. The wait
        // ends with the dialog that tells the player of the stop.
        EXPECT_TRUE(stepUntil([&] {
            runFrames(1);
            highest = std::max(highest, engine::heldMemory());
            return QXDialogTips::isExist();
        }));
        // 4 * 24 MiB leaves 96 MiB, room for what native code holds beside the script, such as
        // decoded pictures.
        EXPECT_LT(highest, before + 4 * most);
        EXPECT_LT(usualFrameSeconds(), 1.0 / 30);
        uintmax_t stored = 0;
        for (const auto& file :
             std::filesystem::recursive_directory_iterator(engine::files().writableDirectory()))
            if (file.is_regular_file()) stored += file.file_size();
        EXPECT_LT(stored, mostOnDevice);
        engine::director().replaceScene(engine::Scene::create());
        runFrames(2);
        engine::director().purgeCaches();  // as the next screen does
        EXPECT_LT(engine::heldMemory(), before + mostLeft);
        removeCopies();
    }
    engine::scriptMemory = usual;
    engine::clock().followSystem();
}

// Each stays until the next collection, for what was noted on it.
TEST_F(ScriptScreens, MayShowLargePicturesOneAfterAnother) {
    constexpr int pictures = 100, side = 512;  // a megabyte each
    // The pictures come to 100 MiB, about four times this limit, so the loop below can finish only
    // if earlier ones are let go on the way.
    const size_t usual = std::exchange(engine::scriptMemory, 24 << 20);
    const std::string home = engine::files().writableDirectory();
    for (int i = 1; i <= pictures; ++i)
        engine::writePng(home + std::to_string(i) + ".png",
                         {side, side, std::vector<uint8_t>(side * side * 4, 255)});
    forgetEverything();
    ASSERT_TRUE(
        run("local top, shown = Scene:create(), 0 director():replaceScene(top)"
            " function show() shown = shown + 1 top:removeAllChildren()"
            " local picture = Sprite:create('" +
            home + "' .. shown .. '.png') picture.note = shown top:addChild(picture) end"));
    for (int i = 0; i < pictures; ++i) {
        ASSERT_TRUE(run("show()")) << i;
        runFrames(1);
    }
    engine::scriptMemory = usual;
}

TEST_F(ScriptScreens, AnswerWhatTheyAreAsked) {
    // What a handler is, and the cell count it stands for. No value and true both count as 1;
    // false, a negative number, an error and no handler at all count as 0, so the list stays empty
    // instead of failing.
    const std::pair<const char*, size_t> cases[] = {{"nil", 0},
                                                    {"function() end", 1},
                                                    {"function() return true end", 1},
                                                    {"function() return false end", 0},
                                                    {"function() return 7 end", 7},
                                                    {"function() return -7 end", 0},
                                                    {"function() error 'broken' end", 0}};
    for (const auto& [handler, count] : cases) {
        ASSERT_TRUE(run(std::string("handler = LuaEventHandler:create(") + handler + ")"));
        auto* asked = dynamic_cast<LuaEventHandler*>(engine::scripts().find("handler").object());
        engine::TableView* table = engine::TableView::create(asked, {9, 9});
        EXPECT_EQ(asked->cellCount(table), count) << handler;
        // No handler here returns a size or a cell. The size is then empty, but a cell has to come
        // all the same, since the table would otherwise be left with null.
        EXPECT_EQ(asked->cellSize(table, 0), engine::Size()) << handler;
        EXPECT_TRUE(asked->cellAt(table, 0)) << handler;
    }
    // There is one application handler: the second call returns the first object with its function
    // replaced, which the assignment to heard then proves.
    ASSERT_TRUE(
        run("local first = LuaEventHandler:createAppHandler(function() end)"
            " assert(LuaEventHandler:createAppHandler(function(state) heard = state end) == first)"));
    LuaEventHandler::applicationStateChange(LuaEventHandler::background);
    EXPECT_TRUE(run("assert(heard == kLuaEventAppEnterBackground)"));
}

TEST_F(ScriptScreens, WriteMessagesAndReadThem) {
    // The numbers can be worked out by hand. 300 is 2 * 128 + 44, so its bytes are 44 + 128 = 172
    // and 2. A negative number fills 64 bits, seven to a byte, hence 10 bytes. Tag 18 is 2 * 8 +
    // 2: field 2 of kind 2. Zigzag turns -3 into 2 * 3 - 1 = 5, and its 32-bit form drops higher
    // bits, so 2 ^ 32 + 4 reads as 4 and gives 2. Positions count from 1. Bytes that end early or
    // run past ten must raise an error.
    for (const char* test :
         {"assert(pb.varint_encoder(300) == '\\172\\2' and #pb.signed_varint_encoder(-1) == 10)",
          "local n, next = pb.varint_decoder('x\\172\\2y', 2) assert(n == 300 and next == 4)",
          "local bytes = pb.signed_varint_encoder(-7)"
          " assert(pb.signed_varint_decoder(bytes, 1) == -7 and pb.varint_decoder(bytes, 1) > 2 ^ 63)",
          "local field, kind, next = pb.read_tag('\\18', 1) assert(field == 2 and kind == 2 and next == 2)",
          "assert(pb.zig_zag_encode32(-3) == 5 and pb.zig_zag_encode32(-2 ^ 31) == 2 ^ 32 - 1)",
          "assert(pb.zig_zag_decode32(5) == -3 and pb.zig_zag_decode32(2 ^ 32 + 4) == 2)",
          "assert(pb.zig_zag_encode64(-2 ^ 40) == 2 ^ 41 - 1 and pb.zig_zag_decode64(2 ^ 41 - 1) == -2 ^ 40)",
          "assert(pb.struct_unpack('float', pb.struct_pack('float', -0.5), 1) == -0.5)",
          "assert(pb.varint_encoder(0 / 0) == '\\0' and #pb.signed_varint_encoder(-1 / 0) == 10)",
          "assert(not pcall(pb.varint_decoder, '\\255', 1) and not pcall(pb.read_tag, '', 1))",
          "assert(not pcall(pb.varint_decoder, 'a', 3) and not pcall(pb.varint_decoder, 'a', -1))",
          "assert(not pcall(pb.signed_varint_decoder, ('\\255'):rep(10) .. '\\1', 1))",
          "assert(not pcall(pb.struct_pack, 'none', 1) and not pcall(pb.struct_unpack, 'double', 'abcd', 1))",
          "local b = pb.new_iostring() b:write('a\\0b') b:write('c')"
          " assert(b:length() == 4 and b:sub(2, -2) == '\\0b' and b:text() == 'a\\0bc')"
          " assert(b:sub(-2 ^ 31, 2 ^ 31 - 1) == b:text()) b:clear() assert(b:length() == 0)"})
        EXPECT_TRUE(run(test)) << test;
}

TEST_F(ScriptScreens, KeepTheScrollBarAtTheEdgeOfAList) {
    engine::files().setSearchDirectories({CONTENT});
    ASSERT_TRUE(
        run("handler = LuaEventHandler:create(function(event)"
            " if event == 'cellSize' then return size(100, 50) end"
            " if event == 'numberOfCells' then return 8 end end)"
            " list = LuaTableView:createWithHandler(handler, size(100, 200))"
            " bar = NineSlice:create 'ui/public/text_bg_0.png' bar:setContentSize(size(10, 20))"
            " list:setScrollBar(bar) director():replaceScene(Scene:createWith(list))"));
    runFrames(1);
    // 8 cells of 50 are 400 high in a view of 200, so the bar gets half the view, 100, and has 100
    // left to travel. Its place is counted along the scrolled content: at offset -100 the view
    // starts at 100 and half the travel adds 50, which makes 150; at -200 it's 200 + 100 = 300.
    for (const auto& [offset, place] : {std::pair(0, 0), std::pair(-100, 150), std::pair(-200, 300)}) {
        const std::string test =
            "list:setOffset(vec2(0, " + std::to_string(offset) +
            ")) assert(bar:contentSize().height == 100 and bar:position().y == " + std::to_string(place) +
            " and bar:position().x == 100)";
        EXPECT_TRUE(run(test)) << test;
    }
    // Loading again, even twice in a row, must leave the bar in use with the width it came with.
    EXPECT_TRUE(run("list:reloadData() list:reloadData() assert(bar:contentSize().width == 10)"));
}

}  // namespace
