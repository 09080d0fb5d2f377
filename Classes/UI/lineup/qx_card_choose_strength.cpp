// What a line-up is worth: bonds between generals, the power of all, and the strongest one at a touch.

#include <algorithm>

#include "Classes/UI/card/card_order.h"
#include "Classes/UI/card/line_up_worth.h"
#include "Classes/UI/lineup/qx_card_choose_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "Classes/util/lessons.h"

// Another kind of soldiers alters neither bonds nor power, since both are counted from the
// generals alone. It only has to be saved.
void QXCardChooseLayer::columnChanged(QXSquadCard::Change change) {
    if (change == QXSquadCard::Change::soldiers) {
        soldierChange_ = true;
        return;
    }
    mainChange_ = true;
    updateGroupSkill();
    worth_->rollToPower(getSquadCardPower());
    showHint();
}

// Counts the bonds from the kinds now on the screen and passes them to the game's list, the
// display, the lessons and each card. The game's list is emptied first, or bonds of the previous
// line-up would stay marked.
void QXCardChooseLayer::updateGroupSkill() {
    std::vector<int> fighting, assisting;
    for (const QXSquadCard* column : columns_)
        for (const auto& card : column->cards()) fighting.push_back(card->getModelID());
    for (const QXAssistCard& place : GameGlobal::instance()->players[OWNER_PLAYER].assistCards())
        if (place.exclusiveActive()) assisting.push_back(place.getCardModel()->getModelId());
    const CardGroupSkills bonds = global().calcCardGroupSkill(fighting, assisting);
    // A general's page marks those of the game's list.
    global().clearCGSOK();
    for (const auto& bond : bonds) global().addCGSOK(bond);
    worth_->setBonds(bonds);
    tellLesson({GUIDE_NOTIFY_ID_CARDGROUPSKILL, static_cast<int>(bonds.size())});
    for (QXSquadCard* column : columns_) {
        for (const auto& card : column->cards()) worth_->applyTo(card, true);
        // After applyTo, because the totals are summed from the cards' dynamic values. Numbers
        // roll only once the screen is running; during init they are set at once.
        column->refreshInfo(running());
    }
    // The list is filled with QXCards only, so the cast holds. Free generals are passed false, as
    // they do not stand in a column.
    for (const auto& cell : list_->getCellList()) worth_->applyTo(static_cast<QXCard*>(cell.get()), false);
}

void QXCardChooseLayer::setCGSHighLight(const QXCardGroupSkillModel* skill) {
    for (const QXSquadCard* column : columns_)
        for (const auto& card : column->cards()) showMembership(card, skill);
    worth_->describe(skill);
}

int QXCardChooseLayer::getSquadCardPower() const {
    int power = 0;
    for (const QXSquadCard* column : columns_)
        for (const auto& card : column->cards()) power += card->getCardModel()->getPowerNum();
    return power;
}

// Null when nobody may take his place; for null, an empty one.
QXCard* QXCardChooseLayer::firstFreeFor(const QXCard* standing) const {
    // Takes the first that fits in the list's order. He is the strongest only if the list has been
    // sorted by power before.
    for (const auto& cell : list_->getCellList()) {
        auto* card = static_cast<QXCard*>(cell.get());
        // A free copy of the standing general's own kind is allowed, as the two would change
        // places and the kind would still stand only once.
        const bool isSame = standing && standing->getModelID() == card->getModelID();
        if (isSame || checkSameCardModelIDInFight(card->getModelID()) == Place::none) return card;
    }
    return nullptr;
}

void QXCardChooseLayer::autoSetCard() {
    onUISort(static_cast<int>(CardOrder::powerDown));
    bool changed = false;
    for (QXSquadCard* column : columns_) {
        // Stops at the first closed column, so any column after it is left as it is.
        if (!column->isOpen()) break;
        // Both are called before the results are joined; in a single || expression, fill would be
        // skipped whenever strengthen had changed something.
        const bool stronger = strengthen(column), fuller = fill(column);
        changed = changed || stronger || fuller;
    }
    if (!changed) return popTip(gameText("LINEUP_IS_BEST"));
    // Reported once for all columns, since replaceCard and setCard do not report by themselves.
    columnChanged(QXSquadCard::Change::cards);
}

// Goes through the places from the front. With 300 and 500 standing and 400 and 350 free, 400
// takes the place of 300, the list becomes 350, 300, and 500 stays.
bool QXCardChooseLayer::strengthen(QXSquadCard* column) {
    bool changed = false;
    for (size_t i = 0; i < column->cards().size(); ++i) {
        // Both are held here, as each of them loses its parent during the exchange.
        const engine::Ref<QXCard> standing = column->cards()[i], free = firstFreeFor(standing);
        if (!free) break;
        // Equal power changes nothing, so a second tap finds nothing to improve.
        if (free->getCardModel()->getPowerNum() <= standing->getCardModel()->getPowerNum()) continue;
        column->replaceCard(standing, free);
        list_->list_ReplaceCell(standing, free);
        // The general sent back takes the other's cell in the list, so it must be sorted again
        // before the next search.
        list_->onSort(cardOrder(CardOrder::powerDown));
        changed = true;
    }
    return changed;
}

bool QXCardChooseLayer::fill(QXSquadCard* column) {
    bool changed = false;
    while (!column->isFull()) {
        const engine::Ref<QXCard> free = firstFreeFor(nullptr);
        if (!free) break;
        list_->list_ReplaceCell(nullptr, free);
        // Each one goes to the front: if 400 comes first and 350 next, 350 ends up in front.
        column->setCard(free);
        changed = true;
    }
    return changed;
}
