/*
 * Registers the campaign's screens by name and turns their positional arguments into calls. Each
 * opener reads numbers from the list and either changes the scene, lays a view over the running
 * one, or returns a node for the caller to show.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/chapter/checkpoint_view.h"
#include "Classes/UI/chapter/qx_chapter_layer.h"
#include "Classes/UI/chapter/qx_world_scene.h"
#include "Classes/UI/components/page.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "engine/app/director.h"

namespace {

// The mode and the chapter, or 0 for the map; perhaps also a stage of it and a difficulty.
void openCampaign(const engine::ScreenArguments& arguments) {
    const int chapter = engine::argumentAt(arguments, 1).integer(),
              stage = engine::argumentAt(arguments, 2).integer();
    // Without a stage the way leads through the transition. With one, the scene is built at once,
    // because setChapterCursor() needs the chapter view to exist already; the mode argument is
    // then not read.
    if (stage == 0)
        return QXWorldScene::enter(static_cast<ChapterMode>(engine::argumentAt(arguments, 0).integer()),
                                   chapter);
    QXWorldScene* scene = QXWorldScene::create(chapter);
    scene->setChapterCursor(stage, engine::argumentAt(arguments, 3).integer());
    engine::director().replaceScene(scene);
}

// Over the running scene.
void openStage(const engine::ScreenArguments& arguments) {
    PointModel* stage =
        ModelMgr::instance()->getChapters()->getPoint(engine::argumentAt(arguments, 0).integer());
    // When no view comes back, the running scene is left as it is.
    if (CheckpointView* details = CheckpointView::create(stage))
        engine::director().runningScene()->addChild(details);
}

// A chapter, perhaps also a stage of it and a difficulty.
engine::Node* createOldChapter(const engine::ScreenArguments& arguments) {
    // A chapter of 0 or less opens chapter 1.
    QXChapterLayer* chapter = QXChapterLayer::create(std::max(1, engine::argumentAt(arguments, 0).integer()));
    // If the layer can't be made, the map opens in the current mode instead, and null tells the
    // caller that there is no node to show.
    if (!chapter) {
        openOrTell(screens::campaign, {global().g_chapterMode, 0});
        return nullptr;
    }
    if (const int stage = engine::argumentAt(arguments, 1).integer())
        chapter->setCursor(stage, engine::argumentAt(arguments, 2).integer());
    return chapter;
}

}  // namespace

void addCampaignScreens() {
    engine::addScreen(screens::campaign, openCampaign);
    engine::addScreen("CheckpointView", openStage);
    addLoadedScreen("QXChapterLayer", cardPictures, createOldChapter);
}
