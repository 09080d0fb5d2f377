#pragma once
// What a scene is made of: a place in the tree, with actions and timers that run while it is on stage.
// Children with z below 0 are drawn first, then the node itself, then its other children.

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/object.h"
#include "engine/render/renderer.h"

namespace engine {

class Action;
class Shader;
class Touch;

class Node : public Object {
  public:
    static constexpr int noTag = -1;

    static Node* create();
    Node();
    ~Node() override;
    virtual bool init() { return true; }

    // Placement in the parent.
    virtual void setPosition(Vec2 position);
    Vec2 position() const { return position_; }
    void setAnchor(Vec2 anchor);
    Vec2 anchor() const { return anchor_; }
    Vec2 anchorInPoints() const { return {anchor_.x * size_.width, anchor_.y * size_.height}; }
    // Layers and scenes are placed by their lower left corner whatever their anchor.
    void setIgnoresAnchor(bool ignores);
    bool ignoresAnchor() const { return ignoresAnchor_; }
    virtual void setContentSize(Size size);
    virtual Size contentSize() const { return size_; }
    void setScale(float scale) { setScale(scale, scale); }
    virtual void setScale(float x, float y);
    void setScaleX(float x) { setScale(x, scaleY_); }
    void setScaleY(float y) { setScale(scaleX_, y); }
    float scale() const { return scaleX_; }
    float scaleX() const { return scaleX_; }
    float scaleY() const { return scaleY_; }
    // Degrees, clockwise. The two axes can be turned apart.
    void setRotation(float degrees) { setRotation(degrees, degrees); }
    void setRotation(float x, float y);
    float rotation() const { return rotationX_; }
    float rotationX() const { return rotationX_; }
    float rotationY() const { return rotationY_; }

    virtual void setVisible(bool visible) { visible_ = visible; }
    bool visible() const { return visible_; }
    // False when it or anything above it is hidden.
    bool visibleInTree() const;
    virtual void setColour(Colour colour) { colour_ = colour; }
    Colour colour() const { return colour_; }
    // 0 to 255; children keep their own.
    virtual void setOpacity(int opacity);
    int opacity() const { return opacity_; }
    // When on, a lower opacity also darkens the colour.
    void setOpacityModifiesColour(bool modifies) { opacityModifiesColour_ = modifies; }
    bool opacityModifiesColour() const { return opacityModifiesColour_; }
    void setBlend(Blend blend) { blend_ = blend; }
    Blend blend() const { return blend_; }
    // Null: the standard shader.
    virtual void setShader(Shader* shader);
    Shader* shader() const { return shader_; }

    void setTag(int tag) { tag_ = tag; }
    int tag() const { return tag_; }
    void setUserObject(Object* object);
    Object* userObject() const { return userObject_; }

    // The tree. A child must have left its old parent before it is added to a new one.
    void addChild(Node* child) { addChild(child, child->z_, child->tag_); }
    void addChild(Node* child, int z) { addChild(child, z, child->tag_); }
    virtual void addChild(Node* child, int z, int tag);
    // With clean-up its actions and timers end, else they go on when it is added again.
    virtual void removeChild(Node* child, bool cleanUp = true);
    void removeChildByTag(int tag, bool cleanUp = true);
    virtual void removeAllChildren(bool cleanUp = true);
    void removeFromParent(bool cleanUp = true);
    // A widget points at its parts. One that a script takes off lives on as long as the widget does; what a
    // script has added itself is loose.
    void setLoose() { loose_ = true; }
    bool loose() const { return loose_; }
    void stayWithParent();
    const std::vector<Ref<Node>>& partsTakenOff() const { return partsTakenOff_; }
    // Tells of the nodes that it keeps beside its children, and whether they need it in turn, as buttons need
    // whoever answers for them. True: nobody can reach any of them, let go.
    using Kept = std::function<bool(Node* kept, bool needsKeeper)>;
    virtual void eachKept(const Kept& tell);
    // Those that have something to tell.
    static const std::unordered_set<Node*>& keepers() { return allKeepers(); }
    Node* childByTag(int tag) const;
    // In drawing order: by z, equals in order of adding.
    const std::vector<Ref<Node>>& children() const;
    Node* parent() const { return parent_; }
    void setZ(int z);
    int z() const { return z_; }

    // Life on stage, in this order. Overrides call the base first.
    virtual void onEnter();
    virtual void onEntered();  // the transition is over; without one, right after onEnter
    virtual void onLeaving();
    virtual void onLeave();
    bool running() const { return running_; }
    bool entered() const { return entered_; }

    // Transforms. "World" is the scene in design points.
    Affine localTransform() const;
    Affine worldTransform() const;
    Vec2 toWorld(Vec2 point) const { return worldTransform().apply(point); }
    Vec2 toNode(Vec2 world) const { return worldTransform().inverse().apply(world); }
    Vec2 toNode(const Touch* touch) const;
    // Position, anchor, scale and rotation applied, in the parent's points.
    Rect boundingBox() const;
    // The content rectangle, in the world.
    Rect worldBox() const;

    // Actions run from the next frame on, while the node is on stage.
    Action* runAction(Action* action);
    Action* actionByTag(int tag) const;
    void stopAction(Action* action);
    void stopActionByTag(int tag);
    void stopAllActions();
    size_t actionCount() const { return actions_.size(); }

    // Timers of the shared scheduler, running while the node is on stage.
    void scheduleUpdate(int priority = 0);
    void unscheduleUpdate();
    void schedule(std::string_view key, float interval, std::function<void(float)> callback);
    void scheduleOnce(std::string_view key, float delay, std::function<void(float)> callback);
    void unschedule(std::string_view key);
    void unscheduleAll();
    // Halts actions and timers of this node alone.
    virtual void pause();
    virtual void resume();
    bool paused() const { return paused_; }
    virtual void cleanUp();

    // Draws the node and its children. Also for nodes without a parent, drawn by hand.
    virtual void visit(Renderer& renderer, const Affine& parent);
    virtual void draw(Renderer& /*renderer*/, const Affine& /*world*/) {}

    // The part of the world outside which its children are not seen, where there is one.
    virtual std::optional<Rect> clipBox() const { return std::nullopt; }
    // What a person sees on it, for scripted play.
    virtual std::string shownText() const { return {}; }
    virtual std::string shownPicture() const { return {}; }

  protected:
    void beKeeper();
    ColourA tint() const;
    Material material(const Texture* texture) const { return {texture, shader_.get(), blend_}; }

  private:
    friend class ActionRunner;
    static std::unordered_set<Node*>& allKeepers();
    void sortChildren() const;
    void enterChild(Node* child);
    void applyPause();

    Vec2 position_, anchor_;
    Size size_;
    float scaleX_ = 1, scaleY_ = 1, rotationX_ = 0, rotationY_ = 0;
    mutable Affine local_;
    mutable bool localStale_ = true;
    mutable bool childrenUnsorted_ = false;
    bool ignoresAnchor_ = false, loose_ = false;
    bool visible_ = true, running_ = false, entered_ = false, paused_ = false;
    bool isKeeper_ = false;
    bool opacityModifiesColour_ = false;
    uint8_t opacity_ = 255;
    Colour colour_;
    Blend blend_;
    int z_ = 0, tag_ = noTag;
    uint64_t arrival_ = 0;  // orders siblings of one z
    Node* parent_ = nullptr;
    int levels_ = 1;  // at most so many from here down, this one included
    mutable std::vector<Ref<Node>> children_;
    std::vector<Ref<Node>> partsTakenOff_;
    std::vector<Ref<Action>> actions_;
    int runnerSlot_ = -1;
    Ref<Shader> shader_;
    Ref<Object> userObject_;
};

}  // namespace engine
