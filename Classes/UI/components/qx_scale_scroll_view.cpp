/*
 * Scrolls a row of cells sideways past a focus slot at the left, where a cell is shown larger. The
 * node strip_ holds no cells: its position is the scroll, moved by fingers, throws and actions,
 * and layOut() derives the place, size and visibility of the cells from it. A touch ends as a tap,
 * which selects a cell, or as a throw, which update() slows down until settle() brings the nearest
 * cell into focus. Filters and cell callbacks may change the list while it is being walked, so
 * loops that call them use copies.
 */
#include "Classes/UI/components/qx_scale_scroll_view.h"

#include <cmath>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/util/fault.h"
#include "Classes/util/touch_guard.h"
#include "engine/action/actions.h"

namespace {

// A cell's position is thus its right edge; place() and slotAt() both count on it.
constexpr engine::Vec2 lowerRight{1, 0};
// Cells take their slot number as z, so the button stays above them.
constexpr int aboveCells = 100000;

constexpr float tapSeconds = 1, doubleTapSeconds = 2;
constexpr float tapRoom = 15, dragRoom = 22.4f;
// Speeds are points a frame. A drag gives at most 50, which the release triples to 150; at a
// friction of 0.9 this falls below 5 after 33 frames, or 1.1 seconds.
constexpr float fastest = 50, slowest = 5, throwFactor = 3, friction = 0.9f;
constexpr float framesPerSecond = 30;  // that the speeds are told in
constexpr float tapSpeed = 800, snapSpeed = 300, shortestMove = 0.1f, easeRate = 2.5f;

}  // namespace

QXScaleScrollView* QXScaleScrollView::create() { return engine::make<QXScaleScrollView>(); }

bool QXScaleScrollView::init() {
    strip_ = engine::Node::create();
    addChild(strip_);
    engine::Sprite* button = engine::Sprite::create(sharedFile(cardsGroup, "btn_showDetail.png"));
    // Without the picture an empty sprite is used, so the button is never null.
    detailButton_ = button ? button : engine::Sprite::createEmpty();
    detailButton_->setAnchor({1, 1});
    detailButton_->setVisible(false);
    addChild(detailButton_, aboveCells);
    setTouchEnabled(true);
    return true;
}

void QXScaleScrollView::onEnter() {
    setTouchPriority(priorityWithin(this, touchPriority()), swallowsTouches());
    Layer::onEnter();
    finger_ = noFinger;
    scheduleUpdate();
}

void QXScaleScrollView::adopt(Cell* cell) {
    cell->removeFromParent();
    cell->setAnchor(lowerRight);
    addChild(cell);
}

void QXScaleScrollView::list_Add(Cell* cell, bool layOutNow) {
    // Held before adopt() takes it from its old parent, which may own the last reference.
    const engine::Ref<Cell> held(cell);
    adopt(cell);
    cells_.push_back(held);
    if (layOutNow) layOut();
}

void QXScaleScrollView::list_Remove(int index) {
    // The qualified name calls this class's own version, even if a subclass has another. No
    // incoming cell means removal.
    if (Cell* cell = getCellByIndex(index)) QXScaleScrollView::list_ReplaceCell(nullptr, cell);
}

void QXScaleScrollView::list_RemoveInFilter(int index) {
    if (Cell* cell = getCellByIndexInFilter(index)) QXScaleScrollView::list_ReplaceCell(nullptr, cell);
}

void QXScaleScrollView::list_RemoveAll() {
    const auto gone = std::exchange(cells_, {});
    scrollTo(0);
    selected_ = shown_ = 0;
    for (const auto& cell : gone) removeChild(cell);
}

void QXScaleScrollView::list_ReplaceCell(Cell* incoming, Cell* leaving) {
    const auto place = std::find(cells_.begin(), cells_.end(), engine::Ref<Cell>(leaving));
    if (!leaving || place == cells_.end()) return;
    // Overwriting or erasing the entry drops the list's reference, and both cells are still needed
    // below.
    const engine::Ref<Cell> heldIncoming(incoming), heldLeaving(leaving);
    if (incoming)
        *place = heldIncoming;
    else
        cells_.erase(place);
    if (leaving->parent() == this) removeChild(leaving);
    if (incoming) adopt(incoming);
    layOut();
}

int QXScaleScrollView::getCellNumInFilter() const {
    const auto asked = cells_;
    return static_cast<int>(
        std::count_if(asked.begin(), asked.end(), [this](const auto& cell) { return passes(cell); }));
}

QXScaleScrollView::Cell* QXScaleScrollView::getCellByIndex(int index) const {
    return index >= 0 && index < getCellNum() ? cells_[static_cast<size_t>(index)].get() : nullptr;
}

QXScaleScrollView::Cell* QXScaleScrollView::getCellByIndexInFilter(int index) const {
    const auto asked = cells_;
    // Counts only cells that pass: index 1 skips the first of them. A cell that the filter itself
    // has taken out of the list gives null, as does a negative index.
    for (const auto& cell : asked)
        if (passes(cell) && index-- == 0)
            return std::find(cells_.begin(), cells_.end(), cell) == cells_.end() ? nullptr : cell.get();
    return nullptr;
}

void QXScaleScrollView::setFilterFunc(Filter filter) {
    filter_ = std::move(filter);
    setSelectID(0);
}

void QXScaleScrollView::onSort(const Compare& mustFollow) {
    if (!mustFollow) return REPORT_FAULT("a list is sorted by nothing");
    const auto before = cells_;
    auto sorted = before;
    // The order of equals depends on these very exchanges.
    for (size_t place = 0; place + 1 < sorted.size(); ++place) {
        size_t winner = place;
        // True means that the first must come after the second. Equals may change places: of 2a,
        // 2b, 1 the exchange of 2a and 1 makes 1, 2b, 2a.
        for (size_t i = place + 1; i < sorted.size(); ++i)
            if (mustFollow(sorted[winner], sorted[i])) winner = i;
        if (winner != place) std::swap(sorted[place], sorted[winner]);
    }
    // If the comparison changed the list meanwhile, that change stands and the sorted copy is
    // dropped.
    if (cells_ == before) cells_ = std::move(sorted);
    layOut();
}

void QXScaleScrollView::setCellList(std::vector<engine::Ref<Cell>> cells) {
    cells_ = std::move(cells);
    layOut();
}

void QXScaleScrollView::setSelectID(int index) {
    if (index >= getCellNum()) return;
    // A jump without animation: with a step of 100, index 2 scrolls to -200. layOut() brings back
    // what lies out of range.
    scrollTo(static_cast<float>(-index * info_.step()));
    layOut();
}

void QXScaleScrollView::layOut() {
    // A call from within a layout, made by some cell's callback, is only noted here; update() then
    // does it on the next frame.
    layOutDue_ = layingOut_;
    if (layingOut_) return;
    const engine::Ref<QXScaleScrollView> self(this);
    // Into the focus slot comes every one; without it the last rests at the right edge.
    const int toLast = info_.step() * (getCellNum() - 1);
    const int range = selectType_ == SelectType::focus ? toLast : std::max(0, toLast - info_.viewWidth);
    shown_ = 0;
    if (cells_.empty()) return;
    layingOut_ = true;
    const int start = std::clamp(static_cast<int>(scrolled()), -range, 0);
    // Written back only when out of range: `start` is cut to whole points, and a slow roll would
    // lose its fractions.
    if (scrolled() > 0 || scrolled() < static_cast<float>(-range)) scrollTo(static_cast<float>(start));
    int slot = 0;
    const auto asked = cells_;
    for (const auto& cell : asked) {
        if (passes(cell)) {
            // Slots count only the cells that pass, so the filtered ones leave no gaps.
            place(cell, start + info_.leftOffset + slot * info_.step(), slot);
            ++slot;
        } else {
            cell->setVisible(false);
        }
    }
    shown_ = slot;
    layingOut_ = false;
}

void QXScaleScrollView::place(Cell* cell, int x, int slot) {
    const int fromFocus = x - info_.leftOffset;
    // One step more than the view on the right, since a cell reaches left from its position and
    // may still show.
    const bool seen = fromFocus > -info_.cellWidth && fromFocus <= info_.viewWidth + info_.step();
    cell->setPosition({static_cast<float>(x), static_cast<float>(info_.bottomOffset)});
    cell->setZ(slot);
    cell->setVisible(seen);
    if (!seen) return cell->outView(false);
    cell->inView(false);
    if (fromFocus < info_.step()) return showFocused(cell, fromFocus, slot);
    cell->setOpacity(255);
    cell->setScale(static_cast<float>(info_.cellWidth) / cell->contentSize().width);
}

// The cell that leaves the focus slot fades away, the one that arrives there grows.
void QXScaleScrollView::showFocused(Cell* cell, int fromFocus, int slot) {
    const auto width = static_cast<float>(info_.cellWidth), focused = static_cast<float>(info_.focusedWidth);
    // 1 in the focus slot, 0 a cell's width away. With widths of 100 and 200, a cell 25 to the
    // right is 175 wide; one 25 to the left keeps its 200 and has an opacity of 191.
    const float near = 1 - static_cast<float>(std::abs(fromFocus)) / width;
    cell->setOpacity(fromFocus < 0 ? static_cast<int>(near * 255) : 255);
    const float shown = fromFocus < 0 ? focused : width + near * (focused - width);
    cell->setScale(shown / cell->contentSize().width);
    if (fromFocus < 0 || fromFocus >= info_.cellWidth / 2 || slot == selected_) return;
    // Set before the call, so that each change is reported once, even if the callback causes
    // another layout.
    selected_ = slot;
    list_CellActive(cell);
}

int QXScaleScrollView::slotAt(engine::Vec2 point) const {
    // The reverse of place(), rounded up because positions are right edges: with a step of 100, 1
    // to 100 give slot 1, 150 gives 2, and 0 or -50 the focus slot.
    const float fromFocus = point.x - static_cast<float>(info_.leftOffset) - scrolled();
    return static_cast<int>((fromFocus + static_cast<float>(info_.step() - 1)) /
                            static_cast<float>(info_.step()));
}

bool QXScaleScrollView::touchBegan(engine::Touch* touch) {
    const engine::Vec2 point = toNode(touch);
    // Right of the focus slot the cells are lower, and touches above them are left to others. With
    // a height of 300, a cell width of 100 and an offset of 200, the limit is 150. The offset
    // divides here, so it must not be 0.
    const int smallHeight = info_.viewHeight * info_.cellWidth / info_.leftOffset;
    const bool aboveSmall =
        point.x > static_cast<float>(info_.leftOffset) && point.y > static_cast<float>(smallHeight);
    if (!visibleInTree() || !info_.strip().contains(point) || aboveSmall) return false;
    if (finger_ != noFinger && finger_ != touch->id()) return true;
    finger_ = touch->id();
    began_ = point;
    sinceTouch_ = speed_ = 0;
    moved_ = takesEveryTap_ && (rolling_ || snapping_);  // it only stops
    // Stopping the action also drops its closing call to list_MoveAnimFinish(), so the flag is
    // cleared by hand.
    rolling_ = snapping_ = false;
    strip_->stopAllActions();
    if (dealsTouches_) list_TouchBegin(touch);
    return true;
}

void QXScaleScrollView::touchMoved(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    const engine::Vec2 point = toNode(touch);
    // Once the finger has gone this far, the touch remains a drag, even if it comes back.
    if (!moved_ && (point - began_).length() < dragRoom) return;
    moved_ = true;
    // Cleared first, so that a drag which ends at one of the returns below throws nothing.
    speed_ = 0;
    setDetailIcon(false, 0);
    if (dealsTouches_ && list_TouchMove(touch)) return;
    if (!info_.strip().contains(point) || TouchGuard::instance().holdsLists()) return;
    speed_ = std::clamp(touch->delta().x, -fastest, fastest);
    scrollTo(scrolled() + speed_);
    layOut();
}

void QXScaleScrollView::touchEnded(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    finger_ = noFinger;
    const engine::Vec2 point = toNode(touch);
    if (dealsTouches_) list_TouchEnd(touch);
    const bool choosesNobody = takesEveryTap_ && moved_;
    // A short touch that strayed between 15 and 22.4 points is neither tap nor drag: it rolls
    // without speed, and so only settles.
    if (!choosesNobody && sinceTouch_ < tapSeconds && (point - began_).length() < tapRoom) {
        tap(point);
    } else {
        // As if the last tap were long ago, so the next one cannot complete a double tap.
        sinceTap_ = doubleTapSeconds;
        speed_ *= throwFactor;
        rolling_ = true;
    }
    moved_ = false;
}

void QXScaleScrollView::tap(engine::Vec2 point) {
    // Where every tap counts, none waits for a second one.
    if (!takesEveryTap_ && sinceTap_ < doubleTapSeconds && (point - lastTap_).length() < tapRoom) {
        sinceTap_ = doubleTapSeconds;
        return list_DoubleClick(point);
    }
    sinceTap_ = 0;
    lastTap_ = began_;
    const int slot = slotAt(point);
    // A tap beside the cells chooses none, but lets the row come to rest.
    if (slot >= 0 && slot < shown_)
        list_Click(slot);
    else
        rolling_ = true;
}

void QXScaleScrollView::list_DoubleClick(engine::Vec2 point) {
    Cell* focused = getCellByIndexInFilter(selected_);
    // The focused cell lies left of the offset, which is its right edge.
    if (point.x < static_cast<float>(info_.leftOffset) && focused)
        list_DoubleClickActiveCell(focused);
    else
        list_Select(slotAt(point), tapSpeed);
}

void QXScaleScrollView::list_Click(int index) { list_Select(index, tapSpeed); }

void QXScaleScrollView::list_Select(int index, float speed) {
    if (TouchGuard::instance().holdsLists() || index < 0 || index >= shown_) return;
    const auto target = static_cast<float>(-index * info_.step());
    // Nothing has to move, so the tap goes to the cell itself.
    if (target == scrolled() || selectType_ == SelectType::inPlace) return mark(index);
    setDetailIcon(false, 0);
    // The action moves only strip_; this flag makes update() lay out the cells on each frame along
    // the way.
    snapping_ = true;
    // 400 points at a speed of 800 take half a second; very short ways still take 0.1.
    const float seconds = std::max(shortestMove, std::abs(target - scrolled()) / speed);
    strip_->stopAllActions();
    strip_->runAction(engine::sequence({engine::easeOut(engine::moveTo(seconds, {target, 0}), easeRate),
                                        engine::call([this] { list_MoveAnimFinish(); })}));
}

void QXScaleScrollView::list_MoveAnimFinish() {
    snapping_ = false;
    layOut();
}

void QXScaleScrollView::mark(int index) {
    snapping_ = false;
    if (!opensDetail_ || (selectType_ == SelectType::focus && index != selected_)) return;
    Cell* cell = getCellByIndexInFilter(index);
    if (!cell) return;
    // The first tap on a cell brings up the button, the second one opens the detail.
    if (cell == detailCell_.get()) return openDetail(cell);
    detailCell_ = cell;
    setDetailIcon(true, cell->position().x);
}

void QXScaleScrollView::openDetail(Cell* cell) {
    setDetailIcon(false, 0);
    // Added to the parent where there is one, outside the clip that visit() sets. A cell without a
    // detail opens nothing.
    if (engine::Node* detail = cell->getDetail())
        (parent() ? parent() : this)->addChild(detail, z() + detailZ_);
}

void QXScaleScrollView::setOpenDetailFlag(bool enabled, float scale) {
    opensDetail_ = enabled;
    detailButton_->setScale(scale);
}

void QXScaleScrollView::setDetailIcon(bool shown, float x) {
    constexpr float height = 0.8f;
    if (!opensDetail_) return;
    detailButton_->setVisible(shown);
    // Forgotten together with the button, so the next tap on that cell counts as the first again.
    if (!shown) detailCell_ = nullptr;
    const float right = selectType_ == SelectType::focus ? static_cast<float>(info_.leftOffset) : x;
    detailButton_->setPosition({right, static_cast<float>(info_.viewHeight) * height});
}

void QXScaleScrollView::update(float seconds) {
    sinceTouch_ += seconds;
    sinceTap_ += seconds;
    if (rolling_) list_Scrolling(seconds);
    if (snapping_ || layOutDue_) layOut();
}

void QXScaleScrollView::list_Scrolling(float seconds) {
    // While lists are held, the throw is only paused: rolling_ and the speed stay as they are.
    if (TouchGuard::instance().holdsLists() || selected_ >= getCellNum()) return;
    if (std::abs(speed_) <= slowest) return settle();
    // Makes the roll independent of the frame rate: a sixtieth of a second is half a frame, for
    // both the way and the friction.
    const float frames = seconds * framesPerSecond;
    scrollTo(scrolled() + speed_ * frames);
    speed_ *= std::pow(friction, frames);
    layOut();
}

// Into the focus slot, with the nearest cell.
void QXScaleScrollView::settle() {
    rolling_ = false;
    // Brings selected_ and the cell positions up to date, which are read next.
    layOut();
    const Cell* focused = getCellByIndexInFilter(selected_);
    if (!focused || selectType_ != SelectType::focus) return;
    const int fromFocus = static_cast<int>(focused->position().x) - info_.leftOffset;
    // With a step of 100, a focused cell still 60 to the right gives way to the one before it; at
    // 40 it stays.
    const int nearest = fromFocus > info_.step() / 2 ? std::max(0, selected_ - 1) : selected_;
    // In place already: selecting it would be a tap.
    if (scrolled() != static_cast<float>(-nearest * info_.step())) list_Select(nearest, snapSpeed);
}

void QXScaleScrollView::visit(engine::Renderer& renderer, const engine::Affine& parent) {
    if (!visible()) return;
    // Cells at the edges reach beyond the strip. Each push needs its pop, so the early return
    // comes before both.
    renderer.pushClip((parent * localTransform()).apply(info_.strip()));
    Layer::visit(renderer, parent);
    renderer.popClip();
}
