/*
 * Reads the titles from "pvp_title" once, when the manager is built, and finds them by place or by
 * number.
 */
#include "Classes/model/arena_title.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/model/model_mgr.h"

ArenaTitleModel::ArenaTitleModel(const Json::Value& row)
    : id_(cellNumber(row, "id")),
      powerAdd_(cellNumber(row, "power_addition")),
      needPoint_(cellNumber(row, "need_point")),
      needRank_(cellNumber(row, "need_rank")),
      name_(cellText(row, "title_name")),
      icon_(cellText(row, "icon_res")) {}

AreanTitleModelManager::AreanTitleModelManager() {
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("pvp_title", true))
        titles_.push_back(engine::Ref<ArenaTitleModel>::adopt(new ArenaTitleModel(row)));
}

ArenaTitleModel* AreanTitleModelManager::getArenaTitle(unsigned index) const {
    // Empty is tested first, as size() - 1 would wrap around. With 10 titles, index 12 gives the
    // one at 9.
    return titles_.empty() ? nullptr : titles_[std::min<size_t>(index, titles_.size() - 1)].get();
}

const ArenaTitleModel* titleOf(int number) {
    // Without this, 0 would turn into a huge index and yield the last title.
    if (number < 1) return nullptr;
    return models().getArenaTitleModelManager()->getArenaTitle(static_cast<unsigned>(number - 1));
}
