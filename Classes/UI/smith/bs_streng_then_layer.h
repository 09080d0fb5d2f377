#pragma once
// The smith's first room: he strengthens a piece of equipment for coins, opens its sockets, and buys what
// nobody wears.

#include <set>

#include "Classes/UI/smith/piece_list.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

class EnhanceEquipAck;
class EquipComposeAck;
class EquipMakeSlotAck;
class GoodsPropUpdate;
class ObjectPropUpdate;
class PieceView;
class QXButton;
class SaleGoodsAck;

class BsStrengThenLayer : public engine::Layer {
  public:
    // With that piece before the player, if he has it.
    static BsStrengThenLayer* create(int pieceId = 0) { return engine::make<BsStrengThenLayer>(pieceId); }
    using Layer::init;
    bool init(int pieceId);

    PieceList* list() const { return list_; }
    void strengthen();
    void askToSell(int pieceId);

    // Several pieces at once: ticked first, then sold together.
    void switchToOneKeySellMode(bool on);
    void tick(int pieceId);
    void askToSellTicked();

  private:
    enum Button { equipmentTag = 1, strengthenTag, sellSeveralTag, sellTag, keepTag };
    void addChoices();
    void addNumbers();
    void pressed(int tag);
    void fillRow(engine::Node* row, const EquipModel& piece);
    void socketTapped(int slot);

    void refresh();
    void showNumbers();
    void showNews();
    void showSellMode();
    // One request a piece; what has been put on meanwhile stays.
    void sell(const std::set<int>& ids);

    void strengthened(const EnhanceEquipAck& answer);
    void sold(const SaleGoodsAck& answer);
    void socketOpened(const EquipMakeSlotAck& answer);
    void goodsChanged(const GoodsPropUpdate& change);
    void playerChanged(const ObjectPropUpdate&) { refresh(); }
    void composed(const EquipComposeAck&) { showNews(); }

    PieceList* list_ = nullptr;
    PieceView* piece_ = nullptr;
    engine::Node *numbers_ = nullptr, *news_ = nullptr, *hint_ = nullptr;
    engine::Label *owned_ = nullptr, *cost_ = nullptr;
    QXButton *strengthen_ = nullptr, *sellSeveral_ = nullptr, *sell_ = nullptr, *keep_ = nullptr;
    bool selling_ = false;
    std::set<int> ticked_;
    int price_ = 0;  // of the last sale that the player agreed to
};

// What one more level costs.
int costToStrengthen(const EquipModel& piece);
// Whether the player has all parts of some piece of equipment.
bool showXiaoYuanDian();
