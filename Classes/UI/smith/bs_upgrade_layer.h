/*
 * Declares the layer that shows one piece of equipment on its way to the next rank. It keeps the
 * piece's id rather than a pointer, and piece() hands out the model. Notices about goods, deleted
 * items and the player all end in the same refresh().
 */
#pragma once
// The next rank of a piece of equipment: what it becomes, what that takes, and where to find it.

#include <vector>

#include "engine/scene/layer.h"

class DeleteItem;
class EquipModel;
class GoodsPropUpdate;
class ListView;
class ObjectPropUpdate;
class UpgradeEquipAck;

class BsUpgradeLayer : public engine::Layer {
  public:
    // Counting starts at 1, so a screen argument of 0 equals neither value.
    enum E_ReturnLayer { RETURN_STRENG = 1, RETURN_INLAY };
    static BsUpgradeLayer* create(int pieceId, E_ReturnLayer returnTo) {
        return engine::make<BsUpgradeLayer>(pieceId, returnTo);
    }
    using Layer::init;
    bool init(int pieceId, E_ReturnLayer returnTo);

    void forge();
    void goback();

  private:
    // The piece itself comes first.
    struct Material {
        int id, need;
    };
    EquipModel* piece() const;
    void itemModelsReLoad();
    void refresh();
    void showRank(engine::Node* place, EquipModel& piece);
    void fillRow(engine::Node* row, size_t index);
    void find(size_t index);

    void forged(const UpgradeEquipAck& answer);
    // What the notice says is not read: here and in the next two, its arrival alone brings the
    // refresh.
    void goodsChanged(const GoodsPropUpdate&) { refresh(); }
    void goodsGone(const DeleteItem&) { refresh(); }
    void playerChanged(const ObjectPropUpdate&) { refresh(); }

    int pieceId_ = 0;
    E_ReturnLayer returnTo_ = RETURN_STRENG;
    std::vector<Material> materials_;
    engine::Node* ranks_ = nullptr;
    ListView* list_ = nullptr;
};
