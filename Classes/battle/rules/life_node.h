#pragma once
// What buildings and squads have in common: a side, hit points, being selected, and their end.

#include <functional>

#include "Classes/battle/rules/target_node.h"
#include "Classes/model/qx_player.h"

class Battle;

class QXLifeNode : public TargetNode {
  public:
    QXLifeNode(Battle& battle, Kind kind, OWNER owner) : TargetNode(kind), battle_(battle), owner_(owner) {}
    Battle& battle() const { return battle_; }

    // Below 0: damage. True when that was the end.
    virtual bool changeHP(int amount, QXLifeNode* source, bool showNumber) = 0;
    // Where others go to reach it.
    virtual Vec2 getGamePosition() { return getPosition(); }

    // Dead ones are swept at the end of the step; every search passes them over.
    bool dead() const { return dead_; }
    void markDead() { dead_ = true; }

    OWNER getOwner() const { return owner_; }
    virtual void setOwner(OWNER owner) { owner_ = owner; }
    PROPERTY(int, HPMax, 0)

    bool isSelected() const { return selected_; }
    void selected() { selected_ = true; }
    void unselected() { selected_ = false; }
    void setActiveFunc(std::function<void()> function) { onActive_ = std::move(function); }
    void activate() {
        if (onActive_) onActive_();
    }

  protected:
    // Once a second. The rest of a second is dropped.
    bool secondPassed(float seconds) {
        second_ += seconds;
        if (second_ < 1) return false;
        second_ = 0;
        return true;
    }

  private:
    Battle& battle_;
    OWNER owner_;
    std::function<void()> onActive_;
    float second_ = 0;
    bool dead_ = false, selected_ = false;
};
