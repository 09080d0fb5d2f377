/*
 * Shows the sight and name of one area over the current screen. Whether the area has a chapter
 * decides the text and whether there is a button to its battles.
 */
#include "Classes/UI/events/qx_world_war_explore_dialog.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/events/qx_world_war_layer.h"
#include "Classes/UI/events/world_war_pictures.h"
#include "Classes/model/chapter_model.h"
#include "engine/app/director.h"

using namespace engine;

bool QXWorldWarExploreDialog::init(int area) {
    constexpr Vec2 pictureAt = {512, 540}, nameAt = {512, 340}, aboutAt = {512, 230}, closeAt = {815, 705},
                   enterAt = {512, 65};
    // Checked before anything is built, as the pictures are chosen by area number.
    if (area < 1 || area > QXWorldWarLayer::areas) return false;
    QXBlockTouchLayer::init();
    addPicture(this, {warFile(warBadges, "tansuobg.png").c_str(), windowCentre()});
    addPicture(this, {warPicture(warSights, area).c_str(), pictureAt});
    const ChapterModel* battles = areaChapter(area);
    if (battles) addText(this, battles->getChapterName(), nameAt, look::title);
    addText(this, gameText(battles ? "WORLDWAR_CITIES" : "WORLDWAR_FAR"), aboutAt, look::body.wrapped(560));
    addButton(this, {"ui/public/close_small.png", closeAt}, [this] { removeFromParent(); });
    // An area without battles gets no button. The number is passed on so that the map opens with
    // this area already entered.
    if (battles)
        addButton(this, {warFile(warBadges, "lingquanniu.png").c_str(), enterAt},
                  [area] { openOrTell(screens::worldWar, {area}); });
    return true;
}
