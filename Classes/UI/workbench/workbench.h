#pragma once
// Every facility of the engine on a few pages, chosen by the tabs on the left: the place to see how a thing
// looks and behaves. Reached by `open Workbench` in scripted play.

#include "engine/scene/layer.h"

class Workbench : public engine::Scene {
  public:
    static Workbench* create(size_t page = 0);
    bool init(size_t page);
    void showPage(size_t page);

  private:
    engine::Node* tabs_ = nullptr;
    engine::Node* page_ = nullptr;
};

namespace workbench {
// A fight of that many squads on each side, which nobody ends.
void openMelee(int squadsOfEach);
}  // namespace workbench
