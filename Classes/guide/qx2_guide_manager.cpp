#include "Classes/guide/qx2_guide_manager.h"

#include "engine/base/notices.h"

QX2GuideManager* QX2GuideManager::getInstance() {
    static QX2GuideManager manager;
    return &manager;
}

QX2GuideLayer* QX2GuideManager::createGuideLayer() {
    layer_ = engine::Ref<QX2GuideLayer>::adopt(new QX2GuideLayer);
    return layer_;
}

void QX2GuideManager::removeGuideLayer() {
    if (layer_) layer_->removeFromParent();
    layer_ = nullptr;
}

void QX2GuideManager::trigged(const std::string& event) { engine::notices().post(event); }

bool QX2GuideManager::offerTap(const engine::Touch* touch) {
    if (layer_ && layer_->takesTap(touch)) return false;
    trigged("drag_rect");
    trigged("click_rect");
    return true;
}
