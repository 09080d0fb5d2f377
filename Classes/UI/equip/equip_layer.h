#pragma once
// What the generals wear. The general in focus has four places, the bag below holds what nobody wears, and
// pieces are dragged, tapped twice, or chosen all at once. Everything shown follows from what the player
// owns: a change that the servers refuse leaves no trace.

#include <array>
#include <map>

#include "Classes/UI/components/carried_icon.h"
#include "Classes/UI/equip/equip_bag.h"
#include "Classes/model/card_model.h"
#include "Classes/model/equip_model.h"
#include "engine/scene/layer.h"

class CardPicker;
class DeleteItem;
class ObjectPropUpdate;
class OnEquipAck;
class SaleGoodsAck;
class UINumber;
class UnEquipAck;
class WjwNameHead;

class EquipLayer : public engine::Layer, public QXUIEventDelegate {
  public:
    // With that general in focus, if the player has him.
    static EquipLayer* create(int cardId) { return engine::make<EquipLayer>(cardId); }
    using Layer::init;
    bool init(int cardId);

    EquipBag* bag() const { return bag_; }
    CardPicker* generals() const { return generals_; }
    // Null where he wears nothing; positions count from 1, and a piece that the tables don't know has none.
    EquipItem* worn(int position) const {
        const size_t place = static_cast<size_t>(position) - 1;
        return place < worn_.size() ? worn_[place] : nullptr;
    }
    // By position: the strongest that the general in focus wears or could take from the bag.
    std::array<EquipItem*, EquipModel::positions> best() const;

    // From the bag onto the general in focus, or back.
    void changeItemPos(EquipItem* icon);
    void oneKeyEquip();
    void oneKeyToUnEquipItem();
    void sellEquipItem(const EquipItem* icon);

    void nodeTouchMoved(engine::Node* icon, engine::Touch* touch) override;
    void nodeTouchEnded(engine::Node* icon, engine::Touch* touch) override;
    void nodeTouchCancel(engine::Touch* touch) override;
    void nodeDoubleClick(engine::Node*) override { tappedTwice_ = true; }

  private:
    enum Button { trainTag = 1, smithTag, wearBestTag, takeOffTag, soulsTag };
    void addPlaces();
    void pressed(int tag);
    void selectChange(CardModel* card);
    void showPower(bool rolling);

    // What is worn and what is in the bag.
    void refresh();
    void refreshBag();
    void refreshWorn();
    void markBest();

    // Dragging.
    void drop(EquipItem* icon, engine::Vec2 at);
    void dropOnBag(EquipItem* icon, const engine::Rect& place);
    void putBack();
    void forgetTap();
    void showTips(EquipItem* icon);
    // When the piece leaves its place.
    void closeWith(engine::Node* popup, EquipItem* icon);
    void letGoOfWhatLeft();
    void askToSell(EquipItem* icon);

    // Requests and their answers.
    void toEquipItem(EquipItem* icon);
    // Into that place of the bag, or the first free one.
    void unEquipItem(EquipItem* icon, int place = EquipBag::none);
    bool hasRoomToWear() const;
    void equipped(const OnEquipAck& answer);
    void unequipped(const UnEquipAck& answer);
    void sold(const SaleGoodsAck& answer);
    void removed(const DeleteItem&) { refresh(); }
    void playerChanged(const ObjectPropUpdate&);
    void generalGone(const int& dbId);

    CardPicker* generals_ = nullptr;
    WjwNameHead* head_ = nullptr;
    UINumber* power_ = nullptr;
    EquipBag* bag_ = nullptr;
    std::array<engine::Node*, EquipModel::positions> places_{};
    std::array<EquipItem*, EquipModel::positions> worn_{};
    engine::Ref<CardModel> current_;
    std::map<int, int> returnsTo_;  // by piece: its place in the bag, once it is there again

    CarriedIcon carried_{this};
    engine::Node* welcome_ = nullptr;  // around the place that takes the carried piece
    engine::Ref<EquipItem> tapped_;    // until it is clear that no second tap follows
    bool tappedTwice_ = false;
    engine::Weak<engine::Node> popup_;
    engine::Ref<EquipItem> popupSubject_;
};

// The order of the bag when it is opened: whether a goes first.
bool compareEquipEm(const EquipModel* a, const EquipModel* b);
