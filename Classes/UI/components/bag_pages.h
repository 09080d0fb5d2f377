#pragma once
// Pages of framed places, each with room for one icon, and arrows to turn them.

#include <vector>

#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/components/touch_icon.h"

class QXButton;

class BagPages : public engine::Node, public QXPageLayerDelegate {
  public:
    struct Layout {
        int pages, columns, rows;
        engine::Size page;
        engine::Vec2 pageAt, firstPlaceAt, step;  // the first place on its page, in the upper left
        engine::Vec2 dotsAt, arrowsAt[2];
    };
    static constexpr int none = -1;

    using Node::init;
    bool init(const Layout& layout);

    int places() const { return static_cast<int>(icons_.size()); }
    // Null where there is none.
    TouchIcon* iconAt(int place) const {
        return place == none ? nullptr : icons_[static_cast<size_t>(place)];
    }
    int placeOf(const engine::Node* icon) const;
    bool isEmpty() const;
    int firstFree() const;
    // On the page that is seen, the free or the taken place that the rectangle covers best.
    int under(const engine::Rect& world, bool free) const;
    // The finger turns the page; what it carries out of the bag goes upwards.
    bool isSwipe(const engine::Node* icon, const engine::Touch& touch) const;
    void put(TouchIcon* icon, int place);
    void remove(int place);

    void onMoveEnded(QXPageLayer*) override { showArrows(); }

  protected:
    template <class Matches>
    int firstWhere(const Matches& matches) const {
        const auto found = std::find_if(icons_.begin(), icons_.end(), matches);
        return found == icons_.end() ? none : static_cast<int>(found - icons_.begin());
    }

  private:
    void turn(int by);
    void showArrows();
    engine::Node* frame(int place) const;

    int onPage_ = 0;
    QXPagedLayer* pager_ = nullptr;
    std::vector<TouchIcon*> icons_;
    QXButton* arrows_[2] = {};
};
