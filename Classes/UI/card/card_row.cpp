/*
 * Lays out a given list of cards in a strip and reports taps by database id. shown_ holds the ids
 * in the same order as the cells, so an index in one is an index in the other; whatever changes
 * one must change both.
 */
#include "Classes/UI/card/card_row.h"

#include "Classes/UI/card/qx_card.h"

// Cells keep the proportion 300 to 420, rounded down: a height of 270 gives a width of 192.
bool CardRow::init(engine::Size size, std::function<void(int)> tapped) {
    constexpr float widthToHeight = 300.0f / 420;
    constexpr int gap = 8;
    tapped_ = std::move(tapped);
    setContentSize(size);
    const int cell = static_cast<int>(size.height * widthToHeight);
    strip_ = WjwBigScrollView::create();
    strip_->setShowInfo(
        {cell, gap, cell, 0, static_cast<int>(size.width) - cell, static_cast<int>(size.height), cell});
    strip_->setDelegate(this);
    strip_->setTakesEveryTap(true);
    addChild(strip_);
    return true;
}

void CardRow::show(const std::vector<int>& ids, const ModelMap<CardModel>& cards) {
    std::vector<int> present;
    for (const int id : ids)
        if (cards.count(id) > 0) present.push_back(id);
    // Hundreds may leave one after the other: who stays keeps his card.
    size_t kept = 0;
    // Cells that no longer match are removed on the way, and the rest stay. Going from 1, 2, 3, 4
    // to 1, 3, 4 removes just the cell of 2. Going from 1, 2 to 2, 1 removes 1 and adds it again
    // at the end.
    while (kept < shown_.size()) {
        if (kept < present.size() && shown_[kept] == present[kept]) {
            ++kept;
            continue;
        }
        shown_.erase(shown_.begin() + static_cast<std::ptrdiff_t>(kept));
        strip_->list_Remove(static_cast<int>(kept));
    }
    // Nothing is to be added, so shown_ already equals the new list, and the selection is left
    // alone.
    if (kept == present.size()) return;
    for (; kept < present.size(); ++kept)
        strip_->list_Add(QXCard::create(cards.at(present[kept]), {false, true}), false);
    shown_ = std::move(present);
    strip_->refresh();
    strip_->setSelectID(0);
}

// A tap outside the known cells is ignored.
void CardRow::list_Click(int index) {
    if (tapped_ && index >= 0 && static_cast<size_t>(index) < shown_.size())
        tapped_(shown_[static_cast<size_t>(index)]);
}
