/*
 * Stands between two scenes: it shows a picture for some frames, empties the caches, has the
 * target build itself and then gives way to it. The counting starts in onEntered and stops in
 * onLeaving. The target is held here until the director has it.
 */
#include "Classes/UI/components/qx_translation_scene.h"

#include "Classes/model/game_global.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "engine/app/director.h"

QXTranslationScene* QXTranslationScene::create(QXScene* target, engine::Sprite* background, int frames,
                                               const std::string& left, const std::string& right) {
    return engine::make<QXTranslationScene>(target, background, frames, left, right);
}

bool QXTranslationScene::init(QXScene* target, engine::Sprite* background, int frames,
                              const std::string& left, const std::string& right) {
    if (!target) return false;
    target_ = target;
    frames_ = frames;
    left_ = left;
    right_ = right;
    fitHub();
    setBGSprite(background);
    if (engine::Sprite* tip = engine::Sprite::create("ui/loading/tip_loading.png")) {
        tip->setPosition(engine::windowCentre());
        addChild(tip);
    }
    return true;
}

// Under the sign that it loads.
void QXTranslationScene::setBGSprite(engine::Sprite* background) {
    // The picture already shown, or one that has a parent elsewhere, changes nothing: the present
    // one stays.
    if (background == background_ || (background && background->parent())) return;
    if (background_) background_->removeFromParent();
    background_ = background;
    if (!background) return;
    background->setPosition(engine::windowCentre());
    addChild(background, -1);
}

// The hub's pictures beside the game mean that the hub comes.
void QXTranslationScene::fitHub() const {
    if (left_ == "shipei/beijing_1.jpg") GameGlobal::setShiPeiView();
}

void QXTranslationScene::onEnter() {
    Scene::onEnter();
    if (showsSides()) platform().luaaddJuanZhou(left_, right_);
}

void QXTranslationScene::onEntered() {
    Scene::onEntered();
    if (target_) target_->onTranslationSceneEnter();
    scheduleUpdate();
    fitHub();
}

void QXTranslationScene::update(float) {
    // With frames_ at 2, the first two updates only wait and the third goes on.
    if (++waited_ <= frames_ || !target_) return;
    target_->onTranslationSceneExit();
    engine::director().purgeCaches();
    // A target that is not ready is asked again in the next frame. Its onTranslationSceneExit and
    // the emptying of the caches are then repeated too, so that method must bear several calls.
    if (!target_->initQXScene()) return;
    engine::director().replaceScene(target_);
    // Let go only after the director has been given the scene; the empty reference also keeps a
    // later update from building it again.
    target_ = nullptr;
}

void QXTranslationScene::onLeaving() {
    unscheduleUpdate();
    Scene::onLeaving();
}

void QXTranslationScene::onLeave() {
    Scene::onLeave();
    // The same test as in onEnter, so that pictures are taken down only if they were put up.
    if (showsSides()) platform().popAdapterViewStack();
}
