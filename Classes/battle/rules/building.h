#pragma once
// A city that the sides fight over, or one of the plots around it.
//   building.cpp, building_owner.cpp (fall, repair, new owner), building_garrison.cpp

#include <array>
#include <map>
#include <string>
#include <vector>

#include "Classes/battle/rules/life_node.h"
#include "Classes/battle/rules/section_clock.h"
#include "Classes/battle/rules/soldier.h"
#include "Classes/model/qx_build_config.h"

class CardModel;
class Squad;

// The sections of its picture; "cd" is its construction.
enum BuildingLook { LOOK_NORMAL, LOOK_DAMAGE, LOOK_CD, LOOK_PLAY, LOOK_LOCK };

class Building : public QXLifeNode {
  public:
    static constexpr int mostSatellites = 4;

    // Null, with a fault, for an unknown type. The caller adds it to the battle.
    static engine::Ref<Building> createBuild(Battle& battle, OWNER owner, int mapId, int belong, int type,
                                             Vec2 position, Vec2 heroBornPos);
    Building(Battle& battle, OWNER owner, int mapId, int belong, int type);

    static bool IsKeyBuilding(int type);
    bool isKey() const { return IsKeyBuilding(type_); }
    int type() const { return type_; }  // a BuildType
    int mapId() const { return mapId_; }
    int belong() const { return belong_; }  // the city around which it stands; 0: none
    const std::string& getName() const { return name_; }
    bool canRecruit(int soldierType) const;
    Vec2 getGamePosition() override { return gamePosition_; }
    PROPERTY(Vec2, HeroBornPos)
    // What its side gets for it: places for troops, and each second mana and food.
    PROPERTY(int, Capacity, 0)
    PROPERTY(int, Mana, 0)
    PROPERTY(int, Food, 0)

    void logic(float seconds);
    void movePictures(float seconds);

    int hp() const { return hp_; }
    int hpPercent() const;
    bool changeHP(int amount, QXLifeNode* source, bool showNumber) override;
    // Being built, or fallen and not yet repaired.
    bool outOfService() const { return outOfService_; }
    void goDead();
    bool changeOwner(OWNER owner);

    bool isLocked() const { return locked_; }
    void setLock(bool locked);

    // Null when nobody comes. A general alone stays outside.
    Squad* recruitSquad(int type, CardModel* card, SoldierDir dir);
    const std::vector<Squad*>& garrison() const { return garrison_; }
    void squadEnterCity(Squad& squad);
    void squadExitCity(Squad& squad);
    void driveOut();
    void setRepairing(bool repairing);

    // A plot knows its city, a city its plots.
    Building* city() const { return city_; }
    const std::vector<engine::Ref<Building>>& satellites() const { return satellites_; }
    void forgetSatellites();
    // False, with a fault, when the city has no room for more.
    bool addSatellite(Building& plot);

    // On foot, to another city.
    float buildingDistance(Building& other);
    bool pointOnBuilding(Vec2 point, int extra) const;

    // A BuildingLook.
    const SectionClock& picture() const { return picture_; }
    // Where whoever draws it finds its pictures, and what a look is called there.
    std::string figureFile() const;
    std::string sectionOf(int look) const;

  private:
    // False, changing nothing, when its picture has no such section.
    bool play(BuildingLook look);
    void repaired();
    void replaceSatellites(OWNER owner);

    int type_, mapId_, belong_, hp_ = 0, repairAmount_ = 0;
    std::string name_;
    Vec2 gamePosition_;
    bool outOfService_ = false, locked_ = false, sectionOver_ = false, repairing_ = false;
    std::vector<Squad*> garrison_;
    Building* city_ = nullptr;
    std::vector<engine::Ref<Building>> satellites_;
    std::map<int, float> distances_;  // by the other's map id
    SectionClock picture_;
    std::array<float, 5> lookLengths_;
};

inline Building* asBuilding(TargetNode* node) {
    return node && node->kind() == TargetNode::Kind::building ? static_cast<Building*>(node) : nullptr;
}
