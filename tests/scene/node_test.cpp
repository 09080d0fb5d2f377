/*
 * Checks the tree of nodes and what drives it: scene changes, the order and placing of children,
 * actions, timers and the limits of nesting. Stage steps the shared director frame by frame and
 * shuts it down at the end, while its Actors write each enter and leave into the fixture's record.
 * Acting adds a node that is already on stage. The Scheduler tests have a Scheduler of their own
 * and step it by hand, without a director.
 */
#include <gtest/gtest.h>

#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/base/scheduler.h"

namespace engine {
namespace {

using Record = std::vector<std::string>;

class Actor : public Node {
  public:
    static Actor* create(std::string name, Record& record) {
        auto* actor = make<Actor>();
        actor->name_ = std::move(name);
        actor->record_ = &record;
        return actor;
    }
    void onEnter() override {
        note("enter", [this] { Node::onEnter(); });
    }
    void onEntered() override {
        note("entered", [this] { Node::onEntered(); });
    }
    void onLeaving() override {
        note("leaving", [this] { Node::onLeaving(); });
    }
    void onLeave() override {
        note("leave", [this] { Node::onLeave(); });
    }
    std::function<void()> onTheWay;

  private:
    // Writes first and calls the base after, so a parent's line stands before those of the
    // children that enter within the base call. onTheWay comes after both, but before onEntered().
    void note(const std::string& what, const std::function<void()>& base) {
        record_->push_back(name_ + ":" + what);
        base();
        if (what == "enter" && onTheWay) onTheWay();
    }
    std::string name_;
    Record* record_ = nullptr;
};

class Stage : public testing::Test {
  protected:
    // Runs before the members go, so actors that leave now still find the record they write to.
    ~Stage() override { director().shutDown(); }
    static void frame(float seconds = 1.0f / 30) {
        director().advance(seconds);
        releaseFrameObjects();
    }
    Record taken() { return std::exchange(record, {}); }
    Record record;
};

TEST_F(Stage, ChangesOfSceneWaitForTheNextFrameAndTheLastOneWins) {
    director().replaceScene(Scene::createWith(Actor::create("first", record)));
    EXPECT_EQ(director().runningScene(), nullptr);
    frame();
    EXPECT_EQ(taken(), (Record{"first:enter", "first:entered"}));

    // Replaced within the same frame, this scene never enters and so never leaves.
    director().replaceScene(Scene::createWith(Actor::create("never", record)));
    director().replaceScene(Scene::createWith(Actor::create("second", record)));
    EXPECT_TRUE(taken().empty());
    frame();
    EXPECT_EQ(taken(), (Record{"first:leaving", "first:leave", "second:enter", "second:entered"}));
}

TEST_F(Stage, APushedOverSceneLeavesAndComesBackWithItsTimers) {
    Actor* actor = Actor::create("below", record);
    int ticks = 0;
    actor->schedule("tick", 0, [&](float) { ++ticks; });
    director().replaceScene(Scene::createWith(actor));
    frame();
    director().pushScene(Scene::createWith(Actor::create("above", record)));
    frame();
    frame();
    // Scenes change at the beginning of a frame: the first frame brought this one in and ticked
    // it, the two after the push did not. For the same reason the frame that brings it back ticks
    // it again.
    EXPECT_EQ(ticks, 1);
    taken();
    director().popScene();
    frame();
    EXPECT_EQ(taken(), (Record{"above:leaving", "above:leave", "below:enter", "below:entered"}));
    EXPECT_EQ(ticks, 2);
}

TEST_F(Stage, ARunSceneLeavesNoOtherWaiting) {
    const Ref<Actor> below = Actor::create("below", record);
    director().runScene(Scene::createWith(below));
    frame();
    director().pushScene(Scene::createWith(Actor::create("above", record)));
    frame();
    taken();
    director().runScene(Scene::createWith(Actor::create("last", record)));
    director().popScene();  // by the one above, who does not know yet
    frame();
    EXPECT_EQ(taken(), (Record{"above:leaving", "above:leave", "last:enter", "last:entered"}));
    EXPECT_FALSE(director().ended());
    // The run has emptied the stack, so the scene below is gone and its actor has no parent; only
    // the Ref above keeps him.
    EXPECT_EQ(below->parent(), nullptr);
    director().popScene();
    frame();
    EXPECT_TRUE(director().ended());
}

TEST_F(Stage, ChildrenAddedOnTheWayEnterOnce) {
    Actor* parent = Actor::create("parent", record);
    parent->onTheWay = [&] { parent->addChild(Actor::create("late", record)); };
    director().replaceScene(Scene::createWith(parent));
    frame();
    // The late child enters as soon as it is added, but its onEntered() waits for the parent's.
    EXPECT_EQ(taken(), (Record{"parent:enter", "late:enter", "parent:entered", "late:entered"}));
    parent->addChild(Actor::create("panel", record));
    EXPECT_EQ(taken(), (Record{"panel:enter", "panel:entered"}));
}

TEST(Node, EqualsKeepTheOrderOfAddingAndMovedOnesComeLast) {
    const Ref<Node> parent = Node::create();
    // A child's tag is its place in this list. Sorted by z that gives 1 and 4, then 0 and 2 in the
    // order of adding, then 3 with the largest int.
    const int zs[] = {5, -1, 5, 2147483647, 0};
    for (int i = 0; i < 5; ++i) parent->addChild(Node::create(), zs[i], i);
    const auto order = [&] {
        std::vector<int> tags;
        for (const auto& child : parent->children()) tags.push_back(child->tag());
        return tags;
    };
    EXPECT_EQ(order(), (std::vector<int>{1, 4, 0, 2, 3}));
    parent->childByTag(4)->setZ(5);
    EXPECT_EQ(order(), (std::vector<int>{1, 0, 2, 4, 3}));
    releaseFrameObjects();
}

TEST(Node, PlacesPointsThroughAnchorScaleAndRotation) {
    const Ref<Node> parent = Node::create(), child = Node::create();
    parent->setPosition({100, 50});
    child->setContentSize({20, 10});
    child->setAnchor({0.5f, 0.5f});
    child->setScale(2);
    child->setRotation(90);  // clockwise: its right side points down
    parent->addChild(child);
    // The point lies 10 to the right of the anchor at (10, 5). Scaled that is 20, turned it is 20
    // downwards, and from (100, 50) it leads to (100, 30).
    const Vec2 right = child->toWorld({20, 5});
    EXPECT_NEAR(right.x, 100, 1e-4);
    EXPECT_NEAR(right.y, 30, 1e-4);
    const Vec2 back = child->toNode(right);
    EXPECT_NEAR(back.x, 20, 1e-4);
    EXPECT_NEAR(back.y, 5, 1e-4);
    // Doubled, the node is 40 by 20; lying on its side it is 20 wide and 40 high.
    const Rect box = child->boundingBox();
    EXPECT_NEAR(box.size.width, 20, 1e-4);
    EXPECT_NEAR(box.size.height, 40, 1e-4);
    releaseFrameObjects();
}

class Acting : public Stage {
  protected:
    Acting() {
        director().replaceScene(Scene::createWith(node));
        frame();
    }
    // The first frame of an action shows its beginning.
    static void run(float seconds) {
        frame(0);
        frame(seconds);
    }
    Ref<Node> node = Node::create();
};

TEST_F(Acting, MovementsArriveExactly) {
    struct Case {
        const char* name;
        Ref<TimedAction> action;
        Vec2 half, end;
    };
    // Each action lasts one second, so half is the place after 0.5. Eased: 16 * 0.5^3 = 2. The
    // curve starts at (0, 0), and halfway the inner points weigh 3/8 each and the end 1/8: x = 3 +
    // 1 and y = 3 + 3.
    const Case cases[] = {
        {"to", moveTo(1, {10, 20}), {5, 10}, {10, 20}},
        {"by and back", sequence({moveBy(0.5f, {8, 0}), moveBy(0.5f, {8, 0})->reversed()}), {8, 0}, {0, 0}},
        {"eased", easeIn(moveTo(1, {16, 0}), 3), {2, 0}, {16, 0}},
        {"hop", jumpBy(1, {10, 0}, 120, 1), {5, 120}, {10, 0}},
        {"curve", bezierTo(1, {{0, 8}, {8, 8}, {8, 0}}), {4, 6}, {8, 0}},
        {"thrice", repeat(moveBy(0.25f, {1, 0}), 4), {2, 0}, {4, 0}},
    };
    for (const Case& c : cases) {
        node->setPosition({0, 0});
        node->runAction(c.action);
        run(0.5f);
        EXPECT_NEAR((node->position() - c.half).length(), 0, 1e-3) << c.name;
        frame(0.5f);
        EXPECT_NEAR((node->position() - c.end).length(), 0, 1e-3) << c.name;
        EXPECT_EQ(node->actionCount(), 0u) << c.name;
    }
}

TEST_F(Acting, ACallbackMayRemoveItsNode) {
    bool after = false;
    // One frame of a second is long enough for all three, but the removal ends the node's actions
    // before the last one.
    node->runAction(sequence({delay(0.1f), removeSelf(), call([&] { after = true; })}));
    run(1);
    EXPECT_EQ(node->parent(), nullptr);
    EXPECT_FALSE(after);
}

TEST_F(Acting, EndlessActionsKeepTheirRhythmAndInstantOnesRunOnceAFrame) {
    int rounds = 0, calls = 0;
    node->runAction(repeatForever(sequence({delay(0.1f), call([&] { ++rounds; })})));
    node->runAction(repeatForever(call([&] { ++calls; })));
    // 31 frames, of which the first shows the beginning: one second is left, ten rounds of 0.1. An
    // instant action takes no time, so repeating it forever must pause after one call a frame.
    for (int i = 0; i <= 30; ++i) frame();
    EXPECT_NEAR(rounds, 10, 1);
    EXPECT_EQ(calls, 31);
}

TEST_F(Acting, OffStageNothingMoves) {
    node->runAction(moveBy(1, {10, 0}));
    frame(0);
    // false keeps the actions. The half second off stage does not count, so the next one brings 5
    // of the 10.
    node->removeFromParent(false);
    frame(0.5f);
    EXPECT_EQ(node->position().x, 0);
    director().runningScene()->addChild(node);
    frame(0.5f);
    EXPECT_FLOAT_EQ(node->position().x, 5);
}

TEST(Scheduler, TimersRepeatRestartAndEndWithTheirOwner) {
    Scheduler timers;
    auto owner = Ref<Object>::adopt(new Object);
    int ticks = 0, once = 0;
    timers.schedule(owner, "tick", 1, [&](float passed) {
        EXPECT_NEAR(passed, 1, 1e-3);
        ++ticks;
    });
    timers.scheduleOnce(owner, "once", 0.3f, [&](float) { ++once; });
    for (int i = 0; i < 60; ++i) {
        // Scheduling under the same key starts the wait again. The last restart is before step 8,
        // and 0.3 seconds are nine steps of 1/30, so it fires in step 16.
        if (i < 9) timers.scheduleOnce(owner, "once", 0.3f, [&](float) { ++once; });
        timers.step(1.0f / 30);
        EXPECT_EQ(once, i >= 16 ? 1 : 0) << i;
    }
    EXPECT_EQ(ticks, 2);
    // The timers do not hold their owner: dropping it ends them, although 5 seconds would be
    // enough for another tick.
    owner = nullptr;
    timers.step(5);
    EXPECT_EQ(ticks, 2);
}

// A window's frames are never exactly as long as the battle's timer.
TEST(Scheduler, TimersAsLongAsAFrameMissNone) {
    // Just below, at and just above the timer's 0.0333. If a frame of 0.0332 were too short to
    // fire, every second call would be missing.
    for (const float frame : {0.0332f, 1.0f / 30, 0.0335f}) {
        Scheduler timers;
        const auto owner = Ref<Object>::adopt(new Object);
        int calls = 0;
        float sum = 0;
        timers.schedule(owner, "battle", 1.0f / 30, [&](float passed) {
            ++calls;
            sum += passed;
        });
        for (int i = 0; i < 300; ++i) timers.step(frame);
        EXPECT_GE(calls, 298) << frame;
        // The times given to the calls add up to what has passed, to within about a frame.
        EXPECT_NEAR(sum, 300 * frame, frame * 1.1f) << frame;
    }
}

TEST(Scheduler, AfterALongFrameTimersDoNotMakeUpForMissedCalls) {
    Scheduler timers;
    const auto owner = Ref<Object>::adopt(new Object);
    int calls = 0;
    timers.schedule(owner, "tick", 1, [&](float) { ++calls; });
    timers.step(10);
    // These 0.8 seconds are less than the interval, and nothing of the ten before is left over to
    // complete it.
    for (int i = 0; i < 8; ++i) timers.step(0.1f);
    EXPECT_EQ(calls, 1);
}

TEST(Scheduler, CallbacksMayChangeTheTimersThatRun) {
    Scheduler timers;
    const auto owner = Ref<Object>::adopt(new Object);
    Record record;
    // Takes "b" off before its turn and replaces itself while it runs. What is added during a step
    // waits for the next one.
    timers.schedule(owner, "a", 0, [&](float) {
        record.push_back("a");
        timers.unschedule(owner, "b");
        timers.schedule(owner, "a", 0, [&](float) { record.push_back("new a"); });
        timers.schedule(owner, "c", 0, [&](float) { record.push_back("c"); });
    });
    timers.schedule(owner, "b", 0, [&](float) { record.push_back("b"); });
    timers.step(1);
    timers.step(1);
    EXPECT_EQ(record, (Record{"a", "new a", "c"}));
}

TEST(Scheduler, UpdatesRunByPriorityInScaledTime) {
    class Ticker : public Object {
      public:
        // Ten times the old sum plus the time: one call gives 2, two in a step would give 22.
        void update(float seconds) override { *sum = *sum * 10 + seconds; }
        float* sum = nullptr;
    };
    Scheduler timers;
    timers.setTimeScale(2);
    float early = 0;
    const auto ticker = Ref<Ticker>::adopt(new Ticker);
    ticker->sum = &early;
    timers.scheduleUpdate(ticker, 5);
    timers.scheduleUpdate(ticker, -5);  // replaces the first
    timers.step(1);
    EXPECT_FLOAT_EQ(early, 2);
    timers.unscheduleUpdate(ticker);
    timers.step(1);
    EXPECT_FLOAT_EQ(early, 2);
}

// Each level takes a bit of the stack when the tree is drawn, and each link when the first object ends.
TEST(Nesting, NeverOverflowsTheStack) {
    Ref<Node> growingDown = Node::create(), growingUp = Node::create();
    Node* lowest = growingDown;
    for (int i = 0; i < 3000; ++i) {
        Node* next = Node::create();
        lowest->addChild(next);
        // addChild() refuses a child that would make the tree too deep, which shows by its missing
        // parent. The chain then stays as it is.
        if (next->parent()) lowest = next;
        Node* above = Node::create();
        above->addChild(growingUp);
        if (growingUp->parent()) growingUp = above;
    }
    // Both chains are at the limit, so the levels under the child must count as well as those
    // above it.
    lowest->addChild(growingUp);
    EXPECT_FALSE(growingUp->parent());
    int levels = 1;
    while ((lowest = lowest->parent())) ++levels;
    EXPECT_EQ(levels, 1000);

    Ref<Node> first = Ref<Node>::adopt(new Node);
    // This node is the far end of the chain, so it is gone only when the links in front of it are.
    const Weak<Node> last = first.get();
    for (int i = 0; i < 300000; ++i) {
        auto next = Ref<Node>::adopt(new Node);
        next->setUserObject(first);
        first = next;
    }
    first = nullptr;
    EXPECT_FALSE(last);
    releaseFrameObjects();
}

}  // namespace
}  // namespace engine
