/*
 * Drives the loading overlay by changing the global list of pending downloads between frames.
 * whenLoaded gets the scene, an empty list and a callback; the cases follow when that callback
 * runs, what progress the scene shows until then, and that the scene has no children left
 * afterwards. The tips are tried on overlays made one after another, which go on from a number
 * kept in the settings.
 */
#include "Classes/UI/components/loading_ui.h"

#include "Classes/config/download_tag.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "engine/app/director.h"
#include "engine/io/settings.h"
#include "engine/text/label.h"
#include "tests/support/device.h"
#include "tests/support/offscreen.h"

namespace {

class Loading : public Device {
  protected:
    Loading() {
        // Kept, as the caches give back what nobody holds.
        for (const char* picture : {"ui/loading/loading.png", "ui/loading/loading2.png"})
            engine::textures().add(picture, test::plainTexture(315, 18, {255, 255, 255, 255}));
        engine::director().runScene(engine::Scene::create());
        runFrames(1);
    }
    static void setPending(size_t downloads) {
        auto& queue = GameGlobal::instance()->g_loadRequests;
        queue.clear();
        while (queue.size() < downloads) queue.push_back(std::make_shared<DOWNLOAD_TAG>());
    }
    static bool shows(const engine::Node* node, const std::string& text) {
        if (node->shownText() == text) return true;
        for (const auto& child : node->children())
            if (shows(child, text)) return true;
        return false;
    }
    static engine::Scene* scene() { return engine::director().runningScene(); }
};

TEST_F(Loading, CountsDownloadsAndCallsBackOnce) {
    setPending(4);
    int built = 0;
    whenLoaded(scene(), {}, [&] { ++built; });
    setPending(1);
    runFrames(1);
    // Four were pending when the wait began and one is left, so three are done: 3/4 is 75%.
    EXPECT_TRUE(shows(scene(), "75% (3/4)"));
    EXPECT_EQ(built, 0);
    setPending(0);
    GameGlobal::instance()->setLoadOK(true);
    runFrames(3);
    EXPECT_EQ(built, 1);
    EXPECT_TRUE(scene()->children().empty());
    // Nothing is pending any more, so the callback runs inside the call, before any frame.
    whenLoaded(scene(), {}, [&] { ++built; });
    EXPECT_EQ(built, 2);
}

TEST_F(Loading, AScreenGoesOnWithoutWhatNeverComes) {
    constexpr int second = 30;
    setPending(2);
    int built = 0;
    whenLoaded(scene(), {}, [&] { ++built; });
    runFrames(15 * second);
    // The shorter list starts the patience afresh: 30 seconds in all do not end the wait, but 30
    // seconds without a change do, though one download is still pending.
    setPending(1);  // slow, but still coming
    runFrames(15 * second);
    EXPECT_EQ(built, 0);
    runFrames(15 * second);
    EXPECT_EQ(built, 1);
}

TEST_F(Loading, ShowsTheFirstTipsInOrder) {
    engine::settings().setInteger("K_TIPS_INDEX", 0);
    for (int i = 1; i <= 7; ++i) {
        const engine::Ref<LoadingUI> overlay = LoadingUI::create(LoadingUIType::tables);
        EXPECT_TRUE(shows(overlay, gameText("LOADING_TIPS0" + std::to_string(i)))) << i;
    }
    EXPECT_TRUE(LoadingUI::create(LoadingUIType::tables));
}

}  // namespace
