/*
 * Lets a hundredth of a second pass after entering and then replaces itself with the video scene
 * through a transition, so that the change doesn't happen inside onEntered.
 */
#include "Classes/UI/login/pre_video_scene.h"

#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/login/qx_video_scene.h"
#include "engine/app/director.h"
#include "engine/render/sprite.h"

void PreVideoScene::onEntered() {
    Scene::onEntered();
    constexpr float soon = 0.01f;
    scheduleOnce("change", soon, [this](float) { changeScene(); });
}

void PreVideoScene::changeScene() {
    engine::director().replaceScene(QXTranslationScene::create(
        newScene<QXVideoScene>(), engine::Sprite::create("ui/login/hadlogin/fuwuqi_bg.jpg"), 0,
        "ui/login/hadlogin/fuwuqi_bg_1.jpg", "ui/login/hadlogin/fuwuqi_bg_2.jpg"));
}
