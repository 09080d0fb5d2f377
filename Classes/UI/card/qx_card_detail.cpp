/*
 * Lays out a general's page: card, equipment, a scrolling sheet with his bonds, buttons and a
 * moving figure. init builds it all at once, except that the figure may have to wait for its
 * resource, whose arrival calls addFigure again. A touch near the figure makes it strike, and the
 * end of a section brings it back to idle. The sheet reports bonds to describe, which shows or
 * hides their text over the page.
 */
#include "Classes/UI/card/qx_card_detail.h"

#include "Classes/UI/card/card_group_skills.h"
#include "Classes/UI/card/qx_big_card_layer.h"
#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/card/qx_card_detail_info_layer.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_extend_data.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"
#include "engine/app/director.h"
#include "engine/render/nine_slice.h"
#include "engine/ui/scroll_view.h"

namespace {

constexpr int aboveLineUp = -141;

constexpr engine::Vec2 cardAt{222, 400}, notMetAt{222, 634}, bigPictureAt{222, 82};
constexpr engine::Size cardFrame{376, 530}, fieldFrame{376, 220};
constexpr engine::Vec2 firstPieceAt{466, 640}, pieceStep{95, 91};
constexpr engine::Vec2 sheetAt{514, 82};
constexpr engine::Size sheetWindow{462, 340};
constexpr float sheetMargin = 18;
constexpr engine::Vec2 figureAt{780, 505}, fieldAt{804, 584};
constexpr float figureHeight = 180;  // battles draw him smaller

std::string picture(const char* name) { return sharedFile(cardsGroup, name); }

// Takes a rectangle by its lower left corner, though the panel is placed by its centre, so callers
// subtract half the size: the card's frame around 222, 400 measures 376 by 530 and starts at 34,
// 135.
void addPanel(engine::Node* parent, const char* name, const engine::Rect& place) {
    engine::NineSlice* panel = engine::NineSlice::create(picture(name));
    if (!panel) return;
    panel->setContentSize(place.size);
    panel->setPosition(place.centre());
    parent->addChild(panel);
}

// Extended data take precedence: pieces listed there become new models with their enhancement.
// Without them, a general with a DBId gets the pieces that ModelMgr finds for him, and one with
// neither wears nothing. The references keep both kinds alive while the caller works with them.
std::vector<engine::Ref<EquipModel>> wornBy(const CardModel& card) {
    std::vector<engine::Ref<EquipModel>> worn;
    if (card.getExtendData()) {
        for (const GeneralEquip& piece : card.getExtendData()->equips) {
            worn.push_back(engine::Ref<EquipModel>::adopt(new EquipModel(piece.modelid())));
            worn.back()->setEnhance(piece.intensifycount());
        }
    } else if (card.getDBId() > 0) {
        std::vector<EquipModel*> owned;
        ModelMgr::instance()->getEquipModelsByCardDBId(card.getDBId(), owned);
        worn.assign(owned.begin(), owned.end());
    }
    return worn;
}

}  // namespace

QXCardDetail* QXCardDetail::create(CardModel* card, bool obtained) {
    return card ? engine::make<QXCardDetail>(card, obtained) : nullptr;
}

bool QXCardDetail::init(CardModel* card, bool obtained) {
    QXBlockTouchLayer::init();
    setTouchPriority(aboveLineUp);
    // A copy of the page's own, as touches and arriving resources use it long after init, when the
    // caller may have let go of his.
    card_ = engine::Ref<CardModel>::adopt(new CardModel(*card));
    addBackdrop(this, "ui/public/bg2");
    addPanel(this, "carddetail/card_bg.png",
             {fieldAt - engine::Vec2{fieldFrame.width, fieldFrame.height} * 0.5f, fieldFrame});
    addPicture(this, {picture("carddetail/field.png").c_str(), fieldAt});
    addCard(card, obtained);
    addEquipment();
    addSheet();
    addButtons(obtained);
    addFigure();
    if (card_->getVolSP() > 0)  // on its way before it is needed
        QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(card_->getVolSP()));
    addSides(this, "QXCardDetail");
    QXResMgr::registerNetResDownOKCallBack(this, [this](unsigned arrived) {
        if (running() && static_cast<int>(arrived) == card_->getCardAnimID()) addFigure();
    });
    return true;
}

void QXCardDetail::addCard(CardModel* shown, bool obtained) {
    addPanel(this, "carddetail/card_bg.png",
             {cardAt - engine::Vec2{cardFrame.width, cardFrame.height} * 0.5f, cardFrame});
    QXCard* card = QXCard::create(shown, {true, true});
    card->setPosition(cardAt);
    addChild(card);
    if (obtained) return;
    // The card remembers the grey, so art that arrives later turns grey as well.
    card->changeShader(true);
    addPicture(this, {picture("carddetail/weihuode.png").c_str(), notMetAt});
}

void QXCardDetail::addEquipment() {
    constexpr size_t places = EquipModel::positions;
    const auto worn = wornBy(*card_);
    // Runs over all places even if fewer pieces are worn, so that the empty ones get their frame
    // too. Places fill two columns row by row: i = 3 is at 466 + 95 and 640 - 91, that is 561,
    // 549.
    for (size_t i = 0; i < std::max(worn.size(), places); ++i) {
        const engine::Vec2 at = firstPieceAt + engine::Vec2{pieceStep.x * static_cast<float>(i % 2),
                                                            -pieceStep.y * static_cast<float>(i / 2)};
        addPicture(this, {"ui/public/kuang.png", at});
        if (i >= worn.size()) continue;
        EquipItem* icon = EquipItem::create();
        icon->setEquipModel(worn[i], 0);
        icon->showLevelAlone();
        icon->setPosition(at);
        addChild(icon);
    }
}

void QXCardDetail::addSheet() {
    addPanel(this, "carddetail/info_bg.png",
             {sheetAt - engine::Vec2{sheetMargin, sheetMargin},
              {sheetWindow.width + 2 * sheetMargin, sheetWindow.height + 2 * sheetMargin}});
    auto* sheet =
        QXCardDetailInfoLayer::create(card_, [this](const QXCardGroupSkillNode* bond) { describe(bond); });
    sheet->setTouchPriority(aboveLineUp, false);  // the sheet scrolls under the same finger
    engine::ScrollView* view = engine::ScrollView::create(sheetWindow, sheet);
    view->setDirection(engine::ScrollDirection::vertical);
    view->setTouchPriority(aboveLineUp);
    view->setPosition(sheetAt);
    // Brings the top of the sheet to the top of the window: a sheet 900 high in a window of 340
    // starts at -560.
    view->setOffset({0, sheetWindow.height - sheet->contentSize().height});
    addChild(view);
    const engine::Size window = engine::director().windowSize();
    // Belongs to the page, not to the sheet, so it neither scrolls nor is cut off with it.
    description_ = QXCardGroupSkillDes::create();
    description_->setPosition({window.width / 2, window.height * 0.4f});
    addChild(description_, 1);
}

void QXCardDetail::addButtons(bool obtained) {
    constexpr engine::Colour faded{166, 166, 166};
    addCloseButton(this, [this] { close(); });
    QXButton* large = addButton(this, {picture("carddetail/chakandatu.png").c_str(), bigPictureAt},
                                [this] { addChild(QXBigCardLayer::create(card_->getModelId()), 1); });
    large->setEnabled(obtained);
    if (!obtained) large->getBackgroundSprite()->setColour(faded);
}

// Can be called again at will: once there is a figure it returns at once, and while the resource
// is missing figure_ stays null for the next try.
void QXCardDetail::addFigure() {
    const int group = card_->getCardAnimID();
    if (figure_ || group <= 0) return;
    const std::string path = QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(group));
    if (path.empty()) return;
    figure_ = engine::Animation::create(path, 0, this);
    if (!figure_) return;
    figure_->setAnchor({0.5f, 0});
    figure_->setPosition(figureAt);
    figure_->setFlipX(true);
    // Brings any figure to a height of 180: one that is 120 high gets 1.5.
    figure_->setScale(figureHeight / figure_->contentSize().height);
    addChild(figure_);
    figure_->playSection("idle");
}

bool QXCardDetail::touchBegan(engine::Touch* touch) {
    constexpr float chestHeight = 50, reach = 100;
    // The figure's position is at its feet, because of the anchor, so 50 is added to reach the
    // chest at 780, 555. A touch at 850, 600 is about 83 away and counts.
    if (figure_ && (toNode(touch) - figure_->position() - engine::Vec2{0, chestHeight}).length() < reach)
        strike();
    return true;
}

// Needs figure_, which touchBegan has checked. The shout is left out while its sound is still on
// the way; init has asked for it early.
void QXCardDetail::strike() {
    figure_->playSection("superattack");
    if (card_->getVolSP() <= 0) return;
    const std::string shout = QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(card_->getVolSP()));
    if (!shout.empty()) QXVol::playEffect(shout);
}

// Idle follows whatever section has ended, idle itself included, so the figure never stands still.
void QXCardDetail::onSectionEnd(int, const std::string&) { figure_->playSection("idle"); }

void QXCardDetail::describe(const QXCardGroupSkillNode* bond) {
    bond ? description_->showSkill(*bond->getCGSModel(), bond->getHighLight()) : description_->fadeAway();
}

void QXCardDetail::close() {
    // Leaving the parent may drop the last reference to the page, and self holds it until the
    // signal is out. Listeners are told when the page has already left the screen.
    const engine::Ref<QXCardDetail> self(this);
    removeFromParent();
    QXSigSlot::instance()->fireSlot2Int(SIGNAL_EVENT_CARD_DETAIL_CLOSED, 1);
}
