/*
 * Owns the player's goods, the managers and the server's messages in one Data object, and hands
 * out references and pointers into it. Data is made once with the ModelMgr, so pointers to its
 * direct members hold across clear(), which empties the player's part in place. ContainerType ties
 * the bag functions together: it indexes the id ranges, the bag sizes and the owned counts, which
 * therefore must keep one order. Most other questions are answered by searching a map or the
 * actor's property list.
 */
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

// The highest level that still adds a slot; levels beyond it are treated as 100 in
// getCurPackages().
constexpr int firstSlots = 40, highestLevelForSlots = 100;

// By ContainerType.
constexpr IdRange modelIds[bagKinds] = {{CARD_START_ID, CARD_END_ID},
                                        {EQUIP_START_ID, EQUIP_END_ID},
                                        {ITEM_START_ID, ITEM_END_ID},
                                        {GEM_START_ID, GEM_END_ID},
                                        {CHIP_START_ID, CHIP_END_ID}};

// Turns down bagKinds itself, which getContainerType() returns for a model id in no range.
bool isBag(ContainerType type) { return type >= 0 && type < bagKinds; }

// Gives null for an unknown id. The map keeps its hold on the model, and the caller just borrows
// the pointer.
template <class Model>
Model* find(const ModelMap<Model>& models, int id) {
    const auto found = models.find(id);
    return found == models.end() ? nullptr : found->second.get();
}

}  // namespace

// clear() empties the player's members one by one, so a new member that belongs to the player
// needs its own line there.
struct ModelMgr::Data {
    ActorCreateInfo actor;
    ModelMap<CardModel> cards;
    ModelMap<ItemModel> items;
    ModelMap<EquipModel> equips;
    ModelMap<StoneModel> stones;
    ModelMap<ChipModel> chips;
    ModelMap<SkillModel> skills;
    // Bare pointers: clearing this list deletes no Friend.
    std::vector<Friend*> friends;
    FriendListRes friendList;
    MyGangRes guild;
    ActivityPrize activityPrize;
    VIP vip;
    LimitModelMgr limits;
    MissionMgr missions;
    BroadcastMgr broadcasts;
    MailMgr mails;

    // These stay when the player is forgotten.
    std::array<int, bagKinds> bagSizes{};
    UserModel login;
    Servers servers;
    ServerConfigModel serverConfig;
    QueryRolesRes roles;
    Chapters chapters;
    SoldierModelMgr soldiers;
    EquipComposeMgr equipCompose;
    CardAdditionModelMgr cardAdditions;
    // Stays null until getArenaTitleModelManager() is first called.
    std::unique_ptr<AreanTitleModelManager> arenaTitles;
    std::map<int, std::string> errorTexts;
};

ModelMgr::ModelMgr() : data_(std::make_unique<Data>()) {}
// Defaulted here, where Data is complete, because the unique_ptr has to know how to destroy it.
ModelMgr::~ModelMgr() = default;

// These are the live maps, not copies, so what a caller adds or erases changes what the lookups
// below find.
ModelMap<CardModel>& ModelMgr::getMapCardModel() { return data_->cards; }
ModelMap<ItemModel>& ModelMgr::getItemModel() { return data_->items; }
ModelMap<EquipModel>& ModelMgr::getEquipModel() { return data_->equips; }
ModelMap<StoneModel>& ModelMgr::getStoneModel() { return data_->stones; }
ModelMap<ChipModel>& ModelMgr::getChipModel() { return data_->chips; }
ModelMap<SkillModel>& ModelMgr::getSkillModel() { return data_->skills; }
std::array<int, bagKinds>& ModelMgr::getGoodsContainerSize() { return data_->bagSizes; }

Servers* ModelMgr::getServers() const { return &data_->servers; }
QueryRolesRes* ModelMgr::getQueryRolesRes() const { return &data_->roles; }
ServerConfigModel* ModelMgr::getServerConfigModel() const { return &data_->serverConfig; }
ActorCreateInfo* ModelMgr::getUserInfo() const { return &data_->actor; }
FriendListRes* ModelMgr::getFriendListRes() const { return &data_->friendList; }
std::vector<Friend*>& ModelMgr::getFriendList() { return data_->friends; }
ActivityPrize* ModelMgr::getActivityPrize() const { return &data_->activityPrize; }
MyGangRes* ModelMgr::getMyGangRes() const { return &data_->guild; }
UserModel* ModelMgr::getUserModel() const { return &data_->login; }

VIP* ModelMgr::getVIP() const { return &data_->vip; }
Chapters* ModelMgr::getChapters() const { return &data_->chapters; }
LimitModelMgr* ModelMgr::getLimitModelMgr() const { return &data_->limits; }
SoldierModelMgr* ModelMgr::getSoldierModelMgr() const { return &data_->soldiers; }
MissionMgr* ModelMgr::getMissionMgr() const { return &data_->missions; }
BroadcastMgr* ModelMgr::getBroadcastMgr() const { return &data_->broadcasts; }
MailMgr* ModelMgr::getMailMgr() const { return &data_->mails; }
EquipComposeMgr* ModelMgr::getEquipComposeMgr() const { return &data_->equipCompose; }
CardAdditionModelMgr* ModelMgr::getCardAdditionModelMgr() const { return &data_->cardAdditions; }

// Gives 0 both without an actor and for a property the actor lacks, so a caller cannot tell either
// from a real 0.
int ModelMgr::getUserInfoByKey(int id) const {
    if (!data_->actor.has_uidactor()) return 0;
    for (const SinglePropInfo& property : data_->actor.proparr())
        if (property.npropid() == id) return property.npropvalue();
    return 0;
}

// Changes a property that is already there; one that the server has not sent is not added, and
// without an actor nothing happens.
void ModelMgr::setUserInfoByKey(int id, int value) {
    if (!data_->actor.has_uidactor()) return;
    for (SinglePropInfo& property : *data_->actor.mutable_proparr())
        if (property.npropid() == id) property.set_npropvalue(value);
}

ContainerType ModelMgr::getContainerType(int modelId) {
    const auto* range = std::find_if(std::begin(modelIds), std::end(modelIds),
                                     [=](const IdRange& ids) { return ids.has(modelId); });
    // The distance from the array's start is the type: an id in the third range gives 2. With no
    // match the search ends past the last range, which gives bagKinds, a value that isBag()
    // refuses.
    return static_cast<ContainerType>(range - modelIds);
}

CardModel* ModelMgr::getCardModelByDBID(int id) const { return find(data_->cards, id); }
ItemModel* ModelMgr::getItemModelByDBID(int id) const { return find(data_->items, id); }
EquipModel* ModelMgr::getEquipModelByEquipDBID(int id) const { return find(data_->equips, id); }
StoneModel* ModelMgr::getStoneModelByDBID(int id) const { return find(data_->stones, id); }
ChipModel* ModelMgr::getChipModelByDBID(int id) const { return find(data_->chips, id); }

// Walks the items by their own id, so among several of one model the lowest id is returned.
ItemModel* ModelMgr::getItemModelByModelID(int modelId) const {
    for (const auto& [id, item] : data_->items)
        if (item->getModelId() == modelId) return item;
    return nullptr;
}

// This is the count of the single entry found above, not a sum over entries.
int ModelMgr::getItemModelCountsByModelID(int modelId) const {
    const ItemModel* item = getItemModelByModelID(modelId);
    return item ? item->getCount() : 0;
}

void ModelMgr::getEquipModelsByCardDBId(int cardDbId, std::vector<EquipModel*>& worn) const {
    // Without this, equipment whose card id is 0 would be listed as worn by card 0.
    if (cardDbId == 0) return;
    // Adds to the caller's list without emptying it first, as getEquipPiecesIds() does.
    for (const auto& [id, equip] : data_->equips)
        if (equip->getCardDBId() == cardDbId) worn.push_back(equip);
}

void ModelMgr::getEquipPiecesIds(std::vector<ItemModel*>& pieces) const {
    for (const auto& [id, item] : data_->items)
        if (item->getEquipPiece() > 0) pieces.push_back(item);
}

int ModelMgr::getCurPackages(ContainerType type, int level) const {
    if (!isBag(type)) return 0;
    // Each level up to 100 adds a slot to the first 40: level 30 gives 70 and level 120 gives 140.
    const int earned = std::min(level, highestLevelForSlots) + firstSlots;
    // Extra slots come on top, but the bag's size is the ceiling: 70 earned and 10 extra give 80,
    // or 75 in a bag of 75.
    return std::min(earned + getUserInfoByKey(ACTOR_PROP_BAG_SLOTS), data_->bagSizes[type]);
}

// The order follows ContainerType, and the index is not checked, so the type must have passed
// isBag() first.
size_t ModelMgr::ownedCount(ContainerType type) const {
    const size_t counts[bagKinds] = {data_->cards.size(), data_->equips.size(), data_->items.size(),
                                     data_->stones.size(), data_->chips.size()};
    return counts[type];
}

int ModelMgr::getGoodsContainerIdleSize(ContainerType type) const {
    // Goods that go in no bag are given one free place, so a caller that tests for room does not
    // find them full.
    if (!isBag(type)) return 1;
    // Only generals need room that grows with the player's level.
    const int size = type == CONTAINER_CARD ? getCurPackages(type, getUserInfoByKey(ACTOR_PROP_LEVEL))
                                            : data_->bagSizes[type];
    // The count is cast before subtracting because an unsigned result would wrap. It can be
    // negative: 40 places with 42 owned give -2.
    return size - static_cast<int>(ownedCount(type));
}

// Gives the first full bag's type plus one, since type 0 is a bag too and 0 has to mean that there
// is room everywhere. A full item bag, type 2, gives 3.
int ModelMgr::checkGoodsContainerIdleState() const {
    for (int type = 0; type < bagKinds; ++type)
        if (getGoodsContainerIdleSize(static_cast<ContainerType>(type)) <= 0) return type + 1;
    return 0;
}

std::string ModelMgr::getErrorCodeInfo(int code) {
    // The table is read at the first question. If it yields no rows the map stays empty, and the
    // next call tries again.
    if (data_->errorTexts.empty()) {
        // emplace() keeps the first text when an id occurs twice.
        for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("error_code", true))
            data_->errorTexts.emplace(cellNumber(row, "id"), cellText(row, "info"));
    }
    const auto found = data_->errorTexts.find(code);
    // An unknown code still shows its number: 77 gives "WARNING!ERROR_CODE:77".
    return found == data_->errorTexts.end() ? "WARNING!ERROR_CODE:" + std::to_string(code) : found->second;
}

std::string ModelMgr::getAppId() { return Wyx::WyxPlatFormAdapter::initSingleton()->getPartnerAppId(); }

AreanTitleModelManager* ModelMgr::getArenaTitleModelManager() {
    if (!data_->arenaTitles) data_->arenaTitles = std::make_unique<AreanTitleModelManager>();
    return data_->arenaTitles.get();
}

// Forgets the player but keeps the login, the server list, the roles and the data that is not the
// player's own, such as chapters and error texts.
void ModelMgr::clear() {
    data_->cards.clear();
    data_->items.clear();
    data_->equips.clear();
    data_->stones.clear();
    data_->skills.clear();
    data_->chips.clear();
    // The sizes do start over, so getCurPackages() finds no room above 0 until they are set anew.
    data_->bagSizes.fill(0);
    data_->vip.clear();
    data_->missions.clean();
    // This also removes the actor's uid, and from here on getUserInfoByKey() answers 0.
    data_->actor.Clear();
    data_->limits.reset();
    data_->broadcasts.clear();
    data_->mails.clear();
    data_->guild.Clear();
    GameGlobal::instance()->resetGameData();
    QXLuaCallCpp::setActiveNums(-1);
    data_->friends.clear();
    data_->friendList.Clear();
    data_->activityPrize.Clear();
    setInviteCode({});
    // Comes last, so that whatever it sets off finds the old player's data already gone.
    Front::instance().playerForgotten();
}
