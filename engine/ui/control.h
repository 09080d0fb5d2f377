#pragma once
// What the player presses: keeps the looks' state, follows one finger and tells handlers what it does.
// Takes touches at priority 1 until setTouchPriority() registers it elsewhere.

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/layer.h"

namespace engine {

enum class ControlState { normal = 1, highlighted = 2, disabled = 4, selected = 8 };

// A mask: handlers can ask for several. Scripts and layout files use the numbers.
enum class ControlEvent : unsigned {
    none = 0,
    touchDown = 1,
    dragInside = 2,
    dragOutside = 4,
    dragEnter = 8,
    dragExit = 16,
    upInside = 32,
    upOutside = 64,
    cancel = 128,
    valueChanged = 256,
    all = ~0u
};
constexpr ControlEvent operator|(ControlEvent a, ControlEvent b) {
    return ControlEvent(unsigned(a) | unsigned(b));
}
constexpr ControlEvent operator&(ControlEvent a, ControlEvent b) {
    return ControlEvent(unsigned(a) & unsigned(b));
}

class Control : public Layer {
  public:
    using Handler = std::function<void(Control* sender, ControlEvent event)>;
    static constexpr int defaultPriority = 1;

    static Control* create();
    Control();

    void on(ControlEvent events, Handler handler);
    // Ends with its owner, who is kept alive while the handler runs.
    void on(ControlEvent events, Object* owner, Handler handler);
    template <class T>
    void on(ControlEvent events, T* owner, void (T::*method)(Control*, ControlEvent)) {
        on(events, owner,
           [owner, method](Control* sender, ControlEvent event) { (owner->*method)(sender, event); });
    }
    void off(const Object* owner, ControlEvent events = ControlEvent::all);
    // Calls the handlers; also for taps that come from elsewhere than a finger.
    void send(ControlEvent event);

    virtual void setEnabled(bool enabled);
    virtual void setSelected(bool selected);
    virtual void setHighlighted(bool highlighted);
    bool enabled() const { return enabled_; }
    bool selected() const { return selected_; }
    bool highlighted() const { return highlighted_; }
    // Disabled counts before selected, selected before highlighted.
    ControlState state() const;

    virtual bool isInside(const Touch* touch) const;

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;
    void setTouchEnabled(bool enabled) override;
    void onLeave() override;

  protected:
    // The state has changed: show it.
    virtual void refresh() {}
    bool pressed() const { return finger_ != noFinger; }
    bool isPressedBy(const Touch* touch) const { return pressed() && finger_ == touch->id(); }

  private:
    struct Target {
        ControlEvent events;
        bool owned;
        Weak<Object> owner;
        Handler handler;
    };
    static constexpr int noFinger = -1;

    bool canBePressed() const;
    void letGo();

    std::vector<std::shared_ptr<Target>> targets_;
    bool enabled_ = true, selected_ = false, highlighted_ = false;
    int finger_ = noFinger;
};

}  // namespace engine
