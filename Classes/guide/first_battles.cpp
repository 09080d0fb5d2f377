#include "Classes/guide/first_battles.h"

#include "Classes/battle/way_in.h"
#include "Classes/config/qx_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"
#include "engine/base/log.h"

namespace {

constexpr int firstChapter = 1;

QX2GuideManager& manager() { return *QX2GuideManager::getInstance(); }

PointModel* stage(int number) {
    const ChapterModel* chapter = ModelMgr::instance()->getChapters()->getChapter(firstChapter, false);
    return chapter ? chapter->getPointModelByPointID(number) : nullptr;
}

bool isToWin(int number) {
    const PointModel* point = stage(number);
    return point && !point->isPass();
}

bool fight(int number, const char* screen) {
    engine::logf("Point %d In", number);
    chooseBattle({PVE_MODE_CHAPTER, firstChapter, number});
    return engine::openScreen(screen);
}

}  // namespace

bool goOnWithTutorial() {
    manager().loadData();
    if (!QXConfig::instance()->getGuide2Open()) return false;
    if (isToWin(1)) {
        manager().setStep(1, 1);
        return fight(1, screens::openingTalk);
    }
    if (isToWin(2)) {
        manager().setStep(3, 1);
        return fight(2, screens::battle);
    }
    if (isToWin(3))
        return manager().stepIsInBattle(manager().getMainStep(), manager().getSubStep()) &&
               fight(3, screens::battle);
    return stage(3) && manager().stepIsInBattle(manager().getMainStep() - 1, 1) &&
           engine::openScreen(screens::campaign, {CHAPTER_MODE_NORMAL, firstChapter});
}
