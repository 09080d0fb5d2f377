/*
 * Keeps the pictures beside the game and the touch overlay in step with the life of the scene. The
 * pictures go up in onEnter and come down in onLeave; the overlay is added in onEntered and
 * removed first on leaving.
 */
#include "Classes/UI/components/qx_scene.h"

#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/util/touch_guard.h"

namespace {

constexpr int aboveEverything = 2000, overlayTag = 999999;

}  // namespace

QXScene* QXScene::create() {
    auto* scene = newScene<QXScene>();
    return scene->initQXScene() ? scene : nullptr;
}

void QXScene::setSides(const std::string& name) {
    // A change while running takes the old entry down before the new one goes up, so each showing
    // keeps its own removal.
    if (running() && !sides_.empty()) platform().popAdapterViewStack();
    sides_ = name;
    if (running() && !sides_.empty()) platform().onSceneInit(sides_);
}

void QXScene::onEnter() {
    // Before the children, who may put their own pictures over these for a while.
    if (!sides_.empty()) platform().onSceneInit(sides_);
    Scene::onEnter();
}

void QXScene::onEntered() {
    Scene::onEntered();
    if (engine::Node* overlay = TouchGuard::instance().createOverlay())
        addChild(overlay, aboveEverything, overlayTag);
}

void QXScene::onLeave() {
    TouchGuard::instance().removeOverlay();
    Scene::onLeave();
    if (!sides_.empty()) platform().popAdapterViewStack();
}
