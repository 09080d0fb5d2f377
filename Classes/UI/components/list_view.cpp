/*
 * Feeds a table view from callbacks, being its source and its delegate at once. A reload asks for
 * the count and heights, and cellAt builds the rows from fill_ or the filler for empty ones. Taps
 * and pulls past the end go back to the owner through tapped_ and pulled_.
 */
#include "Classes/UI/components/list_view.h"

#include <cstdlib>

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_block_touch_layer.h"
#include "engine/base/clock.h"

ListView* ListView::create(engine::Size window, size_t rows, float rowHeight, FillRow fill) {
    return create(
        window, rows, [rowHeight](size_t) { return rowHeight; }, std::move(fill));
}

ListView* ListView::create(engine::Size window, size_t rows, RowHeight rowHeight, FillRow fill) {
    return engine::make<ListView>(window, rows, std::move(rowHeight), std::move(fill));
}

bool ListView::init(engine::Size window, size_t rows, RowHeight rowHeight, FillRow fill) {
    // The count and the callbacks must be in place before the table is set up and reloaded, since
    // cellCount, cellSize and cellAt read them.
    rows_ = rows;
    rowHeight_ = std::move(rowHeight);
    fill_ = std::move(fill);
    TableView::init(this, window, nullptr);
    setDelegate(this);
    reload();
    return true;
}

void ListView::setRows(size_t rows) {
    rows_ = rows;
    reload();
}

void ListView::showAtLeast(size_t rows, FillRow fillEmpty) {
    fillEmpty_ = std::move(fillEmpty);
    atLeast_ = rows;
    reload();
}

engine::Size ListView::cellSize(engine::TableView*, size_t index) {
    // With showAtLeast the index may lie beyond the real rows, so the owner's height function must
    // answer for those too.
    return {contentSize().width, rowHeight_(index)};
}

engine::TableCell* ListView::cellAt(engine::TableView*, size_t index) {
    reusableCell();  // that one ends: buttons that a script took from it must not act for another row
    engine::TableCell* row = engine::TableCell::create();
    row->setContentSize(cellSize(this, index));
    if (index < rows_)
        fill_(row, index);
    else if (fillEmpty_)
        fillEmpty_(row, index);
    else
        fillRow(row, {});
    return row;
}

void ListView::cellTouched(engine::TableView*, engine::TableCell* cell) {
    if (!isTappable(cell)) return;
    engine::touches().cancelOthers();  // what they hold may be for the row that was chosen before
    tapped_(cell->index());
}

void ListView::scrolled(engine::ScrollView*) {
    // Movement before the list is on stage, as while it is being built, does not count as rolling.
    if (running()) movedAt_ = engine::clock().milliseconds();
}

bool ListView::hasJustMoved() const {
    constexpr int64_t rest = 300;
    return std::abs(engine::clock().milliseconds() - movedAt_) < rest;  // the clock may be set back
}

void ListView::onEnter() {
    // The priority depends on where the list hangs, so it is set on entering, before the base
    // class takes it up.
    setTouchPriority(priorityWithin(this, touchPriority()), swallowsTouches());
    TableView::onEnter();
}

bool ListView::pulledPastEnd() const {
    constexpr float pull = 40;
    return dragging() && offset().y > maxOffset().y + pull;
}

void ListView::touchEnded(engine::Touch* touch) {
    // The callbacks may remove the list from its screen; this reference keeps it alive until the
    // method ends.
    const engine::Ref<ListView> self(this);
    // Must be asked before the base class ends the drag, as pulledPastEnd is true only while
    // dragging.
    const bool pulled = pulledPastEnd();
    TableView::touchEnded(touch);
    if (pulled && pulled_) pulled_();
}

void ListView::scrollTo(size_t row) {
    float above = 0;
    for (size_t i = 0; i < row; ++i) above += rowHeight_(i);
    stopScrolling();
    // The offset is lowest at the top of the list. With a window of 400 and 20 rows of 80, the top
    // is -1200 and row 5 stands at -800; inRange holds back rows too near the end.
    setOffset(inRange({0, contentSize().height - containerSize().height + above}));
}

void addMoreHint(engine::Node* parent, const ListView* list, engine::Vec2 at, std::function<bool()> hasMore) {
    engine::Node* hint = addText(parent, gameText("TIP_RELEASEGETMORE"), at, look::quiet);
    hint->setVisible(false);
    // Looks again at each tick and asks hasMore only during a pull. The list is held by a plain
    // pointer, so it must live as long as this schedule runs.
    parent->schedule("pull", 0, [=](float) { hint->setVisible(list->pulledPastEnd() && hasMore()); });
}
