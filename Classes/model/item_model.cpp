/*
 * Fills an item from its table row and from server properties, as the hooks that GoodsModel calls.
 */
#include "Classes/model/item_model.h"

#include "Classes/model/columns.h"
#include "Classes/model/model_mgr.h"

namespace {

constexpr NumberColumn<ItemModel> itemColumns[] = {{"res_id", &ItemModel::setResId},
                                                   {"quality", &ItemModel::setQuality},
                                                   {"equip_piece", &ItemModel::setEquipPiece}};

}  // namespace

ItemModel::ItemModel() : GoodsModel("item", ITEM_START_ID) {}
// Delegating first sets the table and first id, which initChecked needs.
ItemModel::ItemModel(int modelId) : ItemModel() { initChecked(modelId, "ItemModel"); }

void ItemModel::readRow(const Json::Value& row) {
    readNumbers(row, *this, itemColumns);
    setItemName(cellText(row, "name"));
}

void ItemModel::setProperty(int id, int value) {
    // Ids 1 and 4 are taken by parseData before this; other ids are ignored.
    if (id == 2) setLoc(value);
    if (id == 3) setCount(value);
}
