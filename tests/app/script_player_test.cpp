// Plays small scripts on a scene that writes down what reaches it.

#include "engine/app/script_player.h"

#include <SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sstream>

#include "engine/app/application.h"
#include "engine/app/director.h"
#include "engine/app/input.h"
#include "engine/app/message_box.h"
#include "engine/app/panels.h"
#include "engine/app/screens.h"
#include "engine/base/clock.h"
#include "engine/base/pending.h"
#include "engine/render/clip.h"
#include "engine/text/text_field.h"
#include "engine/ui/menu.h"
#include "engine/ui/scroll_view.h"

namespace {

using Touches = std::vector<engine::Ref<engine::Touch>>;

// One record for the application, the pad and the lines of other players, so that a test also
// checks the order between them. It is global because the application is created by a free
// function that knows no fixture.
std::string heard;

class Recorder : public engine::Application {
  public:
    // Puts up no scene of its own; the fixture runs one after the start.
    bool launchFinished() override { return true; }
    void enteredBackground() override { heard += "background "; }
    void enteringForeground() override { heard += "foreground "; }
};

// Keeps what lies at the top of the screen from every finger.
class TopTaker : public engine::Layer {
  public:
    static TopTaker* create() {
        auto* taker = engine::make<TopTaker>();
        taker->setTouchPriority(-200);
        taker->setTouchEnabled(true);
        return taker;
    }
    // Refuses touches at 600 and below, so those go on to whatever else listens.
    bool touchBegan(engine::Touch* touch) override { return touch->location().y > 600; }
    void touchEnded(engine::Touch*) override { addChild(engine::Label::create("tip")); }
};

// Takes all touches and says where, in design points.
class Pad : public engine::Layer {
  public:
    static Pad* create() { return engine::make<Pad>(); }
    // Standard mode hands over all fingers of an event together, which is how write can put a
    // two-finger pan on one line.
    bool init() override {
        setTouchEnabled(true);
        setTouchMode(engine::TouchMode::standard);
        setKeysEnabled(true);
        return true;
    }
    void touchesBegan(const Touches& touches) override {
        write("down", touches);
        // The whole second of the scripted clock, to tell a double tap from two taps.
        seconds.push_back(engine::clock().seconds());
        fingers.push_back(touches.front()->id());
    }
    // Only counted: a drag moves once a frame, and that many points would swamp the record.
    void touchesMoved(const Touches&) override { ++moves; }
    void touchesEnded(const Touches& touches) override { write("up", touches); }
    void touchesCancelled(const Touches&) override { heard += "cancelled "; }
    void keyBack() override { heard += "back "; }

    int moves = 0;
    std::vector<int64_t> seconds;
    std::vector<int> fingers;

  private:
    // Writes one entry for an event however many fingers it has, as in "down 10,0 110,0; ".
    static void write(const char* what, const Touches& touches) {
        std::ostringstream line;
        line << what;
        for (const engine::Touch* touch : touches)
            line << " " << touch->location().x << "," << touch->location().y;
        heard += line.str() + "; ";
    }
};

// Draws nothing and only names a picture, which is enough for a script that looks for an image by
// the end of its path.
class Picture : public engine::Node {
  public:
    static Picture* create() { return engine::make<Picture>(); }
    std::string shownPicture() const override { return "ui/common/close.png"; }
};

class ScriptPlayerTest : public testing::Test {
  protected:
    void SetUp() override {
        heard.clear();
        // Each frame moves the clock on by exactly 1/30 second, so frame counts can be worked out
        // beforehand: half a second is 15 frames.
        engine::clock().script(1735689600, 1.0f / 30);
        engine::setFramesDrawn(false);
        engine::startApplication(1024, 768);
        const engine::Ref<engine::Scene> scene = engine::Scene::create();
        pad = Pad::create();
        scene->addChild(pad);
        engine::director().runScene(scene);
        // One frame puts the scene on the stage before a test sends it anything.
        engine::runFrame();
    }
    void TearDown() override {
        engine::panels().closeAll();
        engine::stopApplication();
        // The clock is shared by the whole program and would otherwise stay scripted after this
        // test.
        engine::clock().followSystem();
    }

    // Anchors the node in its middle, so that centre is also the point where a tap on it is
    // expected.
    template <class T>
    T* add(T* node, engine::Vec2 centre, engine::Node* parent = nullptr) {
        node->setAnchor({0.5f, 0.5f});
        node->setPosition(centre);
        (parent ? parent : pad)->addChild(node);
        return node;
    }

    // Runs a script to its end or first failure and tells whether it got through. Each call makes
    // a new player, so line numbers start again and failure is overwritten, while frames, report
    // and heard go on growing.
    bool play(const std::string& script) {
        std::istringstream lines(script);
        engine::ScriptPlayer::Stage stage;
        stage.frame = [this] {
            ++frames;
            engine::runFrame();
        };
        stage.server = [](const std::string& words) { return "told " + words + "\n"; };
        stage.other = [](const std::string& account, const std::string& line) {
            heard += account + ": " + line + "; ";
        };
        failure = engine::ScriptPlayer(stage, report).play(lines);
        return failure.empty();
    }

    Pad* pad = nullptr;
    int frames = 0;
    std::ostringstream report;
    std::string failure;
};

TEST_F(ScriptPlayerTest, TouchesPointsAsReadOffAScreenshot) {
    // Scripts count y from the top and the game from the bottom: 768 - 68 = 700. Comments and
    // empty lines are passed over.
    EXPECT_TRUE(play("# a comment\n\ntap 100 68   # near the top\n"));
    EXPECT_EQ(heard, "down 100,700; up 100,700; ");
}

TEST_F(ScriptPlayerTest, FindsWhatAPersonSees) {
    add(engine::Label::create("Start"), {200, 100})->setVisible(false);
    add(engine::Label::create("Start"), {300, 100});
    add(engine::Label::create("Start"), {400, 100});
    add(engine::Label::create("Start"), {5000, 100});
    add(engine::Label::create("Start the game"), {500, 100});
    engine::Node* window = add(engine::ClipNode::create({100, 100}), {600, 100});
    add(engine::Label::create("Start"), {500, 50}, window);  // scrolled out of it
    add(Picture::create(), {700, 200})->setContentSize({50, 50});

    // Of the labels that say just "Start", the one at 300 loses to the later one at 400, and the
    // others are hidden, off the screen or clipped away. "Start the game" came later still, but a
    // whole match goes before a part; "the game" then finds it.
    EXPECT_TRUE(play("tap \"Start\"\ntap \"the game\"\ntap image \"close.png\"\n"));
    EXPECT_EQ(heard, "down 400,100; up 400,100; down 500,100; up 500,100; down 700,200; up 700,200; ");
}

TEST_F(ScriptPlayerTest, OnlyADoubleTapFallsIntoOneSecond) {
    EXPECT_TRUE(play("tap 1 1\ntap 1 1\ndoubletap 1 1\n"));
    // The player lets time pass between single taps, so each falls into a later second, while both
    // halves of a double tap share theirs.
    ASSERT_EQ(pad->seconds.size(), 4u);
    EXPECT_LT(pad->seconds[0], pad->seconds[1]);
    EXPECT_LT(pad->seconds[1], pad->seconds[2]);
    EXPECT_EQ(pad->seconds[2], pad->seconds[3]);
}

TEST_F(ScriptPlayerTest, DragsWithOneFingerAndPansWithTwo) {
    EXPECT_TRUE(play("drag 10 768 40 768 0.5\n"));
    EXPECT_EQ(heard, "down 10,0; up 40,0; ");
    // Half a second at 30 frames a second gives 15 moves.
    EXPECT_EQ(pad->moves, 15);
    heard.clear();
    EXPECT_TRUE(play("pan 10 768 40 768\n"));
    // The second finger of a pan keeps 100 points to the right of the first.
    EXPECT_EQ(heard, "down 10,0 110,0; up 40,0 140,0; ");
}

// Sends a mouse event at the lower edge of the window, where y is 0 in design points.
void press(uint32_t type, uint8_t button, int x) {
    SDL_Event event{};
    event.type = type;
    event.button.button = button;
    event.button.x = x;
    event.button.y = 768;
    engine::handleEvent(event);
}

// The left button is one finger, the right one two fingers 100 apart. A button pressed while the
// other is held is ignored, so x 20 is not heard.
TEST_F(ScriptPlayerTest, TheMouseIsOneFingerOrTwo) {
    press(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 10);
    press(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 20);  // the hand is busy
    press(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 30);
    press(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 40);
    press(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT, 50);
    EXPECT_EQ(heard, "down 10,0; up 30,0; down 40,0 140,0; up 50,0 150,0; ");
}

// Leaves the position at zero, the upper left corner, which the pad hears as 0,768.
void touch(uint32_t type, SDL_FingerID finger) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    engine::handleEvent(event);
}

TEST_F(ScriptPlayerTest, FingersAreCountedFromZero) {
    touch(SDL_FINGERDOWN, 812);
    touch(SDL_FINGERDOWN, 813);
    touch(SDL_FINGERUP, 812);
    touch(SDL_FINGERDOWN, 814);
    // The system's ids may be any number; the game gets the lowest free one. 812 takes 0 and 813
    // takes 1, then 812 lifts and 814 gets the 0 again.
    EXPECT_EQ(pad->fingers, (std::vector{0, 1, 0}));
    // Lifts the fingers that are still down, so that none is held into the next test.
    touch(SDL_FINGERUP, 813);
    touch(SDL_FINGERUP, 814);
}

// The mouse and the first finger both want the first place. The newcomer cancels the mouse's
// touch, the mouse button then ends the newcomer's, and lifting finger 815 finds nothing left to
// end.
TEST_F(ScriptPlayerTest, AFingerInThePlaceOfAnotherEndsItsTouch) {
    press(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 10);
    touch(SDL_FINGERDOWN, 815);
    press(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 10);
    touch(SDL_FINGERUP, 815);
    EXPECT_EQ(heard, "down 10,0; cancelled down 0,768; up 10,0; ");
}

TEST_F(ScriptPlayerTest, TypesIntoTheOpenField) {
    auto* field = add(engine::TextField::create("name", {}), {100, 100});
    field->openKeyboard();
    // Inside quotes a backslash keeps the next quote as text. Of the two keys only back is heard
    // by the pad.
    EXPECT_TRUE(play("type \"曹操 \\\"x\\\"\"\nkey return\nkey back\n"));
    EXPECT_EQ(field->text(), "曹操 \"x\"");
    EXPECT_EQ(heard, "back ");
}

TEST_F(ScriptPlayerTest, WaitsForWhatComes) {
    engine::addScreen("Late", [](const engine::ScreenArguments& arguments) {
        engine::Scene* scene = engine::Scene::create();
        // The text is copied into the callback, which runs long after arguments, a reference, may
        // have gone.
        scene->scheduleOnce("show", arguments[1].integer(), [scene, text = arguments[0].text()](float) {
            scene->addChild(engine::Label::create(text));
        });
        engine::director().replaceScene(scene);
    });
    EXPECT_TRUE(play("open Late \"here\" 2\nuntil text \"here\" 3\nuntil scene Label\n"));
    // The label comes after 2 seconds, or 60 frames, and one more for opening the screen; until
    // goes on as soon as it sees it and does not use up its 3 seconds.
    EXPECT_NEAR(frames, 61, 2);
    EXPECT_FALSE(play("until text \"never\" 1\n"));
    EXPECT_EQ(failure, "line 1 failed: until text \"never\" 1\nit did not come");
}

TEST_F(ScriptPlayerTest, FindsTheButtonsThatDoNothing) {
    // Static, because the screen stays registered after the test and its builder must not hold on
    // to a local variable. It is set to 0 apart from that, since a static keeps its value when the
    // test is repeated.
    static int calls;
    calls = 0;
    engine::addScreen("Room", [](const engine::ScreenArguments&) {
        engine::Scene* scene = engine::Scene::create();
        const auto button = [scene](const char* name, engine::Vec2 place, engine::MenuItem::Callback tapped) {
            engine::MenuItem* item = engine::MenuItem::createText(name, 20, std::move(tapped));
            item->setPosition(place);
            scene->addChild(engine::Menu::create({item}));
            return item;
        };
        button("speaks", {200, 100}, [scene](auto*) {
            ++calls;
            scene->addChild(engine::Label::create("hello"));
        });
        button("covered", {200, 300}, {});
        // Added later at the same place, so it gets the taps there. Hiding itself is a visible
        // answer, and neither of the two may be reported.
        button("covers", {200, 300}, [](auto* item) { item->setVisible(false); });
        button("disabled", {200, 400}, {})->setEnabled(false);
        // At y 650 it lies in the strip that TopTaker claims, so its callback is not reached and
        // calls stays as it was.
        button("beneath the unseen", {200, 650}, [](auto*) { ++calls; });
        engine::ClipNode* elsewhere = engine::ClipNode::create({10, 10});
        elsewhere->addChild(TopTaker::create());
        scene->addChild(elsewhere);
        engine::Layer* page = TopTaker::create();
        engine::ScrollView* list = engine::ScrollView::create({100, 100});
        list->setContainerSize({100, 300});
        // The list is in that strip as well, so its page takes the finger first and the drag is
        // reported as moving nothing.
        list->setPosition({600, 620});
        page->addChild(list);
        scene->addChild(page, -1);
        button("dead", {200, 500}, [](auto*) { ++calls; });
        // Changes each frame by itself. Such a change must not pass for the effect of a button, or
        // "dead" would not be found.
        engine::Label* clock = engine::Label::create("0");
        clock->schedule("tick", 0,
                        [clock](float) { clock->setText(std::to_string(std::stoi(clock->text()) + 1)); });
        scene->addChild(clock);
        engine::director().replaceScene(scene);
    });
    // Buttons that the second screen has too are left out, and Room compared with itself leaves
    // none to try.
    EXPECT_TRUE(play("buttons Room Room\n")) << "they are all there before";
    EXPECT_FALSE(play("buttons Room\n"));
    EXPECT_EQ(calls, 2) << "each once";
    EXPECT_THAT(failure, testing::HasSubstr(" dead\n"));
    EXPECT_THAT(failure, testing::HasSubstr(" beneath the unseen\n"));
    EXPECT_THAT(failure, testing::HasSubstr("a drag on ScrollView"));
    EXPECT_THAT(failure, testing::Not(testing::HasSubstr("cover")));
    // The indented line belongs to the command and is played first. It taps "speaks" once, and the
    // buttons known from before are not tried again: "dead" would have raised calls further.
    EXPECT_TRUE(play("buttons Room\n  tap \"speaks\"\n"));
    EXPECT_EQ(calls, 3) << "the way further";
}

TEST_F(ScriptPlayerTest, TellsTheGameWhatTheDeviceDoes) {
    EXPECT_TRUE(play("background\nforeground\nserver stop gate\nquit\n"));
    EXPECT_EQ(heard, "background foreground ");
    EXPECT_THAT(report.str(), testing::HasSubstr("told stop gate\n"));
    EXPECT_TRUE(engine::director().ended());
}

TEST_F(ScriptPlayerTest, LeavesSomeLinesToOtherPlayers) {
    // Lines after a player's name are handed on unread, so "no such word" is no error and bob's
    // quit does not end this game. A bare "player" takes the script back.
    EXPECT_TRUE(play("tap 1 768\nplayer ann\ntap 2 2\nno such word\nplayer bob\nquit\nplayer\ntap 3 768\n"));
    EXPECT_EQ(heard, "down 1,0; up 1,0; ann: tap 2 2; ann: no such word; bob: quit; down 3,0; up 3,0; ");
}

TEST_F(ScriptPlayerTest, StopsAtTheFirstLineThatFails) {
    const struct {
        const char *line, *reason;
    } cases[] = {
        {"jump", "no such command"},
        {"tap", "too few or too many words"},
        {"tap 1 x", "not a number: x"},
        {"tap \"Nobody\"", "not to be seen: \"Nobody\""},
        {"tap \"open", "a quote that does not end"},
        {"type \"x\"", "no field is open"},
        {"key up", "no such key"},
        {"open Nowhere", "no such screen"},
        {"shot ../x", "a plain name, please"},
    };
    for (const auto& [line, reason] : cases) {
        EXPECT_FALSE(play(std::string(line) + "\nquit\n")) << line;
        EXPECT_EQ(failure, std::string("line 1 failed: ") + line + "\n" + reason);
        // The quit on the second line would have ended the director, so it was not reached.
        EXPECT_FALSE(engine::director().ended());
    }
}

TEST_F(ScriptPlayerTest, KeepsToRealTimeWhileSomethingIsPending) {
    using namespace std::chrono;
    // Measures with the steady clock, which the scripted one does not touch.
    const auto timed = [&](const char* script) {
        const auto begun = steady_clock::now();
        play(script);
        return duration_cast<milliseconds>(steady_clock::now() - begun).count();
    };
    const engine::PendingAnswer answer;
    EXPECT_LT(timed("wait 60\n"), 30000) << "the servers of local play answer at once, or never";
    const engine::Pending download;
    // A pending download holds frames to real time, so half a second takes about that long; 50
    // milliseconds are allowed for rounding.
    EXPECT_GE(timed("wait 0.5\n"), 450);
}

TEST_F(ScriptPlayerTest, MessageBoxesStandOverTheGameUntilTapped) {
    engine::clearRecentMessageBoxes();
    engine::showMessageBox("Bad Config", "ServerConfig");
    engine::showMessageBox("second");
    engine::showMessageBox("second");
    EXPECT_EQ(engine::recentMessageBoxes().front().title, "ServerConfig");
    // The tap beside the box neither closes it nor reaches the pad, as the empty record shows at
    // the end.
    EXPECT_TRUE(play("until text \"Bad Config\"\ntap 5 5\n"));
    EXPECT_FALSE(engine::panels().empty());
    EXPECT_TRUE(play("tap \"OK\"\n"));
    // One OK is enough although three boxes were asked for, while the list of recent ones keeps
    // all three, the repeated one too.
    EXPECT_TRUE(engine::panels().empty());
    EXPECT_EQ(heard, "");
    EXPECT_EQ(engine::recentMessageBoxes().size(), 3u);
}

TEST_F(ScriptPlayerTest, AFingerLostOnAPanelIsTheGamesTheNextTime) {
    engine::showMessageBox("third");
    touch(SDL_FINGERDOWN, 816);
    // Makes the engine forget finger 816 without an up event, so its next touch is a new one and
    // goes to the pad.
    engine::cancelFingers();
    engine::panels().closeAll();
    touch(SDL_FINGERDOWN, 816);
    touch(SDL_FINGERUP, 816);
    EXPECT_EQ(heard, "down 0,768; up 0,768; ");
}

// The callback gets the index of the chosen button, here 1 for "No"; -1 stands for no answer yet.
TEST_F(ScriptPlayerTest, AQuestionNeedsOneOfItsAnswers) {
    int answer = -1;
    engine::panels().show({"", "Update now?", {"Yes", "No"}, [&](int chosen) { answer = chosen; }, {}});
    EXPECT_TRUE(play("tap 5 5\n"));
    EXPECT_EQ(answer, -1);
    EXPECT_TRUE(play("tap \"No\"\n"));
    EXPECT_EQ(answer, 1);
}

}  // namespace

// The engine calls this to get its application, which is how the tests come to run on Recorder.
std::unique_ptr<engine::Application> engine::createApplication() { return std::make_unique<Recorder>(); }
