#pragma once
// Lies over a scene and shows the tutorial's current step there: it takes the touches that lead nowhere,
// leads the right ones to their aim, and goes on as soon as the step's event has happened. When a main step
// ends it stays empty; the next scene begins with the next one.

#include <string>
#include <vector>

#include "engine/scene/layer.h"
#include "engine/ui/listener.h"

struct QX2GuideData;
struct QX2GuideTalkData;
class QX2GuideNode;

// The scene to which the layer belongs, where the tutorial concerns it.
class QX2GuideDelegate {
  public:
    virtual ~QX2GuideDelegate() = default;
    virtual void finishMainStep() {}
    virtual void doStartDialog(const QX2GuideTalkData&) {}
    // A battle stands still while the player reads.
    virtual void pauseForGuide(bool /*pause*/) {}
};

class QX2GuideLayer : public engine::Layer {
  public:
    static constexpr int guidePriority = -141;

    QX2GuideLayer();
    ~QX2GuideLayer() override;
    using Layer::init;
    bool init(QX2GuideDelegate* owner);

    // The event for which the step on show waits; empty while there is none.
    std::string getCurTriggerName() const;
    bool isGuiding() const { return node_ != nullptr; }
    // True: the finger lifted here belongs to the tutorial, and what it hit does nothing. Else the touch may
    // have been moved to its aim.
    bool takesTap(engine::Touch* touch) const;
    // The battle is over, perhaps in the midst of a lesson: what is left of it would bar the way out.
    void battleEnded(bool won);
    const engine::Listener<QX2GuideDelegate>& owner() const { return owner_; }

    void onEntered() override;
    void onLeave() override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override { letGo(touch); }

  private:
    void loadGuideData(const QX2GuideData& step);
    engine::Ref<QX2GuideNode> takeNode();
    void removeNode();
    void goOn();
    void pauseBattle();
    // Fingers that the player may use go on to the game.
    void setSwallow(const engine::Touch* touch) const;
    void letGo(const engine::Touch* touch);

    engine::Listener<QX2GuideDelegate> owner_;
    engine::Ref<QX2GuideNode> node_;
    std::vector<int> followed_;
};
