#pragma once
// Missions: what their tables say, how far the player is with each, and the daily sign-in. What is asked of
// an unknown mission or day reads as nothing.

#include <map>
#include <string>
#include <variant>
#include <vector>

#include "Classes/model/prize_objects.h"
#include "Classes/util/property.h"

namespace Json {
class Value;
}

enum MissionType : int { MISSION_MAIN = 1, MISSION_BRANCH, MISSION_DAILY, MISSION_OTHER };

enum MissionStatus : int {
    MISSION_NONE,
    MISSION_NEW,
    MISSION_LISTED,  // the server has not told its state yet
    MISSION_RUNNING,
    MISSION_COMPLETE,  // its reward can be claimed
    MISSION_FINISHED,
};

// Columns of the missions' table, by their place in it.
enum MissionConfigFieldKey : int {
    MISSION_FIELD_NAME = 1,
    MISSION_FIELD_TYPE = 2,
    MISSION_FIELD_CHAPTER = 8,  // the first of the conditions, of which a mission has one
    MISSION_FIELD_LAST_CONDITION = 25,
    MISSION_FIELD_EXP = 26,  // the first reward
    MISSION_FIELD_MONEY,
    MISSION_FIELD_RMB,
    MISSION_FIELD_HONOR,
    MISSION_FIELD_ITEM,
    MISSION_FIELD_ACTIVE_POINT,
    MISSION_FIELD_TARGET = 34,
    MISSION_FIELD_TURN = 35,
    MISSION_FIELD_NONE = 37,
};

// Of the bonuses for the day's activity points.
enum ActivePointBonusConfigFieldKey : int {
    BONUS_FIELD_ID,
    BONUS_FIELD_ACTIVE_POINT,  // how many it takes
    BONUS_FIELD_ITEMS,         // the first reward
    BONUS_FIELD_MONEY,
    BONUS_FIELD_EXP,
    BONUS_FIELD_HONOR,
    BONUS_FIELD_RMB,
};

using PairObjects = std::vector<PairObject>;
using MissionValue = std::variant<int, std::string, PairObject, TriObject, std::vector<int>, PairObjects>;
using MissionValues = std::map<int, MissionValue>;  // by field key

struct MissionInstance {
    int id = -1;
    MissionStatus status = MISSION_LISTED;
    int progress = 0;
};

// Where a mission leads the player.
struct MissionEntry {
    enum Kind { none = -1, stage, screen };
    Kind kind = none;
    int target = 0;      // the stage (1: the world map) or the screen's number
    int difficulty = 0;  // of the stage
};

class MissionMgr {
  public:
    static constexpr int signInActivity = 51;

    // Once; the tables outlive the player.
    void init(const Json::Value& missionTable);
    bool getInit() const { return loaded_; }
    // Forgets the player's own.
    void clean();

    PROPERTY(bool, InitFlag, false)  // the server has sent all of the player's missions
    // They come anew; those that aren't named until the end have gone.
    void recount();
    void endRecount();
    PROPERTY(bool, NewQianDaoPrize, false)  // he has just signed in

    // Null when the mission has no such field.
    const MissionValue* getFieldByKey(int id, int key) const;
    std::string getMissionName(int id) const;
    std::string getMissionTargetDesc(int id) const;
    MissionType getMissionType(int id) const;
    int getCompleteFieldKey(int id) const;
    MissionValues getMissionRewardObjs(int id) const;
    std::string getMissionRewardDesc(int id) const;
    MissionEntry getMissionEntry(int id) const;

    // Main and branch missions, and apart from them the daily ones; sorted.
    const std::vector<MissionInstance>& getMissionInstArray() const { return missions_; }
    const std::vector<MissionInstance>& getDailyMissionInstArray() const { return dailyMissions_; }
    MissionStatus getMissionStatus(int id) const;
    // -1: none.
    int getDailyMissionStatus(int id) const;

    // Bonuses for the day's activity points.
    std::vector<int> getActiveIds() const;
    MissionValue getActivePointBonusFieldValue(int id, int key) const;
    MissionValues getActiveBonuse(int id) const;

    // The daily sign-in: how many rewards were claimed without a gap, and what each one takes and gives.
    int getQianDaoRewardIndex() const;
    int getQianDaoAccDay() const { return signInDays_; }
    int getQianDaoTotalDay() const;
    int getQianDaoAccDayByIndex(int id) const;
    int getQianDaoRewardMoney(int id) const;
    int getQianDaoRewardRMB(int id) const;
    PairObjects getQianDaoRewardItems(int id) const;

    void requestSubmitMission(int id);
    void requestActivePointBonus(int id);

    void onAddNewMission(int id) { instance(id); }
    void onUpdateMissionStatus(int id, MissionStatus status) { instance(id).status = status; }
    void onUpdateMissionProgress(int id, int progress) { instance(id).progress = progress; }
    void onDeleteMission(int id);
    void onActivityDataAck(int prizeFlags, int days);
    void onActivityDataResultAck(int prizeFlags, int days);

  private:
    // The player's; a new one when he has none.
    MissionInstance& instance(int id);
    bool comesBefore(int a, int b) const;

    bool loaded_ = false;
    std::map<int, MissionValues> rows_;
    std::vector<MissionInstance> missions_, dailyMissions_;
    std::set<int> unnamed_;  // in a recount, so far
    int signInPrizes_ = 0;   // claimed, one bit each
    int signInDays_ = 0;
};
