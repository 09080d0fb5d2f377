#pragma once
// Lies over a scene and shows one step of a tutorial there: it takes the touches that lead nowhere, and leads
// the right ones to their aim. Which step comes next is up to the tutorial.

#include <string>
#include <vector>

#include "engine/scene/layer.h"
#include "engine/ui/listener.h"

struct QX2GuideTalkData;
class QX2GuideNode;

// The scene to which the overlay belongs, where the tutorial concerns it.
class QX2GuideDelegate {
  public:
    virtual ~QX2GuideDelegate() = default;
    virtual void finishMainStep() {}
    virtual void doStartDialog(const QX2GuideTalkData&) {}
    // A battle stands still while the player reads.
    virtual void pauseForGuide(bool /*pause*/) {}
};

class GuideOverlay : public engine::Layer {
  public:
    static constexpr int guidePriority = -141;

    GuideOverlay();
    ~GuideOverlay() override;

    // The event for which the step on show waits; empty while there is none.
    std::string getCurTriggerName() const;
    bool isGuiding() const { return node_ != nullptr; }
    // True: the finger lifted here belongs to the tutorial, and what it hit does nothing. Else the touch may
    // have been moved to its aim.
    bool takesTap(engine::Touch* touch) const;
    // The battle is over, perhaps in the midst of a lesson: what is left of it would bar the way out.
    virtual void battleEnded(bool won) = 0;
    const engine::Listener<QX2GuideDelegate>& owner() const { return owner_; }

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override { letGo(touch); }

  protected:
    engine::Listener<QX2GuideDelegate> owner_;
    engine::Ref<QX2GuideNode> node_;

    // Fingers that the player may use go on to the game.
    void setSwallow(const engine::Touch* touch) const;

  private:
    void letGo(const engine::Touch* touch);

    std::vector<int> followed_;
};
