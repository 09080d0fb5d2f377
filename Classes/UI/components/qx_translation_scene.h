#pragma once
// Shows a picture at once, lets the old scene and its textures go, and only then builds the next one.

#include <string>

#include "Classes/UI/components/qx_scene.h"
#include "engine/render/sprite.h"

class QXTranslationScene : public engine::Scene {
  public:
    // Waits `frames` frames before it first asks the target to build itself. The pictures left and right
    // of the game may be empty. Null without a target.
    static QXTranslationScene* create(QXScene* target, engine::Sprite* background, int frames,
                                      const std::string& left = {}, const std::string& right = {});
    bool init(QXScene* target, engine::Sprite* background, int frames, const std::string& left,
              const std::string& right);

    // In place of the one before; null: none.
    void setBGSprite(engine::Sprite* background);

    void onEnter() override;
    void onEntered() override;
    void onLeaving() override;
    void onLeave() override;
    void update(float seconds) override;

  private:
    bool showsSides() const { return !left_.empty() && !right_.empty(); }
    void fitHub() const;

    engine::Ref<QXScene> target_;
    engine::Ref<engine::Sprite> background_;
    std::string left_, right_;
    int waited_ = 0, frames_ = 0;
};
