#pragma once
// All generals there are, by stars, in colour those whom the player has ever had. A tap opens the general's
// page.

#include <vector>

#include "Classes/UI/components/qx_button.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/scene/layer.h"

class ListView;

struct ModelNation {
    int modelId, nation_id, star_level;
};
// Whether a goes first.
bool compareMn(const ModelNation& a, const ModelNation& b);

class IllustratedHandbookView : public engine::Layer, public SigsinalBase {
  public:
    static IllustratedHandbookView* create(bool fromScript) {
        return engine::make<IllustratedHandbookView>(fromScript);
    }
    using Layer::init;
    bool init(bool fromScript);

    // 0: all. Shown from the top.
    void showInfo(int nation);
    const std::vector<ModelNation>& shown() const { return shown_; }
    ListView* list() const { return list_; }

    void update(float seconds) override;
    void onSlot2FireInt(SIGNAL_EVENT_MSG event, int value) override;

  private:
    void addTabs();
    void fillRow(engine::Node* row, size_t index);
    bool isKnown(int modelId) const;
    void openDetail(int modelId);
    void leave() const;

    std::vector<ModelNation> generals_, shown_;
    std::vector<int> owned_;  // ever, by model id
    ListView* list_ = nullptr;
    QXButton* close_ = nullptr;
    engine::Vec2 lastOffset_;
    float still_ = 0;  // seconds since the list moved
    bool fromScript_ = false;
};
