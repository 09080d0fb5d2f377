// Starts a real Java machine with the shell in it, and calls the shell as the game does.

#include <SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Classes/model/game_global.h"
#include "Classes/platform/qx_web_view.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "engine/app/director.h"
#include "engine/app/input.h"
#include "engine/app/jni.h"
#include "engine/app/panels.h"
#include "engine/app/window.h"
#include "engine/base/scheduler.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "host/surround.h"

namespace java = engine::java;
using testing::HasSubstr;

namespace {

constexpr java::HostClass shell{"com/quorvel/lumbrasky/Shell"};
constexpr java::HostClass resolution{"com/quorvel/lumbrasky/QXMultipleResolutionImp",
                                     "sharedMultipleResolutionImp"};
constexpr java::HostClass partner{"com/quorvel/lumbrasky/PartnerHelper", "sharedPartnerHelper"};
// Wide enough for a game of 1024 by 768 with 169 pixels on either side: 169 + 1024 + 169 = 1362.
// The tests look for side pictures at x = 100 and 1300, and for the game between 169 and 1193.
constexpr int width = 1362, height = 768;

JavaVM* startMachine() {
    // Writable arrays, because JavaVMOption takes a plain char pointer. The 2 below must match the
    // number of options, and JNI_FALSE makes the machine refuse options it does not know.
    char classes[] = "-Djava.class.path=" BIN "/shell.jar", libraries[] = "-Djava.library.path=" BIN;
    JavaVMOption options[] = {{classes, nullptr}, {libraries, nullptr}};
    JavaVMInitArgs arguments{JNI_VERSION_1_8, 2, options, JNI_FALSE};
    JavaVM* machine = nullptr;
    void* env = nullptr;
    EXPECT_EQ(JNI_CreateJavaVM(&machine, &env, &arguments), JNI_OK);
    return machine;
}

// There can be but one machine in a process.
class ShellTest : public testing::Test {
  protected:
    // Window, machine, writable directory and surface are set up once and shared, so a test has to
    // put back what it changes. The blue scene stands for the game; ClosesAPageWithItsScene
    // replaces it for good, so tests that look for blue belong before that one.
    static void SetUpTestSuite() {
        window = engine::Window::open("test", {width, height}, engine::WindowMode::headless);
        ASSERT_TRUE(window);
        java::attach(startMachine(), {});
        // Static, so that the folder outlasts this function and is there for the whole suite.
        static const engine::TemporaryDirectory player;
        engine::files().setWritableDirectory(player.path());
        ASSERT_TRUE(java::call(shell, "surfaceCreated", "(II)V", {width, height}));
        // The game's own scenes would ask the shell for things between ours.
        engine::director().setOverlay(nullptr);
        engine::director().replaceScene(
            engine::Scene::createWith(engine::ColourLayer::create({0, 0, 255, 255})));
    }
    static void TearDownTestSuite() { window.reset(); }

    // Runs a frame by way of the shell, as the host would. Some requests, such as the login, have
    // their result only after it.
    static void frame() { java::call(shell, "drawFrame", "()V"); }

    // Colour at frame pixels from the top left.
    static engine::Colour seenAt(int x, int y) {
        // Draws the game first and its surroundings second, then reads the window back. Four bytes
        // make a pixel, so (100, 400) in a picture 1362 wide starts at byte (400 * 1362 + 100) * 4
        // = 2179600; alpha is left out.
        engine::director().drawFrame();
        surround().draw();
        const engine::Image picture = window->readFrame();
        const uint8_t* pixel = &picture.rgba[static_cast<size_t>(y * picture.width + x) * 4];
        return {pixel[0], pixel[1], pixel[2]};
    }

    static inline std::unique_ptr<engine::Window> window;
};

TEST_F(ShellTest, ShowsPicturesBesideTheGameAndAMaskOverThem) {
    const engine::TemporaryDirectory directory;
    const std::string path = directory / "side.png";
    // A single pixel, so wherever the picture is stretched to, it shows this one colour.
    engine::writePng(path, {1, 1, {10, 200, 30, 255}});
    EXPECT_EQ(java::callInt(resolution, "getScreenHeight", "()I"), height);
    java::call(resolution, "addImageViews", "()V");
    java::call(resolution, "setPosAndSize", "(IIIIZ)V", {1, 0, 169, height, true});
    java::call(resolution, "setImageFromFullPath", "(Ljava/lang/String;Z)V", {path, true});

    const engine::Colour picture{10, 200, 30}, nothing{0, 0, 0}, red{255, 0, 0}, game{0, 0, 255};
    frame();
    EXPECT_EQ(seenAt(100, 400), picture);
    EXPECT_EQ(seenAt(1300, 400), nothing);
    EXPECT_EQ(seenAt(180, 5), game);
    // The mask covers the side picture, while the game in the middle keeps its blue.
    java::call(resolution, "setMaskViewColor", "(FFFF)V", {255.0f, 0.0f, 0.0f, 255.0f});
    EXPECT_EQ(seenAt(100, 400), red);
    EXPECT_EQ(seenAt(680, 5), game);
    const engine::Ref<engine::Scene> battle = engine::Scene::create();
    GameGlobal::instance()->gScene = battle;
    // gScene is not the running scene yet, so the call still works and clears the red mask. Were
    // it ignored, red would still be seen.
    platform().setMengColor(0, 0, 0, 0);
    EXPECT_EQ(seenAt(100, 400), picture) << "the battle has yet to be shown";
    GameGlobal::instance()->gScene = engine::director().runningScene();
    // Now gScene is the running scene, and the same call must have no effect: the picture stays
    // free of red.
    platform().setMengColor(255, 0, 0, 255);
    EXPECT_EQ(seenAt(100, 400), picture);
    // Put back before `battle` goes away and before other tests set a colour.
    GameGlobal::instance()->gScene = nullptr;
    java::call(resolution, "removeImageViews", "()V");
    EXPECT_EQ(seenAt(100, 400), nothing);
}

// Half the width halves the frame to 681 by 384, centred between borders of 192 pixels. The press
// at (340, 288) is therefore at (680, 192) in the full frame; less the 169 at the side, and
// counted from the bottom, that is (511, 576) in the game, within 2 of what is expected.
TEST_F(ShellTest, ASmallerWindowShowsTheWholeFrameAndMovesTheMouseAlong) {
    class Pad : public engine::Layer {
      public:
        bool touchBegan(engine::Touch* touch) override {
            at = touch->location();
            // Declines the touch: noting where it began is enough.
            return false;
        }
        engine::Vec2 at;
    };
    frame();
    const engine::Ref<Pad> pad = engine::make<Pad>();
    pad->setTouchEnabled(true);
    engine::director().runningScene()->addChild(pad);
    const engine::Colour border{0, 0, 0}, game{0, 0, 255};
    SDL_SetWindowSize(window->handle(), width / 2, height);
    SDL_Event press{};
    press.type = SDL_MOUSEBUTTONDOWN;
    press.button.button = SDL_BUTTON_LEFT;
    press.button.x = width / 4;
    press.button.y = height / 4 + 96;
    // Handles the new size before the press is queued, so that the press is converted by the new
    // scale.
    window->poll(engine::handleEvent);
    SDL_PushEvent(&press);
    window->poll(engine::handleEvent);
    // No release was sent, so the finger would otherwise stay down for the tests that follow.
    engine::cancelFingers();
    EXPECT_LT((pad->at - engine::Vec2{512, 576}).length(), 2);
    // The game's picture begins at y = 192, so 187 is border and 197 is game.
    EXPECT_EQ(seenAt(width / 4, height / 4 - 5), border);
    EXPECT_EQ(seenAt(width / 4, height / 4 + 5), game);
    pad->removeFromParent();
    // The window is shared, so its size is restored and the change handled here.
    SDL_SetWindowSize(window->handle(), width, height);
    window->poll(engine::handleEvent);
}

TEST_F(ShellTest, AnswersQuestionsWhenThePlayerDoes) {
    constexpr int event = 77, optional = 1;
    // Capturing works on the process's standard output itself, so lines printed from Java are
    // caught as well as those from C++.
    testing::internal::CaptureStdout();
    // The emoji is a surrogate pair, D83D DE00, in a Java string, and has to appear in the record
    // as ordinary UTF-8 again.
    java::call(resolution, "showYesNoDialog", "(Ljava/lang/String;II)V",
               {std::string("更新 \U0001F600?"), event, optional});
    frame();
    const engine::Node* panel = engine::panels().nodes().at(0);
    // A quarter of the width and 50 up from the panel's lower edge, where yes is expected: (100,
    // 50) on a panel 400 wide. Fingers are given in pixels, hence the conversion.
    const engine::Vec2 yes = engine::panels().toPixel(panel->toWorld({panel->contentSize().width / 4, 50}));
    engine::moveFingers(engine::TouchPhase::began, {{0, yes}});
    engine::moveFingers(engine::TouchPhase::ended, {{0, yes}});
    const std::string record = testing::internal::GetCapturedStdout();
    EXPECT_THAT(record, HasSubstr("showYesNoDialog \"更新 \U0001F600?\" 77 1\n"));
    EXPECT_THAT(record, HasSubstr("answer 1 to 77\n"));
}

TEST_F(ShellTest, ShowsAPageAtWholePixels) {
    testing::internal::CaptureStdout();
    QXWebView* page = QXWebView::create();
    // Fractions are cut off, not rounded: 12.7 becomes 12 and 335.9 becomes 335.
    page->showWebView("http://127.0.0.1:1/help1.html", 12.7f, 50, 335.9f, 230);
    page->removeWebView();
    EXPECT_THAT(testing::internal::GetCapturedStdout(),
                HasSubstr("displayWebView 12 50 335 230\nshell: updateURL http://127.0.0.1:1/help1.html\n"));
}

// Shown by whoever leaves for another scene at once: it belongs to that one.
TEST_F(ShellTest, ClosesAPageWithItsScene) {
    // Plays three frames and tells whether a page was removed during them. Each call captures
    // afresh, so earlier removals do not count.
    const auto closed = [] {
        testing::internal::CaptureStdout();
        for (int i = 0; i < 3; ++i) engine::director().advance(1.0f / 30);
        return testing::internal::GetCapturedStdout().find("removeWebView") != std::string::npos;
    };
    const auto leave = [] {
        engine::director().replaceScene(engine::Scene::create());
        QXWebView::create()->showWebView("http://127.0.0.1:1/news.html", 0, 0, 9, 9);
    };
    leave();
    EXPECT_FALSE(closed());
    // The same departure, but from within a frame, where posted work runs. The page must again
    // survive the change of scene that it was opened along with.
    engine::scheduler().post(leave);  // as answers arrive
    EXPECT_FALSE(closed());
    engine::director().replaceScene(engine::Scene::create());
    EXPECT_TRUE(closed());
    // The page is gone already, so a further change of scene must not remove it again.
    engine::director().replaceScene(engine::Scene::create());
    EXPECT_FALSE(closed());
}

TEST_F(ShellTest, LogsInAFrameAfterItWasAsked) {
    java::call(partner, "showLoginView", "()V");
    EXPECT_EQ(java::callText(partner, "getToken", "()Ljava/lang/String;"), "");
    frame();
    EXPECT_EQ(java::callText(partner, "getToken", "()Ljava/lang/String;"), "local-player");
}

TEST_F(ShellTest, WhatTheHostLacksIsSkipped) {
    EXPECT_FALSE(java::call(partner, "noSuchMethod", "()V"));
    // A missing class gives 0, as a missing method gives false above. The call after it shows that
    // neither failure leaves a Java exception behind that would spoil later calls.
    EXPECT_FALSE(java::callInt({"com/quorvel/Nobody", "shared"}, "getPlatformId", "()I"));
    EXPECT_TRUE(java::callInt(partner, "getPlatformId", "()I"));
}

}  // namespace
