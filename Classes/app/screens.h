#pragma once
// Whatever can be opened by name, and the answers to what the core asks of the screens.

void addScreens();

// Each feature has its own, in its folder.
void addLoginScreens();
void addHubScreens();
void addCampaignScreens();
void addLineUpScreens();
void addHandbookScreens();
void addEquipmentScreens();
void addSmithScreens();
void addGemScreens();
void addSkillScreens();
void addHouseScreens();
void addDialogs();
void addEffects();
void addProfiles();
void addSettings();
void addMailScreens();
void addMissionScreens();
void addEverydayScreens();
void addNotices();
void addBattle();
void addReplay();
void addLadderScreens();
void addSeasonScreens();
void addSeasonResults();
void addEvents();
void addGuildScreens();
void addGuildGames();
void addFriendScreens();
void addChat();
void addScriptScreens();
void addGuideScreens();
void addWorkbench();
