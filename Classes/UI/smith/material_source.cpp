#include "Classes/UI/smith/material_source.h"

#include <algorithm>

#include "Classes/UI/chapter/stage_facts.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"
#include "Classes/util/text.h"

namespace {

constexpr int overScreen = 10;

// The stage before the first one that is still to be won in the latest chapter. Its last stage does not
// count: from there the next chapter is due.
int currentStage() {
    Chapters& chapters = *models().getChapters();
    const ChapterModel* latest = chapters.getChapter(chapters.getChapterOpenNum(CHAPTER_MODE_NORMAL), false);
    if (!latest) return 0;
    for (int number = 1; number < static_cast<int>(latest->getPoints().size()); ++number) {
        const PointModel* stage = latest->getPointModelByPointID(number);
        if (stage && !stage->isPass()) return stage->id - 1;
    }
    return 0;
}

// In a hero stage every number of a group may name a material, while the stage itself knows only the first.
bool drops(const PointModel& stage, int itemId) {
    const auto hasIt = [itemId](const std::vector<int>& ids) {
        return std::find(ids.begin(), ids.end(), itemId) != ids.end();
    };
    if (!isHeroStage(stage)) return hasIt(stage.itemDrops);
    const Json::Value& row = tableRow(JsonConfig::instance()->readJsonConfig("chapter", true), stage.row);
    const auto groups = readGroups(cellText(row, "hero_item_drop"));
    return std::any_of(groups.begin(), groups.end(), hasIt);
}

PointModel* search(int itemId, StageKind kind) {
    const IdRange range = kind == StageKind::hero ? heroChapters : campaignChapters;
    const int current = kind == StageKind::normal ? currentStage() : 0;
    PointModel* best = nullptr;
    for (const auto& [id, chapter] : models().getChapters()->getChapterMap()) {
        if (id < range.first || id > range.last) continue;
        for (const auto& [number, stage] : chapter->getPoints())
            if (drops(*stage, itemId) && (!best || stage->id <= current)) best = stage;
    }
    return best;
}

}  // namespace

PointModel* stageWith(int itemId, StageKind preferred) {
    PointModel* stage = search(itemId, preferred);
    return stage ? stage : search(itemId, preferred == StageKind::hero ? StageKind::normal : StageKind::hero);
}

bool isHeroStage(const PointModel& stage) { return stage.chapterId > campaignChapters.last; }

void goFor(PointModel* stage) {
    Chapters& chapters = *models().getChapters();
    if (!stage || !chapters.isChapterCanFight(stage->chapterId))
        return QXFloatTipsMgr::addAutoHideDlg(gameText("TXT_GK_NOOPEN"), overScreen);
    const bool hero = isHeroStage(*stage);
    if (!stage->isPass())
        return openOrTell(screens::campaign,
                          {hero ? CHAPTER_MODE_HERO : CHAPTER_MODE_NORMAL, stage->chapterId, stage->id});
    if (!isSweepOpen()) return;
    isBagFull();  // a full bag is told, and may be emptied before the first round
    openSweep(*stage, 0);
}
