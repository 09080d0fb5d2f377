/*
 * Lays one area of the world war over the map with a button for each of its stages. init fails if
 * the area has no chapter; otherwise it hands the chapter's stages to addStage, whose buttons lead
 * straight into battle.
 */
#include "Classes/UI/events/qx_world_war_area_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/events/world_war_pictures.h"
#include "Classes/battle/way_in.h"
#include "Classes/model/chapters.h"
#include "engine/app/director.h"

using namespace engine;

bool QXWorldWarAreaLayer::init(int area) {
    QXBlockTouchLayer::init();
    const ChapterModel* chapter = areaChapter(area);
    if (!chapter) return false;
    addPicture(this, {warPicture(warLands, area).c_str(), windowCentre()});
    addTitle(this, chapter->getChapterName());
    addCloseButton(this);
    // Takes off this layer alone, so the map beneath is in reach again.
    addBackButton(this, [this] { removeFromParent(); });
    Node* about = createBand(gameText("WORLDWAR_CITIES"), look::body);
    about->setPosition({512, 60});
    addChild(about, 1);
    for (const auto& [number, stage] : chapter->getPoints()) addStage(*stage);
    return true;
}

void QXWorldWarAreaLayer::addStage(PointModel& stage) {
    constexpr float nameBelow = -14, badgeBelow = 14;
    const std::string picture = warFile(warStages, "guanqia_" + std::to_string(stage.stageKey) + ".png");
    // The click handler holds its own reference, so the stage is still there whenever the button
    // is pressed.
    QXButton* camp =
        addButton(this, {picture.c_str(), stage.position, noTag, 1}, [battle = Ref<PointModel>(&stage)] {
            BattleChoice choice{PVE_MODE_WORLD_WAR, battle->chapterId, battle->pointId};
            choice.stage = battle;
            enterBattle(choice);
        });
    Node* name = createBand(std::to_string(stage.pointId) + "  " + stage.name, look::heading.sized(20));
    // Name and badge are children of the button and are placed from its lower left corner: -14
    // lies just under it.
    name->setPosition({camp->contentSize().width / 2, nameBelow});
    camp->addChild(name);
    // One star is enough for the badge.
    if (stage.getAllStar() > 0)
        addPicture(camp, {warFile(warBadges, "worldwar_pass.png").c_str(),
                          {camp->contentSize().width / 2, camp->contentSize().height - badgeBelow}});
}
