/*
 * Shows a long row or column of cells while keeping only those near the window as its nodes.
 * reload() asks the source for the sizes and adds them up in ends_; movements then come through
 * didScroll() to fill(), which finds the visible stretch there, takes back cells outside it and
 * has place() fetch the missing ones. Cells wander between shown_ and spare_. While filling_ is
 * set these lists are in flux, so a nested reload() or fill() is put off to a timer.
 */
#include "engine/ui/table_view.h"

namespace engine {

TableCell* TableCell::create() { return make<TableCell>(); }

TableView* TableView::create(TableSource* source, Size window, Node* container) {
    return make<TableView>(source, window, container);
}

bool TableView::init(TableSource* source, Size window, Node* container) {
    setDirection(ScrollDirection::vertical);
    source_ = source;
    beKeeper();
    return ScrollView::init(window, container);
}

void TableView::setDelegate(TableDelegate* delegate) {
    ScrollView::setDelegate(delegate);
    cellDelegate_ = delegate;
}

void TableView::reload() {
    // Asked for by a source's own answer, or by a cell that leaves: the others must first stand.
    if (filling_) return later("reload", &TableView::reload);
    const Ref<TableView> self(this);
    stopScrolling();
    const Vec2 oldOffset = offset();
    // Taken before measure() changes the container's size. Counted from the top, with a window of
    // 300 and a container of 1000, offset -600 is a distance of 100; if the container grows to
    // 1200, setScrolled() makes that -800.
    const float before = loaded_ ? scrolled() : 0;
    unhighlight();
    filling_ = true;
    takeBackAll();
    measure();
    filling_ = false;
    loaded_ = true;
    setScrolled(before);
    fill();
    // setScrolled() reports nothing and fill() has just run, so only the delegate is left to tell.
    if (offset() != oldOffset) ScrollView::didScroll();
}

void TableView::later(const char* what, void (TableView::*method)()) {
    scheduleOnce(what, 0, [this, method](float) { (this->*method)(); });
}

void TableView::measure() {
    ends_.clear();
    float end = 0;
    if (auto source = source_.hold()) {
        const size_t count = source->cellCount(this);
        ends_.reserve(count);
        // Cells of 50, 80 and 50 give ends of 50, 130 and 180.
        for (size_t i = 0; i < count; ++i) ends_.push_back(end += length(source->cellSize(this, i)));
    }
    const Size window = contentSize();
    setContainerSize(isVertical() ? Size{window.width, end} : Size{end, window.height});
}

// How far the window has moved from the edge of cell 0.
float TableView::scrolled() const {
    if (!isVertical()) return -offset().x;
    return countsFromTop() ? offset().y - (contentSize().height - containerSize().height) : -offset().y;
}

void TableView::setScrolled(float distance) {
    Vec2 wanted = offset();
    if (!isVertical()) {
        wanted.x = -distance;
    } else {
        wanted.y = countsFromTop() ? contentSize().height - containerSize().height + distance : -distance;
    }
    container()->setPosition(inRange(wanted));
}

void TableView::scrollToFirst() {
    stopScrolling();
    setScrolled(0);
    didScroll();
}

size_t TableView::indexAt(float distance) const {
    // The first cell that ends beyond the distance: with ends 50, 130 and 180, a distance of 50
    // gives 1, and 180 gives 3, which is no cell.
    return std::upper_bound(ends_.begin(), ends_.end(), distance) - ends_.begin();
}

void TableView::didScroll() {
    const Ref<TableView> self(this);
    fill();
    ScrollView::didScroll();
}

void TableView::fill() {
    if (filling_) return later("fill", &TableView::fill);
    const Ref<TableView> self(this);
    filling_ = true;
    const size_t first = indexAt(scrolled());
    const size_t last = indexAt(scrolled() + length(contentSize()));
    // Backwards, because takeBack() erases from shown_, and before placing, so that the source can
    // reuse these cells.
    for (size_t i = shown_.size(); i-- > 0;) {
        if (shown_[i]->index_ < first || shown_[i]->index_ > last) takeBack(i);
    }
    for (size_t index = first; index <= last && index < ends_.size(); ++index) {
        if (!cell(index)) place(index);
    }
    filling_ = false;
}

void TableView::place(size_t index) {
    auto source = source_.hold();
    const Ref<TableCell> cell = source ? source->cellAt(this, index) : nullptr;
    if (!cell) return;
    // The source may hand over a cell it keeps itself, which can still be in either list; it must
    // not be listed twice.
    spare_.erase(std::remove(spare_.begin(), spare_.end(), cell), spare_.end());
    shown_.erase(std::remove(shown_.begin(), shown_.end(), cell), shown_.end());
    if (cell->parent()) cell->removeFromParent(false);

    const float from = index ? ends_[index - 1] : 0;
    // With ends 50, 130 and 180, cell 0 of a top-down table lies at 180 - 50 = 130, counted up
    // from the container's lower edge.
    const float at = countsFromTop() ? ends_.back() - ends_[index] : from;
    cell->index_ = index;
    cell->setAnchor({0, 0});
    cell->setContentSize(source->cellSize(this, index));
    cell->setPosition(isVertical() ? Vec2{0, at} : Vec2{at, 0});
    shown_.push_back(cell);
    container()->addChild(cell);
}

void TableView::takeBack(size_t position) {
    const Ref<TableCell> cell = shown_[position];
    shown_.erase(shown_.begin() + static_cast<std::ptrdiff_t>(position));
    cell->index_ = TableCell::noIndex;
    // Its timers go on when it comes back: the source may show the same cell again unchanged.
    if (cell->parent()) cell->removeFromParent(false);
    spare_.push_back(cell);
}

void TableView::takeBackAll() {
    while (!shown_.empty()) takeBack(shown_.size() - 1);
}

void TableView::refreshCell(size_t index) {
    for (size_t i = 0; i < shown_.size(); ++i) {
        if (shown_[i]->index_ != index) continue;
        takeBack(i);
        // Finds the cell missing and asks the source for it again. shown_ has changed by then, so
        // the search must not go on.
        fill();
        return;
    }
}

TableCell* TableView::reusableCell() {
    if (spare_.empty()) return nullptr;
    const Ref<TableCell> cell = spare_.back();
    spare_.pop_back();
    // spare_ may have held the last reference; this keeps the cell alive after the return until
    // the autorelease pool lets go.
    cell->retain();
    cell->autorelease();
    return cell;
}

TableCell* TableView::cell(size_t index) const {
    for (const Ref<TableCell>& cell : shown_) {
        if (cell->index_ == index) return cell;
    }
    return nullptr;
}

TableCell* TableView::cellAt(const Touch* touch) const {
    const Vec2 at = container()->toNode(touch);
    const float along = isVertical() ? at.y : at.x;
    const float end = ends_.empty() ? 0 : ends_.back();
    return along < 0 || along > end ? nullptr : cell(indexAt(countsFromTop() ? end - along : along));
}

void TableView::unhighlight() {
    // Cleared before the delegate hears of it, so a nested call does not tell it twice.
    const Ref<TableCell> cell = std::exchange(highlighted_, nullptr);
    if (!cell) return;
    if (auto delegate = cellDelegate_.hold()) delegate->cellUnhighlighted(this, cell);
}

bool TableView::touchBegan(Touch* touch) {
    const bool first = !touched();
    if (!ScrollView::touchBegan(touch)) return false;
    if (!first) return true;
    highlighted_ = cellAt(touch);
    if (highlighted_) {
        const Ref<TableCell> cell = highlighted_;
        if (auto delegate = cellDelegate_.hold()) delegate->cellHighlighted(this, cell);
    }
    return true;
}

void TableView::touchMoved(Touch* touch) {
    const Ref<TableView> self(this);
    ScrollView::touchMoved(touch);
    if (dragging()) unhighlight();
}

void TableView::touchEnded(Touch* touch) {
    const auto held = holdWithAncestors(this);
    const bool wasTouched = touched();
    ScrollView::touchEnded(touch);
    // The base keeps its finger when another one lifts, so the highlight must stay too.
    if (!wasTouched || touched()) return;  // another finger
    const Ref<TableCell> tapped = highlighted_;
    unhighlight();
    // The delegate may have reloaded or hidden the table in the calls before, so the tap counts
    // only if the cell still has its index.
    if (!tapped || tapped->index_ == TableCell::noIndex || !visibleInTree()) return;
    if (auto delegate = cellDelegate_.hold()) delegate->cellTouched(this, tapped);
}

void TableView::touchCancelled(Touch* touch) {
    ScrollView::touchCancelled(touch);
    if (!touched()) unhighlight();
}

std::vector<Node*> TableView::tapTargets() const {
    std::vector<Node*> cells;
    if (const auto delegate = cellDelegate_.hold())
        for (const Ref<TableCell>& cell : shown_)
            if (delegate->isTappable(cell)) cells.push_back(cell);
    return cells;
}

void TableView::onLeave() {
    highlighted_ = nullptr;
    ScrollView::onLeave();
}

void TableView::cleanUp() {
    ScrollView::cleanUp();
    // Spare cells have no parent, so a walk through the children does not reach them, and
    // takeBack() left their timers alone.
    for (const Ref<TableCell>& cell : spare_) cell->cleanUp();
}

void TableView::eachKept(const Kept& tell) {
    ScrollView::eachKept(tell);
    for (const auto* cells : {&shown_, &spare_})
        for (const Ref<TableCell>& cell : *cells) tell(cell, false);
}

}  // namespace engine
