#pragma once
// Nodes that show their children in part only: inside their own rectangle, or inside (or outside) a shape.

#include "engine/scene/node.h"

namespace engine {

// Cuts at its content rectangle. Turned, it cuts at the box around it.
class ClipNode : public Node {
  public:
    static ClipNode* create(Size size);
    void visit(Renderer& renderer, const Affine& parent) override;
    std::optional<Rect> clipBox() const override { return worldBox(); }
};

// Cuts at what another tree of nodes covers. Without one everything is shown.
class MaskNode : public Node {
  public:
    static MaskNode* create(Node* shape = nullptr);

    // Not a child: it is placed in this node, lives on stage with it, and is never seen itself.
    void setShape(Node* shape);
    Node* shape() const { return shape_; }
    // Shows what lies outside the shape.
    void setInverted(bool inverted) { inverted_ = inverted; }
    bool inverted() const { return inverted_; }
    // Pixels of the shape count when their alpha, 0 to 1, is above it.
    void setAlphaThreshold(float threshold) { alphaThreshold_ = threshold; }
    float alphaThreshold() const { return alphaThreshold_; }

    void onEnter() override;
    void onEntered() override;
    void onLeaving() override;
    void onLeave() override;
    void cleanUp() override;
    void visit(Renderer& renderer, const Affine& parent) override;
    // Around a shape that has a size; holes are not told.
    std::optional<Rect> clipBox() const override;

  private:
    Ref<Node> shape_;
    bool inverted_ = false;
    float alphaThreshold_ = 0;
};

}  // namespace engine
