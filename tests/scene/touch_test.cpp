/*
 * Drives touches() by hand and checks who hears a finger. Targeted handlers are asked by rising
 * priority. One whose touchBegan() returns true claims the finger and hears what follows, and if
 * it swallows too, nobody after it is asked. Standard handlers then get what is left as a set.
 * Hand writes its calls into the fixture's record, and its callbacks change the handlers in the
 * middle of a dispatch. The tests share touches(), so the fixture empties it at the end.
 */
#include <gtest/gtest.h>

#include "engine/app/director.h"
#include "engine/scene/layer.h"

namespace engine {
namespace {

using Heard = std::vector<std::string>;

// Writes down every call as "name:phase"; what it does when touched is up to the test.
class Hand : public Object, public TouchDelegate {
  public:
    Hand(std::string handName, Heard& calls, bool claim = true)
        : name(std::move(handName)), record(calls), claims(claim) {}
    bool touchBegan(Touch* touch) override {
        record.push_back(name + ":began");
        if (onBegan) onBegan(touch);
        // Read after onBegan has run, so that callback can still decide whether this finger is
        // claimed.
        return claims;
    }
    void touchMoved(Touch*) override { record.push_back(name + ":moved"); }
    void touchEnded(Touch* touch) override {
        record.push_back(name + ":ended");
        if (onEnded) onEnded(touch);
    }
    void touchCancelled(Touch* touch) override {
        record.push_back(name + ":cancelled");
        cancelledAt = touch->location();
    }

    std::string name;
    Heard& record;
    bool claims;
    std::function<void(Touch*)> onBegan, onEnded;
    Vec2 cancelledAt;
};

class TouchOrder : public testing::Test {
  protected:
    ~TouchOrder() override {
        touches().removeAll();
        releaseFrameObjects();
    }
    // The caller must keep the result: touches() does not hold the hand, which ends with its last
    // Ref.
    Ref<Hand> hand(const std::string& name, int priority, bool swallow, bool claims = true) {
        auto made = Ref<Hand>::adopt(new Hand(name, record, claims));
        touches().addTargeted(made.get(), priority, swallow);
        return made;
    }
    void send(TouchPhase phase) { touches().dispatch(phase, {touch}); }
    Heard taken() { return std::exchange(record, {}); }

    Heard record;
    Ref<Touch> touch = Touch::create(0, {10, 10});
};

TEST_F(TouchOrder, LowerPriorityFirstThenTheLastRegistered) {
    const auto a = hand("a", 0, false), b = hand("b", -128, false), c = hand("c", 0, false);
    send(TouchPhase::began);
    EXPECT_EQ(taken(), (Heard{"b:began", "c:began", "a:began"}));
    touches().addTargeted(a.get(), 0, true);  // to the front of its equals, now swallowing
    send(TouchPhase::began);
    // c is not asked any more: a now stands before it, claims and swallows.
    EXPECT_EQ(taken(), (Heard{"b:began", "a:began"}));
}

TEST_F(TouchOrder, OnlyClaimersHearTheRestAndSwallowersEndTheSearch) {
    // passer swallows but does not claim, so the search goes on; dialog does both, so below is
    // never asked. watcher claims without swallowing and keeps hearing of the finger beside
    // dialog.
    const auto below = hand("below", 0, true), dialog = hand("dialog", -1, true),
               passer = hand("passer", -2, true, false), watcher = hand("watcher", -3, false);
    send(TouchPhase::began);
    send(TouchPhase::moved);
    send(TouchPhase::ended);
    send(TouchPhase::ended);  // nobody owns it any more
    EXPECT_EQ(taken(), (Heard{"watcher:began", "passer:began", "dialog:began", "watcher:moved",
                              "dialog:moved", "watcher:ended", "dialog:ended"}));
}

TEST_F(TouchOrder, ChangesDuringADispatchWaitForTheNextTouch) {
    const auto last = hand("last", 0, false);
    const auto opener = hand("opener", -1, false);
    Ref<Hand> opened;
    opener->onBegan = [&](Touch*) {
        if (!opened) opened = hand("opened", 0, false);
        // Removal counts at once: last has not had its turn yet and does not get it. The hand
        // added above waits for the next touch.
        touches().remove(last.get());
    };
    send(TouchPhase::began);
    EXPECT_EQ(taken(), Heard{"opener:began"});
    send(TouchPhase::began);
    EXPECT_EQ(taken(), (Heard{"opener:began", "opened:began"}));
}

TEST_F(TouchOrder, AFingerStaysWithAHandlerThatRegistersAnew) {
    const auto button = hand("button", 0, true);
    // Registering again moves the handler, here during its own call and below between two touches.
    // The finger it holds goes with it and is let go at the end.
    button->onBegan = [&](Touch*) { touches().addTargeted(button.get(), -5, true); };
    send(TouchPhase::began);
    touches().addTargeted(button.get(), -6, true);
    send(TouchPhase::ended);
    EXPECT_EQ(taken(), (Heard{"button:began", "button:ended"}));
    EXPECT_FALSE(touches().find(button.get())->owns(touch));
}

TEST_F(TouchOrder, AFingerStaysWithAHandlerThatAnotherRegistersAnew) {
    const auto page = hand("page", -1, false), button = hand("button", 0, true);
    // The button moves from behind the page to before it while the end is being told, and must
    // still hear it exactly once.
    page->onEnded = [&](Touch*) { touches().addTargeted(button.get(), -2, true); };
    send(TouchPhase::began);
    send(TouchPhase::ended);
    EXPECT_EQ(taken(), (Heard{"page:began", "button:began", "page:ended", "button:ended"}));
    EXPECT_FALSE(touches().find(button.get())->owns(touch));
}

TEST_F(TouchOrder, ADelegateMayEndItselfWhileItIsCalled) {
    auto dialog = hand("dialog", 0, true);
    const auto below = hand("below", 1, true);
    // Drops the last Ref of the test to the hand whose callback is running.
    dialog->onEnded = [&](Touch*) { dialog = nullptr; };
    send(TouchPhase::began);
    send(TouchPhase::ended);
    // Lets a second pass, so that the next touch does not count as a quick second tap.
    touches().step(1);
    send(TouchPhase::began);
    EXPECT_EQ(taken(), (Heard{"dialog:began", "dialog:ended", "below:began"}));
}

TEST_F(TouchOrder, ASecondTapIsNotForWhatTheFirstOneBroughtToLight) {
    const auto below = hand("below", 0, true), popup = hand("popup", -1, true);
    popup->onEnded = [&](Touch*) { touches().remove(popup.get()); };
    const auto tap = [this] {
        send(TouchPhase::began);
        send(TouchPhase::ended);
        touches().step(0.12f);
    };
    // The popup goes with the first tap. Those 0.12 and 0.24 seconds later reach nobody, and the
    // one at 0.36 reaches below. Nothing has changed since then, so the quick tap after it is
    // heard as well.
    tap();
    tap();
    tap();
    EXPECT_EQ(taken(), (Heard{"popup:began", "popup:ended"}));
    tap();
    tap();
    EXPECT_EQ(taken(), (Heard{"below:began", "below:ended", "below:began", "below:ended"}));
}

TEST_F(TouchOrder, ASecondTapDoesNotCloseWhatTheFirstOneOpened) {
    const auto button = hand("button", 0, true);
    Ref<Hand> popup;
    // Runs only once, as the popup swallows the later taps. Those at 0.12 and 0.24 seconds begin
    // on it but are cancelled; the one at 0.36 ends as usual.
    button->onEnded = [&](Touch*) { popup = hand("popup", -1, true); };
    for (int tap = 0; tap < 4; ++tap) {
        touch = Touch::create(0, {10, 10});
        send(TouchPhase::began);
        send(TouchPhase::ended);
        touches().step(0.12f);
    }
    EXPECT_EQ(taken(), (Heard{"button:began", "button:ended", "popup:began", "popup:cancelled", "popup:began",
                              "popup:cancelled", "popup:began", "popup:ended"}));
    // A handler may treat a cancel like an end and measure how far the finger went, so the cancel
    // must report a place far from the start.
    EXPECT_GT((popup->cancelledAt - touch->startLocation()).length(), 1000) << "it could be taken for a tap";
}

// The next row's button may have the address of the one that went with its row.
TEST_F(TouchOrder, ThreeQuickTapsDeleteOneRowOfAList) {
    class Delete : public TouchDelegate {
      public:
        explicit Delete(int& count) : deleted(count) {}
        bool touchBegan(Touch*) override { return true; }
        void touchEnded(Touch*) override { ++deleted; }
        int& deleted;
    };
    const auto list = hand("list", 0, false);
    std::optional<Delete> button;
    int deleted = 0, rows = 0;
    for (const int expected : {1, 1, 1, 2}) {
        if (rows == deleted) {
            ++rows;
            // emplace() builds the new button where the old one was, so the address cannot tell
            // them apart. The first tap deletes a row, the next two come too soon after the new
            // button appeared, and the fourth deletes again.
            button.emplace(deleted);
            touches().addTargeted(&*button, 1, true);
        }
        touch = Touch::create(0, {10, 10});
        send(TouchPhase::began);
        send(TouchPhase::ended);
        touches().step(0.12f);
        EXPECT_EQ(deleted, expected);
    }
}

// A tutorial's overlay lets the button below have the touch, moved to where it wants it.
TEST_F(TouchOrder, CallbacksMayChangeOwnershipSwallowAndPlace) {
    const auto button = hand("button", 0, true), overlay = hand("overlay", -141, true, false);
    const auto letThrough = [&](Touch* t) {
        TouchHandler* handler = touches().find(overlay.get());
        handler->swallow = false;
        // The overlay's touchBegan() returns false, so the finger is entered by hand; without that
        // the overlay would not hear its end. The check avoids a second entry.
        if (!handler->owns(t)) handler->owned.emplace_back(t);
        // Handlers share the one Touch, so the button asked next sees the new place.
        t->setRawLocation({77, 88}, {77, 88});
    };
    overlay->onBegan = overlay->onEnded = letThrough;
    Vec2 seen;
    button->onEnded = [&](Touch* t) { seen = t->rawLocation(); };
    send(TouchPhase::began);
    send(TouchPhase::ended);
    EXPECT_EQ(taken(), (Heard{"overlay:began", "button:began", "overlay:ended", "button:ended"}));
    EXPECT_EQ(seen, (Vec2{77, 88}));
}

TEST_F(TouchOrder, TakingOverCancelsTheOthers) {
    const auto a = hand("a", 0, false), b = hand("b", 0, false);
    send(TouchPhase::began);
    // b has claimed the finger too; it hears a cancel now and no end later.
    touches().takeOver(a.get(), touch);
    send(TouchPhase::ended);
    EXPECT_EQ(taken(), (Heard{"b:began", "a:began", "b:cancelled", "a:ended"}));
}

// The map goes on with the finger that it shares with the watcher.
TEST_F(TouchOrder, AWindowCancelsWhatOtherFingersHold) {
    class Map : public TouchDelegate {
      public:
        void touchesMoved(const std::vector<Ref<Touch>>& set) override { moved = set[0]->delta(); }
        Vec2 moved;
    } map;
    touches().addStandard(&map, 0);
    const auto watcher = hand("watcher", 0, false), opener = hand("opener", -1, true);
    // Claims the first finger only. The second goes on to the watcher and, as nobody swallows it,
    // to the map.
    opener->onBegan = [&](Touch* t) { opener->claims = t == touch; };
    // Called while the end of both fingers is being told: the watcher hears a cancel for the
    // second one and no end after it.
    opener->onEnded = [](Touch*) { touches().cancelOthers(); };
    const Ref<Touch> second = Touch::create(1, {50, 50});
    touches().dispatch(TouchPhase::began, {second});
    send(TouchPhase::began);
    taken();
    touches().dispatch(TouchPhase::ended, {touch, second});
    EXPECT_EQ(taken(), (Heard{"opener:ended", "watcher:cancelled"}));
    EXPECT_GT((watcher->cancelledAt - touch->startLocation()).length(), 1000)
        << "it could be taken for a tap";

    touches().dispatch(TouchPhase::began, {second});
    touches().cancelOthers();
    second->moveTo({57, 50});
    touches().dispatch(TouchPhase::moved, {second});
    EXPECT_EQ(map.moved, (Vec2{7, 0}));
}

TEST_F(TouchOrder, SetsOfTouchesComeAfterAllTargetedAndLackTheSwallowedOnes) {
    class Map : public TouchDelegate {
      public:
        void touchesBegan(const std::vector<Ref<Touch>>& set) override { count = set.size(); }
        size_t count = 0;
    } map;
    touches().addStandard(&map, -500);
    const auto button = hand("button", 0, true);
    // Claims finger 0 alone, so the map gets two of the three. It gets them after the button,
    // although its own priority of -500 is lower.
    button->onBegan = [&](Touch* t) { button->claims = t->id() == 0; };
    const Ref<Touch> second = Touch::create(1, {}), third = Touch::create(2, {});
    touches().dispatch(TouchPhase::began, {touch, second, third});
    EXPECT_EQ(map.count, 2u);
}

// Speech bubbles close so: the map below must not take the lifted finger for a tap of its own.
TEST_F(TouchOrder, SetsHoldOnlyTouchesWhoseBeginningWasTold) {
    class Map : public TouchDelegate {
      public:
        void touchesBegan(const std::vector<Ref<Touch>>& set) override { write("began", set); }
        void touchesMoved(const std::vector<Ref<Touch>>& set) override { write("moved", set); }
        void touchesEnded(const std::vector<Ref<Touch>>& set) override { write("ended", set); }
        void write(const std::string& phase, const std::vector<Ref<Touch>>& set) {
            for (const Touch* touch : set) heard.push_back(phase + std::to_string(touch->id()));
        }
        Heard heard;
    } map;
    touches().addStandard(&map, 0);
    auto bubble = hand("bubble", -1, true);
    // The bubble swallows finger 0 and is gone before that is lifted. The map never heard of its
    // beginning, so only finger 1 may show up in moved and ended.
    bubble->onBegan = [&](Touch*) { bubble = nullptr; };
    send(TouchPhase::began);
    EXPECT_FALSE(bubble);
    const Ref<Touch> second = Touch::create(1, {});
    touches().dispatch(TouchPhase::began, {second});
    touches().dispatch(TouchPhase::moved, {touch, second});
    touches().addStandard(&map, 5);  // a finger that is down stays known
    touches().dispatch(TouchPhase::ended, {touch, second});
    touches().dispatch(TouchPhase::ended, {second});
    EXPECT_EQ(map.heard, (Heard{"began1", "moved1", "ended1"}));
}

// Nearly every dialog is built so: a swallowing layer with buttons of the same priority in it.
TEST_F(TouchOrder, ALayersChildrenAreAskedBeforeIt) {
    class Panel : public Layer {
      public:
        bool touchBegan(Touch*) override {
            asked->push_back(tag());
            return claims;
        }
        std::vector<int>* asked = nullptr;
        // Claiming nothing lets the search go through all panels, which shows their order.
        bool claims = false;
    };
    std::vector<int> asked;
    const auto panel = [&](int tag) {
        auto* made = make<Panel>();
        made->asked = &asked;
        made->setTag(tag);
        made->setTouchEnabled(true);
        made->setTouchPriority(-130);
        return made;
    };
    Panel *dialog = panel(1), *button = panel(2), *late = panel(3);
    dialog->addChild(button);
    Scene* scene = Scene::createWith(dialog);
    // Layers register as they enter, and a parent enters before its children. Among equals the
    // last registered is asked first, so the children come before the dialog that holds them.
    scene->onEnter();
    dialog->addChild(late);
    send(TouchPhase::began);
    EXPECT_EQ(asked, (std::vector<int>{3, 2, 1}));
    scene->onLeave();
    // Leaving takes the layers off the list, those added late included.
    EXPECT_TRUE(touches().targeted().empty());
}

}  // namespace
}  // namespace engine
