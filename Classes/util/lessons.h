#pragma once
// What screens tell the first tutorial, which is switched off: where its lessons may begin, and what the
// player does that one of them may wait for.
//   addLessons(this, {due::season, due::ladder});
//   tellLesson(GUIDE_NOTIFY_ID_MISSION);

#include <string>
#include <vector>

namespace engine {
class Node;
}

// As scripts know them.
enum GUIDE_NOTIFY_ID {
    GUIDE_NOTIFY_ID_INVALID,
    GUIDE_NOTIFY_ID_INGAMEBEGIN,
    GUIDE_NOTIFY_ID_CLOSEGAMEWININFO,
    GUIDE_NOTIFY_ID_CLOSEGAMEHELPINFO,
    GUIDE_NOTIFY_ID_CLOSESOLDIERINFO,
    GUIDE_NOTIFY_ID_OUTCITY,
    GUIDE_NOTIFY_ID_INBATTLE,
    GUIDE_NOTIFY_ID_SQUADDEAD,
    GUIDE_NOTIFY_ID_DESTORYBUILD,
    GUIDE_NOTIFY_ID_BUILDOCCUPY,
    GUIDE_NOTIFY_ID_REPAIRFINISH,
    GUIDE_NOTIFY_ID_RECOVERFINISH,
    GUIDE_NOTIFY_ID_CHEST,
    GUIDE_NOTIFY_ID_SKILLHEAL,
    GUIDE_NOTIFY_ID_SKILLHEAL2,
    GUIDE_NOTIFY_ID_GETMAXPOWER = 16,
    GUIDE_NOTIFY_ID_SCREENMOVETOP,
    GUIDE_NOTIFY_ID_SCREENMOVEDOWN,
    GUIDE_NOTIFY_ID_INGAMEEND,
    GUIDE_NOTIFY_ID_STARTCG,
    GUIDE_NOTIFY_ID_GAMEWIN,
    GUIDE_NOTIFY_ID_GAMEWINANIMFINISH,
    GUIDE_NOTIFY_ID_GETCARD,
    GUIDE_NOTIFY_ID_GETITEM,
    GUIDE_NOTIFY_ID_GAMEWINBUTTON,
    GUIDE_NOTIFY_ID_CHOOSECOUNTRYFINISH,
    GUIDE_NOTIFY_ID_QXCARD_FIND,
    GUIDE_NOTIFY_ID_CARDSTRENGTH,
    GUIDE_NOTIFY_ID_CARDSTRENGTHANIMFINISH,
    GUIDE_NOTIFY_ID_QXCARDREBIRTHFIND,
    GUIDE_NOTIFY_ID_QXCARDREBIRTH,
    GUIDE_NOTIFY_ID_OPENDIALOG,
    GUIDE_NOTIFY_ID_CLOSEDIALOG,
    GUIDE_NOTIFY_ID_MAINLAYERSTATEOK,
    GUIDE_NOTIFY_ID_NETRESULT,
    GUIDE_NOTIFY_ID_MISSION,
    GUIDE_NOTIFY_ID_CARDGROUPSKILL,
    GUIDE_NOTIFY_ID_AUTOFIGHTFINISH
};

// What may be due, as the device remembers it. The town leads to a lesson, which is due when the player gets
// there.
namespace due {
enum Lesson : int {
    toHouse = 2,
    house = 3,
    toHouseAgain = 4,
    houseAgain = 5,
    toLineUp = 6,
    lineUp = 7,
    toLineUpAgain = 8,
    lineUpAgain = 9,
    toCampaign = 10,
    campaign = 11,
    toEquipment = 12,
    equipment = 13,
    toBlacksmith = 14,
    blacksmith = 15,
    toSiegeEngines = 16,
    siegeEngines = 17,
    toSpecialTroops = 18,
    specialTroops = 19,
    toSkills = 20,
    skills = 21,
    toTroopRanks = 22,
    troopRanks = 23,
    toSecondRow = 24,
    secondRow = 25,
    toThirdRow = 26,
    thirdRow = 27,
    toAssistants = 28,
    assistants = 29,
    toHeroChapters = 30,
    heroChapters = 31,
    toCampaignAgain = 32,
    toLadder = 33,
    ladder = 34,
    toSeason = 35,
    season = 36,
    toGemHouse = 37,
    gemHouse = 38,
    inlay = 39,
    toSweeping = 40,
    sweeping = 41,
    toFriends = 42,
    toTavern = 43,
    tavern = 44,
    toMissions = 45,
    missions = 46,
    toTenCards = 47,
    tenCards = 48,
    goldCard = 50,
    rating = 51,
    training = 52,
};
}

// What "NOTIFY_GUIDE_TRIGGER_FINISH" carries.
struct LessonEvent {
    GUIDE_NOTIFY_ID id;
    int value = 0;  // how many, or which
};
void tellLesson(const LessonEvent& event);
inline void tellLesson(GUIDE_NOTIFY_ID id) { tellLesson(LessonEvent{id}); }

// The first of these that is due begins over the running scene, and is due no more. 0 when none is. A screen
// that shares its step with another names its own lesson.
int beginLesson(const std::vector<int>& steps, const std::string& lesson = {});
// Each time the screen comes up.
void addLessons(engine::Node* screen, std::vector<int> steps, std::string lesson = {});
