// The largest fight that there is, to look at and to measure: every arm of both sides, at once.

#include "Classes/UI/workbench/workbench.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/game_scene.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/point_model.h"
#include "Classes/model/qx_player.h"
#include "engine/app/director.h"

namespace workbench {
namespace {

// Nobody wins it.
constexpr char script[] = R"(Chapter1 = {StrongholdTable = {2}, wintable = {PlayerStrongholdNum = 99},
                             losetable = {PlayerStrongholdNum = -1}})";
// Opens a battle with many squads on both sides, without a stage chosen by the player.
// prepareSides first writes the configuration, mode, cards and stage into the global models, since
// CreateWithLevel takes no arguments and the stage has to be in place by then. openMelee then
// starts the fight, adds the squads and shows the scene.
constexpr int soldiers[] = {1, 3, 5, 7, 9, 11, 13, 15, 17, 19};  // ids of the table
constexpr const char* battleCries[] = {"Charge!", "Hold the line, and let none of them pass the bridge!",
                                       "For the emperor!"};
constexpr int fieldMap = 30001, generalsInField = 30, fromWater = 160;

// By these numbers alone a general stands 60000 / 300 = 200 blows of another, so the fight lasts.
engine::Ref<CardModel> general(int id) {
    auto card = engine::Ref<CardModel>::adopt(new CardModel(id));
    card->setDmg(300);
    card->setMaxHP(60000);
    return card;
}

void prepareSides() {
    GameGlobal* global = GameGlobal::instance();
    ModelMgr::instance()->getSoldierModelMgr()->init();
    global->g_levelConfig = std::make_shared<QXLevelConfig>(1, 1);
    global->setPVEMode(PVE_MODE_CHAPTER);
    // Lines that already hold cards keep them; only empty ones are given general 1.
    for (QXFightCard& line : global->players[OWNER_PLAYER].fightCards())
        if (line.cards().empty()) line.addCard(general(1));
    auto stage = engine::Ref<PointModel>::adopt(new PointModel);
    stage->id = 1;
    stage->mapId = fieldMap;
    stage->script = script;
    global->setCurPointModel(stage);
}

void addSquads(Battle& battle, int each) {
    const Vec2 middle = engine::Rect({}, battle.mapSize()).centre();
    // Even numbers are the enemy's, odd ones the player's. Each pair shares a row, so 4 and 5 both
    // have row 2 and stand mirrored about the middle.
    for (int i = 0; i < each * 2; ++i) {
        const OWNER owner = i % 2 ? OWNER_PLAYER : OWNER_ENEMY;
        // Four ids in a row make one type: soldier 7 gives 6 / 4 = 1, soldier 19 gives 18 / 4 = 4.
        const int row = i / 2, soldier = soldiers[row % std::size(soldiers)], type = (soldier - 1) / 4;
        // Written anew before each squad, because two ids of the table share a type and the other
        // one may have been set last.
        GameGlobal::instance()->players[owner].setSoldierID(type, soldier);
        const float aside = static_cast<float>(60 + 100 * (row % 3)) * (owner == OWNER_PLAYER ? -1.0f : 1.0f);
        // Three squads stand side by side, then the next line begins 130 further. With 30 for each
        // side, row 7 has y = (2 - 5) * 130 + 20 - 40 = -410 from the middle.
        Vec2 place = middle + Vec2{aside, static_cast<float>((row / 3 - each / 6) * 130 + row % 3 * 20 - 40)};
        battle.paths().getTheNearestPathInMapNodePixel(place, fromWater);
        const SoldierDir dir = owner == OWNER_PLAYER ? DIR_RIGHT_DOWN : DIR_LEFT_DOWN;
        Squad* squad = Squad::createSquad(
            battle, SquadData(battle.side(owner), type, general(i % generalsInField + 1)), place, dir);
        if (row % 3 == 1) squad->speak(battleCries[i % std::size(battleCries)], 3);
        // The aim is the mirrored place at the same height, so the sides meet: on a map 2000 wide,
        // a squad at 900 heads for 1100.
        squad->setAimPoint({battle.mapSize().width - place.x, place.y}, true);
    }
}

}  // namespace

void openMelee(int squadsOfEach) {
    prepareSides();
    GameScene* scene = GameScene::CreateWithLevel();
    if (!scene) return;
    Battle& battle = scene->layer().battle();
    battle.startFight();
    addSquads(battle, squadsOfEach);
    engine::director().replaceScene(scene);
}

}  // namespace workbench
