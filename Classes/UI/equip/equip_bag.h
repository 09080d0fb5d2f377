#pragma once
// The pieces that nobody wears, on three pages. Each stays in its place until it leaves the bag.

#include <array>

#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/icons/goods_icons.h"

class QXButton;

// One that its owner hears of.
EquipItem* createEquipIcon(EquipModel* piece, QXUIEventDelegate* owner);
// By damage, and by hit points when that is equal. Null is an empty place.
bool isBetter(const EquipModel* piece, const EquipModel* than);

class EquipBag : public engine::Node, public QXPageLayerDelegate {
  public:
    static constexpr int pages = 3, onPage = 14, places = pages * onPage, none = -1;

    static EquipBag* create(QXUIEventDelegate* owner) { return engine::make<EquipBag>(owner); }
    using Node::init;
    bool init(QXUIEventDelegate* owner);

    // Null where there is none.
    EquipItem* at(int place) const { return place == none ? nullptr : icons_[static_cast<size_t>(place)]; }
    int placeOf(const engine::Node* icon) const;
    int placeOf(int pieceId) const;
    bool isEmpty() const;
    int firstFree() const;
    // On the page that is seen, the free or the taken place that the rectangle covers best.
    int under(const engine::Rect& world, bool free) const;
    void put(EquipModel* piece, int place);
    void remove(int place);

    void onMoveEnded(QXPageLayer*) override { showArrows(); }

  private:
    template <class Matches>
    int firstWhere(const Matches& matches) const;
    void turn(int by);
    void showArrows();
    engine::Node* frame(int place) const;

    QXUIEventDelegate* owner_ = nullptr;
    QXPagedLayer* pager_ = nullptr;
    std::array<EquipItem*, places> icons_{};
    QXButton* arrows_[2] = {};
};
