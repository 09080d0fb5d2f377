/*
 * Registers the skills screen with the picture groups to load before it: the campaign's, then one
 * for each row of the skill table whose icon number is not zero. The table is read when the list
 * is asked for.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/skill/qx_skill_layer.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"

namespace {

// The dungeons' page as well: it opens over the tree.
std::vector<unsigned> skillPictures() {
    std::vector<unsigned> groups{campaignGroup};
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("skill", true))
        if (const int icon = cellNumber(row, "icon_res_id")) groups.push_back(static_cast<unsigned>(icon));
    return groups;
}

}  // namespace

void addSkillScreens() {
    addLoadedScreen(screens::skills, skillPictures, [](const auto&) { return QXSkillLayer::create(); });
}
