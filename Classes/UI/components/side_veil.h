#pragma once
// What lies beneath a dialog is darkened, so that the dialog alone is read.

#include "engine/scene/node.h"

// Over the game and the pictures beside it. Call it before the dialog gets anything else.
engine::Node* addVeil(engine::Node* dialog);

// The pictures beside the game alone. Several veils make them darker still; a screen that lies over the
// dialog with pictures of its own has them bright.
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
