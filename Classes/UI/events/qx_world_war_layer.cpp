/*
 * Shows the world war map and finds the area under a finger. The pictures of the areas are only
 * for show: touches are matched against the tile layers of map_, one layer for each area. Touch
 * handlers light up the area through highlight, and lifting the finger leads through enterMap to
 * the layer with its battles.
 */
#include "Classes/UI/events/qx_world_war_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/events/qx_world_war_area_layer.h"
#include "Classes/UI/events/world_war_pictures.h"
#include "Classes/model/chapter_model.h"
#include "Classes/model/game_global.h"

using namespace engine;

bool QXWorldWarLayer::init(int area) {
    constexpr int behindButtons = 2;
    global().setScreenDesign();
    map_ = TileMap::create(warFile(warMap, "worldmap.tmx"));
    if (!map_) return false;
    addPicture(this, {warFile(warMap, "yitongtianxia.jpg").c_str(), windowCentre()});
    addSides(this, "QXWorldWarLayer");
    addTitle(this, gameText("WORLDWAR_TITLE"));
    Node* about = createBand(gameText("WORLDWAR_LANDS"), look::body);
    about->setPosition({512, 674});
    addChild(about, 1);
    addCloseButton(this);
    addAreas();
    setTouchPriority(behindButtons);
    setTouchEnabled(true);
    // Asked here first, so that 0 or an area without battles just shows the map, without the tip
    // that enterMap would give.
    if (areaChapter(area)) enterMap(area);
    return true;
}

// The map tells where their pictures stand, from the upper left corner.
void QXWorldWarLayer::addAreas() {
    enum { picture = 1 };
    constexpr Vec2 badgeAt = {84, 104};
    // Sized before the early return, because highlight indexes all the areas even if the map lists
    // no places.
    pictures_.resize(areas);
    const std::vector<Value>* places = map_->objects("image_pos");
    if (!places) return;
    for (const Value& place : *places) {
        const int area = place["id"].integer();
        if (place["type"].integer() != picture || area < 1 || area > areas) continue;
        // The map counts y downwards and the screen upwards: in a window 768 high, a pos_y of 200
        // becomes 568.
        const Vec2 at = {static_cast<float>(place["pos_x"].integer()),
                         director().windowSize().height - static_cast<float>(place["pos_y"].integer())};
        Sprite*& sprite = pictures_[static_cast<size_t>(area) - 1];
        // A second entry for the same area is ignored; the first keeps its picture.
        if (sprite) continue;
        sprite = addPicture(this, {warPicture(warAreas, area).c_str(), at});
        const ChapterModel* battles = areaChapter(area);
        if (!battles)
            setGrey(sprite);
        else if (battles->isCleared())
            addPicture(sprite, {warFile(warBadges, "worldwar_pass.png").c_str(), badgeAt});
    }
}

// Areas are tried from 1 upwards, so where layers overlap the lowest number wins. A number without
// a layer is skipped.
int QXWorldWarLayer::clickArea(Vec2 point) const {
    const TileCell cell = map_->cellAt(point);
    for (int area = 1; area <= areas; ++area) {
        const TileLayer* land = map_->layer(std::to_string(area));
        if (land && land->tile(cell) != 0) return area;
    }
    return 0;
}

// Resets the others in the same pass, so 0 puts all of them back to usual.
void QXWorldWarLayer::highlight(int area) {
    constexpr int pressed = 128, usual = 255;
    for (int each = 1; each <= areas; ++each)
        if (Sprite* sprite = pictures_[static_cast<size_t>(each) - 1])
            sprite->setOpacity(each == area ? pressed : usual);
}

bool QXWorldWarLayer::touchBegan(Touch* touch) {
    highlight(clickArea(touch->location()));
    return true;
}

void QXWorldWarLayer::touchMoved(Touch* touch) { highlight(clickArea(touch->location())); }

void QXWorldWarLayer::touchEnded(Touch* touch) {
    highlight(0);
    // The place where the finger lifts counts: a touch that slides from area 3 to area 5 opens 5.
    if (const int area = clickArea(touch->location())) enterMap(area);
}

void QXWorldWarLayer::touchCancelled(Touch*) { highlight(0); }

void QXWorldWarLayer::enterMap(int area) {
    constexpr int overMap = 2, opened = 1;
    if (childByTag(opened)) return;  // a second finger
    if (!areaChapter(area)) return popTip(gameText("WORLDWAR_FAR"));
    // The chapter was checked above, so create does not fail for want of one. The tag is what the
    // check for an open area looks for.
    addChild(QXWorldWarAreaLayer::create(area), overMap, opened);
}
