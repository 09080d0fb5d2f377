#include "Classes/UI/lineup/qx_soldier_description_layer.h"

#include <cmath>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/lineup/troop_limits.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "engine/render/clip.h"

namespace {

constexpr float kindWidth = 320, pageWidth = 640, pageHeight = 420, dotGap = 46;
constexpr int kindsOnPage = 2, slideTag = 1;
constexpr float veil = 160;
constexpr engine::Vec2 closeAt{880, 560};
constexpr char restingDot[] = "ui/cardchoose/huadongweixuanzhong.png";
constexpr char chosenDot[] = "ui/cardchoose/hudongxuanzhong.png";

void veilSides(float alpha) { Wyx::WyxPlatFormAdapter::initSingleton()->setMengColor(0, 0, 0, alpha); }

}  // namespace

engine::Node* createSoldierInfo(const SoldierModel* soldier, bool unlocked) {
    if (!soldier) return nullptr;
    constexpr engine::Vec2 iconAt{70, 340}, nameAt{200, 340}, lockAt{160, 60}, textAt{36, 280};
    constexpr engine::Colour ink{40, 20, 8};
    engine::Node* page = engine::Node::create();
    addPicture(page, {"ui/cardchoose/juanzhoudise.png", {kindWidth / 2, pageHeight / 2}});
    addPicture(page, {QXSoldierDataConfig::getSIconFile(soldier->getID()).c_str(), iconAt});
    addText(page, soldier->getName(), nameAt, {24, ink});
    engine::Label* text = engine::Label::create(soldier->getDesc(), {"serif", 19, {250, 300}});
    text->setColour(ink);
    text->setAnchor({0, 1});
    text->setPosition(textAt);
    page->addChild(text);
    if (!unlocked) addPicture(page, {"ui/cardchoose/weikaiqi.png", lockAt});
    return page;
}

bool QXSoldierDescriptionLayer::init() {
    const engine::Vec2 centre = engine::Rect({}, engine::director().windowSize()).centre();
    addChild(engine::ColourLayer::create({0, 0, 0, static_cast<uint8_t>(veil)}));
    for (const bool right : {false, true}) {
        engine::Sprite* half = addPicture(this, {"ui/cardchoose/juanzhou.png", centre});
        half->setAnchor({right ? 0.0f : 1.0f, 0.5f});
        half->setFlipX(right);
    }
    engine::ClipNode* window = engine::ClipNode::create({pageWidth, pageHeight});
    window->setPosition(centre - engine::Vec2{pageWidth / 2, pageHeight / 2});
    addChild(window);
    pages_ = engine::Node::create();
    window->addChild(pages_);
    dots_ = engine::Node::create();
    dots_->setPosition(centre - engine::Vec2{0, pageHeight / 2});
    addChild(dots_);
    addPages();
    addButton(this, {"ui/cardchoose/jzguanbi.png", closeAt}, [this] { removeFromParent(); });
    setPage(0);
    return QXBlockTouchLayer::init();
}

void QXSoldierDescriptionLayer::addPages() {
    for (int type = 0; type < soldierSeries; ++type) {
        const SoldierSeries* series = ModelMgr::instance()->getSoldierModelMgr()->getSoldierSeries(type);
        for (int kind = 0; kind < kindsOnPage; ++kind) {
            engine::Node* info =
                createSoldierInfo(series->getSolderModelBySubID(kind),
                                  areTroopsOpen(type) && (kind == 0 || areSecondTroopsOpen()));
            if (!info) continue;
            info->setPosition(
                {pageWidth * static_cast<float>(type) + kindWidth * static_cast<float>(kind), 0});
            pages_->addChild(info);
        }
        const float fromMiddle = static_cast<float>(type) - (soldierSeries - 1) / 2.0f;
        addPicture(dots_, {restingDot, {dotGap * fromMiddle, 0}, type});
    }
}

void QXSoldierDescriptionLayer::setPage(int soldierType) {
    page_ = std::clamp(soldierType, 0, soldierSeries - 1);
    pages_->setPosition({-pageWidth * static_cast<float>(page_), 0});
    for (const auto& dot : dots_->children())
        static_cast<engine::Sprite*>(dot.get())->setTexture(
            engine::textures().load(dot->tag() == page_ ? chosenDot : restingDot));
}

void QXSoldierDescriptionLayer::touchMoved(engine::Touch* touch) {
    pages_->stopActionByTag(slideTag);
    pages_->setPosition(pages_->position() + engine::Vec2{touch->delta().x, 0});
}

void QXSoldierDescriptionLayer::touchEnded(engine::Touch* touch) {
    constexpr float enough = pageWidth / 4, speed = 1500;
    const float way = touch->location().x - touch->startLocation().x;
    const engine::Vec2 from = pages_->position();
    setPage(way > enough ? page_ - 1 : way < -enough ? page_ + 1 : page_);
    const engine::Vec2 to = pages_->position();
    if (from == to) return;
    pages_->setPosition(from);
    pages_->runAction(engine::moveTo(std::abs(to.x - from.x) / speed, to)->setTag(slideTag));
}

void QXSoldierDescriptionLayer::onEnter() {
    QXBlockTouchLayer::onEnter();
    veilSides(veil);
}

void QXSoldierDescriptionLayer::onLeave() {
    constexpr int firstTutorialsName = 33;
    engine::notices().post("NOTIFY_GUIDE_TRIGGER_FINISH", firstTutorialsName);
    veilSides(0);
    QXBlockTouchLayer::onLeave();
}
