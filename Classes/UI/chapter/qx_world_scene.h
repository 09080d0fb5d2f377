#pragma once
// The campaign: the map of the realm, and over it the chapter that the player has entered.

#include "Classes/UI/components/qx_scene.h"
#include "Classes/model/pve_mode.h"

class ChapterView;

namespace engine {
class Animation;
}

class QXWorldScene : public QXScene {
  public:
    // The map alone with chapter 0.
    explicit QXWorldScene(int chapter) : chapter_(chapter) {}
    // Behind a transition. The mode chooses its picture; the chapter decides which map is shown.
    static void enter(ChapterMode mode, int chapter);
    // At once.
    static QXWorldScene* create(int chapter);

    bool initQXScene() override;
    // Opens a stage of the chapter.
    void setChapterCursor(int stage, int difficulty);

  private:
    int chapter_;
    ChapterView* view_ = nullptr;  // a child, until the player closes it
};

// The campaign's pictures.
std::string campaignPicture(const std::string& name);
// The same on devices for high definition, where there is one.
std::string campaignBackground(ChapterMode mode);
// Hovers over the place where the player's road ends for now. Null without its file.
engine::Animation* addRoadMarker(engine::Node* parent, engine::Vec2 at, float scale, int z);
