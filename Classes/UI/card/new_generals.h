#pragma once
// Generals who have just joined the player, dealt onto the table one after the other. Then a tap sends him
// on.
//   auto* guests = NewGenerals::create();
//   guests->add(modelId);
//   addChild(guests);

#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"

class NewGenerals : public QXBlockTouchLayer {
  public:
    static NewGenerals* create() { return engine::make<NewGenerals>(); }
    bool init() override;
    // Before it is shown.
    void add(int modelId) { models_.push_back(modelId); }
    void onEnter() override;

  private:
    void deal(int modelId, size_t place);

    std::vector<int> models_;
};
