#pragma once
// For dialogs that darken the game: darkens the pictures beside it as well. Several make them darker still;
// a screen that lies over the dialog with pictures of its own has them bright.

#include "engine/scene/node.h"

class SideVeil : public engine::Node {
  public:
    // Up to 255, which is black.
    static SideVeil* create(int opacity) { return engine::make<SideVeil>(opacity); }
    using Node::init;
    bool init(int opacity);

    void onEnter() override;
    void onLeave() override;

  private:
    static void darken();

    size_t pictures_ = 0;  // the pair that it lies over
};
