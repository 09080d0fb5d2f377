#pragma once
// Where the hub leads, by the tag of what was touched.

#include "Classes/util/front.h"

enum HubTag : int {
    gemHouse = 3,
    arenaHall = 4,
    blacksmith = 5,
    campaign = 7,
    tavern = 8,
    soulShop = 9,
    portraitItem = 10,
    vipItem = 11,
    cornerMenu = 13,
    activitiesButton = 15,
    dailyMissionsButton = 16,
    coinsPlus = 21,
    energyPlus = 22,
    onlineRewardsButton = 25,
    adviceButton = 28,
    missionsButton = 32,
    dungeonsButton = 33,
    levelGiftButton = 40,
    mailButton = 42,
    lineUpButton = 103,
    generalsButton = 104,
    skillsButton = 105,
    friendsButton = 106,
    goalkeeper = 3000,
};

// A closed feature tells what it takes.
void takeWay(int tag);
