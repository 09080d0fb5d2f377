/*
 * Drives buttons, steppers and edit boxes with the fingers of the Stage fixture and checks what
 * they report. A button made by the fixture writes its events into a shared list of numbers, and
 * taken() hands that list over and empties it, so one check does not see the events of the one
 * before. Points are in scene coordinates with the origin at the lower left. The later tests are
 * about lifetime and looks: handlers that remove their own screen, owners that go away, and the
 * size and background of each state.
 */
#include "engine/render/clip.h"
#include "engine/text/label.h"
#include "engine/ui/control_button.h"
#include "engine/ui/edit_box.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/stepper.h"
#include "tests/ui/stage.h"

namespace engine {
namespace {

using Numbers = std::vector<unsigned>;

// Events are compared by their bit values. The paths in the first test show them: 1 finger down, 2
// moved inside, 4 moved outside, 8 came back in, 16 went out, 32 lifted inside, 64 lifted outside,
// 128 cancelled.
class Controls : public Stage {
  protected:
    // 100 by 50 with its lower left corner at the point.
    Ref<ControlButton> button(Vec2 corner, Node* parent = nullptr) {
        // Anchored at its lower left corner, a button at {0, 0} covers x 0 to 100 and y 0 to 50.
        ControlButton* made = ControlButton::create(box(100, 50));
        made->setAnchor({0, 0});
        made->setPosition(corner);
        made->on(ControlEvent::all,
                 [this](Control*, ControlEvent event) { events.push_back(unsigned(event)); });
        (parent ? parent : scene.get())->addChild(made);
        return made;
    }
    Numbers taken() { return std::exchange(events, {}); }
    Numbers events;
};

TEST_F(Controls, TellWhatTheFingerDoes) {
    const auto pressed = button({0, 0});
    const Vec2 in{50, 25}, out{300, 300};
    struct Case {
        std::vector<Vec2> path;  // the last one is where the finger lifts
        Numbers events;
    };
    // In the fourth path the finger leaves (16), moves on outside (4), comes back (8) and lifts
    // inside (32). In the last one it goes down outside, so the button does not take the touch and
    // stays silent even when the finger lifts on it.
    for (const Case& c : {Case{{in, in}, {1, 32}}, Case{{in, out}, {1, 64}}, Case{{in, in, in}, {1, 2, 32}},
                          Case{{in, out, out, in, in}, {1, 16, 4, 8, 32}}, Case{{out, in}, {}}}) {
        press(c.path.front());
        // Only the points between the first and the last are moves. A path of two points has none.
        for (size_t i = 1; i + 1 < c.path.size(); ++i) move(c.path[i]);
        lift(c.path.back());
        EXPECT_EQ(taken(), c.events);
        EXPECT_EQ(pressed->state(), ControlState::normal);
    }
    press(in);
    EXPECT_EQ(pressed->state(), ControlState::highlighted);
    cancel(in);
    EXPECT_EQ(taken(), (Numbers{1, 128}));
}

TEST_F(Controls, TakeNoTouchWhenHiddenDisabledOrClippedAway) {
    Node* panel = Node::create();
    Node* group = Node::create();
    scene->addChild(panel);
    panel->addChild(group);
    const auto pressed = button({0, 0}, group);
    // Hiding an ancestor must count as much as hiding the button itself. Each node is shown again
    // before the next is hidden, so one cause is tried at a time.
    for (Node* node : {panel, group, static_cast<Node*>(pressed.get())}) {
        node->setVisible(false);
        tap({50, 25});
        EXPECT_EQ(taken(), Numbers{});
        node->setVisible(true);
    }
    pressed->setEnabled(false);
    tap({50, 25});
    EXPECT_EQ(taken(), Numbers{});

    for (Node* window : {static_cast<Node*>(ScrollView::create({100, 100})),
                         static_cast<Node*>(ClipNode::create({100, 100}))}) {
        scene->addChild(window);
        // The button reaches from y 80 to 130, but the window ends at 100. The tap at 90 hits it,
        // while 110 lies on the button and outside the window.
        const auto row = button({0, 80}, window);
        tap({50, 90});
        EXPECT_EQ(taken(), (Numbers{1, 32}));
        tap({50, 110});
        EXPECT_EQ(taken(), Numbers{});
        window->removeFromParent();
    }
}

TEST_F(Controls, HiddenWhilePressedIsACancel) {
    const auto pressed = button({0, 0});
    press({50, 25});
    pressed->setVisible(false);
    lift({50, 25});
    // The cancel takes the place of the ending: the lift adds neither 32 nor 64.
    EXPECT_EQ(taken(), (Numbers{1, 128}));
}

TEST_F(Controls, OneFingerAtATime) {
    button({0, 0});
    press({50, 25}, 0);
    // The second finger lands on the button too, but the first one holds it, so the second causes
    // no event on the way down or up.
    press({60, 25}, 1);
    lift({60, 25}, 1);
    EXPECT_EQ(taken(), (Numbers{1}));
    lift({50, 25}, 0);
    EXPECT_EQ(taken(), (Numbers{32}));
}

TEST_F(Controls, RegisteredAnewAtALayersPriorityComeBeforeIt) {
    Layer* dialog = Layer::create();
    class Blocker : public Layer {
      public:
        bool touchBegan(Touch*) override { return true; }
    };
    auto* blocker = make<Blocker>();
    blocker->setTouchEnabled(true);
    // The blocker takes every touch and is asked before a button of default priority, although the
    // button is drawn above it.
    blocker->setTouchPriority(-129);
    dialog->addChild(blocker);
    scene->addChild(dialog);
    const auto pressed = button({0, 0}, dialog);
    tap({50, 25});
    EXPECT_EQ(taken(), Numbers{});
    // Setting the priority registers the button again. At equal priority it now comes before the
    // blocker that was there first.
    pressed->setTouchPriority(-129);
    frame(1);
    tap({50, 25});
    EXPECT_EQ(taken(), (Numbers{1, 32}));
}

TEST_F(Controls, AHandlerMayRemoveTheScreenItBelongsTo) {
    class Screen : public Layer {
      public:
        void close(Control* sender, ControlEvent) {
            sender->removeFromParent();
            removeFromParent();
            director().replaceScene(Scene::create());
            ++closed;
        }
        int closed = 0;
    };
    auto* screen = make<Screen>();
    scene->addChild(screen);
    button({0, 0}, screen)->on(ControlEvent::upInside, static_cast<Screen*>(screen), &Screen::close);
    // Keeps the screen after its handler has taken it off, so that the count can still be read.
    const Ref<Screen> kept(screen);
    // The frame drops the temporary references from creation. After it the button belongs to the
    // screen alone, and the handler really gives up the last reference to it while the event is
    // under way.
    frame();
    tap({50, 25});
    // The new scene is empty, so a second tap must not reach the old button.
    tap({50, 25});
    EXPECT_EQ(kept->closed, 1);
    EXPECT_EQ(taken(), (Numbers{1, 32}));
}

TEST_F(Controls, HandlersEndWithTheirOwnerAndCanBeTakenOff) {
    const auto pressed = button({0, 0});
    // adopt takes over the reference from new, so setting the owner to null later destroys the
    // object at once.
    auto owner = Ref<Object>::adopt(new Object), other = Ref<Object>::adopt(new Object);
    std::string heard;
    pressed->on(ControlEvent::upInside, owner, [&](Control*, ControlEvent) { heard += "a"; });
    pressed->on(ControlEvent::touchDown | ControlEvent::upInside, other,
                [&](Control*, ControlEvent) { heard += "b"; });
    tap({50, 25});
    // Touch down calls only the second handler. Lifting calls both in the order they were added:
    // "b", then "a" and "b".
    EXPECT_EQ(std::exchange(heard, {}), "bab");
    // The button does not keep an owner alive, and the owner's handler goes with it. For the other
    // owner only the touch down part is taken off, so its handler still hears the lift.
    owner = nullptr;
    pressed->off(other, ControlEvent::touchDown);
    tap({50, 25});
    EXPECT_EQ(heard, "b");
}

TEST_F(Controls, ButtonsGrowWhilePressedAndComeBack) {
    const auto pressed = button({0, 0});
    pressed->setScale(0.5f);
    // At half scale the button covers only 50 by 25, so the finger has to go down inside that.
    press({20, 10});
    frames(3);
    // It grows by a tenth of its own scale: 0.5 * 1.1 = 0.55, not 1.1.
    EXPECT_FLOAT_EQ(pressed->scale(), 0.55f);
    lift({20, 10});
    frames(3);
    EXPECT_FLOAT_EQ(pressed->scale(), 0.5f);
    press({20, 10});
    frames(3);
    // Taken off while still pressed, it gets its scale back at once, as no more frames will reach
    // it.
    pressed->removeFromParent(false);
    EXPECT_FLOAT_EQ(pressed->scale(), 0.5f);
}

TEST_F(Controls, ButtonsShowTheLooksOfTheirState) {
    const Ref<Node> normal = box(100, 50), off = box(80, 40);
    const Ref<ControlButton> made = ControlButton::create(normal, Label::create("Fight"));
    made->setBackground(off, ControlState::disabled);
    made->setTitle("Wait", ControlState::disabled);
    made->setEnabled(false);
    EXPECT_TRUE(off->visible());
    EXPECT_FALSE(normal->visible());
    EXPECT_EQ(made->titleLabel()->shownText(), "Wait");
    made->setEnabled(true);
    EXPECT_TRUE(normal->visible());
    EXPECT_EQ(made->titleLabel()->shownText(), "Fight");
    EXPECT_EQ(made->contentSize(), (Size{100, 50}));
    // The preferred size stretches the background along with the button, which had taken its size
    // from the background before.
    made->setPreferredSize({200, 50});
    EXPECT_EQ(made->contentSize(), (Size{200, 50}));
    EXPECT_EQ(normal->boundingBox(), Rect(0, 0, 200, 50));
}

TEST_F(Controls, SteppersKeepTheirBounds) {
    const Ref<Stepper> stepper = Stepper::create(box(40, 40), box(40, 40));
    stepper->setAnchor({0, 0});
    stepper->setMaximum(2);
    int changes = 0;
    stepper->on(ControlEvent::valueChanged, [&](Control*, ControlEvent) { ++changes; });
    scene->addChild(stepper);
    // The two pictures are 40 wide and stand side by side, so their centres are at x 20 and 60.
    const Vec2 minus{20, 20}, plus{60, 20};
    // The third tap runs into the maximum of 2. The value stays, and no change is reported.
    for (int i = 0; i < 3; ++i) tap(plus);
    EXPECT_EQ(stepper->value(), 2);
    EXPECT_EQ(changes, 2);
    stepper->setWraps(true);
    tap(plus);
    EXPECT_EQ(stepper->value(), 0);
    tap(minus);
    EXPECT_EQ(stepper->value(), 2);
    // Lowering the maximum below the value pulls the value down with it.
    stepper->setMaximum(1);
    EXPECT_EQ(stepper->value(), 1);
    EXPECT_EQ(Stepper::create(nullptr, box(1, 1)), nullptr);
}

TEST_F(Controls, ATapOnAnEditBoxOpensTheKeyboard) {
    const Ref<EditBox> edit = EditBox::create({200, 40}, box(20, 20), "Name", {});
    edit->setAnchor({0, 0});
    scene->addChild(edit);
    // The point lies far beyond the 20 by 20 of the background picture, but within the box's own
    // 200 by 40.
    tap({190, 20});
    // Stops the test here on failure, since the next line needs the receiver that an open field
    // provides.
    ASSERT_TRUE(edit->field()->isOpen());
    inputMethod().receiver()->insertText("军");
    EXPECT_EQ(edit->field()->text(), "军");
}

}  // namespace
}  // namespace engine
