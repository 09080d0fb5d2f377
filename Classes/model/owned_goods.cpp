/*
 * Sends each change of an owned thing to the bag of its kind, and looks up models and names across
 * the kinds. Cards go through updateCard and removeCard, since line-up and assistants depend on
 * them; the other four bags are changed directly. A type outside the five matches no branch and
 * has no effect.
 */
#include "Classes/model/owned_goods.h"

#include "Classes/model/card_model.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/owned_cards.h"
#include "Classes/model/stone_model.h"

namespace {

// Creates or refreshes one entry. The same object is kept for a known id, so whoever holds a Ref
// to it sees the new values.
template <class Model>
void update(ModelMap<Model>& bag, int dbId, const GoodsProperties& properties) {
    // For a new id the index operator inserts an empty Ref, which the next line fills through this
    // reference.
    engine::Ref<Model>& model = bag[dbId];
    if (!model) model = engine::Ref<Model>::adopt(new Model);
    model->parseData(properties);
}

// Turns a failed lookup into 0, so that modelOfOwned needs no null check for each kind.
template <class Model>
int modelOf(const Model* owned) {
    return owned ? owned->getModelId() : 0;
}

}  // namespace

void updateGoods(ContainerType type, int dbId, const GoodsProperties& properties) {
    ModelMgr* models = ModelMgr::instance();
    if (type == CONTAINER_CARD) updateCard(dbId, properties);
    if (type == CONTAINER_EQUIP) update(models->getEquipModel(), dbId, properties);
    if (type == CONTAINER_ITEM) update(models->getItemModel(), dbId, properties);
    if (type == CONTAINER_GEM) update(models->getStoneModel(), dbId, properties);
    if (type == CONTAINER_CHIP) update(models->getChipModel(), dbId, properties);
}

void removeGoods(ContainerType type, int dbId) {
    ModelMgr* models = ModelMgr::instance();
    if (type == CONTAINER_CARD) removeCard(dbId);
    if (type == CONTAINER_EQUIP) models->getEquipModel().erase(dbId);
    if (type == CONTAINER_ITEM) models->getItemModel().erase(dbId);
    if (type == CONTAINER_GEM) models->getStoneModel().erase(dbId);
    // Chips take a path of their own: the entry remains in the map and only its count drops to 0.
    // A later update for the same id then refills that very object.
    if (type != CONTAINER_CHIP) return;
    if (ChipModel* chip = models->getChipModelByDBID(dbId)) chip->setCount(0);
}

// Takes a database id, unlike goodsName, which takes a model id; the two numbers are not
// interchangeable.
int modelOfOwned(ContainerType type, int dbId) {
    const ModelMgr* models = ModelMgr::instance();
    switch (type) {
        case CONTAINER_CARD:
            return modelOf(models->getCardModelByDBID(dbId));
        case CONTAINER_EQUIP:
            return modelOf(models->getEquipModelByEquipDBID(dbId));
        case CONTAINER_ITEM:
            return modelOf(models->getItemModelByDBID(dbId));
        case CONTAINER_GEM:
            return modelOf(models->getStoneModelByDBID(dbId));
        case CONTAINER_CHIP:
            return modelOf(models->getChipModelByDBID(dbId));
        case CONTAINER_NONE:
            break;
    }
    return 0;
}

// The kind follows from the model id alone. A temporary model is built just to ask for its name,
// so the player need not own the thing, and an equip's name carries the level of a fresh one, not
// of one he owns.
std::string goodsName(int modelId) {
    switch (ModelMgr::getContainerType(modelId)) {
        case CONTAINER_CARD:
            return CardModel(modelId).getCardName();
        case CONTAINER_EQUIP:
            return EquipModel(modelId).getEquipNameWithQiangHuaLevel();
        case CONTAINER_ITEM:
            return ItemModel(modelId).getItemName();
        case CONTAINER_GEM:
            return StoneModel(modelId).getGemName();
        case CONTAINER_CHIP:
            return ChipModel(modelId).getName();
        case CONTAINER_NONE:
            break;
    }
    return {};
}
