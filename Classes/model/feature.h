#pragma once
// What opens to the player as he rises: the rows of the table "system_open_control".
//   if (!isOpenOrTell(Feature::rebirth)) return;
// A screen that is a feature is named with it in util/front.h.

enum class Feature {
    none = 0,
    blacksmith = 1,
    siegeEngines = 2,
    sweeping = 3,
    skills = 4,
    friends = 5,
    generalsHouse = 6,
    specialTroops = 7,
    mail = 8,
    ladder = 9,
    troopRanks = 10,
    tavern = 11,
    gemHouse = 12,
    rebirth = 13,
    guild = 14,
    heroChapters = 15,
    secondRow = 16,  // of generals in a column
    thirdRow = 17,
    chat = 18,
    arena = 19,
    worldBoss = 20,
    assistants = 21,
    rankings = 22,
    duels = 23,
    instances = 24,
    schoolOfStrategy = 25,
    dailyMissions = 26,
    activities = 27,
    soulMerchant = 28,
    treasury = 29,
};

// None is always open, and so are a few doors while the table lacks their row; the others wait for the login.
bool isOpen(Feature feature);
// Tells the player what a closed one takes.
bool isOpenOrTell(Feature feature);
