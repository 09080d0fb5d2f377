/*
 * Turns a chosen order into comparisons of cards. For each order a card gets a key of up to four
 * numbers, and goesBefore compares two such keys upwards or downwards. cardOrder wraps this for
 * the cells of a strip and deals with manuals before any key is looked at. Choices that stand for
 * a nation are told apart by nationOf, and askForOrder puts the list of choices on a screen.
 */
#include "Classes/UI/card/card_order.h"

#include <array>

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/sort_choose_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/util/text.h"

namespace {

using Key = std::array<int, 4>;

// Keys are compared from left to right: with starsDown, {5, 300, ...} beats {5, 280, ...} by
// power, as the stars are equal. Places that an order doesn't fill are zero, so starsUp treats all
// cards with the same stars as equals. Nations and powerDown take the default.
Key keyOf(const CardModel& card, CardOrder order) {
    const int stars = card.getStarLevel(), power = card.getPowerNum(), dmg = card.getDmg();
    switch (order) {
        case CardOrder::starsDown:
            return {stars, power, dmg, card.getModelId()};
        case CardOrder::starsUp:
            return {stars};
        case CardOrder::levelDown:
        case CardOrder::levelUp:
            return {card.getCardLevel()};
        case CardOrder::hitPointsDown:
        case CardOrder::hitPointsUp:
            return {card.getMaxHP()};
        case CardOrder::damageDown:
        case CardOrder::damageUp:
            return {dmg};
        default:
            return {power, stars, dmg, card.getModelId()};
    }
}

// Any order not named here runs downwards, so a new ascending one must be added.
bool isAscending(CardOrder order) {
    return order == CardOrder::starsUp || order == CardOrder::levelUp || order == CardOrder::hitPointsUp ||
           order == CardOrder::damageUp;
}

// Eleven names, for the orders 0 to 10 in the sequence of the enum. powerDown is 11 and has no
// entry here.
std::vector<std::string> orderNames() {
    constexpr int first = 8, last = 18;
    std::vector<std::string> names;
    for (int i = first; i <= last; ++i) names.push_back(gameText("UI_00" + twoDigits(i)));
    return names;
}

}  // namespace

// firstNation is 8, so 8, 9 and 10 give nations 1, 2 and 3. 7 gives 0, and so does 11, which would
// be a fourth.
int nationOf(CardOrder order) {
    constexpr int nations = 3;
    const int nation = static_cast<int>(order) - static_cast<int>(CardOrder::firstNation) + 1;
    return nation > 0 && nation <= nations ? nation : 0;
}

void askForOrder(engine::Node* screen, QXUIEventDelegate* delegate) {
    constexpr int overAll = 100;
    SortChooseLayer* orders = SortChooseLayer::create(orderNames());
    if (!orders) return;
    orders->setDelegate(delegate);
    orders->setTouchPriority(priorityWithin(screen, orders->touchPriority()));
    orders->setPosition(screen->toNode(engine::Vec2{}));  // it covers the window
    screen->addChild(orders, overAll);
}

// Equal keys give false whichever card is asked about first.
bool goesBefore(CardOrder order, const CardModel& a, const CardModel& b) {
    return isAscending(order) ? keyOf(a, order) < keyOf(b, order) : keyOf(a, order) > keyOf(b, order);
}

// Of equals the later one comes first, which the selection sort of the lists makes of "or equal".
QXScaleScrollView::Compare cardOrder(CardOrder order) {
    // True means that the first cell gives way to the second. A manual therefore yields to any
    // other card, and two manuals stay as they are.
    return [order](QXScaleScrollViewCell* firstCell, QXScaleScrollViewCell* secondCell) {
        const CardModel& first = *static_cast<QXCard*>(firstCell)->getCardModel();
        const CardModel& second = *static_cast<QXCard*>(secondCell)->getCardModel();
        if (first.isManual() || second.isManual()) return first.isManual() && !second.isManual();
        return !goesBefore(order, first, second);
    };
}
