#pragma once
// Layers that host an animation, which is their child and tells them, and do something when its section ends:
//   playOver<QXSuperAnimLayer>(piece, "effect/zbsj/zbsj.sam", "sj");

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "engine/anim/animation.h"

// Removes itself.
class QXSuperAnimLayer : public engine::Layer, public engine::AnimationListener {
  public:
    static QXSuperAnimLayer* create() { return engine::make<QXSuperAnimLayer>(); }
    void onSectionEnd(int id, const std::string& section) override;
};

// Keeps touches away until then, tells its delegate and removes itself.
class QXBlockSuperAnimLayer : public QXBlockTouchLayer, public engine::AnimationListener {
  public:
    static QXBlockSuperAnimLayer* create() { return engine::make<QXBlockSuperAnimLayer>(); }
    void setUIDelegate(QXUIEventDelegate* delegate) { delegate_ = delegate; }
    void onSectionEnd(int id, const std::string& section) override;

  private:
    UIListener delegate_;
};

// Keeps touches away; from then on a tap closes it. Also for a help picture, which needs no animation.
class QXSuperAnimLayerOneClick : public QXBlockTouchLayer, public engine::AnimationListener {
  public:
    static QXSuperAnimLayerOneClick* create() { return engine::make<QXSuperAnimLayerOneClick>(); }
    void setClickEnd(bool closes) { tapCloses_ = closes; }
    bool touchBegan(engine::Touch* touch) override;
    void onSectionEnd(int, const std::string&) override { setClickEnd(true); }

  private:
    bool tapCloses_ = false;
};

// Plays it again at once, and tells its delegate of every end.
class RepeatSuperAnimLayer : public engine::Layer, public engine::AnimationListener {
  public:
    static RepeatSuperAnimLayer* create() { return engine::make<RepeatSuperAnimLayer>(); }
    void setUIDelegate(QXUIEventDelegate* delegate) { delegate_ = delegate; }
    void onSectionEnd(int id, const std::string& section) override;

  private:
    UIListener delegate_;
};

// Plays it again after a rest of up to a few seconds.
class RepeatSpeedSuperAnimLayer : public engine::Layer, public engine::AnimationListener {
  public:
    static RepeatSpeedSuperAnimLayer* create() { return engine::make<RepeatSpeedSuperAnimLayer>(); }
    void onEnter() override;
    void onSectionEnd(int id, const std::string& section) override;

  private:
    std::string ended_;  // the section that waits to be played again
};

// Puts a new layer with the animation over the middle of the node and plays the section. Null when the file
// cannot be read.
template <class AnimLayer>
AnimLayer* playOver(engine::Node* node, const std::string& file, const std::string& section, int id = 0) {
    AnimLayer* layer = AnimLayer::create();
    engine::Animation* animation = engine::Animation::create(file, id, layer);
    if (!animation) return nullptr;
    animation->setPosition(engine::Rect({}, node->contentSize()).centre());
    layer->addChild(animation);
    node->addChild(layer);
    animation->playSection(section);
    return layer;
}

// The light that runs around a button or a chest that waits for the player, until it is removed.
RepeatSuperAnimLayer* addGlow(engine::Node* node);
