#pragma once
// Takes every touch while it is visible, so that nothing beneath a dialog can be touched.

#include "engine/scene/layer.h"

class QXBlockTouchLayer : public engine::Layer {
  public:
    static QXBlockTouchLayer* create();
    virtual bool init();
    // Ahead of every menu.
    static constexpr int getBlockPriority() { return -129; }

    // It leaves at the end of a touch.
    void setTouchRemove(bool remove) { touchRemove_ = remove; }

    void onEnter() override;
    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;

  private:
    bool touchRemove_ = false;
};

// For every window that opens: no finger holds on to what lies beneath it.
void letGoBeneath();

// Widgets in such a layer must hear touches before it takes them: gives the priority for that, or the usual
// one where it is early enough.
int priorityWithin(const engine::Node* node, int usual);
