#pragma once
// Runs the scenes: which one is on stage, and the frame that moves and draws it. A change of scene takes
// effect at the start of the next frame; the last one asked for wins.

#include <functional>
#include <vector>

#include "engine/app/view.h"
#include "engine/scene/layer.h"

namespace engine {

class Director {
  public:
    View& view() { return view_; }
    Size windowSize() const { return view_.designSize(); }
    void setDesign(Size design, ResolutionPolicy policy) { view_.setDesign(design, policy); }

    // In place of all scenes, also those that wait under the running one.
    void runScene(Scene* scene);
    void replaceScene(Scene* scene);
    void pushScene(Scene* scene);
    void popScene();
    // Forgets those that wait under the running one.
    void dropScenesBelow();
    size_t sceneCount() const { return stack_.size(); }
    // Null before the first one.
    Scene* runningScene() const { return running_; }
    // Another one is on its way.
    bool changesScene() const { return changePending_; }

    // Drawn above every scene and always on stage.
    void setOverlay(Node* overlay);
    Node* overlay() const { return overlay_; }

    void pause() { paused_ = true; }
    void resume() { paused_ = false; }
    bool paused() const { return paused_; }
    // Halts frames altogether, as in the background.
    void stopAnimation() { animating_ = false; }
    void startAnimation();
    float frameInterval() const { return frameInterval_; }
    void setFrameInterval(float seconds) { frameInterval_ = seconds; }
    void end() { ended_ = true; }
    bool ended() const { return ended_; }

    // One frame: scene change, posted work, timers and actions, drawing, release of the frame's objects.
    void mainLoop(float seconds);
    // The same without drawing, for play without pictures.
    void advance(float seconds);
    void drawFrame();
    // Ends all scenes and gives everything back; the next run starts afresh.
    void shutDown();

    // Lets go of textures, frames and whatever else nobody holds. Caches that hold textures add how.
    void purgeCaches();
    void onPurge(std::function<void()> purge);

  private:
    bool changeScene();
    View view_;
    std::vector<std::function<void()>> purges_;
    std::vector<Ref<Scene>> stack_;
    Ref<Scene> running_;
    Ref<Node> overlay_;
    bool changePending_ = false, paused_ = false, animating_ = true, ended_ = false;
    float frameInterval_ = 1.0f / 30;
};

Director& director();

inline Vec2 windowCentre() { return Rect({}, director().windowSize()).centre(); }
// Positions told from the top left, y downwards.
inline Vec2 fromTopLeft(float x, float y) { return {x, director().windowSize().height - y}; }

}  // namespace engine
