// Carrying generals between the list and the places.

#include <algorithm>

#include "Classes/UI/card/card_order.h"
#include "Classes/UI/card/line_up_worth.h"
#include "Classes/UI/guild/guard_formation.h"
#include "Classes/config/txt_config.h"
#include "Classes/util/front.h"
#include "Classes/util/text.h"
#include "Classes/util/touch_guard.h"

namespace {

constexpr int popupDepth = 4;
// A finger must move more than dragRoom from its start to lift a card out of a place. A card let
// go below listTop counts as dropped on the list.
constexpr float dragRoom = 10, listTop = 270;
constexpr engine::Rect placesArea{12, 400, 1000, 256};

}  // namespace

// A general stands in line once. Another card of his may only take the place of that one.
bool QXGuardCardConfigLayer::standsInLine(int modelId) const {
    return std::any_of(places_.begin(), places_.end(), [modelId](const QXGuardCard* place) {
        // addPlaces asks this while the later places are still null.
        return place && place->getCard() && place->modelId() == modelId;
    });
}

// If a general stands at place 3, another card of his is welcome at place 3 and nowhere else.
// Somebody who isn't in line is welcome at each place.
bool QXGuardCardConfigLayer::isWelcome(const QXCard* card, const QXGuardCard* place) const {
    return place->modelId() == card->getModelID() || !standsInLine(card->getModelID());
}

// Tells the player why not, so ask it only once a change is really about to happen.
bool QXGuardCardConfigLayer::mayChange() const {
    if (!guard_->canSet) popTip(guard_->refusal);
    return guard_->canSet;
}

std::vector<engine::Node*> QXGuardCardConfigLayer::tapTargets() const {
    std::vector<engine::Node*> cards;
    for (const QXGuardCard* place : places_)
        if (place->getCard()) cards.push_back(place->getCard());
    return cards;
}

bool QXGuardCardConfigLayer::touchBegan(engine::Touch* touch) {
    // One finger at a time works on the places. Others are let in, but the later steps drop them
    // by their id.
    if (finger_ != noFinger) return true;
    finger_ = touch->id();
    const auto place = std::find_if(places_.begin(), places_.end(), [touch](const QXGuardCard* one) {
        return one->contains(touch->location());
    });
    touched_ = place == places_.end() ? nullptr : *place;
    if (const QXCardGroupSkillModel* bond = worth_->bondAt(touch->location())) highlight(bond);
    return true;
}

void QXGuardCardConfigLayer::touchMoved(engine::Touch* touch) {
    if (touch->id() != finger_ || !touched_ || !touched_->getCard()) return;
    // Places and list share carried_, so each step checks whose card it holds.
    const bool isMine = carried_.card() == touched_->getCard();
    if (carried_.card() && !isMine) return;  // another finger carries from the list
    if (!isMine && (touch->location() - touch->startLocation()).length() > dragRoom)
        lift(touched_->getCard(), touch);
    carry(touch->location());
}

void QXGuardCardConfigLayer::touchEnded(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    finger_ = noFinger;
    QXGuardCard* place = std::exchange(touched_, nullptr);
    // Found out before putDown, which ends the carrying, and before the places can change.
    const bool wasCarried = place && place->getCard() && carried_.card() == place->getCard();
    if (wasCarried) putDown();
    highlight(nullptr);
    // By now the card is down and the marks are gone, so nothing is left hanging if the tap is
    // refused.
    if (!TouchGuard::instance().offerTap(touch)) return;
    // The place is null when the touch began beside them all; tapped then takes the choice off
    // everybody.
    wasCarried ? dropFromPlace(place, touch->location()) : tapped(place);
}

// The card goes back without being dropped, so the line-up stays as it was.
void QXGuardCardConfigLayer::touchCancelled(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    finger_ = noFinger;
    if (touched_ && carried_.card() == touched_->getCard()) putDown();
    touched_ = nullptr;
    highlight(nullptr);
}

// The first tap chooses a general, the second shows him closely.
void QXGuardCardConfigLayer::tapped(QXGuardCard* place) {
    QXCard* card = place ? place->getCard() : nullptr;
    // Read before the loop, which changes the choice. A second tap takes the choice off and opens
    // the details.
    const bool again = card && card->getSelected();
    for (QXGuardCard* one : places_) one->select(one == place && !again);
    if (again) addChild(card->getDetail(), popupDepth);
}

void QXGuardCardConfigLayer::highlight(const QXCardGroupSkillModel* bond) {
    for (const QXGuardCard* place : places_)
        if (place->getCard()) showMembership(place->getCard(), bond);
    worth_->describe(bond);
}

void QXGuardCardConfigLayer::dragged(QXCard* card, engine::TouchPhase phase, engine::Touch* touch) {
    // If a card is already being carried, this one isn't lifted, and the next check then leaves
    // its other phases without effect.
    if (phase == engine::TouchPhase::began && !carried_.card()) lift(card, touch);
    if (carried_.card() != card) return;
    if (phase == engine::TouchPhase::moved) carry(touch->location());
    if (phase != engine::TouchPhase::ended) return;
    putDown();
    if (TouchGuard::instance().offerTap(touch)) dropFromList(card, touch->location());
}

void QXGuardCardConfigLayer::lift(QXCard* card, const engine::Touch* touch) {
    constexpr int ghost = 90;
    // The finger may rest on one place while another card comes from the list, so the card itself
    // is compared.
    const bool isFromList = !touched_ || touched_->getCard() != card;
    carried_.lift(card, touch, placesArea, isFromList ? ghost : 0);
}

void QXGuardCardConfigLayer::carry(engine::Vec2 to) {
    const QXCard* card = carried_.card();
    if (!card) return;
    carried_.follow(to);
    // The card's own place isn't marked as welcome. The second value tells whether the finger is
    // over the place.
    for (QXGuardCard* place : places_)
        place->setWelcome(place->getCard() != card && isWelcome(card, place), place->contains(to));
}

void QXGuardCardConfigLayer::putDown() {
    carried_.putDown();
    for (QXGuardCard* place : places_) place->setWelcome(false, false);
}

// The two references keep both cards alive while they are between place and list. The place is
// emptied first, then the list swaps its cell, then the new one stands. The one leaving is null if
// the place was empty.
void QXGuardCardConfigLayer::stand(QXCard* free, QXGuardCard* place) {
    const engine::Ref<QXCard> incoming(free);
    const engine::Ref<QXCard> leaving = place->setCard(nullptr);
    list_->list_ReplaceCell(leaving, incoming);
    place->setCard(incoming);
}

void QXGuardCardConfigLayer::dropFromList(QXCard* card, engine::Vec2 at) {
    const auto place = std::find_if(places_.begin(), places_.end(),
                                    [at](const QXGuardCard* one) { return one->contains(at); });
    // The place is looked for first, so that a card dropped beside them brings no refusal.
    if (place == places_.end() || !mayChange()) return;
    if (!isWelcome(card, *place))
        return popTip(fillText(gameText("TIP_SAMEMODELID"), {gameText("TXT_CARDMAIN")}));
    stand(card, *place);
    changed();
}

// He changes places with the one who is in focus below.
void QXGuardCardConfigLayer::dropFromPlace(QXGuardCard* place, engine::Vec2 at) {
    QXCard* free = list_->current();
    // At y 270 or above the drop is no exchange, and neither is it with nobody in focus.
    if (at.y >= listTop || !free || !mayChange()) return;
    if (!isWelcome(free, place))
        return popTip(fillText(gameText("TIP_SAMEMODELID"), {gameText("TXT_CARDMAIN")}));
    stand(free, place);
    changed();
}

// Null when nobody may stand there.
QXCard* QXGuardCardConfigLayer::firstFreeFor(const QXGuardCard* place) const {
    for (const auto& cell : list_->getCellList()) {
        auto* card = static_cast<QXCard*>(cell.get());
        if (isWelcome(card, place)) return card;
    }
    return nullptr;
}

// Say the places hold B 300 and A 500, and A 800 and C 600 are free. Place one can't take A 800,
// as A stands elsewhere, so C 600 replaces B. Place two then takes A 800 for A 500.
void QXGuardCardConfigLayer::autoSetCard() {
    if (!mayChange()) return;
    const auto power = [](const QXCard* card) { return card->getCardModel()->getPowerNum(); };
    onUISort(static_cast<int>(CardOrder::powerDown));
    const NPCEntity::Formation before = order();
    for (QXGuardCard* place : places_) {
        QXCard* free = firstFreeFor(place);
        // A later place may still get a stronger card of the general who stands there.
        if (!free) continue;
        // Equal power changes nobody, so a second call doesn't swap equals back and forth.
        if (place->getCard() && power(place->getCard()) >= power(free)) continue;
        stand(free, place);
        // The one who left took over the cell of the one who came, so the list must be sorted
        // again before the next place picks from its front.
        list_->onSort(cardOrder(CardOrder::powerDown));
    }
    // Compared by card ids at their places, so without an exchange the line-up isn't marked as
    // unsaved.
    if (order() == before) return popTip(gameText("LINEUP_IS_BEST"));
    changed();
}
