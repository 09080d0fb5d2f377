#pragma once
// Who the player is and what he has, along the hub's upper edge.

#include "engine/render/progress_bar.h"
#include "engine/text/label.h"
#include "engine/text/picture_label.h"

class StatusPanel : public engine::Node {
  public:
    static StatusPanel* create() { return engine::make<StatusPanel>(); }
    bool init() override;
    // Takes everything from the models.
    void refresh();
    // Until the next point of energy; 0: none is on its way.
    void showEnergyClock(int seconds);

  private:
    void addPlayer();
    void addPurse();

    engine::ProgressBar* experience_ = nullptr;
    engine::Label *name_ = nullptr, *power_ = nullptr, *coins_ = nullptr, *energy_ = nullptr,
                  *ingots_ = nullptr, *energyClock_ = nullptr;
    engine::TextHolder *level_ = nullptr, *vip_ = nullptr;
};
