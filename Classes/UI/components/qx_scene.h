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

    // The name under which the device knows the pictures beside the scene. Without one there are none.
    void setSides(const std::string& name);

    void onEnter() override;
    void onEntered() override;
    void onLeave() override;

  private:
    std::string sides_;
};

// For the target of a transition: only constructed, it builds itself later.
template <class Scene, class... Arguments>
Scene* newScene(Arguments&&... arguments) {
    auto* scene = new Scene(std::forward<Arguments>(arguments)...);
    scene->autorelease();
    return scene;
}
