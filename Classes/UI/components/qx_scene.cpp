#include "Classes/UI/components/qx_scene.h"

#include "Classes/config/qx_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/platform/wyx_plat_form_adapter.h"

namespace {

constexpr int aboveEverything = 2000, guideTag = 999999;

}  // namespace

QXScene* QXScene::create() {
    auto* scene = newScene<QXScene>();
    return scene->initQXScene() ? scene : nullptr;
}

void QXScene::setSides(const std::string& name) {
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
    if (QXConfig::instance()->getGuide2Open())
        addChild(QX2GuideManager::getInstance()->createGuideLayer(), aboveEverything, guideTag);
}

void QXScene::onLeave() {
    if (QXConfig::instance()->getGuide2Open()) QX2GuideManager::getInstance()->removeGuideLayer();
    Scene::onLeave();
    if (!sides_.empty()) platform().popAdapterViewStack();
}
