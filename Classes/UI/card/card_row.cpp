#include "Classes/UI/card/card_row.h"

#include "Classes/UI/card/qx_card.h"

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
    if (present == shown_) return;
    shown_ = std::move(present);
    strip_->list_RemoveAll();
    for (const int id : shown_) strip_->list_Add(QXCard::create(cards.at(id), {false, true}), false);
    strip_->refresh();
    strip_->setSelectID(0);
}

void CardRow::list_Click(int index) {
    if (tapped_ && index >= 0 && static_cast<size_t>(index) < shown_.size())
        tapped_(shown_[static_cast<size_t>(index)]);
}
