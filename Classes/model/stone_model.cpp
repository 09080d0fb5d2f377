/*
 * Models a gem: its table row supplies the fixed numbers, while setProperty brings in place, level
 * and experience. total and getMaxExp work from the current level, so their results change once
 * setProperty has set it.
 */
#include "Classes/model/stone_model.h"

#include "Classes/model/columns.h"
#include "Classes/model/model_mgr.h"

namespace {

constexpr NumberColumn<StoneModel> gemColumns[] = {{"res_id", &StoneModel::setResId},
                                                   {"convert_times", &StoneModel::setConvertTimes},
                                                   {"quality", &StoneModel::setQuality},
                                                   {"price", &StoneModel::setPrice},
                                                   {"attribute1", &StoneModel::setAttribute1},
                                                   {"attribute1_num", &StoneModel::setAttribute1_num},
                                                   {"attribute1_up", &StoneModel::setAttribute1_up},
                                                   {"attribute2", &StoneModel::setAttribute2},
                                                   {"attribute2_num", &StoneModel::setAttribute2_num},
                                                   {"attribute2_up", &StoneModel::setAttribute2_up},
                                                   {"exp_get", &StoneModel::setExpGet},
                                                   {"max_level", &StoneModel::setMaxLevel}};

}  // namespace

StoneModel::StoneModel() : GoodsModel("gem", GEM_START_ID) {}
// Delegates first, so that the base knows its table and start id before initChecked uses the model
// id.
StoneModel::StoneModel(int modelId) : StoneModel() { initChecked(modelId, "StoneModel"); }

void StoneModel::readRow(const Json::Value& row) {
    readNumbers(row, *this, gemColumns);
    setGemName(cellText(row, "name"));
}

// Property 3 packs two numbers: the low 16 bits are the level, the high 16 the experience. 3276805
// is 50 * 65536 + 5, so level 5 and experience 50. The mask after the shift keeps a negative value
// from spreading its sign. Other ids than 2 and 3 are ignored.
void StoneModel::setProperty(int id, int value) {
    if (id == 2) setLoc(value);
    if (id != 3) return;
    setLevel(value & 0xffff);
    setExp(value >> 16 & 0xffff);
}

// Both slots count if they are of the same kind. A slot with base 10 and 2 per level adds 16 at
// level 3.
int StoneModel::total(Attribute kind) const {
    int sum = 0;
    if (getAttribute1() == kind) sum += getAttribute1_num() + getAttribute1_up() * getLevel();
    if (getAttribute2() == kind) sum += getAttribute2_num() + getAttribute2_up() * getLevel();
    return sum;
}

// Matches the level column rather than the row's position; a level without a row gives 0.
int StoneModel::getMaxExp() const {
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("gem_levelup", true))
        if (cellNumber(row, "level") == getLevel()) return cellNumber(row, "exp");
    return 0;
}
