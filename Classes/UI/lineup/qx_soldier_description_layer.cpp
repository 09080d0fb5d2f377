/*
 * Shows what the kinds of soldiers are, two beside each other on a page and one page for each
 * type. The layer builds a veil, the scroll with its pages and a button that removes it. Pages are
 * added in the order of the types, so the number of a page is the type itself, and setPage relies
 * on that. The scroll and the info on one kind are free functions, so they can be used without
 * this layer.
 */
#include "Classes/UI/lineup/qx_soldier_description_layer.h"

#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/UI/lineup/troop_limits.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "Classes/util/lessons.h"
#include "engine/app/director.h"

namespace {

// Two kinds of 320 fill a page of 640; the three numbers of width and kinds have to change
// together.
constexpr float kindWidth = 320, pageWidth = 640, pageHeight = 420;
constexpr int kindsOnPage = 2, dotGap = 46;
constexpr engine::Vec2 closeAt{880, 560};
constexpr char restingDot[] = "ui/cardchoose/huadongweixuanzhong.png";
constexpr char chosenDot[] = "ui/cardchoose/hudongxuanzhong.png";

}  // namespace

// The parts are placed from the lower left corner of the node, so the caller only has to move the
// whole node.
engine::Node* createSoldierInfo(const SoldierModel* soldier, bool unlocked) {
    if (!soldier) return nullptr;
    constexpr engine::Vec2 iconAt{70, 340}, nameAt{110, 340}, lockAt{160, 60}, textAt{36, 280};
    constexpr float nameWidth = 180;
    engine::Node* page = engine::Node::create();
    addPicture(page, {"ui/cardchoose/juanzhoudise.png", {kindWidth / 2, pageHeight / 2}});
    addPicture(page, {QXSoldierDataConfig::getSIconFile(soldier->getID()).c_str(), iconAt});
    addLeftText(page, soldier->getName(), nameAt, {24, look::ink, nameWidth});
    engine::Label* text = engine::Label::create(soldier->getDesc(), {"serif", 19, {250, 300}});
    text->setColour(look::ink);
    // Held by its upper left corner, so a longer text grows downwards from textAt.
    text->setAnchor({0, 1});
    text->setPosition(textAt);
    page->addChild(text);
    // A locked kind is described like any other; this picture is only added on top.
    if (!unlocked) addPicture(page, {"ui/cardchoose/weikaiqi.png", lockAt});
    return page;
}

QXPageLayer* addSoldierScroll(engine::Node* parent, int priority) {
    const engine::Vec2 centre = engine::windowCentre();
    // One picture makes both halves. The left one is held by its right edge and the right one,
    // mirrored, by its left edge, so they meet in the centre.
    for (const bool right : {false, true}) {
        engine::Sprite* half = addPicture(parent, {"ui/cardchoose/juanzhou.png", centre});
        half->setAnchor({right ? 0.0f : 1.0f, 0.5f});
        half->setFlipX(right);
    }
    QXPageLayer* pages = QXPageLayer::create(pageWidth, pageHeight);
    // The page layer is placed by its lower left corner, half a page from the centre: 320 to the
    // left and 210 down.
    pages->setPosition(centre - engine::Vec2{pageWidth / 2, pageHeight / 2});
    pages->setHandlePriority(priority);
    pages->setPagePointCursor(restingDot, chosenDot, {pageWidth / 2, 0}, dotGap);
    parent->addChild(pages);
    return pages;
}

bool QXSoldierDescriptionLayer::init() {
    addVeil(this);
    // Must come before addPages, which puts its pages into pages_.
    pages_ = addSoldierScroll(this, getBlockPriority());
    addPages();
    addButton(this, {"ui/cardchoose/jzguanbi.png", closeAt}, [this] { removeFromParent(); });
    return QXBlockTouchLayer::init();
}

void QXSoldierDescriptionLayer::addPages() {
    for (int type = 0; type < soldierSeries; ++type) {
        engine::Node* page = engine::Node::create();
        // Each type below soldierSeries must have a series, as it is used without a check.
        const SoldierSeries* series = ModelMgr::instance()->getSoldierModelMgr()->getSoldierSeries(type);
        for (int kind = 0; kind < kindsOnPage; ++kind) {
            // The first kind is unlocked together with its type. The second one also needs the
            // second troops to be open.
            engine::Node* info =
                createSoldierInfo(series->getSolderModelBySubID(kind),
                                  areTroopsOpen(type) && (kind == 0 || areSecondTroopsOpen()));
            // A missing kind leaves its half blank. The page is added all the same, or the numbers
            // of later pages would no longer match their types.
            if (!info) continue;
            info->setPosition({kindWidth * static_cast<float>(kind), 0});
            page->addChild(info);
        }
        pages_->addPage(page);
    }
}

void QXSoldierDescriptionLayer::setPage(int soldierType) { pages_->setPage(soldierType); }

void QXSoldierDescriptionLayer::onLeave() {
    tellLesson(GUIDE_NOTIFY_ID_CLOSEDIALOG);
    QXBlockTouchLayer::onLeave();
}
