#pragma once
// The named animation sequences of one layout. The layout's root holds them as its user object.

#include <functional>

#include "engine/layout/document.h"
#include "engine/scene/node.h"

namespace engine {

class LayoutAnimations : public Object {
  public:
    using Completed = std::function<void(LayoutAnimations*, const std::string& sequence)>;

    // Runs in the root's time, from the start. Another one that is running stops without completing.
    // False when the layout has no such sequence.
    bool run(const std::string& sequence);
    void stop();
    // Empty while none runs.
    std::string running() const;
    // Null once it has ended.
    Node* root() const { return root_.get(); }
    // Called after each sequence that runs to its end.
    void onCompleted(Completed completed) { completed_ = std::move(completed); }

  private:
    friend class LayoutBuilder;
    struct NodeTrack {
        Weak<Node> node;
        layout::Track track;
    };
    void step(float seconds);
    void show() const;

    Weak<Node> root_;
    std::vector<layout::Sequence> sequences_;
    std::vector<NodeTrack> tracks_;
    Completed completed_;
    static constexpr size_t none = size_t(-1);
    size_t running_ = none;
    float elapsed_ = 0;
};

}  // namespace engine
