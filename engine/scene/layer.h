#pragma once
// Layers cover the window, stand on their lower left corner and can take touches; a scene is the root.

#include "engine/input/touch.h"
#include "engine/scene/node.h"

namespace engine {

enum class TouchMode { targeted, standard };

class Layer : public Node, public TouchDelegate {
  public:
    static Layer* create();
    Layer();

    // Registered while on stage, before the children enter, so that equals among them are asked first.
    virtual void setTouchEnabled(bool enabled);
    bool touchEnabled() const { return touchEnabled_; }
    void setTouchPriority(int priority, bool swallow = true);
    int touchPriority() const { return touchPriority_; }
    bool swallowsTouches() const { return swallowsTouches_; }
    void setTouchMode(TouchMode mode);
    virtual void registerTouch();

    // The device's back and menu keys, while on stage.
    void setKeysEnabled(bool enabled);
    virtual void keyBack() {}
    virtual void keyMenu() {}

    void onEnter() override;
    void onLeave() override;

  private:
    bool touchEnabled_ = false, swallowsTouches_ = true, keysEnabled_ = false;
    int touchPriority_ = 0;
    TouchMode touchMode_ = TouchMode::targeted;
};

// Filled with one colour, or a gradient from start to end along `direction`.
class ColourLayer : public Layer {
  public:
    static ColourLayer* create(ColourA colour);
    static ColourLayer* create(ColourA colour, Size size);
    static ColourLayer* createGradient(ColourA start, ColourA end, Vec2 direction = {0, -1});
    void draw(Renderer& renderer, const Affine& world) override;

  private:
    bool gradient_ = false;
    ColourA end_;
    Vec2 direction_;
};

class Scene : public Node {
  public:
    static Scene* create();
    // A scene with this one layer in it.
    static Scene* createWith(Node* content);
    Scene();
};

}  // namespace engine
