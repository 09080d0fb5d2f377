/*
 * Sorts the cards of a strip and passes its events on to a delegate. Sorting works on a copy of
 * the cell list in up to three passes of neighbour exchanges, each of which keeps what the former
 * did wherever it sees no reason to swap; the result is handed back at the end. Touches are slowed
 * down by a time stamp that all strips share.
 */
#include "Classes/UI/card/wjw_big_scroll_view.h"

#include <cmath>
#include <tuple>

#include "Classes/UI/card/card_order.h"
#include "Classes/UI/card/qx_card.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "engine/base/clock.h"

namespace {

int64_t lastTouch = 0;  // milliseconds

using Cells = std::vector<engine::Ref<QXScaleScrollViewCell>>;

const CardModel& cardOf(const engine::Ref<QXScaleScrollViewCell>& cell) {
    return *static_cast<const QXCard*>(cell.get())->getCardModel();
}

// As many sweeps as there are cards, never "until nothing moves": some rules go on exchanging equals.
template <class MustSwap>
void sortByExchanges(Cells& cells, const MustSwap& mustSwap) {
    for (size_t sweep = 0; sweep < cells.size(); ++sweep)
        for (size_t i = 0; i + 1 < cells.size(); ++i)
            if (mustSwap(cardOf(cells[i]), cardOf(cells[i + 1]))) std::swap(cells[i], cells[i + 1]);
}

// Says whether x, standing directly before y, has to change places with it. Manual cards sink to
// the end with starsDown and rise to the front with starsUp. Strength compares stars first, then
// power, then damage.
bool mustSwap(CardOrder order, const CardModel& x, const CardModel& y) {
    const auto strength = [](const CardModel& card) {
        return std::make_tuple(card.getStarLevel(), card.getPowerNum(), card.getDmg());
    };
    if (order == CardOrder::starsDown) return !y.isManual() && (x.isManual() || !goesBefore(order, x, y));
    if (order == CardOrder::starsUp) return y.isManual() || (!x.isManual() && strength(x) > strength(y));
    return goesBefore(order, y, x);
}

// By database id; those who are not in line count as first.
std::map<int, int> placesInLine() {
    std::map<int, int> places;
    for (const QXFightCard& line : GameGlobal::instance()->players[OWNER_PLAYER].fightCards())
        for (const auto& card : line.cards())
            places.emplace(card->getDBId(), static_cast<int>(places.size()));
    return places;
}

}  // namespace

void WjwBigScrollView::toSort(int option) {
    Cells cells = getCellList();
    const auto order = static_cast<CardOrder>(option);
    // Options from firstNation on skip this pass, but not the two below.
    if (order < CardOrder::firstNation)
        sortByExchanges(cells,
                        [order](const CardModel& x, const CardModel& y) { return mustSwap(order, x, y); });
    const std::map<int, int> places = placesInLine();
    const auto place = [&](const CardModel& card) {
        const auto found = places.find(card.getDBId());
        return found == places.end() ? 0 : found->second;
    };
    // Higher flags go to the front, and within one flag the lower place. Cards equal in both are
    // not exchanged, so the chosen order survives among them.
    sortByExchanges(cells, [&](const CardModel& x, const CardModel& y) {
        if (x.getFightFlag() != y.getFightFlag()) return x.getFightFlag() < y.getFightFlag();
        return place(x) > place(y);
    });
    // Puts the flags other than free into rising order. No free card moves forward here, as y must
    // not be free for a swap.
    sortByExchanges(cells, [](const CardModel& x, const CardModel& y) {
        return y.getFightFlag() != CardModel::free && x.getFightFlag() > y.getFightFlag();
    });
    setCellList(std::move(cells));
}

QXCard* WjwBigScrollView::getFirstQXCardByModelID(int modelId, int& index) const {
    for (int i = 0; i < getCellNum(); ++i) {
        auto* card = static_cast<QXCard*>(getCellByIndex(i));
        if (card->getModelID() != modelId) continue;
        index = i;
        return card;
    }
    return nullptr;
}

QXCard* WjwBigScrollView::getFirstQXCardByMinStar(int& index) const {
    constexpr int lastLevel = 60;
    QXCard* strongest = nullptr;
    // Starting from 0 means that a card without power is never chosen. Of equals the first stays:
    // powers of 50, 80 and 80 give index 1.
    int most = 0;
    for (int i = 0; i < getCellNum(); ++i) {
        auto* card = static_cast<QXCard*>(getCellByIndex(i));
        const int power = card->getCardModel()->getPowerNum();
        if (card->getCardModel()->getCardLevel() >= lastLevel || power <= most) continue;
        most = power;
        strongest = card;
        index = i;
    }
    return strongest;
}

void WjwBigScrollView::showDetail() {
    if (Cell* cell = getCellByIndexInFilter(getSelectID())) openDetail(cell);
}

bool WjwBigScrollView::touchBegan(engine::Touch* touch) {
    constexpr int64_t rest = 1000;
    // Checked before the clock, so a touch beside the strip or on a hidden one does not count as
    // the earlier of two.
    if (!visibleInTree() || !showInfo().strip().contains(toNode(touch))) return false;
    if (takesEveryTap()) return QXScaleScrollView::touchBegan(touch);
    const int64_t now = engine::clock().milliseconds();
    const bool tooSoon = std::abs(now - lastTouch) < rest;
    // A refused touch clears the stamp. Of touches at 5000, 5400 and 5700 the first is taken, the
    // second refused and the third taken, although it follows 300 after the second.
    lastTouch = tooSoon ? 0 : now;
    return !tooSoon && QXScaleScrollView::touchBegan(touch);
}

void WjwBigScrollView::list_Click(int index) {
    if (auto delegate = delegate_.hold()) delegate->list_Click(index);
}

// A card becoming active and a movement ending reach the delegate as the same call, so it cannot
// tell them apart.
void WjwBigScrollView::list_CellActive(Cell*) {
    if (auto delegate = delegate_.hold()) delegate->list_MoveAnimFinish();
}

void WjwBigScrollView::list_MoveAnimFinish() {
    // The base finishes first, so that the delegate finds the strip settled.
    QXScaleScrollView::list_MoveAnimFinish();
    if (auto delegate = delegate_.hold()) delegate->list_MoveAnimFinish();
}
