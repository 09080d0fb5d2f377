/*
 * Turns a mission into the screen where it is done. A screen mission names a row of ways by its
 * number, and a stage mission goes to the campaign. goToMission opens the place, and for the list
 * it first asks leadsFromList, whose yes also vouches for the stage that openStage looks up. A
 * mission of another kind opens nothing.
 */
#include "Classes/UI/mission/mission_ways.h"

#include <algorithm>
#include <iterator>

#include "Classes/model/chapters.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"

namespace {

constexpr int getCards = 1;

// whileOpen asks isOpen for the screen's feature, while the other two settle the answer without
// asking.
enum class InList { whileOpen, always, never };
struct Way {
    int number;
    Screen screen;
    int argument = 0;
    InList inList = InList::whileOpen;
};
// Rows are found by number, not by position. Number 10 is refused to the list even when its
// feature is open, yet the page of the day still goes through openOrTell.
constexpr Way ways[] = {{1, screens::arena},
                        {2, screens::friends},
                        {3, screens::campaign},
                        {4, screens::blacksmith},
                        {5, screens::generalsHouse},
                        {6, screens::activity, getCards},
                        {7, screens::gemHouse},
                        {8, screens::lineUp},
                        {9, screens::skills, 0, InList::always},
                        {10, screens::worldBoss, 0, InList::never}};

const Way* findWay(int number) {
    const auto way = std::find_if(std::begin(ways), std::end(ways),
                                  [number](const Way& each) { return each.number == number; });
    return way == std::end(ways) ? nullptr : way;
}

bool isInList(const Way& way) {
    return way.inList == InList::always || (way.inList == InList::whileOpen && isOpen(way.screen.feature));
}

constexpr int firstStage = 1;

// The first stage counts as open without a lookup. For others getPoint comes first, so an unknown
// id ends there and isPointCanFight is not asked.
bool isOpenStage(int id) {
    const Chapters& chapters = *models().getChapters();
    return id == firstStage || (chapters.getPoint(id) && chapters.isPointCanFight(id));
}

// The stage is used without a null check, because the list gets here only after isOpenStage found
// it. The first stage skipped that lookup, so it returns before one is needed and opens chapter 1.
void openStage(const MissionEntry& entry) {
    constexpr int firstChapter = 1;
    if (entry.target == firstStage) return openOrTell(screens::campaign, {CHAPTER_MODE_NORMAL, firstChapter});
    const PointModel* stage = models().getChapters()->getPoint(entry.target);
    openOrTell(screens::campaign, {CHAPTER_MODE_NORMAL, stage->chapterId, entry.target, entry.difficulty});
}

}  // namespace

bool leadsFromList(int mission) {
    const MissionEntry entry = models().getMissionMgr()->getMissionEntry(mission);
    if (entry.kind == MissionEntry::stage) return isOpenStage(entry.target);
    const Way* way = entry.kind == MissionEntry::screen ? findWay(entry.target) : nullptr;
    return way && isInList(*way);
}

void goToMission(int mission, MissionPage from) {
    const MissionEntry entry = models().getMissionMgr()->getMissionEntry(mission);
    const bool list = from == MissionPage::list;
    if (list && !leadsFromList(mission)) return;
    if (entry.kind == MissionEntry::screen)
        if (const Way* way = findWay(entry.target)) openOrTell(way->screen, {way->argument});
    if (entry.kind == MissionEntry::stage)
        list ? openStage(entry) : openOrTell(screens::campaign, {CHAPTER_MODE_NORMAL, 0});
}
