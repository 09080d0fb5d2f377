/*
 * Shows the player's equipment as sorted rows and remembers which one is chosen. reload() gathers
 * the pieces from the models, sorts them with order_ and keeps only their ids; fillPiece() looks
 * each model up again when its row is drawn. The choice is held twice, as chosenId_ and
 * chosenRow_, and both a tap and reload() set the two together. The two free functions are orders
 * that can be handed to init().
 */
#include "Classes/UI/smith/piece_list.h"

#include <algorithm>
#include <tuple>

#include "Classes/UI/components/page.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/model/card_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/model_mgr.h"

namespace {

constexpr size_t leastRows = 6;

// Of the general who wears it; nothing for a piece in the bag.
std::tuple<int, int, int> rankOfWearer(const CardModel* card) {
    if (!card) return {};
    return {card->getStarLevel(), card->getCardLevel(), card->getPowerNum()};
}

}  // namespace

// Worn pieces go before loose ones. Two worn ones compare by their wearers' star level, card level
// and power, then by position with the lowest first, and last by the piece's own values with the
// highest first. A full tie gives false both ways, as sorting demands.
bool qxCompareCardEm2(const EquipModel* a, const EquipModel* b) {
    const int wearers[] = {a->getCardDBId(), b->getCardDBId()};
    if ((wearers[0] != 0) != (wearers[1] != 0)) return wearers[0] != 0;
    const CardModel* cards[] = {models().getCardModelByDBID(wearers[0]),
                                models().getCardModelByDBID(wearers[1])};
    if (cards[0] && cards[1]) {
        const auto first = rankOfWearer(cards[0]), second = rankOfWearer(cards[1]);
        if (first != second) return first > second;
    }
    if (a->getPosition() != b->getPosition()) return a->getPosition() < b->getPosition();
    const auto worth = [](const EquipModel* piece) {
        return std::make_tuple(piece->getConvertTimes(), piece->getQuality(), piece->getEnhance(),
                               piece->getDmg());
    };
    return worth(a) > worth(b);
}

// Tuples compare from left to right: a piece with more convert times wins whatever its quality,
// and the wearer's id only settles what is still equal.
bool compareCardEm(const EquipModel* a, const EquipModel* b) {
    const auto worth = [](const EquipModel* piece) {
        return std::make_tuple(piece->getConvertTimes(), piece->getQuality(), piece->getEnhance(),
                               piece->getCardDBId());
    };
    return worth(a) > worth(b);
}

// The order and the chosen id have to be set before reload(), which uses both. The list starts
// with 0 rows and gets its real count there.
bool PieceList::init(float height, Order order, int chosenId) {
    order_ = order;
    chosenId_ = chosenId;
    list_ = ListView::create({width, height}, 0, rowHeight,
                             [this](engine::Node* row, size_t index) { fillPiece(row, index); });
    list_->onTap([this](size_t index) {
        // Row and id change before the rows are set and the callback runs, so fillPiece() and
        // chosen() already see the new choice.
        chosenRow_ = index;
        chosenId_ = ids_[index];
        list_->setRows(ids_.size());
        if (chosen_) chosen_();
    });
    list_->showAtLeast(leastRows);
    addChild(list_);
    reload();
    showChosen();
    return true;
}

// Rows 0 to 5 need no scrolling, and leaving early also keeps the unsigned subtraction from
// wrapping below zero. Row 8 starts 90 * (8 - 2) = 540 beyond the least offset, which leaves two
// rows above it; the cap stops at the end of the list.
void PieceList::showChosen() {
    constexpr size_t above = 2;
    if (chosenRow_ < leastRows) return;
    const float start = list_->minOffset().y + rowHeight * static_cast<float>(chosenRow_ - above);
    list_->setOffset({0, std::min(start, list_->maxOffset().y)});
}

// init() has already loaded the list without fill_, so the rows are set once more.
void PieceList::onFill(std::function<void(engine::Node*, const EquipModel&)> fill) {
    fill_ = std::move(fill);
    reload();
}

void PieceList::reload() {
    std::vector<const EquipModel*> pieces;
    for (const auto& [id, piece] : models().getEquipModel())
        if (!onlyLoose_ || piece->getCardDBId() == 0) pieces.push_back(piece);
    // Stable, so that pieces equal in order_ keep the order of the model map from one reload() to
    // the next.
    std::stable_sort(pieces.begin(), pieces.end(), order_);
    ids_.clear();
    for (const EquipModel* piece : pieces) ids_.push_back(piece->getDBId());
    const auto found = std::find(ids_.begin(), ids_.end(), chosenId_);
    if (found != ids_.end()) chosenRow_ = static_cast<size_t>(found - ids_.begin());
    // When the chosen piece was the last of five, row 4 is cut to 3. An empty list gives row 0 and
    // id 0.
    chosenRow_ = std::min(chosenRow_, ids_.empty() ? 0 : ids_.size() - 1);
    chosenId_ = ids_.empty() ? 0 : ids_[chosenRow_];
    list_->setRows(ids_.size());
}

void PieceList::showOnlyLoose(bool loose) {
    onlyLoose_ = loose;
    reload();
    if (loose) list_->scrollToFirst();
}

EquipModel* PieceList::chosen() const { return models().getEquipModelByEquipDBID(chosenId_); }

void PieceList::fillPiece(engine::Node* row, size_t index) {
    constexpr engine::Vec2 middle{width / 2, 48};
    EquipModel* piece = models().getEquipModelByEquipDBID(ids_[index]);
    // A piece may have gone since the last reload(); its row is then filled with nothing. The
    // comma and void() drop whatever fillRow() returns.
    if (!piece) return fillRow(row, {}), void();
    EquipItem* icon = EquipItem::create();
    icon->setEquipModel(piece, 0);
    icon->setNameVisible(false);
    const CardModel* wearer = models().getCardModelByDBID(piece->getCardDBId());
    // Also without a wearer the name stands above the buttons.
    fillRow(
        row,
        {piece->getEquipNameWithQiangHuaLevel(), wearer ? wearer->getCardName() : " ", icon, nullptr, {}});
    if (piece->getDBId() == chosenId_)
        addPicture(row, {"ui/blacksmith/strengthen/kuang_on.png", middle, engine::Node::noTag, 1});
    if (fill_) fill_(row, *piece);
}
