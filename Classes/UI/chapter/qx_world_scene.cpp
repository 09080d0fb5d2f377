/*
 * Puts the campaign on screen: the map, and over it one chapter if the model knows it. enter()
 * hands an unfinished scene to a transition, while create() also builds it at once. The build
 * settles the chapter first, then the global mode, then the sides and layers that depend on them.
 */
#include "Classes/UI/chapter/qx_world_scene.h"

#include "Classes/UI/chapter/chapter_view.h"
#include "Classes/UI/chapter/qx_world_layer.h"
#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "engine/anim/animation.h"
#include "engine/app/director.h"
#include "engine/io/files.h"
#include "engine/render/sprite.h"

namespace {

constexpr int campaignFolder = 101;

}  // namespace

std::string campaignPicture(const std::string& name) {
    return QXResouce_GetResoucePath(campaignFolder) + name;
}

// The file must exist as well as the device be fine enough: without chapter_bg_hard_hd.jpg, hard
// mode falls back to chapter_bg_hard.jpg.
std::string campaignBackground(ChapterMode mode) {
    constexpr int highDefinition = 2;
    const std::string name =
        campaignPicture(mode == CHAPTER_MODE_NORMAL ? "chapter_bg_normal" : "chapter_bg_hard");
    const bool fine = GameGlobal::instance()->getSystemInfo() == highDefinition;
    return fine && engine::files().exists(name + "_hd.jpg") ? name + "_hd.jpg" : name + ".jpg";
}

// The parent gets the marker as its child. If creation fails nothing is added, so callers must
// allow for null.
engine::Animation* addRoadMarker(engine::Node* parent, engine::Vec2 at, float scale, int z) {
    engine::Animation* marker = engine::Animation::create(sharedFile(effectsGroup, "effect/knife/dao.sam"));
    if (!marker) return nullptr;
    marker->setPosition(at);
    marker->setScale(scale);
    marker->setRepeating(true);
    marker->playSection("dao");
    parent->addChild(marker, z);
    return marker;
}

void QXWorldScene::enter(ChapterMode mode, int chapter) {
    GameGlobal::instance()->setScreenDesign();
    const std::string sides =
        mode == CHAPTER_MODE_NORMAL ? "shipei/iph/iph_rukouditupt_" : "shipei/iph/iph_rukoudituyx_";
    engine::director().replaceScene(QXTranslationScene::create(
        newScene<QXWorldScene>(chapter), engine::Sprite::create(campaignBackground(mode)), 0, sides + "1.jpg",
        sides + "2.jpg"));
}

QXWorldScene* QXWorldScene::create(int chapter) {
    auto* scene = newScene<QXWorldScene>(chapter);
    scene->initQXScene();
    return scene;
}

bool QXWorldScene::initQXScene() {
    GameGlobal* global = GameGlobal::instance();
    // An unknown chapter becomes 0 here, before it can set the mode or reach ChapterView.
    if (chapter_ > 0 && !ModelMgr::instance()->getChapters()->getChapter(chapter_, false)) chapter_ = 0;
    // With chapter 0 the global mode stays as it was, and the sides below follow it.
    if (chapter_ > 0)
        global->g_chapterMode = chapter_ > campaignChapters.last ? CHAPTER_MODE_HERO : CHAPTER_MODE_NORMAL;
    setSides(global->g_chapterMode == CHAPTER_MODE_NORMAL ? "QXWorldLayer1" : "QXWorldLayer2");
    QXWorldLayer* map = QXWorldLayer::create();
    addChild(map);
    if (chapter_ < 1) {
        map->showAnim();
        return true;
    }
    view_ = ChapterView::create(chapter_);
    addChild(view_);
    return true;
}

// Has no effect while the map stands alone, so the scene must have been built with a chapter
// first.
void QXWorldScene::setChapterCursor(int stage, int difficulty) {
    if (view_) view_->setCursor(stage, difficulty);
}
