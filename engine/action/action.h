#pragma once
// Actions change a node over time. One action runs on one node; copy() gives an independent one.
// Factories and composites stand in actions.h.

#include "engine/scene/node.h"

namespace engine {

class Action : public Object {
  public:
    static constexpr int noTag = -1;

    virtual void start(Node* target) { target_ = target; }
    virtual void step(float seconds) = 0;
    virtual bool done() const = 0;
    virtual void stop() { target_ = nullptr; }
    // A fresh action of the same kind, not started, owned by the frame.
    virtual Action* copy() const = 0;

    Node* target() const { return target_; }
    Action* setTag(int tag) {
        tag_ = tag;
        return this;
    }
    int tag() const { return tag_; }

  private:
    friend class ActionRunner;
    friend class Node;
    Node* target_ = nullptr;  // the node holds its actions
    int tag_ = noTag;
    unsigned bornInStep_ = 0;
};

// Takes a fixed time; progress goes from 0 to 1. Instant actions are those of no duration.
class TimedAction : public Action {
  public:
    float duration() const { return duration_; }
    float elapsed() const { return elapsed_; }
    // Itself and all that runs within it, each as often as it stands there.
    size_t size() const { return size_; }
    void start(Node* target) override;
    void step(float seconds) override;
    bool done() const override { return started_ && elapsed_ >= duration_; }
    // Sets the target to the state at that progress.
    virtual void progress(float /*part*/) {}
    // The same way back, owned by the frame; null where there is none.
    virtual TimedAction* reversed() const { return nullptr; }

  protected:
    explicit TimedAction(float duration = 0) : duration_(duration) {}
    void contain(const TimedAction& part) { size_ += part.size_; }

  private:
    const float duration_;
    float elapsed_ = 0;
    size_t size_ = 1;
    bool started_ = false;
};

// Steps the actions of all nodes that are on stage.
class ActionRunner {
  public:
    void step(float seconds);
    void add(Node* node);
    void remove(Node* node);

  private:
    friend class Node;
    void stepNode(Node& node, float seconds);
    void compact();
    std::vector<Node*> nodes_;  // null where a node left
    unsigned steps_ = 0;
    bool stepping_ = false;
};

ActionRunner& actionRunner();

}  // namespace engine
