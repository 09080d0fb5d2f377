#pragma once
// The map of the realm with the chapters that the player has reached.

#include "engine/anim/animation.h"
#include "engine/ui/menu.h"

class QXWorldLayer : public engine::Layer, public engine::AnimationListener {
  public:
    static QXWorldLayer* create() { return engine::make<QXWorldLayer>(); }
    bool init() override;

    // Leads to a chapter that has just opened: the way there, then its mark. Nothing can be chosen meanwhile.
    void showAnim();
    void onSectionEnd(int id, const std::string& section) override;
    void onEnter() override;

    bool canChoose() const { return menu_->enabled(); }

  private:
    void addMenu();
    void addChapters();
    void addPath(int number);
    void openChapter(int number);
    void changeMode(int mode);
    void walkToNewest();
    void showNewest();

    engine::Menu* menu_ = nullptr;
    engine::MenuItem* newest_ = nullptr;     // the last chapter that is open
    engine::Animation* lastPath_ = nullptr;  // that leads there
    engine::Animation* marker_ = nullptr;
};
