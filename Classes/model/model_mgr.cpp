#include "Classes/model/model_mgr.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/broadcast_mgr.h"
#include "Classes/model/card_addition.h"
#include "Classes/model/card_model.h"
#include "Classes/model/chapters.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/equip_compose_mgr.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/item_model.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/skill_model.h"
#include "Classes/model/soldier_model.h"
#include "Classes/model/stone_model.h"
#include "Classes/model/user_model.h"
#include "Classes/model/vip.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/front.h"
#include "Classes/util/id_range.h"

namespace {

constexpr int firstSlots = 40, highestLevelForSlots = 100;

// By ContainerType.
constexpr IdRange modelIds[bagKinds] = {{CARD_START_ID, CARD_END_ID},
                                        {EQUIP_START_ID, EQUIP_END_ID},
                                        {ITEM_START_ID, ITEM_END_ID},
                                        {GEM_START_ID, GEM_END_ID},
                                        {CHIP_START_ID, CHIP_END_ID}};

bool isBag(ContainerType type) { return type >= 0 && type < bagKinds; }

template <class Model>
Model* find(const ModelMap<Model>& models, int id) {
    const auto found = models.find(id);
    return found == models.end() ? nullptr : found->second.get();
}

}  // namespace

ModelMgr::ModelMgr()
    : userInfo_(std::make_unique<ActorCreateInfo>()),
      chapters_(std::make_unique<Chapters>()),
      userModel_(std::make_unique<UserModel>()),
      limits_(std::make_unique<LimitModelMgr>()),
      soldiers_(std::make_unique<SoldierModelMgr>()),
      missions_(std::make_unique<MissionMgr>()),
      broadcasts_(std::make_unique<BroadcastMgr>()),
      mails_(std::make_unique<MailMgr>()),
      friendListRes_(std::make_unique<FriendListRes>()),
      vip_(std::make_unique<VIP>()),
      serverConfig_(std::make_unique<ServerConfigModel>()),
      servers_(std::make_unique<Servers>()),
      roles_(std::make_unique<QueryRolesRes>()),
      guild_(std::make_unique<MyGangRes>()),
      activityPrize_(std::make_unique<ActivityPrize>()),
      equipCompose_(std::make_unique<EquipComposeMgr>()),
      cardAdditions_(std::make_unique<CardAdditionModelMgr>()) {}

ModelMgr::~ModelMgr() = default;

int ModelMgr::getUserInfoByKey(int id) const {
    if (!userInfo_->has_uidactor()) return 0;
    for (const SinglePropInfo& property : userInfo_->proparr())
        if (property.npropid() == id) return property.npropvalue();
    return 0;
}

void ModelMgr::setUserInfoByKey(int id, int value) {
    if (!userInfo_->has_uidactor()) return;
    for (SinglePropInfo& property : *userInfo_->mutable_proparr())
        if (property.npropid() == id) property.set_npropvalue(value);
}

ContainerType ModelMgr::getContainerType(int modelId) {
    const auto* range = std::find_if(std::begin(modelIds), std::end(modelIds),
                                     [=](const IdRange& ids) { return ids.has(modelId); });
    return static_cast<ContainerType>(range - modelIds);
}

CardModel* ModelMgr::getCardModelByDBID(int id) const { return find(cards_, id); }
ItemModel* ModelMgr::getItemModelByDBID(int id) const { return find(items_, id); }
EquipModel* ModelMgr::getEquipModelByEquipDBID(int id) const { return find(equips_, id); }
StoneModel* ModelMgr::getStoneModelByDBID(int id) const { return find(stones_, id); }
ChipModel* ModelMgr::getChipModelByDBID(int id) const { return find(chips_, id); }

ItemModel* ModelMgr::getItemModelByModelID(int modelId) const {
    for (const auto& [id, item] : items_)
        if (item->getModelId() == modelId) return item;
    return nullptr;
}

int ModelMgr::getItemModelCountsByModelID(int modelId) const {
    const ItemModel* item = getItemModelByModelID(modelId);
    return item ? item->getCount() : 0;
}

void ModelMgr::getEquipModelsByCardDBId(int cardDbId, std::vector<EquipModel*>& worn) const {
    if (cardDbId == 0) return;
    for (const auto& [id, equip] : equips_)
        if (equip->getCardDBId() == cardDbId) worn.push_back(equip);
}

void ModelMgr::getEquipPiecesIds(std::vector<ItemModel*>& pieces) const {
    for (const auto& [id, item] : items_)
        if (item->getEquipPiece() > 0) pieces.push_back(item);
}

int ModelMgr::getCurPackages(ContainerType type, int level) const {
    if (!isBag(type)) return 0;
    const int earned = std::min(level, highestLevelForSlots) + firstSlots;
    return std::min(earned + getUserInfoByKey(ACTOR_PROP_BAG_SLOTS), bagSizes_[type]);
}

size_t ModelMgr::ownedCount(ContainerType type) const {
    const size_t counts[bagKinds] = {cards_.size(), equips_.size(), items_.size(), stones_.size(),
                                     chips_.size()};
    return counts[type];
}

int ModelMgr::getGoodsContainerIdleSize(ContainerType type) const {
    if (!isBag(type)) return 1;
    // Only generals need room that grows with the player's level.
    const int size =
        type == CONTAINER_CARD ? getCurPackages(type, getUserInfoByKey(ACTOR_PROP_LEVEL)) : bagSizes_[type];
    return size - static_cast<int>(ownedCount(type));
}

int ModelMgr::checkGoodsContainerIdleState() const {
    for (int type = 0; type < bagKinds; ++type)
        if (getGoodsContainerIdleSize(static_cast<ContainerType>(type)) <= 0) return type + 1;
    return 0;
}

std::string ModelMgr::getErrorCodeInfo(int code) {
    if (errorTexts_.empty()) {
        for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("error_code", true))
            errorTexts_.emplace(cellNumber(row, "id"), cellText(row, "info"));
    }
    const auto found = errorTexts_.find(code);
    return found == errorTexts_.end() ? "WARNING!ERROR_CODE:" + std::to_string(code) : found->second;
}

std::string ModelMgr::getAppId() { return Wyx::WyxPlatFormAdapter::initSingleton()->getPartnerAppId(); }

AreanTitleModelManager* ModelMgr::getArenaTitleModelManager() {
    if (!arenaTitles_) arenaTitles_ = std::make_unique<AreanTitleModelManager>();
    return arenaTitles_.get();
}

void ModelMgr::clear() {
    cards_.clear();
    items_.clear();
    equips_.clear();
    stones_.clear();
    skills_.clear();
    chips_.clear();
    vip_->clear();
    missions_->clean();
    userInfo_->Clear();
    limits_->reset();
    broadcasts_->clear();
    mails_->clear();
    guild_->Clear();
    GameGlobal::instance()->resetGameData();
    QXLuaCallCpp::setActiveNums(-1);
    friends_.clear();
    friendListRes_->Clear();
    activityPrize_->Clear();
    setInviteCode({});
    Front::instance().playerForgotten();
}
