#pragma once
// A layer for scripts: its touches, keys and its life on stage go to their functions.

#include "engine/scene/layer.h"
#include "engine/script/script_value.h"

namespace engine {

class ScriptLayer : public Layer {
  public:
    static ScriptLayer* create();

    // Called with "began", "moved", "ended" or "cancelled" and the point; true claims a touch that began.
    void setTouchHandler(const ScriptFunction& handler);
    // Called with "back" or "menu".
    void setKeyHandler(const ScriptFunction& handler);
    // Called with "enter", "entered", "leaving" or "leave".
    void setStageHandler(const ScriptFunction& handler) { stageHandler_ = handler; }

    bool touchBegan(Touch* touch) override { return tellTouch("began", touch); }
    void touchMoved(Touch* touch) override { tellTouch("moved", touch); }
    void touchEnded(Touch* touch) override { tellTouch("ended", touch); }
    void touchCancelled(Touch* touch) override { tellTouch("cancelled", touch); }
    void keyBack() override { tell(keyHandler_, "back"); }
    void keyMenu() override { tell(keyHandler_, "menu"); }
    void onEnter() override;
    void onEntered() override;
    void onLeaving() override;
    void onLeave() override;

  private:
    bool tellTouch(const char* event, Touch* touch);
    // By value: the script may replace the handler that is running.
    static void tell(ScriptFunction handler, const char* event) { handler({event}, 0); }
    ScriptFunction touchHandler_, keyHandler_, stageHandler_;
};

}  // namespace engine
