#pragma once
// A window onto a larger container that the finger drags, with inertia and elastic ends. Its content size is
// the window. The offset is the container's position: (0, 0) shows its lower left corner, and
// (0, window height - container height) its top.

#include "engine/scene/layer.h"
#include "engine/ui/listener.h"

namespace engine {

class ScrollView;

// Hears of every movement: dragging, gliding, springing back, and offsets set by the program.
class ScrollDelegate {
  public:
    virtual ~ScrollDelegate() = default;
    virtual void scrolled(ScrollView*) {}
    // The finger has let go and nothing moves any more, unless it must still spring back.
    virtual void scrollStopped(ScrollView*) {}
};

enum class ScrollDirection { horizontal, vertical, both };

class ScrollView : public Layer {
  public:
    static ScrollView* create(Size window, Node* container = nullptr);
    ScrollView();
    // Without a container it makes an empty one.
    virtual bool init(Size window, Node* container);
    using Node::init;

    // Children added to the view go into the container; look them up there.
    void setContainer(Node* container);
    Node* container() const { return container_; }
    virtual void setContainerSize(Size size);
    Size containerSize() const;

    void setDirection(ScrollDirection direction) { direction_ = direction; }
    ScrollDirection direction() const { return direction_; }
    // Off: the ends are hard.
    void setBounces(bool bounces) { bounces_ = bounces; }
    bool bounces() const { return bounces_; }
    void setClips(bool clips) { clips_ = clips; }
    bool clips() const { return clips_; }
    std::optional<Rect> clipBox() const override { return clips_ ? std::optional(worldBox()) : std::nullopt; }
    void setDelegate(ScrollDelegate* delegate) { delegate_ = delegate; }

    // May lie outside the range when the view bounces: the next drag brings it back.
    void setOffset(Vec2 offset);
    void setOffsetAnimated(Vec2 offset, float seconds = springSeconds);
    Vec2 offset() const;
    // Where the container rests; a container smaller than the window stays at its upper left.
    virtual Vec2 minOffset() const;
    virtual Vec2 maxOffset() const;
    Vec2 inRange(Vec2 offset) const;
    void stopScrolling();
    bool touched() const { return finger_ != noFinger; }
    // From the moment a finger has moved the container until it lets go.
    bool dragging() const { return dragging_; }

    // Open to layers that take the touches themselves and hand them on.
    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;
    void setTouchEnabled(bool enabled) override;
    void onLeave() override;

    using Layer::addChild;
    void addChild(Node* child, int z, int tag) override;
    void removeChild(Node* child, bool cleanUp = true) override;
    void removeAllChildren(bool cleanUp = true) override;
    void visit(Renderer& renderer, const Affine& parent) override;

  protected:
    static constexpr float springSeconds = 0.15f;

    // The offset has changed. Heirs call the base, which tells the delegate.
    virtual void didScroll();

  private:
    enum class Motion { none, glide, animation };
    static constexpr int noFinger = -1;

    bool isTouchedBy(const Touch* touch) const { return touched() && finger_ == touch->id(); }
    void moveContainer(Vec2 offset);
    Vec2 alongDirection(Vec2 move) const;
    // The nearest offset in the range, moving only along the view's direction.
    Vec2 restFrom(Vec2 offset) const;
    void letGo();
    void startMotion(Motion motion);
    void step(float seconds);
    void glide();
    void comeToRest();
    void animate(float seconds);
    void settle();

    Ref<Node> container_;
    ScrollDirection direction_ = ScrollDirection::both;
    bool bounces_ = true, clips_ = true;
    Listener<ScrollDelegate> delegate_;

    int finger_ = noFinger;
    bool dragging_ = false;
    Vec2 touchStart_, lastTouch_;
    // Of the last move; the glide goes on with it, a frame at a time.
    Vec2 speed_;

    Motion motion_ = Motion::none;
    bool wasMoving_ = false;
    Vec2 from_, to_;
    float duration_ = 0, elapsed_ = 0;
};

// The point lies outside something that clips the node: nobody sees the node there.
bool isClippedAway(const Node* node, const Touch* touch);
// A finger drags a scroll view that the node is in: what looked like a tap on the node is none.
bool isDraggedAlong(const Node* node);

}  // namespace engine
