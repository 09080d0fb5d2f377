/*
 * Loads the soldier table into models grouped by series, and finds them by id or by place. The
 * manager's init has to run first: until then the series are empty and lookups give null. The
 * series hold the models through Ref, while lookups hand out plain pointers into them. Whether a
 * kind has been shown is read from the settings when its model is built and written back by
 * saveShowState.
 */
#include "Classes/model/soldier_model.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/model/columns.h"
#include "Classes/util/fault.h"
#include "engine/io/settings.h"

namespace {

// Ties a table column to the setter that takes its number; the constructor runs through the whole
// list. Columns that are text or need converting are read there one by one instead.
constexpr NumberColumn<SoldierModel> soldierColumns[] = {{"id", &SoldierModel::setID},
                                                         {"rank", &SoldierModel::setRank},
                                                         {"number", &SoldierModel::setNumber},
                                                         {"hp_percent", &SoldierModel::setHPPercent},
                                                         {"dmg_percent", &SoldierModel::setDMGPercent},
                                                         {"atk_speed", &SoldierModel::setAtkSpeed},
                                                         {"move_speed", &SoldierModel::setMoveSpeed},
                                                         {"supply_need", &SoldierModel::setSupplyNeed},
                                                         {"melee_penalty", &SoldierModel::setMeleePenalty},
                                                         {"frame_atk", &SoldierModel::setFrameAtk},
                                                         {"frame_walk", &SoldierModel::setFrameWalk},
                                                         {"frame_die", &SoldierModel::setFrameDie},
                                                         {"frame_idle", &SoldierModel::setFrameIdel},
                                                         {"frame_melee", &SoldierModel::setFrameMelee},
                                                         {"range", &SoldierModel::setRange},
                                                         {"res_id", &SoldierModel::setResID},
                                                         {"sight", &SoldierModel::setSight},
                                                         {"size", &SoldierModel::setSize},
                                                         {"food_need", &SoldierModel::setFoodNeed}};

// The settings key, "SIDS12" for soldier 12. With another prefix, marks already stored would no
// longer be found.
std::string shownKey(const SoldierModel& soldier) { return "SIDS" + std::to_string(soldier.getID()); }

}  // namespace

SoldierModel::SoldierModel(const Json::Value& row) {
    // Has to come first: shownKey below needs the id that this sets.
    readNumbers(row, *this, soldierColumns);
    // The table counts series from 1, SOLDIER_TYPE from 0: series_id 2 becomes SOLDIER_ARCHER.
    setSeriesID(cellNumber(row, "series_id") - 1);
    // Read as text, so a cell that does not start with a number gives 0.
    setMorale(std::atoi(cellText(row, "morale").c_str()));
    setName(cellText(row, "name"));
    setDesc(cellText(row, "description"));
    setState(cellText(row, "state"));
    setIconName(cellText(row, "icon"));
    setHasShow(engine::settings().truth(shownKey(*this)));
}

void SoldierSeries::addSoldierModel(SoldierModel* model) {
    if (!model) return;
    // The size before the push is the index that the model is about to get, 0 for the first.
    // getSolderModelBySubID relies on this, so the vector must not be reordered.
    model->setSubID(static_cast<int>(soldiers_.size()));
    soldiers_.push_back(model);
}

// Among models with the same id, the one added first is found.
SoldierModel* SoldierSeries::getSolderModelByID(int id) const {
    const auto found = std::find_if(soldiers_.begin(), soldiers_.end(),
                                    [=](const auto& soldier) { return soldier->getID() == id; });
    return found == soldiers_.end() ? nullptr : found->get();
}

// With three soldiers, 2 gives the last one, while 3 and -1 give null.
SoldierModel* SoldierSeries::getSolderModelBySubID(int index) const {
    const bool there = index >= 0 && static_cast<size_t>(index) < soldiers_.size();
    return there ? soldiers_[static_cast<size_t>(index)].get() : nullptr;
}

// Leaves the flush to the manager, which does it once after the last series.
void SoldierSeries::saveShowState() const {
    for (const auto& soldier : soldiers_)
        engine::settings().setTruth(shownKey(*soldier), soldier->getHasShow());
}

void SoldierModelMgr::init() {
    // Keeps a second call from adding every soldier again.
    if (loaded_) return;
    const Json::Value& rows = JsonConfig::instance()->readJsonConfig("soldier", true);
    for (const Json::Value& row : rows) {
        // This Ref ends with the loop turn, so a model lives on only if a series has taken it. A
        // row with a series outside the range reports a fault and is dropped.
        const auto soldier = engine::Ref<SoldierModel>::adopt(new SoldierModel(row));
        if (SoldierSeries* series = getSoldierSeries(soldier->getSeriesID()))
            series->addSoldierModel(soldier);
    }
    // An empty table leaves this false, so the next call tries again.
    loaded_ = !rows.empty();
}

SoldierSeries* SoldierModelMgr::getSoldierSeries(int type) {
    if (type >= 0 && type < soldierSeries) return &series_[static_cast<size_t>(type)];
    REPORT_FAULT("no soldiers are of this series");
    return nullptr;
}

// Looks in the one series only: an id that belongs to another type gives null. A type out of range
// also reports a fault.
SoldierModel* SoldierModelMgr::getSoldierModel(int type, int id) {
    const SoldierSeries* series = getSoldierSeries(type);
    return series ? series->getSolderModelByID(id) : nullptr;
}

// Goes through the series in order and, unlike the lookup by type, reports no fault on a miss.
SoldierModel* SoldierModelMgr::getSoldierModel(int id) const {
    for (const SoldierSeries& series : series_)
        if (SoldierModel* soldier = series.getSolderModelByID(id)) return soldier;
    return nullptr;
}

void SoldierModelMgr::saveShowState() const {
    for (const SoldierSeries& series : series_) series.saveShowState();
    engine::settings().flush();
}
