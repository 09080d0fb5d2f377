#include "Classes/guide/qx2_guide_manager.h"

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
