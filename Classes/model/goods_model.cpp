/*
 * Merges server properties into a model and fills the rest from its table row. The base class
 * finds the row by model id, while readRow and setProperty of the derived class take over the
 * values.
 */
#include "Classes/model/goods_model.h"

#include "Classes/config/json_config.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/fault.h"

namespace {

enum { propModelId = 1, propDBId = 4 };
// The last of the thousand ids of a kind is never given to a model.
constexpr int idsOfAKind = 999;

}  // namespace

void GoodsModel::parseData(const GoodsProperties& properties) {
    const int before = getModelId();
    for (const SinglePropInfo& property : properties) {
        const int value = property.npropvalue();
        if (property.npropid() == propModelId)
            setModelId(value);
        else if (property.npropid() == propDBId)
            setDBId(value);
        else
            setProperty(property.npropid(), value);
    }
    // The row is read for a new model id, or if no picture is known yet; an update of the count
    // alone skips it.
    const bool unread = getModelId() > 0 && getResId() == 0;
    if (unread || getModelId() != before) readFromJson();
}

void GoodsModel::forUIInit(int modelId) {
    setModelId(modelId);
    readFromJson();
}

void GoodsModel::readFromJson() {
    const Json::Value& table = JsonConfig::instance()->readJsonConfig(table_, true);
    // With firstId_ 1000, id 1003 is row 3; ids below 1000 ask for row -1.
    readRow(tableRow(table, getModelId() < firstId_ ? -1 : getModelId() - firstId_));
}

void GoodsModel::initChecked(int modelId, const char* kind) {
    setModelId(modelId);
    // With firstId_ 1000, ids 1000 to 1998 pass and 1999 is reported. The row is read through a
    // virtual method, so call this from the derived constructor, not from GoodsModel's.
    if (modelId >= firstId_ && modelId < firstId_ + idsOfAKind) return readFromJson();
    reportFault(("no model id: " + std::to_string(modelId)).c_str(), kind, __LINE__);
}
