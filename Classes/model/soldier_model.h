#pragma once
// The kinds of soldiers, in five series: a row of "soldier" each.

#include <array>
#include <string>
#include <vector>

#include "Classes/util/property.h"
#include "engine/base/object.h"

namespace Json {
class Value;
}

enum SOLDIER_TYPE {
    SOLDIER_INFANTRY,
    SOLDIER_ARCHER,
    SOLDIER_CAVALRY,
    SOLDIER_SIEGE,
    SOLDIER_SPECIAL,
    SOLDIER_HERO
};
// The general himself is of no series.
inline constexpr int soldierSeries = SOLDIER_HERO;

class SoldierModel : public engine::Object {
  public:
    explicit SoldierModel(const Json::Value& row);

    PROPERTY(int, SubID, 0)  // its place in the series
    // The player has been shown this kind.
    PROPERTY(bool, HasShow, false)
    PROPERTY(int, ID, 0)
    PROPERTY(int, SeriesID, 0)
    PROPERTY(int, Rank, 0)
    PROPERTY(int, Number, 0)  // in one squad
    PROPERTY(int, HPPercent, 0)
    PROPERTY(int, DMGPercent, 0)
    PROPERTY(int, AtkSpeed, 0)
    PROPERTY(int, MoveSpeed, 0)
    PROPERTY(int, Morale, 0)
    PROPERTY(int, SupplyNeed, 0)
    PROPERTY(int, MeleePenalty, 0)
    PROPERTY(int, FrameAtk, 0)
    PROPERTY(int, FrameWalk, 0)
    PROPERTY(int, FrameDie, 0)
    PROPERTY(int, FrameIdel, 0)
    PROPERTY(int, FrameMelee, 0)
    PROPERTY(int, Range, 0)
    PROPERTY(int, ResID, 0)
    PROPERTY(int, Sight, 0)
    PROPERTY(int, Size, 0)
    PROPERTY(std::string, Name)
    PROPERTY(std::string, Desc)
    PROPERTY(std::string, State)
    PROPERTY(std::string, IconName)
    PROPERTY(int, FoodNeed, 0)
};

class SoldierSeries {
  public:
    void addSoldierModel(SoldierModel* model);
    // Null when there is none.
    SoldierModel* getSolderModelByID(int id) const;
    SoldierModel* getSolderModelBySubID(int index) const;
    const std::vector<engine::Ref<SoldierModel>>& soldiers() const { return soldiers_; }
    void saveShowState() const;

  private:
    std::vector<engine::Ref<SoldierModel>> soldiers_;
};

class SoldierModelMgr {
  public:
    // Reads the table, once.
    void init();
    bool isLoaded() const { return loaded_; }
    // Null, and a fault, for the general himself.
    SoldierSeries* getSoldierSeries(int type);
    SoldierModel* getSoldierModel(int type, int id);
    SoldierModel* getSoldierModel(int id) const;
    // Which kinds the player has been shown, to the device's settings.
    void saveShowState() const;

  private:
    std::array<SoldierSeries, soldierSeries> series_;
    bool loaded_ = false;
};
