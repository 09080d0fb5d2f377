#pragma once
// Fingers on the screen, and who is asked about them in which order: lower priority first, among equals
// the handler registered last. A targeted handler that claims a touch gets the rest of it; if it also
// swallows, nobody after it sees the touch. Handlers that take sets of touches come after all targeted ones.
// The second tap of a double tap is for what the first one touched, or for nobody: it was not meant for what
// has come to light beneath since, nor for what has opened above. Nor are those that follow as fast.

#include <algorithm>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/object.h"

namespace engine {

class Touch : public Object {
  public:
    static Touch* create(int id, Vec2 rawLocation);

    int id() const { return id_; }
    // In design points from the lower left.
    Vec2 location() const;
    Vec2 previousLocation() const;
    Vec2 startLocation() const;
    Vec2 delta() const { return location() - previousLocation(); }
    // In design points from the TOP left; the next move keeps the present one as previous.
    Vec2 rawLocation() const { return raw_; }
    void moveTo(Vec2 raw);
    // As if the finger had come down where it is now.
    void startHere() { rawStart_ = rawPrevious_ = raw_; }
    void setRawLocation(Vec2 raw, Vec2 rawPrevious);
    // Meant for what was there before: whoever claims it is told at once that it is cancelled.
    bool isBelated() const { return belated_; }

  private:
    friend class TouchDispatcher;
    int id_ = 0;
    Vec2 raw_, rawPrevious_, rawStart_;
    bool belated_ = false;
};

enum class TouchPhase { began, moved, ended, cancelled };

// Receives touches. Ends its registration by itself; a delegate that is an Object is kept alive while called.
class TouchDelegate {
  public:
    virtual ~TouchDelegate();

    // Targeted: true claims the touch.
    virtual bool touchBegan(Touch*) { return false; }
    virtual void touchMoved(Touch*) {}
    virtual void touchEnded(Touch*) {}
    virtual void touchCancelled(Touch*) {}

    // Standard: all fingers that changed, but for those that were swallowed or began without it.
    virtual void touchesBegan(const std::vector<Ref<Touch>>&) {}
    virtual void touchesMoved(const std::vector<Ref<Touch>>&) {}
    virtual void touchesEnded(const std::vector<Ref<Touch>>&) {}
    virtual void touchesCancelled(const std::vector<Ref<Touch>>&) {}
};

// One registration. Callbacks may change swallow and the owned touches: the dispatcher reads them afterwards.
class TouchHandler : public Object {
  public:
    TouchDelegate* delegate = nullptr;
    int priority = 0;
    bool swallow = false;
    std::vector<Ref<Touch>> owned;

    bool owns(const Touch* touch) const;
    void disown(const Touch* touch);

  private:
    friend class TouchDispatcher;
    bool active_ = true;
    unsigned bornInDispatch_ = 0;
};

class TouchDispatcher {
  public:
    // Registering again replaces the old registration and comes first among its equals.
    void addTargeted(TouchDelegate* delegate, int priority, bool swallow);
    void addStandard(TouchDelegate* delegate, int priority);
    void remove(const TouchDelegate* delegate);
    // It has ended: another one may get its address.
    void forget(const TouchDelegate* delegate);
    void removeAll();
    TouchHandler* find(const TouchDelegate* delegate) const;

    // In the order in which they are asked.
    const std::vector<Ref<TouchHandler>>& targeted() const { return targeted_; }
    // Cancels the touch for every other handler that owns it.
    void takeOver(const TouchDelegate* keeper, Touch* touch);
    // What a finger holds may be covered now, or mean something else. Whoever does this with a finger keeps
    // that one, and whoever takes sets of touches keeps them all.
    void cancelOthers();
    // What happens now is the player's doing, not the game's own.
    bool isTelling() const { return !told_.empty(); }

    void setEnabled(bool enabled) { enabled_ = enabled; }
    void dispatch(TouchPhase phase, const std::vector<Ref<Touch>>& touches);
    // Called every frame.
    void step(float seconds) { lastTap_.age += seconds; }

  private:
    void insert(std::vector<Ref<TouchHandler>>& list, TouchDelegate* delegate, int priority, bool swallow);
    Ref<TouchHandler> whomToAsk(TouchPhase phase, TouchHandler& registered, unsigned dispatch) const;
    bool swallowed(TouchPhase phase, Touch* touch, unsigned dispatch);
    struct Tap {
        Vec2 place;
        unsigned dispatch = 0;                 // 0: there was none
        const TouchDelegate* taker = nullptr;  // only to compare
        bool closedIt = false;
        float age = 0;
    };
    void remember(const Touch* touch, const TouchDelegate* taker, unsigned dispatch);
    bool isRepeatedBy(const Touch* touch) const;
    bool offer(TouchPhase phase, Touch* touch, TouchHandler& handler);
    void tell(TouchPhase phase, const std::vector<Ref<Touch>>& touches, TouchHandler& handler);

    std::vector<Ref<TouchHandler>> targeted_, standard_;
    std::vector<Ref<Touch>> told_;  // of which somebody is being told
    Tap lastTap_;
    bool enabled_ = true;
    unsigned dispatches_ = 0;
};

TouchDispatcher& touches();

}  // namespace engine
