#pragma once
// Gems and sockets. A gem is carried from the bag into a socket, back, into another socket, or onto another
// gem, which merges them. What is shown follows from what the player owns: it changes with the servers'
// answer.

#include <optional>

#include "Classes/UI/components/carried_icon.h"
#include "Classes/UI/gem/gem_bag.h"
#include "Classes/UI/gem/gem_rules.h"
#include "engine/scene/layer.h"

class DeleteItem;
class EquipMakeSlotAck;
class GoodsContainer;
class GoodsPropUpdate;
class PieceList;
class PieceView;

class BsInlayLayer : public engine::Layer, public QXUIEventDelegate {
  public:
    enum E_ReturnLayer { toSmith = 1, toGemHouse, toSmithFromRank };
    // With that piece before the player, if he has it.
    static BsInlayLayer* create(E_ReturnLayer returnTo, int pieceId) {
        return engine::make<BsInlayLayer>(returnTo, pieceId);
    }
    using Layer::init;
    bool init(E_ReturnLayer returnTo, int pieceId);

    PieceList* list() const { return list_; }
    PieceView* piece() const { return piece_; }
    GemBag* bag() const { return bag_; }
    void askToMergeAll();

    void nodeTouchMoved(engine::Node* icon, engine::Touch* touch) override;
    void nodeTouchEnded(engine::Node* icon, engine::Touch* touch) override;
    void nodeTouchCancel(engine::Touch* touch) override { carried_.letGo(touch); }

  private:
    void addChoices();
    void leave();
    void refresh();
    void socketTapped(int slot);

    GemPlace placeOf(const GemItem* icon) const;
    void drop(GemItem* icon, engine::Vec2 at);
    void dropOnSocket(GemItem* icon, int slot);
    void askToMerge(GemItem* carried, GemItem* target);
    void setGem(GemItem* icon, int slot);
    void takeOut(int slot);
    void send(const MergeRequest& request);
    template <class Answer>
    void answered(const Answer& answer);
    template <MessageId id>
    void hearAnswer();
    void takenOut(const class EquipUnEmbedStoneAck& answer);
    void socketOpened(const EquipMakeSlotAck& answer);
    // While an answer is on its way, a gem may be known in both its places.
    bool awaitsAnswer() const;
    void goodsChanged(const GoodsPropUpdate&) { followPush(); }
    void goodsGone(const DeleteItem&) { followPush(); }
    void goodsCame(const GoodsContainer&) { followPush(); }
    void followPush();

    E_ReturnLayer returnTo_ = toSmith;
    PieceList* list_ = nullptr;
    PieceView* piece_ = nullptr;
    GemBag* bag_ = nullptr;
    engine::Label* totals_ = nullptr;
    CarriedIcon carried_{this};
    std::optional<MergeEffect> effect_;  // until the answer
};
