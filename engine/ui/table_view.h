#pragma once
// A scroll view of many cells in a row or column, of which only those in the window exist. Its source tells
// how many there are and fills them; cells that left the window are handed back to be filled anew.

#include <vector>

#include "engine/ui/scroll_view.h"
#include "engine/ui/tap_targets.h"

namespace engine {

class TableView;

class TableCell : public Node {
  public:
    static constexpr size_t noIndex = size_t(-1);
    static TableCell* create();
    // Of the cell that it shows, while it is in the table.
    size_t index() const { return index_; }

  private:
    friend class TableView;
    size_t index_ = noIndex;
};

class TableSource {
  public:
    virtual ~TableSource() = default;
    virtual size_t cellCount(TableView* table) = 0;
    virtual Size cellSize(TableView* table, size_t index) = 0;
    // Asked when the cell comes into the window. Fill table->reusableCell(), or make a new one when that is
    // null; cells that the source keeps itself are welcome too.
    virtual TableCell* cellAt(TableView* table, size_t index) = 0;
};

class TableDelegate : public ScrollDelegate {
  public:
    virtual void cellTouched(TableView*, TableCell*) {}
    virtual void cellHighlighted(TableView*, TableCell*) {}
    virtual void cellUnhighlighted(TableView*, TableCell*) {}
    // Else a tap on it would do nothing.
    virtual bool isTappable(const TableCell*) { return true; }
};

// Where cell 0 of a vertical table stands.
enum class FillOrder { topDown, bottomUp };

class TableView : public ScrollView, public TapTargets {
  public:
    // Vertical until told otherwise, and empty until the first reload().
    static TableView* create(TableSource* source, Size window, Node* container = nullptr);
    bool init(TableSource* source, Size window, Node* container);

    void setDelegate(TableDelegate* delegate);
    void setFillOrder(FillOrder order) { order_ = order; }

    // Asks for everything again. What stood at the first end of the window stays there, as far as there
    // still are cells; the first time the table stands at cell 0.
    virtual void reload();
    void scrollToFirst();
    // Fills one cell again, when it is in the window.
    void refreshCell(size_t index);

    // A cell to fill anew; null when there is none to spare.
    TableCell* reusableCell();
    // Null while the cell is not in the window.
    TableCell* cell(size_t index) const;
    size_t cellCount() const { return ends_.size(); }

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;
    std::vector<Node*> tapTargets() const override;
    void onLeave() override;
    void cleanUp() override;
    void eachKept(const Kept& tell) override;

  protected:
    void didScroll() override;

  private:
    bool isVertical() const { return direction() != ScrollDirection::horizontal; }
    bool countsFromTop() const { return isVertical() && order_ == FillOrder::topDown; }
    float length(Size size) const { return isVertical() ? size.height : size.width; }
    float scrolled() const;
    void setScrolled(float distance);
    void measure();
    size_t indexAt(float distance) const;
    TableCell* cellAt(const Touch* touch) const;
    void fill();
    void place(size_t index);
    void takeBack(size_t position);
    void takeBackAll();
    void later(const char* what, void (TableView::*method)());
    void unhighlight();

    Listener<TableSource> source_;
    Listener<TableDelegate> cellDelegate_;
    FillOrder order_ = FillOrder::topDown;
    // Distance from the edge of cell 0 to the far edge of each cell.
    std::vector<float> ends_;
    std::vector<Ref<TableCell>> shown_, spare_;
    Ref<TableCell> highlighted_;
    bool loaded_ = false, filling_ = false;
};

}  // namespace engine
