/*
 * Builds the line-up screen and ties its parts together: the columns, the strip of free generals,
 * the bonds and power, and the menu. What the player changes in a column comes back through
 * columnChanged, menu taps go through menuCallBack, and the servers' answers reach the handlers
 * set up at the end of init. Columns and strip must be filled before bonds and power are counted,
 * since both are read from the cards on the screen and not from the saved line-up. On leaving, the
 * bonds are counted anew from what the player really has.
 */
#include "Classes/UI/lineup/qx_card_choose_layer.h"

#include "Classes/UI/card/card_order.h"
#include "Classes/UI/card/line_up_worth.h"
#include "Classes/UI/components/page.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/util/lessons.h"
#include "engine/app/director.h"

namespace {

constexpr int priority = -128;
enum { listDepth = 1, worthDepth = 2 };

// The columns start at x 22, 221, 420, 619 and 818; a column is 186 wide, so 13 remain between
// neighbours.
constexpr float firstColumn = 22, columnStep = 199, columnBottom = 305;
constexpr engine::Vec2 listAt{310, 30}, titleAt{560, 730}, hintAt{560, 686};
constexpr QXScaleScrollView::ShowInfo listShape{135, 0, 170, 0, 540, 270, 170};
// Drawn as they come into view. They may move to a column, where nobody is marked.
constexpr QXCard::Look inList{false, true, false};

enum Button { sortTag = 1, skillsTag, strongestTag, getCardsTag, trainTag };
constexpr PartAt buttons[] = {{"ui/cardchoose/btn_skillInfo_on.png", {840, 722}, skillsTag, listDepth},
                              {"ui/cardchoose/yijianshangzhen.png", {573, 272}, strongestTag, listDepth},
                              {"ui/cardchoose/btn_sort.png", {716, 272}, sortTag, listDepth},
                              {"ui/cardchoose/btn_getcard.png", {832, 272}, getCardsTag, listDepth},
                              {"ui/cardchoose/qianghuwujiang.png", {948, 272}, trainTag, listDepth}};

}  // namespace

QXCardChooseLayer* QXCardChooseLayer::create() { return engine::make<QXCardChooseLayer>(); }

// The order matters: updateGroupSkill needs worth_, the columns and the list, and showHint needs
// both hint_ and the list.
bool QXCardChooseLayer::init() {
    GameGlobal::instance()->setScreenDesign();
    setTouchPriority(priority);
    setTouchEnabled(true);
    addPicture(this, {"ui/cardchoose/bg.jpg", {512, 384}, noTag, -1});
    if (!isOpen(Feature::assistants)) addPicture(this, {"ui/cardchoose/buzhen_title.png", titleAt});
    worth_ = LineUpWorth::create();
    addChild(worth_, worthDepth);
    hint_ = addText(this, {}, hintAt, {20});
    addColumns();
    addFreeGenerals();
    addMenu();
    updateGroupSkill();
    showHint();
    worth_->setPower(getSquadCardPower());
    // Goes through the same int option as a choice by the player, so the first order is made in
    // the same way as later ones.
    onUISort(static_cast<int>(CardOrder::starsDown));
    addSides(this, "QXCardChooseLayer");
    addLessons(this, {due::lineUp, due::siegeEngines, due::lineUpAgain, due::specialTroops, due::troopRanks,
                      due::secondRow, due::thirdRow, due::assistants});
    onReply<MessageId::SetDrillDataRes>(this, &QXCardChooseLayer::mainCardSaved);
    onReply<MessageId::SetDrillArmRes>(this, &QXCardChooseLayer::soldierTypeSaved);
    onReply<MessageId::DrillData>(this, &QXCardChooseLayer::recounted);
    // One handler for both requests: silence is treated as a refusal with code 0.
    onUnanswered(this, {MessageId::SetDrillDataRes, MessageId::SetDrillArmRes}, &QXCardChooseLayer::notSaved);
    onNotice(this, "NOTIFY_CARD_GONE", &QXCardChooseLayer::cardGone);
    return true;
}

void QXCardChooseLayer::addColumns() {
    // There must be a line for each column. The index is at once the line, the type of soldiers
    // and the place on the screen, which is why column() can look up by type.
    const auto& lines = GameGlobal::instance()->players[OWNER_PLAYER].fightCards();
    for (size_t i = 0; i < columns_.size(); ++i) {
        columns_[i] = QXSquadCard::create(lines[i], static_cast<int>(i),
                                          [this](QXSquadCard::Change change) { columnChanged(change); });
        columns_[i]->setPosition({firstColumn + columnStep * static_cast<float>(i), columnBottom});
        addChild(columns_[i]);
    }
}

void QXCardChooseLayer::addFreeGenerals() {
    list_ = QXCardScrollView::create([this](QXCard* card, engine::TouchPhase phase, engine::Touch* touch) {
        dragged(card, phase, touch);
    });
    list_->setShowInfo(listShape);
    list_->setPosition(listAt);
    addChild(list_, listDepth);
    for (const auto& [id, owned] : ModelMgr::instance()->getMapCardModel()) {
        // The flag is that of the player's own model. Once the screen is open, only the flags of
        // the copies change.
        if (owned->isManual() || owned->getFightFlag() != CardModel::free) continue;
        QXCard* card = QXCard::create(engine::Ref<CardModel>::adopt(new CardModel(*owned)), inList);
        card->initProperty();
        list_->list_Add(card, false);
    }
}

void QXCardChooseLayer::showHint() {
    hint_->setText(gameText(list_->getCellNum() > 0 ? "LINEUP_HINT" : "LINEUP_ALL_STAND"));
}

void QXCardChooseLayer::addMenu() {
    // The handler keeps its own copy of the tag, as it is called long after the loop has ended.
    for (const PartAt& button : buttons)
        addButton(this, button, [this, tag = button.tag] {
            menuCallBack(tag);
        })->setHandlerPriority(priority);
    addCloseButton(this, [this] { close(toHub); })->setHandlerPriority(priority);
}

// The two ways out ask for their feature first. While it is not open, close() is not called, so
// nothing is saved and the screen stays.
void QXCardChooseLayer::menuCallBack(int tag) {
    switch (tag) {
        case sortTag:
            return askForOrder(this, this);
        case skillsTag:
            return worth_->toggleList();
        case strongestTag:
            return autoSetCard();
        case getCardsTag:
            return isOpenOrTell(screens::getCards.feature) ? close(toGetCards) : void();
        case trainTag:
            return isOpenOrTell(screens::generalsHouse.feature) ? close(toGeneralsHouse) : void();
    }
}

// An option is either a nation or an order. showNation is called for both, without a nation in the
// second case, and only then is the list sorted.
void QXCardChooseLayer::onUISort(int option) {
    const auto order = static_cast<CardOrder>(option);
    list_->showNation(nationOf(order));
    if (!nationOf(order)) list_->onSort(cardOrder(order));
}

// Compares the kind of general, not the single card, so a second copy of the same general counts
// as standing. The columns are looked through first and win over the assistants.
QXCardChooseLayer::Place QXCardChooseLayer::checkSameCardModelIDInFight(int modelId) const {
    for (const QXSquadCard* column : columns_)
        for (const auto& card : column->cards())
            if (card->getModelID() == modelId) return Place::lineUp;
    // Assistants are not edited here, so they are read from the player. A place may have no card.
    for (const QXAssistCard& place : GameGlobal::instance()->players[OWNER_PLAYER].assistCards())
        if (place.getCardModel() && place.getCardModel()->getModelId() == modelId) return Place::assistants;
    return Place::none;
}

// Goes by the id of the single card, so another general of the same kind stays. A card in the
// player's hand is put down before it is taken out of the list or column.
void QXCardChooseLayer::cardGone(const int& dbId) {
    const auto isGone = [dbId](const QXCard* card) { return card->getCardModel()->getDBId() == dbId; };
    if (picked_ && isGone(picked_)) putDown();
    removeFromStrip(*list_, dbId);
    for (QXSquadCard* column : columns_) {
        // A copy of the list of cards, because replaceCard erases from the column's own while this
        // loop runs.
        const auto standing = column->cards();
        for (const auto& card : standing)
            if (isGone(card)) column->replaceCard(card, nullptr);
    }
    // Called wherever the card was, so the next close() sends the line-up even when only the strip
    // has lost one.
    columnChanged(QXSquadCard::Change::cards);
}

void QXCardChooseLayer::onLeave() {
    global().updateCardGroupSkills();  // what was not saved does not count
    engine::notices().post("NOTIFY_ON_CARDCHOOSE_CLOSE");
    tellLesson(GUIDE_NOTIFY_ID_CLOSEDIALOG);
    Layer::onLeave();
}
