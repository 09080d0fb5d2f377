#include "Classes/UI/mission/mission_ways.h"

#include <algorithm>
#include <iterator>

#include "Classes/model/chapters.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"

namespace {

constexpr int always = 0, allActivities = 1;

struct Way {
    int number;
    int feature;  // that must be open
    bool tells;   // what it takes
    const char* screen;
    int argument = 0;
};
constexpr Way fromList[] = {{1, 19, false, "QXArenaScene"},
                            {2, always, false, "FriendScene"},
                            {3, always, false, screens::campaign},
                            {4, 1, false, screens::blacksmith},
                            {5, 6, false, screens::generalsHouse},
                            {6, always, false, screens::activity, allActivities},
                            {7, 12, false, "GemScene"},
                            {8, always, false, screens::lineUp},
                            {9, 4, true, "QXSkillLayer"}};
constexpr Way fromToday[] = {{1, 19, true, "QXArenaScene"},
                             {2, 5, true, "FriendScene"},
                             {3, always, true, screens::campaign},
                             {4, 1, true, screens::blacksmith},
                             {5, 6, true, screens::generalsHouse},
                             {6, always, true, screens::activity, allActivities},
                             {7, 12, true, "GemScene"},
                             {8, always, true, screens::lineUp},
                             {9, 4, true, "QXSkillLayer"},
                             {10, always, true, screens::worldBoss}};

template <class Ways>
const Way* findWay(const Ways& ways, int number) {
    const auto way = std::find_if(std::begin(ways), std::end(ways),
                                  [number](const Way& each) { return each.number == number; });
    return way == std::end(ways) ? nullptr : way;
}

bool isOpen(const Way& way) {
    return way.feature == always || models().getLimitModelMgr()->checkLimit(way.feature, way.tells);
}

template <class Ways>
void openScreen(const Ways& ways, int number) {
    const Way* way = findWay(ways, number);
    if (way && isOpen(*way)) openOrTell(way->screen, {way->argument});
}

constexpr int firstStage = 1;

bool isOpenStage(int id) {
    const Chapters& chapters = *models().getChapters();
    return id == firstStage || (chapters.getPoint(id) && chapters.isPointCanFight(id));
}

void openStage(const MissionEntry& entry) {
    constexpr int firstChapter = 1;
    if (entry.target == firstStage) return openOrTell(screens::campaign, {CHAPTER_MODE_NORMAL, firstChapter});
    if (!isOpenStage(entry.target)) return;
    const PointModel* stage = models().getChapters()->getPoint(entry.target);
    openOrTell(screens::campaign, {CHAPTER_MODE_NORMAL, stage->chapterId, entry.target, entry.difficulty});
}

}  // namespace

bool leadsFromList(int mission) {
    const MissionEntry entry = models().getMissionMgr()->getMissionEntry(mission);
    if (entry.kind == MissionEntry::stage) return isOpenStage(entry.target);
    const Way* way = entry.kind == MissionEntry::screen ? findWay(fromList, entry.target) : nullptr;
    return way && (way->tells || isOpen(*way));
}

void goToMission(int mission, MissionPage from) {
    const MissionEntry entry = models().getMissionMgr()->getMissionEntry(mission);
    const bool list = from == MissionPage::list;
    if (entry.kind == MissionEntry::screen)
        list ? openScreen(fromList, entry.target) : openScreen(fromToday, entry.target);
    if (entry.kind == MissionEntry::stage)
        list ? openStage(entry) : openOrTell(screens::campaign, {CHAPTER_MODE_NORMAL, 0});
}
