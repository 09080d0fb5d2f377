/*
 * Runs short Lua texts against the engine's bound classes and checks the outcome from C++, or acts
 * from C++ and reads what Lua functions noted in globals. Scripts mostly go through the fixture's
 * run, which hands them one object as the global node. A scene given to replaceScene is looked at
 * after the next director().advance, so tests make that call first. Director, scripts and touches
 * are shared by the whole process, hence the shutdown after each test. Lifetime tests drop the
 * frame's hold with releaseFrameObjects and collect garbage before they count or look.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/base/scheduler.h"
#include "engine/input/touch.h"
#include "engine/render/sprite.h"
#include "engine/script/script_engine.h"
#include "engine/text/text_field.h"
#include "engine/ui/scroll_view.h"
#include "tests/script/probe.h"
#include "tests/support/offscreen.h"

namespace engine {
namespace {

using testing::HasSubstr;

class BindingsTest : public testing::Test {
  protected:
    // The director goes before the scripts, since its scenes may still hold script functions.
    void TearDown() override {
        director().shutDown();
        scripts().shutDown();
    }
    // Runs the text with the global `node` being that one.
    bool run(const std::string& text, Node* node = nullptr) {
        // Set anew for each run: an object passed once is gone from node in the next run unless it
        // is passed again. Other globals stay until the scripts are shut down.
        scripts().set("node", {node});
        return scripts().runText(text, "test");
    }
    // Points count upwards from the bottom of the window, touches downwards from its top. In a
    // window 320 high, {10, 20} becomes a touch at {10, 300}, and a script hears 10,20 again.
    void tap(Vec2 from, Vec2 to) {
        const float height = director().windowSize().height;
        Touch* finger = Touch::create(0, {from.x, height - from.y});
        touches().dispatch(TouchPhase::began, {finger});
        // No moved phase is dispatched, so handlers hear of the beginning and the end only.
        finger->moveTo({to.x, height - to.y});
        touches().dispatch(TouchPhase::ended, {finger});
    }
};

TEST_F(BindingsTest, ScriptsBuildAScene) {
    ASSERT_TRUE(
        run("local scene, box = Scene:create(), Node:create()"
            " box:setPosition(vec2(30, 40)) box:setContentSize(size(10, 20)) box:setTag(7)"
            " box:setColour(colour(255, 128, 0))"
            " box:addChild(Node:create(), 2, 8)"
            " scene:addChild(box)"
            " director():replaceScene(scene)"));
    // Zero seconds pass, yet the new scene takes the stage; runningScene is asked only after that.
    director().advance(0);
    Node* box = director().runningScene()->childByTag(7);
    ASSERT_TRUE(box);
    EXPECT_EQ(box->position(), (Vec2{30, 40}));
    EXPECT_EQ(box->colour(), (Colour{255, 128, 0}));
    // childAt counts from 1 as Lua does: the only child is number 1, and number 2 gives nil rather
    // than an error. Its tag 8 came from the third argument of addChild.
    EXPECT_TRUE(
        run("assert(node:childCount() == 1 and node:childAt(1):tag() == 8 and node:childAt(2) == nil)"
            " assert(node:contentSize().height == 20 and node:childByTag(8):parent() == node)",
            box));
}

// Both rectangles are temporaries that the collection may take. The corner must still be readable
// and writable: x becomes 5 while y stays 2.
TEST_F(BindingsTest, PartsOfARectangleOutliveIt) {
    EXPECT_TRUE(
        run("local corner, size = rect(1, 2, 3, 4):origin(), rect(1, 2, 3, 4):size()"
            " collectgarbage() corner.x = 5"
            " assert(corner.x == 5 and corner.y == 2 and size.width == 3 and size.height == 4)"));
}

// delete must not free an object the script still holds, so the tag set before it is read after
// it.
TEST_F(BindingsTest, ObjectsAreMadeInSeveralWays) {
    for (const char* made : {"Node:create()", "Node:new()", "Node:new_local()", "Node()"})
        EXPECT_TRUE(run(std::string("local made = ") + made +
                        " made:setTag(3) made:delete() assert(made:tag() == 3)"))
            << made;
}

TEST_F(BindingsTest, AScriptsValueKeepsItsObject) {
    Weak<Node> node = Node::create();
    ASSERT_TRUE(run("kept = node", node.get()));
    // Drops what the frame holds, so that from here only the Lua value can keep the node.
    releaseFrameObjects();
    scripts().collectGarbage();
    ASSERT_TRUE(node);
    // This run lets go twice: the text clears kept, and run itself replaces the global node, which
    // would otherwise hold the object as well.
    ASSERT_TRUE(run("kept = nil"));
    scripts().collectGarbage();
    EXPECT_FALSE(node);
}

// The sprite is passed as a plain Node pointer, yet Lua must see its real class. A cast to a base
// gives an equal value, a cast to an unrelated class gives nil.
TEST_F(BindingsTest, ObjectsArriveAsWhatTheyAre) {
    EXPECT_TRUE(
        run("assert(tolua.type(node) == 'Sprite' and node:flipX() == false)"
            " assert(tolua.cast(node, 'Node') == node and tolua.cast(node, 'Label') == nil)",
            Sprite::createEmpty()));
}

TEST_F(BindingsTest, ScriptsReadNoPasswords) {
    TextField* field = TextField::create("", {});
    field->setText("secret");
    // The first round reads the open field and finds the text, which proves that the readers work.
    // The field turns secure at the end of that round, and the second must read an empty text in
    // the same ways.
    for (const char* text : {"secret", ""}) {
        EXPECT_TRUE(run(std::string("assert(tolua.cast(node, 'Label'):text() == '") + text + "')", field));
        // A button that takes the field as its title is a second way to the text. The field leaves
        // its parent afterwards so that the next round can put it into a new button.
        EXPECT_TRUE(run(std::string("assert(ControlButton:create(Node:create(), node):title() == '") + text +
                            "') node:removeFromParent()",
                        field));
        field->setSecure(true);
    }
}

TEST_F(BindingsTest, TimersAndActionsCallFunctions) {
    Node* node = Node::create();
    director().replaceScene(Scene::createWith(node));
    // The actions take 0.2 seconds for the move and twice 0.1 for the scale, 0.4 in all. The call
    // in between compares its argument with the global node when it is called, so no other run may
    // come before the frames below.
    ASSERT_TRUE(
        run("ticks, order = 0, ''"
            " node:schedule('tick', 0.1, function(seconds) ticks = ticks + 1 end)"
            " node:runAction(action.sequence(action.moveTo(0.2, vec2(50, 0)),"
            "   action.call(function(who) order = order .. (who == node and 'moved' or 'lost') end),"
            "   action.times(action.scaleTo(0.1, 2), 2)))",
            node));
    // Ten frames of 0.05 make 0.5 seconds, enough for the whole sequence and about five ticks.
    // Four are asked for, which leaves room for rounding.
    for (int frame = 0; frame < 10; ++frame) director().advance(0.05f);
    EXPECT_GE(scripts().find("ticks").integer(), 4);
    EXPECT_EQ(scripts().find("order").text(), "moved");
    EXPECT_EQ(node->position(), (Vec2{50, 0}));
    EXPECT_EQ(node->scale(), 2);
}

// The touch handler's answer decides whether it hears the rest of a touch. At x = 10 it returns
// true and gets the end; at x = 200 it returns false, so no second ended is in the expected text.
TEST_F(BindingsTest, LayersTellFunctionsOfTouchesKeysAndTheStage) {
    ASSERT_TRUE(
        run("heard = ''"
            " local layer, scene = ScriptLayer:create(), Scene:create()"
            " layer:setStageHandler(function(event) heard = heard .. event .. ' ' end)"
            " layer:setTouchHandler(function(event, x, y) heard = heard .. event .. x .. ',' .. y .. ' '"
            "   return x < 100 end)"
            " scene:addChild(layer) director():replaceScene(scene)"));
    director().advance(0);
    tap({10, 20}, {12, 20});
    tap({200, 20}, {200, 20});
    director().replaceScene(Scene::create());
    director().advance(0);
    EXPECT_EQ(scripts().find("heard").text(),
              "enter entered began10,20 ended12,20 began200,20 leaving leave ");
}

// The item and the button call their functions while the script still runs, so they are heard
// before the tap. The event's number is passed on as it is, 32 for upInside.
TEST_F(BindingsTest, WidgetsAskAndTellFunctions) {
    ASSERT_TRUE(run(R"(
        heard = ''
        local scene = Scene:create()
        local table = TableView:create(size(100, 60), function(event, index, cell)
            if event == 'count' then return 50 end
            if event == 'size' then return 100, 20 end
            if event == 'cell' then
                cell = cell or TableCell:create()
                cell:setTag(index)
                return cell
            end
            heard = heard .. event .. index .. ' '
        end)
        scene:addChild(table)
        local item = MenuItem:create(Node:create())
        item:setCallback(function(sender) heard = heard .. tolua.type(sender) .. ' ' end)
        item:activate()
        local button = ControlButton:create(Node:create())
        button:on(ControlEvent.upInside, function(sender, event)
            heard = heard .. tolua.type(sender) .. event .. ' '
        end)
        button:send(ControlEvent.upInside)
        director():replaceScene(scene))"));
    director().advance(0);
    // Rows are 20 high in a view of 60, and 50 from the bottom is 10 from the top. That lies in
    // the topmost row, which has index 1.
    tap({50, 50}, {50, 50});
    EXPECT_EQ(scripts().find("heard").text(), "MenuItem ControlButton32 touched1 ");
}

// It points at them, also from below another one.
TEST_F(BindingsTest, AWidgetsPartsLiveAsLongAsItself) {
    // The outer view is made by the script around this one. Its removeAllChildren takes the
    // created node from its parent, but the strip, held here to the end, must still keep that node
    // alive.
    const Ref<ScrollView> strip = ScrollView::create({9, 9});
    Node* created = Node::create();
    strip->addChild(created);
    const Weak<Node> part = created;
    EXPECT_TRUE(run("ScrollView:create(size(9, 9), node):removeAllChildren()", strip));
    scripts().collectGarbage();
    releaseFrameObjects();
    EXPECT_TRUE(part);
    EXPECT_FALSE(part.get()->parent());
}

// Pages and their functions know each other.
TEST_F(BindingsTest, APageEndsWithItsSceneWhateverItGaveFunctionsTo) {
    // Each way closes a ring: the page holds a widget, timer or action, that holds a function, and
    // the function holds the page. Part of the ring is native and part is Lua, so Lua's collector
    // alone can't see that it is unused. In the last way nine rows of height 1 fill the view, then
    // one is left after the reload.
    const char* const ways[] = {
        "local b = ControlButton:create(Node:create()) page:addChild(b) b:on(ControlEvent.upInside, "
        "known(b))",
        "local i = MenuItem:create(Node:create()) page:addChild(i) i:setCallback(known(i))",
        "local l = ScriptLayer:create() page:addChild(l) l:setTouchHandler(known(l)) "
        "l:setStageHandler(known(l))",
        "page:schedule('x', 0, known()) page:runAction(action.repeatForever(action.tween(1, 0, 1, known())))",
        "page:addChild(TableView:create(size(9, 9), known()))",
        // Its cells are shown in turn; those left over have functions, too.
        "local rows = 9 local t t = TableView:create(size(9, 9), function(event, n, cell)"
        " if event == 'count' then return rows end if event == 'size' then return 9, 1 end"
        " cell = TableCell:create() local b = ControlButton:create(Node:create())"
        " b:on(ControlEvent.upInside, known(t)) cell:addChild(b) return cell end)"
        " page:addChild(t) rows = 1 t:reload()",
    };
    for (const char* way : ways) {
        SCOPED_TRACE(way);
        ASSERT_TRUE(
            run("local page = Scene:create() director():replaceScene(page)"
                " local function known(node) return function() return page, node end end " +
                std::string(way)));
        director().advance(0);
        releaseFrameObjects();
        // Without this the zero below would also hold if nothing had been counted at all.
        EXPECT_GT(Tally::objects, 0u);
        director().replaceScene(Scene::create());
        // What one round frees may be the last to hold something else, which then goes in the
        // next.
        for (int frame = 0; frame < 2; ++frame) {
            director().advance(0);
            releaseFrameObjects();
            scripts().collectGarbage();
        }
        EXPECT_EQ(Tally::objects, 0u);
    }
}

TEST_F(BindingsTest, NoScriptEndsOrStopsTheGame) {
    // Finds the node the script adds below: tag 1 under the scene, then tag 2 under that. It shows
    // that a pause reaches deeper than direct children.
    const auto added = [](Node* scene) { return scene->childByTag(1)->childByTag(2)->paused(); };
    const Ref<Scene> screen = Scene::createWith(Node::create());
    director().replaceScene(screen);
    director().advance(0);
    // A script's pause stops the nodes that the script made. The scene and its first child come
    // from C++ and go on, as does the director.
    EXPECT_TRUE(
        run("local added = Node:create() node:addChild(added, 0, 1) added:addChild(Node:create(), 0, 2)"
            " director():pause()",
            screen));
    EXPECT_TRUE(added(screen));
    EXPECT_FALSE(screen->paused() || screen->children()[0]->paused() || director().paused());
    // A time scale of 0 would stop everything, so the scale has to stay above it.
    EXPECT_TRUE(run("director():resume() scheduler():setTimeScale(0) assert(scheduler():timeScale() > 0)"));
    EXPECT_FALSE(added(screen));

    // The last scene can't be popped. One pushed on top allows exactly one pop, and the next fails
    // again.
    EXPECT_FALSE(run("director():popScene()"));
    EXPECT_TRUE(run("director():pushScene(Scene:create()) director():popScene()"));
    EXPECT_FALSE(run("director():popScene()"));
    director().replaceScene(Scene::create());
    director().advance(0);
    // A changed time scale ends with the scene in which it was set.
    EXPECT_EQ(scheduler().timeScale(), 1);
    EXPECT_FALSE(director().ended());
}

TEST_F(BindingsTest, FeaturesAddClassesOfTheirOwn) {
    // Opens the Lua state first, so that the module arrives in one already in use. The shutdown at
    // the end of the first round makes the second round open a new state, where the module must
    // appear without being added again.
    scripts().runText("before = 'the module'");
    scripts().addModule(tolua_probe_open);
    for (const char* state : {"the open one", "a new one"}) {
        // A method that a script adds to Node is found on a Probe too, through Sprite: tag 3 gives
        // 6. The part keeps its tag though the Lua value that first stood for it may have been
        // collected.
        EXPECT_TRUE(
            run("local probe = Probe:create()"
                " probe:part() collectgarbage() probe:part():setTag(4)"
                " assert(probe:part():tag() == 4 and tolua.type(probe:part()) == 'Node')"
                " probe:setFlipX(true) probe.charge = 5"
                " assert(probe:flipX() and probe.charge == 5 and PROBE_LIMIT == 7)"
                " assert(tolua.cast(probe, 'Probe') == probe and tolua.cast(node, 'Probe') == nil)"
                " function Node:twice() return self:tag() * 2 end probe:setTag(3)"
                " assert(probe:twice() == 6)",
                Node::create()))
            << state;
        scripts().shutDown();
    }
}

TEST_F(BindingsTest, WrongUseIsAnErrorOfTheScript) {
    const char* const wrong[] = {
        "Node:create():addChild(nil)",
        "Node:create():addChild(vec2(1, 2))",
        "Node.setTag(nil, 1)",
        "Node:create():setPosition('here')",
        "Node:create():schedule('key', 1, 5)",
        "action.sequence(action.hide(), Node:create())",
        "Node.setTag(Node, 1)",
        "Vec2.length(node)",
        "Sprite.setFlipX(Node:create(), true)",
        "Sprite.create({}, 'picture.png')",
        "local v = vec2(1, 2) v.x = 'far'",
    };
    for (const char* text : wrong) {
        // Emptied each time, so that an entry found afterwards belongs to this text.
        clearRecentLog();
        EXPECT_FALSE(run(text)) << text;
        EXPECT_FALSE(recentLog().empty()) << text;
    }
    Node* inner = Node::create();
    Scene* scene = Scene::createWith(inner);
    // Adding a node's own parent below it would close a circle in the tree. The script goes on
    // without an error, but the call changes nothing and the scene stays without a parent.
    EXPECT_TRUE(run("node:addChild(node:parent())", inner));
    EXPECT_FALSE(scene->parent());
}

}  // namespace
}  // namespace engine
