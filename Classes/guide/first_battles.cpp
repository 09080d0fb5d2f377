/*
 * Finds out where a player goes on with the tutorial, from the battles of the first chapter he has
 * passed and the step the guide manager holds. goOnWithTutorial opens the screen that fits, and
 * findLessonOfScene moves the guide's step to suit the scene. Both compare battles with main
 * steps, which run one ahead of them.
 */
#include "Classes/guide/first_battles.h"

#include <algorithm>

#include "Classes/battle/way_in.h"
#include "Classes/config/qx_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"
#include "engine/base/log.h"

namespace {

constexpr int firstChapter = 1;

PointModel* stage(int number) {
    const ChapterModel* chapter = ModelMgr::instance()->getChapters()->getChapter(firstChapter, false);
    return chapter ? chapter->getPointModelByPointID(number) : nullptr;
}

// A stage the tables lack counts as not to be won, so missing data cannot send the player into it.
bool isToWin(int number) {
    const PointModel* point = stage(number);
    return point && !point->isPass();
}

// The opening talk comes before the first battle's lesson. The third battle has two, with the town between
// them.
constexpr short beforeLessons = 1;
constexpr int battlesWithLesson = 3;
// Main steps 2, 3 and 4 give battles 1, 2 and 3, and 5 gives 3 again. Without the cap 5 would give
// 4, which the loop in findLessonOfScene would not take for a won battle.
int battleOf(int mainStep) { return std::min(mainStep - beforeLessons, battlesWithLesson); }

// Gives 4 when none of the three is left to win.
int firstBattleToWin() {
    int number = 1;
    while (number <= battlesWithLesson && !isToWin(number)) ++number;
    return number;
}

bool isFighting(int number) {
    return isMode(PVE_MODE_CHAPTER) && global().g_chapter_id == firstChapter && global().g_point_id == number;
}

bool fight(int number, const Screen& screen) {
    engine::logf("Point %d In", number);
    chooseBattle({PVE_MODE_CHAPTER, firstChapter, number});
    return engine::openScreen(screen);
}

}  // namespace

bool goOnWithTutorial() {
    guideManager().loadData();
    const QXConfig& config = *QXConfig::instance();
    if (!config.getGuide2Open() && !config.getGuideOpen()) return false;
    if (isToWin(1)) {
        guideManager().setStep(1, 1);
        return fight(1, screens::openingTalk);
    }
    if (isToWin(2)) {
        guideManager().setStep(3, 1);
        return fight(2, screens::battle);
    }
    // No setStep here: the third battle has two lessons, and the step held by the manager tells
    // which one is due. When that step does not belong in a battle, the player goes to the hub.
    if (isToWin(3))
        return guideManager().stepIsInBattle(guideManager().getMainStep(), guideManager().getSubStep()) &&
               fight(3, screens::battle);
    // All three are won and the step before the current one was a battle's. stage(3) is asked
    // again because isToWin is also false for a missing stage.
    return stage(3) && guideManager().stepIsInBattle(guideManager().getMainStep() - 1, 1) &&
           engine::openScreen(screens::campaign, {CHAPTER_MODE_NORMAL, firstChapter});
}

bool findLessonOfScene() {
    const int battle = firstBattleToWin();
    if (!global().gScene) {
        // Skips lessons of battles that are won already: with battle 3 next, main steps 2 and 3
        // are finished and 4 stays.
        while (guideManager().stepIsInBattle(guideManager().getMainStep(), 1) &&
               battleOf(guideManager().getMainStep()) < battle)
            guideManager().finishMainStep();
        return true;
    }
    if (battle > battlesWithLesson) return true;
    if (!isFighting(battle)) return false;
    const auto own = static_cast<short>(battle + beforeLessons);
    // Battle 3 has 4 as its own step, but a player who has reached 5 keeps it. For the other
    // battles the step is set outright, forwards or back.
    guideManager().setStep(battle == battlesWithLesson ? std::max(own, guideManager().getMainStep()) : own,
                           1);
    return true;
}
