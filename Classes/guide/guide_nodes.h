#pragma once
// What a step of the tutorial shows, and which fingers it leaves to the game.

#include <vector>

#include "Classes/guide/guide_steps.h"
#include "engine/scene/node.h"

class GuideOverlay;

enum class FingerUse {
    free,      // the game's alone
    followed,  // the game's, and the step watches it
    taken
};

class QX2GuideNode : public engine::Node {
  public:
    static QX2GuideNode* create(const QX2GuideData& step, GuideOverlay& layer);
    using Node::init;
    bool init(const QX2GuideData& step, GuideOverlay& layer);
    const QX2GuideData& step() const { return step_; }
    const engine::Rect& area(size_t index) const { return areas_[index]; }

    virtual FingerUse fingerDown(engine::Touch*) { return FingerUse::free; }
    virtual void fingerMoved(engine::Touch*) {}
    // True: the game must not act on it. Both the layer and the game ask, so the answer must last.
    virtual bool takesFingerUp(engine::Touch*) { return false; }

  protected:
    virtual void build() {}
    GuideOverlay& layer() const { return *layer_; }
    const std::vector<engine::Rect>& areas() const { return areas_; }

  private:
    QX2GuideData step_;  // the tables may be read anew meanwhile
    GuideOverlay* layer_ = nullptr;
    std::vector<engine::Rect> areas_;  // on the screen
};
