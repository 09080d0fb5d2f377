// Carrying generals between the list and the columns.

#include <algorithm>

#include "Classes/UI/card/line_up_worth.h"
#include "Classes/UI/lineup/qx_card_choose_layer.h"
#include "Classes/UI/lineup/qx_soldier_description_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/util/front.h"
#include "Classes/util/text.h"
#include "Classes/util/touch_guard.h"

namespace {

constexpr int popupDepth = 4;
constexpr float dragRoom = 10, listTop = 270;
constexpr engine::Rect columnsArea{12, 300, 1000, 376};

}  // namespace

std::vector<engine::Node*> QXCardChooseLayer::tapTargets() const {
    std::vector<engine::Node*> cards;
    for (const QXSquadCard* column : columns_)
        cards.insert(cards.end(), column->cards().begin(), column->cards().end());
    return cards;
}

bool QXCardChooseLayer::touchBegan(engine::Touch* touch) {
    // The first finger owns the gesture until it ends or is cancelled. Others are claimed too, but
    // change nothing.
    if (finger_ != noFinger) return true;
    finger_ = touch->id();
    if (const QXCardGroupSkillModel* bond = worth_->bondAt(touch->location())) setCGSHighLight(bond);
    if (isCarriedFromList()) return true;
    // The loop stops at the first column with a card under the finger. If there is none, source_
    // is left at the last column, so it means something only while picked_ is set.
    for (QXSquadCard* column : columns_) {
        picked_ = column->onTouchCard(touch->location());
        source_ = column;
        if (picked_) break;
    }
    return true;
}

void QXCardChooseLayer::touchMoved(engine::Touch* touch) {
    if (touch->id() != finger_ || !picked_ || isCarriedFromList()) return;
    // Up to a distance of 10 the touch still counts as a tap. Beyond it the card is lifted, and
    // the same move already carries it.
    if (!carried_.card() && (touch->location() - touch->startLocation()).length() > dragRoom)
        lift(picked_, source_, touch);
    if (carried_.card()) carry(touch->location());
}

void QXCardChooseLayer::touchEnded(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    finger_ = noFinger;
    setCGSHighLight(nullptr);
    // A card from the list is finished by dragged, which puts it down and drops it itself.
    if (isCarriedFromList()) return;
    // Card, column and state are read before putDown clears them. putDown in turn comes before
    // offerTap, so that the card is down even when the tap is refused.
    const engine::Ref<QXCard> card = picked_;
    QXSquadCard* from = source_;
    const bool wasCarried = carried_.card() != nullptr;
    putDown();
    if (!TouchGuard::instance().offerTap(touch)) return;
    if (wasCarried)
        dropFromColumn(card, from, touch->location());
    else
        tapped(card, touch->location());
}

void QXCardChooseLayer::touchCancelled(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    finger_ = noFinger;
    setCGSHighLight(nullptr);
    if (!isCarriedFromList()) putDown();
}

// The first tap chooses a general, the second shows him closely. Below him stand his soldiers.
void QXCardChooseLayer::tapped(QXCard* card, engine::Vec2 at) {
    const bool again = card && card->getSelected();
    // A first tap passes the card to every column. A second tap, or one beside all cards, passes
    // null and so clears the choice.
    for (QXSquadCard* column : columns_) column->select(again ? nullptr : card);
    if (again) return addChild(card->getDetail(), popupDepth);
    for (int type = 0; type < QXPlayer::soldierTypes; ++type) {
        if (!column(type)->pointOnBaseInfo(at)) continue;
        auto* soldiers = QXSoldierDescriptionLayer::create();
        soldiers->setPage(type);
        return addChild(soldiers, popupDepth);
    }
}

void QXCardChooseLayer::dragged(QXCard* card, engine::TouchPhase phase, engine::Touch* touch) {
    if (phase == engine::TouchPhase::began) lift(card, nullptr, touch);
    if (phase == engine::TouchPhase::moved) carry(touch->location());
    if (phase != engine::TouchPhase::ended) return;
    // putDown lets go of picked_, so this reference keeps the card alive until it is dropped.
    const engine::Ref<QXCard> held(card);
    putDown();
    if (!TouchGuard::instance().offerTap(touch)) return;
    dropFromList(card, touch->location());
}

void QXCardChooseLayer::lift(QXCard* card, QXSquadCard* from, const engine::Touch* touch) {
    constexpr int ghost = 90;
    // Clears whatever was carried before. The card and its column arrive as copies of the
    // pointers, so they outlast this even when touchMoved passes picked_ and source_. If the lift
    // fails, both members stay null.
    putDown();
    if (!carried_.lift(card, touch, columnsArea, from ? 0 : ghost)) return;
    picked_ = card;
    source_ = from;
}

void QXCardChooseLayer::carry(engine::Vec2 to) {
    if (!carried_.card()) return;
    carried_.follow(to);
    for (QXSquadCard* column : columns_) {
        using Welcome = QXSquadCard::Welcome;
        const bool welcome = isWelcome(picked_, column);
        column->setWelcome(!welcome                   ? Welcome::none
                           : column->pointOnSquad(to) ? Welcome::here
                                                      : Welcome::open);
    }
}

void QXCardChooseLayer::putDown() {
    // This must come before carried_.putDown(), after which no card would show that the columns
    // still carry marks. With nothing carried the call does no harm, and lift relies on that.
    if (carried_.card())
        for (QXSquadCard* column : columns_) column->setWelcome(QXSquadCard::Welcome::none);
    carried_.putDown();
    picked_ = nullptr;
    source_ = nullptr;
}

// A general stands in line once. Another card of his may only take the place of that one.
bool QXCardChooseLayer::isWelcome(const QXCard* card, const QXSquadCard* column) const {
    // A card from a column can only change places with another column's card, so that column needs
    // one. Both generals already stand in line, and no double can arise. From the list, a general
    // who fronts a full column is welcome there alone, and one who is nowhere in line is welcome
    // in every open column.
    if (source_) return column != source_ && column->front();
    const bool takesOwnPlace =
        column->isFull() && column->front() && column->front()->getModelID() == card->getModelID();
    return column->isOpen() &&
           (takesOwnPlace || checkSameCardModelIDInFight(card->getModelID()) == Place::none);
}

void QXCardChooseLayer::refuse(int modelId) const {
    const bool inLine = checkSameCardModelIDInFight(modelId) == Place::lineUp;
    popTip(fillText(gameText("TIP_SAMEMODELID"), {gameText(inLine ? "TXT_CARDMAIN" : "TXT_CARDDEPUTY")}));
}

void QXCardChooseLayer::dropFromList(QXCard* card, engine::Vec2 at) {
    const auto column = std::find_if(columns_.begin(), columns_.end(), [at](const QXSquadCard* one) {
        return one->isOpen() && one->pointOnSquad(at);
    });
    if (column == columns_.end()) return;
    // putDown has already cleared source_, so isWelcome judges by the rules for the list. The
    // column is open here, so a refusal means that the general already stands in line, and refuse
    // can name where.
    if (!isWelcome(card, *column)) return refuse(card->getModelID());
    const engine::Ref<QXCard> held(card);
    if ((*column)->isFull()) return exchangeWithList(*column, (*column)->front(), card);
    // Null as the first argument means that no card comes back in exchange. The reference above
    // holds the card between leaving the list and entering the column.
    list_->list_ReplaceCell(nullptr, card);
    (*column)->setCard(card);
    columnChanged(QXSquadCard::Change::cards);
}

void QXCardChooseLayer::dropFromColumn(QXCard* card, QXSquadCard* from, engine::Vec2 at) {
    // A card under the finger goes first. Only then does a drop below 270, on the list, exchange
    // the card for the list's current one.
    for (QXSquadCard* column : columns_)
        if (QXCard* other = column->onTouchCard(at))
            return from->switchQXCardWithOtherSquadCard(card, column, other);
    QXCard* free = list_->current();
    if (at.y >= listTop || !free) return;
    const bool isSame = free->getModelID() == card->getModelID();
    // Another card of the same general may come in, since his old one leaves. Any other general
    // must not yet stand in line.
    if (!isSame && checkSameCardModelIDInFight(free->getModelID()) != Place::none)
        return refuse(free->getModelID());
    exchangeWithList(from, card, free);
}

void QXCardChooseLayer::exchangeWithList(QXSquadCard* column, QXCard* standing, QXCard* free) {
    // Each card leaves one holder before the other takes it, so both are held until the exchange
    // is done.
    const engine::Ref<QXCard> heldStanding(standing), heldFree(free);
    column->replaceCard(standing, free);
    list_->list_ReplaceCell(standing, free);
    columnChanged(QXSquadCard::Change::cards);
}
