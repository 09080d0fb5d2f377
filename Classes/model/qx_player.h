#pragma once
// One side of a battle: its generals and soldiers, its cities, and what it can spend. The three sides live as
// long as the game; outside battles the player's holds the line-up.

#include <array>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "Classes/model/qx_assist_card.h"
#include "Classes/model/qx_fight_card.h"
#include "Classes/util/property.h"
#include "engine/base/object.h"

class ActorPassInstanceReq;
class Building;
class QXRandGen;
class SkillModel;

enum OWNER { OWNER_ENEMY, OWNER_PLAYER, OWNER_ALLY };

// What a side has, may have, gets each second, or what changes of it.
struct QXRes {
    int food = 0, mana = 0, troops = 0;
    bool clamp = true;  // of a change: food and mana stop at the side's limit
};

class QXPlayer : public engine::Object {
  public:
    static constexpr int soldierTypes = 5;
    static constexpr int skillSlots = 3;

    QXPlayer();
    ~QXPlayer() override;

    std::array<QXFightCard, soldierTypes>& fightCards() { return fightCards_; }
    const std::array<QXFightCard, soldierTypes>& fightCards() const { return fightCards_; }
    std::vector<QXAssistCard>& assistCards() { return assistCards_; }
    void resetFightCard();
    void resetAssistCard();
    int getFightCardNum() const;
    int getPowerNum() const;
    // The soldiers that the side uses of a type.
    int getSoldierID(int type) const;
    void setSoldierID(int type, int id);

    // What the assistants add, in thousandths.
    PROPERTY(int, AssistAtkRate, 0)
    PROPERTY(int, AssistHPRate, 0)
    void calcAssistBuff();

    // Before a battle. What the side has and spends is entered into the record, if there is one.
    void init(int food, int mana, int troops, ActorPassInstanceReq* record);
    // Of troops whose strength the stage decides, not their generals.
    struct Strength {
        int damage, hp;
    };
    PROPERTY(std::optional<Strength>, StageTroops)
    // After it, too: every general may lead a squad again, and nothing is recorded.
    void resetFightState();
    static void initWithLevel(QXPlayer& side, int mode, int chapter, int point);
    PROPERTY(OWNER, Owner, OWNER_ENEMY)

    PROPERTY(QXRes, ResLimit, 250, 250, 250)
    PROPERTY(QXRes, ResHave)
    PROPERTY(QXRes, ResRate)  // troops: how many there may be
    void changeHaveRes(QXRes change);
    void changeRateRes(const QXRes& change);
    // Posts "NOTIFY_PLAYER_RES" for whoever shows the player's resources.
    void refreshUI() const;
    int freeCapacity() const { return ResRate_.troops - ResHave_.troops; }
    bool checkCapacity() const { return freeCapacity() > 0; }
    // The income of each second.
    void update(float seconds) override;

    // Factors of the side's squads, for one battle.
    PROPERTY(float, AtkBuff, 1)
    PROPERTY(float, HPBuff, 1)
    PROPERTY(int, TotalDamage, 0)  // that its soldiers took
    void addDamage(int damage) { TotalDamage_ += damage > 0 ? damage : 0; }

    // The strongest general who may lead such soldiers now.
    CardModel* getCanRecruitCard(int type) const;
    // Soldiers of any kind that the side has; one roll of the dice.
    int getRandomSoldier(QXRandGen& dice) const;
    // The generals at the start.
    void recordInPassInstance() const;

    // Its cities. These stand with the rules of the battle, and link with them alone.
    const std::vector<Building*>& keyBuildings() const { return keyBuildings_; }
    void addBuild(Building* city);
    void removeBuild(Building* city);
    void resetBuild() { keyBuildings_.clear(); }
    enum BuildingSearch { nearestToOthers = 1, farthestFromOthers, nearestAttacked };
    Building* getBuildingByType(int search) const;
    bool checkEmptyLand() const;
    void updateRateData();

    // What the tutorial keeps back. A notice is shown once, by whoever takes it.
    struct Lock {
        bool locked = false, notice = false;
        bool takeNotice() { return std::exchange(notice, false); }
    };
    Lock& soldierLock(int type) { return soldierLocks_[type]; }
    Lock& buildingLock(int type) { return buildingLocks_[type == firstLockedBuilding ? 0 : 1]; }
    Lock& skillLock(int slot) { return skillLocks_[slot]; }
    void unlockSoldier(int type, bool notice);
    void unlockBuilding(int type, bool notice);
    void unlockSkill(int slot);

    // Whom a skill is for: side 1 are the caster's opponents, 2 his own.
    static OWNER SwitchSideToOwner(OWNER caster, int side);

    void clearGameSkill();
    void setGameSkill(int slot, SkillModel* skill);
    SkillModel* getGameSkill(int slot) const;
    SkillModel* getGameSkillByID(int skillId) const;

  private:
    std::array<QXFightCard, soldierTypes> fightCards_;
    std::vector<QXAssistCard> assistCards_;
    std::map<int, engine::Ref<SkillModel>> skills_;
    std::vector<Building*> keyBuildings_;
    ActorPassInstanceReq* record_ = nullptr;
    float incomeTime_ = 0;

    static constexpr int firstLockedBuilding = 8;  // the camp; the well follows
    std::array<Lock, soldierTypes> soldierLocks_;
    std::array<Lock, 2> buildingLocks_;
    std::array<Lock, skillSlots> skillLocks_;
};
