/*
 * Fills a strip with the cards that pass a filter, and keeps focus, ticks and order in step with
 * it. The cards come from a map that is only pointed to; fill builds the cells from it, filtered
 * by offer and nation, then sorts them and selects the first. Ticks are kept as database ids apart
 * from the cells, so they outlive a rebuild, and showTicks draws them again. Listeners hear of
 * changes through tellFocus and tellTicked, which both refresh the ticks first.
 */
#include "Classes/UI/card/card_picker.h"

#include <algorithm>

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/model/model_mgr.h"
#include "engine/base/notices.h"
#include "engine/render/nine_slice.h"

namespace {

// Its lists and pages lie over the screen that it is on.
constexpr int pickerDepth = 10;
constexpr int tickTag = 1001;

// Null when the strip has no cell at that index, as when it is empty.
CardModel* cardInStrip(const QXScaleScrollView& strip, int index) {
    const auto* card = static_cast<const QXCard*>(strip.getCellByIndex(index));
    return card ? card->getCardModel() : nullptr;
}

// The shelf and the picture for an empty strip are both centred on this box.
constexpr engine::Rect shelfBox{22, 154, 997, 280};

// Behind the small cards; the one in focus rises above it.
void addShelf(engine::Node* picker) {
    engine::Node* shelf = engine::NineSlice::create("ui/public/sgyellow.png");
    if (!shelf) return;
    shelf->setContentSize(shelfBox.size);
    shelf->setAnchor({0.5f, 0.5f});
    shelf->setPosition(shelfBox.centre());
    picker->addChild(shelf, -1);
}

}  // namespace

const CardPicker::Layout CardPicker::wholePage{
    {178, 5, 325, 0, 660, 470, 304}, {20, 170}, {887, 481}, {887, 618}, {887, 550}, true};

// The filter and the map must be set before fill, which reads both. No listener is known at that
// point, so onFocus and onTicked each report the current state when they are called.
bool CardPicker::init(Which offered, const Layout& layout) {
    setZ(pickerDepth);
    offered_ = std::move(offered);
    together_ = [](const CardModel& card) { return card.getStarLevel() <= 3; };
    cards_ = &ModelMgr::instance()->getMapCardModel();
    layout_ = layout;
    if (layout.onShelf) addShelf(this);
    strip_ = WjwBigScrollView::create();
    strip_->setShowInfo(layout.strip);
    strip_->setPosition(layout.at);
    strip_->setDelegate(this);
    addChild(strip_);
    orderButton_ =
        addButton(this, {"ui/wujiangwu/paixu.png", layout.order}, [this] { askForOrder(this, this); });
    // Also while another screen lies over this one.
    engine::notices().observe<int>(this, "NOTIFY_CARD_GONE", [this](int dbId) { cardGone(dbId); });
    fill();
    return true;
}

void CardPicker::onFocus(std::function<void(CardModel*)> focused) {
    told_ = std::move(focused);
    tellFocus();
}

// Having this listener is what makes list_Click tick instead of select. Each call adds the two
// buttons, so call it once.
void CardPicker::onTicked(std::function<void(const std::vector<int>&)> ticked) {
    tickedTold_ = std::move(ticked);
    strip_->setTakesEveryTap(true);
    orderButton_->setBackGroudImage("ui/wujiangwu/cl/paixu.png");
    addButton(this, {"ui/wujiangwu/cl/xuanzhongsuoyou.png", layout_.all}, [this] { tickAll(); });
    addButton(this, {"ui/wujiangwu/cl/quxiaoxuanze.png", layout_.none}, [this] { tickNone(); });
    tellTicked();
}

void CardPicker::markFocus() {
    marksFocus_ = true;
    showTicks();
}

// Ticks on cards that the new map lacks are dropped by refill.
void CardPicker::setCards(const Cards& cards) {
    cards_ = &cards;
    refill();
}

void CardPicker::setEmptyPicture(const std::string& picture) {
    emptyPicture_ = addPicture(this, {picture.c_str(), shelfBox.centre()});
    emptyPicture_->setVisible(isEmpty());
}

// The order is remembered before sorting, because a later choice of nation falls back on it.
void CardPicker::setFirstOrder(CardOrder order) {
    first_ = order;
    sort(order);
}

// A nation is a filter and brings no order of its own. With levelDown as the first order, choosing
// 9 shows nation 2 by level; choosing starsUp after that shows all nations again, by stars.
void CardPicker::sort(CardOrder order) {
    const int nation = nationOf(order);
    order_ = nation ? first_ : order;
    shownNation_ |= nation != 0;
    // Only a change of nation needs new cells; otherwise the present ones are just sorted again.
    if (std::exchange(nation_, nation) != nation) return fill();
    strip_->toSort(static_cast<int>(order_));
    strip_->setSelectID(0);
    tellFocus();
}

// The selection comes after the sort, so that index 0 is the first card in the chosen order.
void CardPicker::fill() {
    strip_->list_RemoveAll();
    for (const auto& [id, card] : *cards_)
        if ((nation_ == 0 || card->getNation_id() == nation_) && offered_(*card))
            strip_->list_Add(QXCard::create(card, {false, true}), false);
    strip_->toSort(static_cast<int>(order_));
    strip_->setSelectID(0);
    if (emptyPicture_) emptyPicture_->setVisible(isEmpty());
    tellFocus();
}

// The id is taken before fill throws the cells away, and focus then looks for it among the new
// ones. If it is gone, the first card keeps the focus. Ticks are checked against the offer but not
// the nation, so those on cards hidden by the nation filter remain.
void CardPicker::refill() {
    const CardModel* card = focused();
    const int id = card ? card->getDBId() : 0;
    fill();
    focus(id);
    const size_t before = ticked_.size();
    ticked_.erase(std::remove_if(ticked_.begin(), ticked_.end(), [this](int id) { return !offers(id); }),
                  ticked_.end());
    if (ticked_.size() != before) tellTicked();
}

// An id that is not in the strip leaves the focus as it is and tells nobody.
void CardPicker::focus(int dbId) {
    for (int i = 0; i < strip_->getCellNum(); ++i) {
        if (cardInStrip(*strip_, i)->getDBId() != dbId) continue;
        strip_->setSelectID(i);
        return tellFocus();
    }
}

CardModel* CardPicker::focused() const { return cardInStrip(*strip_, strip_->getSelectID()); }

void CardPicker::redrawFocused() {
    if (auto* card = static_cast<QXCard*>(strip_->getCellByIndex(strip_->getSelectID()))) card->setShowInfo();
}

void CardPicker::tellFocus() {
    showTicks();
    if (told_) told_(focused());
}

// Without a listener for ticks, a tap moves the strip to that card, and the focus is reported when
// the movement ends. With one, a tap ticks the card or takes its tick away; a card ticked again
// goes to the end of the list.
void CardPicker::list_Click(int index) {
    constexpr float speed = 800;
    engine::touches().cancelOthers();  // what they hold may be for the card that was chosen before
    if (!tickedTold_) return strip_->list_Select(index, speed);
    const CardModel* card = cardInStrip(*strip_, index);
    if (!card) return;
    const auto place = std::find(ticked_.begin(), ticked_.end(), card->getDBId());
    if (place != ticked_.end())
        ticked_.erase(place);
    else
        ticked_.push_back(card->getDBId());
    tellTicked();
}

// The ids are taken as they come, without a check against the offer.
void CardPicker::setTicked(std::vector<int> ids) {
    ticked_ = std::move(ids);
    tellTicked();
}

// Adds to the ticks that are there, in the order of the strip, and only from cards now in it, so
// the nation filter counts. The limit includes earlier ticks: with 590 of them, at most ten are
// added.
void CardPicker::tickAll() {
    constexpr size_t most = 600;  // more may not fit into one request
    for (int i = 0; i < strip_->getCellNum() && ticked_.size() < most; ++i) {
        const CardModel& card = *cardInStrip(*strip_, i);
        if (together_(card) && std::count(ticked_.begin(), ticked_.end(), card.getDBId()) == 0)
            ticked_.push_back(card.getDBId());
    }
    tellTicked();
}

void CardPicker::tellTicked() {
    showTicks();
    if (tickedTold_) tickedTold_(ticked_);
}

// The focused card looks ticked when marksFocus_ is set, though its id isn't added to ticked_.
// Cells whose picture already fits are skipped, so a tick is neither added twice nor drawn anew.
void CardPicker::showTicks() {
    const CardModel* chosen = marksFocus_ ? focused() : nullptr;
    for (const auto& cell : strip_->getCellList()) {
        const CardModel* card = static_cast<const QXCard*>(cell.get())->getCardModel();
        const bool ticked = card == chosen || std::count(ticked_.begin(), ticked_.end(), card->getDBId()) > 0;
        if (ticked == (cell->childByTag(tickTag) != nullptr)) continue;
        if (!ticked)
            cell->removeChildByTag(tickTag);
        else
            addPicture(cell,
                       {"ui/wujiangwu/gou.png", engine::Rect({}, cell->contentSize()).centre(), tickTag, 2});
    }
}

// The card must have left the map before the notice arrives, or it is taken for one that stays.
void CardPicker::cardGone(int dbId) {
    if (cards_->count(dbId) > 0) return;  // somebody else's
    // The reference keeps the model alive while its cell is removed, as it is still needed below.
    const engine::Ref<CardModel> before = focused();
    removeFromStrip(*strip_, dbId);
    if (emptyPicture_) emptyPicture_->setVisible(isEmpty());
    // Removing a cell moves those after it. If the focus was on index 5 and the card at 2 goes,
    // the same card is now at 4 and has to be found again. If the focused card itself has gone,
    // nothing is found and its successor at that place keeps the focus.
    if (before && before != focused()) focus(before->getDBId());
    tellFocus();
    const auto place = std::find(ticked_.begin(), ticked_.end(), dbId);
    if (place == ticked_.end()) return;
    ticked_.erase(place);
    tellTicked();
}

bool CardPicker::offers(int dbId) const {
    const auto found = cards_->find(dbId);
    return found != cards_->end() && offered_(*found->second);
}

// Goes through the map and not the strip, which may be empty just because of the chosen nation.
bool CardPicker::isEmpty() const {
    return std::none_of(cards_->begin(), cards_->end(),
                        [this](const auto& owned) { return offered_(*owned.second); });
}
