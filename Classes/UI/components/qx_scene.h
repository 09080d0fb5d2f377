#pragma once
// A full-screen scene that builds its content while the transition's picture is up: in initQXScene(), not
// in its constructor.

#include "engine/scene/layer.h"

class QXScene : public engine::Scene {
  public:
    // An empty one.
    static QXScene* create();

    // False: ask again in the next frame.
    virtual bool initQXScene() { return true; }
    virtual void onTranslationSceneEnter() {}
    virtual void onTranslationSceneExit() {}

    void onEntered() override;
    void onLeave() override;
};

// For the target of a transition: only constructed, it builds itself later.
template <class Scene, class... Arguments>
Scene* newScene(Arguments&&... arguments) {
    auto* scene = new Scene(std::forward<Arguments>(arguments)...);
    scene->autorelease();
    return scene;
}
