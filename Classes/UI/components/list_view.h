#pragma once
// A list of rows that the finger scrolls, of which only those in sight exist:
//   ListView::create({600, 400}, friends_.size(), 80,
//                    [this](engine::Node* row, size_t i) { fill(row, friends_[i]); });

#include <algorithm>
#include <functional>

#include "engine/ui/table_view.h"

class ListView : public engine::TableView, private engine::TableSource, private engine::TableDelegate {
  public:
    // Puts what belongs to that place on an empty row, which is as wide as the list.
    using FillRow = std::function<void(engine::Node* row, size_t index)>;
    using RowHeight = std::function<float(size_t index)>;

    static ListView* create(engine::Size window, size_t rows, float rowHeight, FillRow fill);
    // Of rows that differ in height.
    static ListView* create(engine::Size window, size_t rows, RowHeight rowHeight, FillRow fill);
    bool init(engine::Size window, size_t rows, RowHeight rowHeight, FillRow fill);

    // The player sees the same place as before.
    void setRows(size_t rows);
    // Only the first ones may lead somewhere.
    void onTap(std::function<void(size_t index)> tapped, size_t first = size_t(-1)) {
        tapped_ = std::move(tapped);
        tappable_ = first;
    }
    // Fills up with empty rows, which nobody can tap. Without `fillEmpty` they look like fillRow's.
    void showAtLeast(size_t rows, FillRow fillEmpty = {});
    // The finger has pulled the last row up and let go: time to ask for more.
    void onPastEnd(std::function<void()> pulled) { pulled_ = std::move(pulled); }
    // It would be asked for now.
    bool pulledPastEnd() const;

    // Stands at the top of the window then, unless the list ends before.
    void scrollTo(size_t row);

    // It rolls, or came to rest only now: a tap may have been meant to stop it.
    bool hasJustMoved() const;

    void onEnter() override;
    void touchEnded(engine::Touch* touch) override;

  private:
    size_t cellCount(engine::TableView*) override { return std::max(rows_, atLeast_); }
    engine::Size cellSize(engine::TableView*, size_t index) override;
    engine::TableCell* cellAt(engine::TableView*, size_t index) override;
    void cellTouched(engine::TableView*, engine::TableCell* cell) override;
    bool isTappable(const engine::TableCell* cell) override {
        return tapped_ && cell->index() < std::min(rows_, tappable_);
    }

    void scrolled(engine::ScrollView*) override;

    int64_t movedAt_ = 0;
    size_t rows_ = 0, atLeast_ = 0, tappable_ = 0;
    RowHeight rowHeight_;
    FillRow fill_, fillEmpty_;
    std::function<void(size_t)> tapped_;
    std::function<void()> pulled_;
};

// Tells the player that letting go brings more rows.
void addMoreHint(engine::Node* parent, const ListView* list, engine::Vec2 at, std::function<bool()> hasMore);
