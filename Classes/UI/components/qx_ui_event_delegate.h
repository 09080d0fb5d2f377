#pragma once
// What widgets tell their owner. A screen derives from it besides its layer, overrides what it wants to hear
// and hands itself to the widgets; one that has ended is told nothing more.

#include <string>

#include "engine/input/touch.h"
#include "engine/ui/listener.h"

class QXUIEventDelegate {
  public:
    virtual ~QXUIEventDelegate() = default;

    // A tab, an option, a closing tip: by tag or position, as the widget says.
    virtual void indxClick(int /*index*/) {}
    virtual void indxDoubleClick(int /*index*/) {}
    virtual void nodeDoubleClick(engine::Node*) {}
    virtual void nodeDialogYesNo(engine::Node* /*dialog*/, bool /*yes*/) {}
    virtual bool nodeTouchBegan(engine::Touch*) { return true; }
    virtual void nodeTouchMoved(engine::Node*, engine::Touch*) {}
    virtual void nodeTouchEnded(engine::Node*, engine::Touch*) {}
    virtual void nodeTouchCancel(engine::Touch*) {}
    virtual void onUISort(int /*option*/) {}
    virtual void keyChecked(bool /*ticked*/) {}
    virtual void onChoose(int /*index*/) {}
    virtual void OnUIAnimSectionEnd(int /*id*/, const std::string& /*section*/) {}
};

// The same for the carousel of cards.
class ScaleScrollDelegate {
  public:
    virtual ~ScaleScrollDelegate() = default;
    virtual void list_Click(int /*index*/) {}
    virtual void list_MoveAnimFinish() {}
};

using UIListener = engine::Listener<QXUIEventDelegate>;

inline bool isTouchInNodeArea(const engine::Touch* touch, const engine::Node* node) {
    return node->worldBox().contains(touch->location());
}
