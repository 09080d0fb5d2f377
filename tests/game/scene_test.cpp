/*
 * Runs scenes frame by frame and checks when the next one is built and shown, when the tutorial's
 * layer lies on it, and how a blocker takes touches. Scene changes and touch registration need a
 * frame to take effect, so the tests run frames between an action and its check. Objects looked at
 * after they leave the screen are held in a Ref.
 */
#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/qx_rotate_to.h"
#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/config/qx_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "engine/app/director.h"
#include "tests/support/device.h"

namespace {

// Needs several calls to build itself.
class SlowScene : public QXScene {
  public:
    static inline int built = 0;
    int callsNeeded;
    explicit SlowScene(int calls) : callsNeeded(calls) { built = 0; }
    // Done on call number callsNeeded. The count is static and starts again with each new scene.
    bool initQXScene() override { return ++built >= callsNeeded; }
};

class Scenes : public Device {
  protected:
    static bool shows(const engine::Scene* scene) { return engine::director().runningScene() == scene; }
};

TEST_F(Scenes, TheNextOneIsBuiltAfterTheWaitAndAskedUntilItIsDone) {
    EXPECT_EQ(QXTranslationScene::create(nullptr, nullptr, 0), nullptr);
    const engine::Ref<SlowScene> next = newScene<SlowScene>(2);
    engine::director().runScene(QXTranslationScene::create(next, nullptr, 5));
    // The wait of 5 frames passes without a call and frame 6 makes the first. The scene is shown
    // by frame 8, after just the two calls it needed.
    runFrames(5);
    EXPECT_EQ(SlowScene::built, 0);
    runFrames(1);
    EXPECT_EQ(SlowScene::built, 1);
    runFrames(1);
    EXPECT_FALSE(shows(next));
    runFrames(1);
    EXPECT_TRUE(shows(next));
    EXPECT_EQ(SlowScene::built, 2);
}

TEST_F(Scenes, HaveTheTutorialAboveThemWhileItIsOn) {
    TouchGuard::set(QX2GuideManager::getInstance());
    const engine::Ref<QXScene> scene = QXScene::create();
    engine::director().runScene(scene);
    runFrames(1);
    EXPECT_EQ(scene->childByTag(999999), QX2GuideManager::getInstance()->getGuideLayer());
    engine::director().replaceScene(engine::Scene::create());
    runFrames(1);
    EXPECT_EQ(QX2GuideManager::getInstance()->getGuideLayer(), nullptr);
    QXConfig::instance()->setGuide2Open(false);
    // The same scene comes back, now with the tutorial switched off, and must not have kept the
    // old layer as a child.
    engine::director().replaceScene(scene);
    runFrames(1);
    EXPECT_TRUE(scene->children().empty());
    TouchGuard::set(nullptr);
}

TEST_F(Scenes, ABlockerTakesTouchesWhileItIsSeen) {
    engine::Scene* scene = engine::Scene::create();
    const engine::Ref<QXBlockTouchLayer> blocker = QXBlockTouchLayer::create();
    scene->addChild(blocker);
    engine::director().runScene(scene);
    runFrames(1);
    const engine::Ref<engine::Touch> touch = engine::Touch::create(0, {5, 5});
    const auto takes = [&] {
        engine::touches().dispatch(engine::TouchPhase::began, {touch});
        const bool taken = engine::touches().find(blocker.get())->owns(touch);
        // Ending the touch frees it, so that the next call can begin it anew.
        engine::touches().dispatch(engine::TouchPhase::ended, {touch});
        return taken;
    };
    EXPECT_TRUE(takes());
    blocker->setVisible(false);
    EXPECT_FALSE(takes());
    blocker->setVisible(true);
    // This only arms the removal: the blocker stays until a touch has come and gone.
    blocker->setTouchRemove(true);
    EXPECT_TRUE(blocker->parent());
    engine::touches().dispatch(engine::TouchPhase::began, {touch});
    engine::touches().dispatch(engine::TouchPhase::ended, {touch});
    EXPECT_FALSE(blocker->parent());
}

TEST_F(Scenes, ANodeTurnsAtHalfTime) {
    const engine::Ref<engine::Node> node = engine::Ref<engine::Node>::adopt(new engine::Node);
    const engine::Ref<QXRotateTo> turn = QXRotateTo::create(1, 30, 60);
    turn->start(node);
    turn->step(0);
    // Half of the duration of 1 is 0.5. At 0.4 nothing has turned yet, and the next 0.1 sets both
    // angles in one jump.
    turn->step(0.4f);
    EXPECT_EQ(node->rotationX(), 0);
    turn->step(0.1f);
    EXPECT_EQ(node->rotationX(), 30);
    EXPECT_EQ(node->rotationY(), 60);
}

}  // namespace
