/*
 * Answers which item, how many of it and how many coins an equipment takes, from recipes read out
 * of the table at the first question.
 */
#include "Classes/model/equip_compose_mgr.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/util/text.h"

// The first row wins if an equipment has several, whereas getNeedNumsByEIId looks through them all
// for the item.
const EquipComposeMgr::Recipe* EquipComposeMgr::find(int equipModelId) {
    checkConfig();
    const auto found = std::find_if(recipes_.begin(), recipes_.end(),
                                    [=](const Recipe& recipe) { return recipe.equipId == equipModelId; });
    return found == recipes_.end() ? nullptr : &*found;
}

int EquipComposeMgr::getItemIdByEIId(int equipModelId) {
    const Recipe* recipe = find(equipModelId);
    return recipe ? recipe->itemId : 0;
}

int EquipComposeMgr::getNeedMoneyByEIId(int equipModelId) {
    const Recipe* recipe = find(equipModelId);
    return recipe ? recipe->coins : 0;
}

int EquipComposeMgr::getNeedNumsByEIId(int equipModelId, int itemId) {
    checkConfig();
    for (const Recipe& recipe : recipes_)
        if (recipe.equipId == equipModelId && recipe.itemId == itemId) return recipe.itemCount;
    return 0;
}

void EquipComposeMgr::checkConfig() {
    // A filled list marks the table as read; filling it again would double the rows and invalidate
    // pointers from find.
    if (!recipes_.empty()) return;
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("equip_compose", false)) {
        Recipe recipe{cellNumber(row, "id"), 0, 0, cellNumber(row, "money")};
        recipe.itemId = getConfigValue(cellText(row, "item"), recipe.itemCount);
        recipes_.push_back(recipe);
    }
}

// A group of 12 and 5 returns 12 and sets count to 5; without a group both are 0.
int getConfigValue(const std::string& text, int& count) {
    const auto groups = readGroups(text, 2);
    count = groups.empty() ? 0 : groups[0][1];
    return groups.empty() ? 0 : groups[0][0];
}
