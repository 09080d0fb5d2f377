/*
 * Turns the world war's picture groups and areas into file paths, a list of the groups, and the
 * chapter with an area's battles.
 */
#include "Classes/UI/events/world_war_pictures.h"

#include "Classes/UI/events/qx_world_war_layer.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"

std::string warFile(WarGroup group, const std::string& name) {
    return QXResMgr::instance()->getLuaOrCppGroupPath(group, name);
}

// Areas are added to the group's base: warSights with area 3 is 16203.
std::string warPicture(WarGroup group, int area) {
    return QXResMgr::instance()->getZipGroupPath(group + static_cast<unsigned>(area));
}

std::vector<unsigned> warPictures() {
    std::vector<unsigned> groups{warBadges, warMap, warStages};
    for (unsigned area = 1; area <= QXWorldWarLayer::areas; ++area)
        for (const unsigned group : {warAreas, warSights, warLands}) groups.push_back(group + area);
    return groups;
}

ChapterModel* areaChapter(int area) {
    if (area < 1 || area > QXWorldWarLayer::areas) return nullptr;
    // Area 1 is the first chapter of the range, hence the - 1.
    return models().getChapters()->getChapter(worldWarChapters.first - 1 + area, false);
}
