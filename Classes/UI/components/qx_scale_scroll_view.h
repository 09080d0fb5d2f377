#pragma once
// The strip of cards of every card picker. The card in the focus slot on the left is large, the others wait
// small to its right. It is dragged, thrown, or tapped to bring a card into focus; a tap on that one offers
// its detail view, the next opens it.
//   list->list_Add(card, false);
//   list->onSort(strongestFirst);

#include <functional>
#include <vector>

#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "engine/scene/layer.h"
#include "engine/ui/tap_targets.h"

// What the strip asks of its cells. Only those in view need to hold pictures.
class QXScaleScrollViewCell : public QXTouchAbleSprite {
  public:
    virtual void inView(bool /*force*/) {}
    virtual void outView(bool /*force*/) {}
    virtual engine::Node* getDetail() { return engine::Layer::create(); }
};

class QXScaleScrollView : public engine::Layer, public engine::TapTargets {
  public:
    using Cell = QXScaleScrollViewCell;
    using Filter = std::function<bool(Cell*)>;
    // Whether the second must stand before the first.
    using Compare = std::function<bool(Cell* first, Cell* second)>;

    struct ShowInfo {
        int cellWidth = 114, gap = 6;
        int leftOffset = 195, bottomOffset = 0;  // the right lower corner of the focused cell
        int viewWidth = 720, viewHeight = 270;   // right of the focus slot
        int focusedWidth = 304;
        int step() const { return cellWidth + gap; }
        engine::Rect strip() const {
            return {0, 0, static_cast<float>(viewWidth + leftOffset),
                    static_cast<float>(viewHeight + bottomOffset)};
        }
    };

    static QXScaleScrollView* create();
    bool init() override;
    void setShowInfo(const ShowInfo& info) { info_ = info; }
    const ShowInfo& showInfo() const { return info_; }

    void list_Add(Cell* cell, bool layOutNow = true);
    void list_Remove(int index);
    void list_RemoveInFilter(int index);
    void list_RemoveAll();
    // The new one, if any, takes the old one's place.
    virtual void list_ReplaceCell(Cell* incoming, Cell* leaving);

    const std::vector<engine::Ref<Cell>>& getCellList() const { return cells_; }
    int getCellNum() const { return static_cast<int>(cells_.size()); }
    int getCellNumInFilter() const;
    // Null past the end.
    Cell* getCellByIndex(int index) const;
    Cell* getCellByIndexInFilter(int index) const;
    int getShowNum() const { return shown_; }

    // Null shows all. Scrolls to the first one.
    void setFilterFunc(Filter filter);
    void onSort(const Compare& mustFollow);
    // Of the cells on show; setting it does not scroll but jumps.
    int getSelectID() const { return selected_; }
    void setSelectID(int index);
    void list_Select(int index, float speed);
    void refresh() { layOut(); }

    enum class SelectType { focus, inPlace };  // what a tap on a small cell does
    void setSelectType(SelectType type) { selectType_ = type; }
    // Else the second of two quick taps on one place only scrolls there.
    void setTakesEveryTap(bool takes) { takesEveryTap_ = takes; }
    void setOpenDetailFlag(bool enabled, float scale = 1);
    void setDetailZorder(int z) { detailZ_ = z; }
    void setDetailIcon(bool shown, float x);
    // From then on list_TouchBegin, list_TouchMove and list_TouchEnd are called.
    void list_DealTouchEvent(bool deals) { dealsTouches_ = deals; }

    void onEnter() override;
    void update(float seconds) override;
    void visit(engine::Renderer& renderer, const engine::Affine& parent) override;
    std::optional<engine::Rect> clipBox() const override { return worldTransform().apply(info_.strip()); }
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override { touchEnded(touch); }
    std::vector<engine::Node*> tapTargets() const override { return {cells_.begin(), cells_.end()}; }

    // What it does about a tap, and about two quick ones.
    virtual void list_Click(int index);
    void list_DoubleClick(engine::Vec2 point);
    virtual void list_DoubleClickActiveCell(Cell*) {}
    // A cell has come into focus.
    virtual void list_CellActive(Cell*) {}
    // It rolls on after a throw.
    void list_Scrolling(float seconds);

  protected:
    bool takesEveryTap() const { return takesEveryTap_; }
    virtual void list_MoveAnimFinish();
    virtual void list_TouchBegin(engine::Touch*) {}
    // True: the move is not for scrolling.
    virtual bool list_TouchMove(engine::Touch*) { return false; }
    virtual void list_TouchEnd(engine::Touch*) {}

    bool passes(Cell* cell) const { return !filter_ || filter_(cell); }
    // The same cells in another order.
    void setCellList(std::vector<engine::Ref<Cell>> cells);
    void openDetail(Cell* cell);

  private:
    void adopt(Cell* cell);
    void layOut();
    void place(Cell* cell, int x, int slot);
    void showFocused(Cell* cell, int x, int slot);
    float scrolled() const { return strip_->position().x; }
    void scrollTo(float x) { strip_->setPosition({x, 0}); }
    int slotAt(engine::Vec2 point) const;
    void tap(engine::Vec2 point);
    void mark(int index);
    void settle();

    ShowInfo info_;
    // A script's filter, and a cell that leaves, may change it while it is walked.
    std::vector<engine::Ref<Cell>> cells_;
    Filter filter_;
    engine::Node* strip_ = nullptr;  // moves as far as the list is scrolled
    int shown_ = 0, selected_ = 0;
    SelectType selectType_ = SelectType::focus;
    bool snapping_ = false, rolling_ = false, takesEveryTap_ = false;
    bool layingOut_ = false, layOutDue_ = false;  // due: the filter has changed the list meanwhile

    static constexpr int noFinger = -1;
    int finger_ = noFinger;  // the first one; others are kept from what lies behind, but do nothing
    bool dealsTouches_ = false, moved_ = false;
    engine::Vec2 began_, lastTap_;
    float sinceTouch_ = 0, sinceTap_ = 1e6f;
    float speed_ = 0;  // points a frame of 1/30 second

    bool opensDetail_ = true;
    int detailZ_ = 1;
    engine::Weak<Cell> detailCell_;
    engine::Node* detailButton_ = nullptr;
};
