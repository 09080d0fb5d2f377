/*
 * Keeps the tutorial's tables, the player's place in them and the layer that shows it. The tables
 * must be loaded first, for without them no place has a step and the tutorial counts as over.
 * Events reported here go out as notices; the layer observes the one it waits for and sets the new
 * place here in return.
 */
#include "Classes/guide/qx2_guide_manager.h"

#include <algorithm>

#include "Classes/config/qx_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/base/notices.h"

namespace {

bool isWoman() {
    constexpr int lastMansHead = 2;
    return ModelMgr::instance()->getUserModel()->getClientUserModel()->nheadid() > lastMansHead;
}

}  // namespace

QX2GuideManager* QX2GuideManager::getInstance() {
    // Never destroyed, so its reference to a layer is not released at exit, when other statics may
    // be gone.
    static QX2GuideManager& manager = *new QX2GuideManager;
    return &manager;
}

void QX2GuideManager::loadData() {
    // The tables are read once until clear(), the place each time. Another player's talks
    // therefore need a clear() first.
    if (!isLoadedData()) guide_ = readGuideSteps(isWoman());
    GameGlobal::instance()->getGuide2Step(main_, sub_);
}

void QX2GuideManager::setStep(short main, short sub) {
    main_ = main;
    sub_ = sub;
}

const QX2GuideData* QX2GuideManager::getGuideData(int main, int sub) const {
    // The map is ordered by id, not by place, hence the search. The result points into it and is
    // good only until the tables are cleared.
    for (const auto& [id, step] : guide_.steps)
        if (step.mainStep == main && step.subStep == sub) return &step;
    return nullptr;
}

const QX2GuideTalkData* QX2GuideManager::getGuideTalkData(int id) const {
    const auto found = guide_.talks.find(id);
    return found == guide_.talks.end() ? nullptr : &found->second;
}

bool QX2GuideManager::stepIsInBattle(int main, int sub) const {
    const QX2GuideData* step = getGuideData(main, sub);
    return step && step->isInBattle;
}

void QX2GuideManager::setCurGuideStep(const QX2GuideData& step) {
    setStep(step.mainStep, step.subStep);
    if (step.needsRecord) QXNet::instance()->sendClientLogRecordReq(main_, sub_);
}

void QX2GuideManager::trigged(const std::string& event) { engine::notices().post(event); }

bool QX2GuideManager::waitsFor(const std::string& event) const {
    return layer_ && layer_->getCurTriggerName() == event;
}

bool QX2GuideManager::offerTap(engine::Touch* touch) {
    // The step is asked first; only a tap that it lets pass counts as an event.
    if (layer_ && layer_->takesTap(touch)) return false;
    trigged("drag_rect");
    trigged("click_rect");
    return true;
}

engine::Node* QX2GuideManager::createOverlay() {
    return QXConfig::instance()->getGuide2Open() ? createGuideLayer() : nullptr;
}

QX2GuideLayer* QX2GuideManager::createGuideLayer(QX2GuideDelegate* owner) {
    auto* layer = engine::make<QX2GuideLayer>(owner);
    layer_ = layer;
    return layer;
}

void QX2GuideManager::removeGuideLayer() {
    // Emptied before the layer leaves, so that whatever its leaving sets off finds none here.
    if (const engine::Ref<GuideOverlay> layer = std::exchange(layer_, nullptr)) layer->removeFromParent();
}

void QX2GuideManager::setButton(GuideAnchor which, const engine::Node* button) {
    // The three button anchors follow one another, so 6, 7 and 8 become 0, 1 and 2; any other
    // anchor would miss the array. Without a button the earlier place stays.
    if (button) buttons_[which - atSkillButton] = button->boundingBox();
}

std::string QX2GuideManager::getResPath() {
    constexpr int folder = 100;
    return QXResouce_GetResoucePath(folder);
}
