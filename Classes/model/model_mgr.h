#pragma once
// Everything the client knows about the player: attributes, owned things, friends, guild, campaign, and the
// saved login. Replies fill it before any screen hears of them.

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Classes/util/property.h"
#include "Classes/util/singleton.h"
#include "engine/base/object.h"

class ActivityPrize;
class ActorCreateInfo;
class Friend;
class FriendListRes;
class MyGangRes;
class QueryRolesRes;
class ServerConfigModel;
class Servers;

class AreanTitleModelManager;
class BroadcastMgr;
class CardAdditionModelMgr;
class CardModel;
class Chapters;
class ChipModel;
class EquipComposeMgr;
class EquipModel;
class ItemModel;
class LimitModelMgr;
class MailMgr;
class MissionMgr;
class SkillModel;
class SoldierModelMgr;
class StoneModel;
class UserModel;
class VIP;

// The player's attributes, as the servers number them.
enum ActorPropId : int {
    ACTOR_PROP_LEVEL = 2,
    ACTOR_PROP_LOOK = 4,  // lowest byte: the head's picture
    ACTOR_PROP_EXP = 5,
    ACTOR_PROP_EXP_NEXT = 6,
    ACTOR_PROP_COINS = 7,
    ACTOR_PROP_ENERGY = 8,
    ACTOR_PROP_ENERGY_MAX = 9,
    ACTOR_PROP_SERVER_TIME = 12,  // when the player's data was sent
    ACTOR_PROP_RMB = 13,
    ACTOR_PROP_FRIENDS_TODAY = 14,
    ACTOR_PROP_ARENA_POINTS = 17,
    ACTOR_PROP_ARENA_TITLE = 18,
    ACTOR_PROP_POINT_SHOP = 19,
    ACTOR_PROP_ACTIVE_POINTS = 20,
    ACTOR_PROP_ACTIVE_BONUS = 21,  // a bit for each one claimed
    ACTOR_PROP_BOUGHT_TODAY = 22,  // low half coins, high half energy
    ACTOR_PROP_BAG_SLOTS = 23,
    ACTOR_PROP_VIP_LEVEL = 24,
    ACTOR_PROP_VIP_POINTS = 25,
    ACTOR_PROP_CARD_POINTS = 26,
    ACTOR_PROP_REGISTERED = 27,
    ACTOR_PROP_UTC_OFFSET = 28,  // of the server, in hours
    ACTOR_PROP_GUILD_PLUNDERS = 29,
};

// The kinds of things a player owns, each in a bag of its own.
enum ContainerType : int {
    CONTAINER_CARD,
    CONTAINER_EQUIP,
    CONTAINER_ITEM,
    CONTAINER_GEM,
    CONTAINER_CHIP,
    CONTAINER_NONE,
};
inline constexpr int bagKinds = CONTAINER_NONE;

inline constexpr int CARD_START_ID = 1, CARD_END_ID = 1000;
inline constexpr int EQUIP_START_ID = 2001, EQUIP_END_ID = 3000;
inline constexpr int ITEM_START_ID = 3001, ITEM_END_ID = 4000;
inline constexpr int GEM_START_ID = 4001, GEM_END_ID = 5000;
inline constexpr int CHIP_START_ID = 5001, CHIP_END_ID = 6000;

// Owned things by database id. What the server removes leaves at once; who still shows it holds a Ref.
template <class Model>
using ModelMap = std::map<int, engine::Ref<Model>>;

class ModelMgr : public Singleton<ModelMgr> {
  public:
    ModelMgr();
    ~ModelMgr() override;

    int getUserInfoByKey(int id) const;
    // Changes attributes that are there; adds none.
    void setUserInfoByKey(int id, int value);
    static int getByteValue(int value, int index) { return value >> 8 * index & 0xff; }
    static int getWordValue(int value, int index) { return static_cast<int16_t>(value >> 16 * index); }

    static ContainerType getContainerType(int modelId);
    ModelMap<CardModel>& getMapCardModel();
    ModelMap<ItemModel>& getItemModel();
    ModelMap<EquipModel>& getEquipModel();
    ModelMap<StoneModel>& getStoneModel();
    ModelMap<ChipModel>& getChipModel();
    // Learned ones, by skill id.
    ModelMap<SkillModel>& getSkillModel();

    // Null when the player has no such thing (any more).
    CardModel* getCardModelByDBID(int id) const;
    ItemModel* getItemModelByDBID(int id) const;
    EquipModel* getEquipModelByEquipDBID(int id) const;
    StoneModel* getStoneModelByDBID(int id) const;
    ChipModel* getChipModelByDBID(int id) const;
    ItemModel* getItemModelByModelID(int modelId) const;
    int getItemModelCountsByModelID(int modelId) const;
    void getEquipModelsByCardDBId(int cardDbId, std::vector<EquipModel*>& worn) const;
    void getEquipPiecesIds(std::vector<ItemModel*>& pieces) const;

    // What the server grants, by ContainerType.
    std::array<int, bagKinds>& getGoodsContainerSize();
    int getCurPackages(ContainerType type, int level) const;
    // 0 or less: full.
    int getGoodsContainerIdleSize(ContainerType type) const;
    // 0, or 1 + the first bag that is full.
    int checkGoodsContainerIdleState() const;

    std::string getErrorCodeInfo(int code);
    static std::string getAppId();

    // Forgets the player; keeps the login, the servers, the campaign and all tables.
    void clear();

    Servers* getServers() const;
    QueryRolesRes* getQueryRolesRes() const;
    ServerConfigModel* getServerConfigModel() const;
    ActorCreateInfo* getUserInfo() const;
    FriendListRes* getFriendListRes() const;
    // Sorted, pointing into the friend list's reply.
    std::vector<Friend*>& getFriendList();
    ActivityPrize* getActivityPrize() const;
    MyGangRes* getMyGangRes() const;
    UserModel* getUserModel() const;

    VIP* getVIP() const;
    Chapters* getChapters() const;
    LimitModelMgr* getLimitModelMgr() const;
    SoldierModelMgr* getSoldierModelMgr() const;
    MissionMgr* getMissionMgr() const;
    BroadcastMgr* getBroadcastMgr() const;
    MailMgr* getMailMgr() const;
    EquipComposeMgr* getEquipComposeMgr() const;
    CardAdditionModelMgr* getCardAdditionModelMgr() const;
    // Read from its table at the first call.
    AreanTitleModelManager* getArenaTitleModelManager();

    PROPERTY(std::string, InviteCode)
    PROPERTY(int, InviteActorID, 0)

  private:
    size_t ownedCount(ContainerType type) const;

    // Kept out of this header, which nearly every file reads.
    struct Data;
    std::unique_ptr<Data> data_;
};

inline ModelMgr& models() { return *ModelMgr::instance(); }
inline UserModel& user() { return *models().getUserModel(); }
// One of the player's, as ActorPropId lists them.
inline int attribute(int id) { return models().getUserInfoByKey(id); }
