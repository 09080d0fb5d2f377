#pragma once
// The souls of generals that the player has gathered: enough of them become the general. Universal souls
// stand in for a third at most, and the player says which ones go first.

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "Classes/model/chip_model.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

class CardChipExchangeAck;
class DeleteItem;
class ObjectPropUpdate;
class ListView;

class JiangHunView : public engine::Layer, public QXUIEventDelegate {
  public:
    static JiangHunView* create() { return engine::make<JiangHunView>(); }
    bool init() override;
    // An option of the list of orders: most stars, fewest stars, one nation, all.
    void onUISort(int option) override;
    const std::vector<engine::Ref<ChipModel>>& shown() const { return shown_; }

  private:
    void goodsGone(const DeleteItem&) { refresh(); }
    void playerChanged(const ObjectPropUpdate&) { refresh(); }
    void refresh();
    void fillRow(engine::Node* row, size_t index);
    void addSouls(engine::Node* row, ChipModel& souls, float x);
    void askForOrder();
    void exchange(int dbId);
    void send(int dbId, bool universalFirst);
    void exchanged(const CardChipExchangeAck& answer);

    std::vector<engine::Ref<ChipModel>> shown_;
    int order_ = 0;
    ListView* list_ = nullptr;
    engine::Label *universal_ = nullptr, *nothing_ = nullptr;
    bool isCalling_ = false;
};
