#include "Classes/battle/rules/battle.h"

#include "Classes/battle/rules/stage_library.h"
#include "Classes/config/qx_crypto.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/game_global.h"
#include "Classes/model/point_model.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/script/qx_game_script.h"
#include "Classes/util/fault.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/value.h"
#include "engine/io/files.h"
#include "engine/map/tile_map.h"

namespace {

BattleEvents nobody;  // listens

constexpr char walkable[] = "path";

engine::TileMap* parseMap(const std::string& path) {
    const std::string text = engine::files().readText(path);
    if (engine::TileMap* map = engine::TileMap::parse(QXCrypto::cryptAES256(text), path)) return map;
    engine::TileMap* map = engine::TileMap::parse(text, path);
    if (!map) engine::log("ERROR tmx_map create fail " + path);
    return map;
}

std::string numbered(const std::array<std::string, 3>& goals) {
    return "1." + goals[0] + "\n2." + goals[1] + "\n3." + goals[2];
}

}  // namespace

Battle* Battle::running_ = nullptr;

Battle* Battle::CreateWithLevel(BattleEvents* events) { return engine::make<Battle>(events); }

Battle::Battle() : events_(&nobody) { running_ = this; }

Battle::~Battle() {
    squads_.clear();  // they give back their generals
    // The next one has made itself at home already.
    if (running_ != this) return;
    running_ = nullptr;
    GameGlobal* global = GameGlobal::instance();
    for (QXPlayer& side : global->players) {
        side.resetFightState();
        side.resetBuild();
        engine::notices().ignoreAll(&side);
    }
    global->m_pPassInstance = nullptr;
    QXGameScript::instance()->releaseChapterScript();
}

void Battle::setEvents(BattleEvents* events) { events_ = events ? events : &nobody; }

int Battle::rand() { return GameGlobal::instance()->rand(); }

bool Battle::init(BattleEvents* events) {
    setEvents(events);
    const PointModel* stage = GameGlobal::instance()->getCurPointModel();
    if (!stage) {
        engine::log("ERROR no stage to fight on");
        return false;
    }
    startRecord();
    prepareSides();
    const engine::TileMap* map = readMap(stage->mapId);
    if (!map) return false;
    setTimeLimit(stage->timeLimit);
    openScript(*map);
    QXPlayer& player = GameGlobal::instance()->players[OWNER_PLAYER];
    player.updateRateData();
    paused_ = true;
    return true;
}

void Battle::startRecord() {
    GameGlobal* global = GameGlobal::instance();
    auto report = std::make_unique<ActorPassInstanceReq>();
    report->set_chestnum(0);
    report->set_armnum(0);
    report->set_npassid(std::max(global->getStagePassID(), -1));
    global->m_pPassInstance = std::move(report);
    global->players[OWNER_PLAYER].recordInPassInstance();
}

void Battle::prepareSides() {
    constexpr int food = 180, mana = 75;
    GameGlobal* global = GameGlobal::instance();
    for (const OWNER owner : {OWNER_ENEMY, OWNER_PLAYER, OWNER_ALLY}) {
        QXPlayer& side = global->players[owner];
        side.setOwner(owner);
        side.resetFightState();
        side.resetBuild();
        side.init(food, mana, 0, owner == OWNER_PLAYER);
    }
    QXPlayer::initWithLevel(global->players[OWNER_PLAYER], global->getPVEMode(), global->g_chapter_id,
                            global->g_point_id);
}

const engine::TileMap* Battle::readMap(int mapId) {
    mapFile_ =
        mapId > 0 ? QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(mapId)) : std::string();
    if (mapFile_.empty()) {
        engine::logf("ERROR unknow mapname%d", mapId);
        return nullptr;
    }
    const engine::TileMap* map = parseMap(mapFile_);
    if (!map) return nullptr;
    for (const engine::TileLayer& layer : map->layers())
        if (layer.name() != walkable) REPORT_FAULT("a map layer that nobody reads");
    return paths_.initMapByTMXLayer(map->layer(walkable), map->columns(), map->rows(), map->tileSize())
               ? map
               : nullptr;
}

void Battle::openScript(const engine::TileMap& map) {
    QXGameScript* script = QXGameScript::instance();
    script->openGame(stageLibrary);
    winText_ = numbered(script->getStarDescript());
    loseText_ = script->getLoseDescript();
    if (const std::vector<engine::Value>* objects = map.objects("build")) placeObjects(*objects);
    script->initMapItem();
    QXGameScript::Conditions win = script->readConditions("wintable", getWinCityNum());
    QXGameScript::Conditions lose = script->readConditions("losetable", getLoseCityNum());
    setWinCityNum(win.cities);
    setLoseCityNum(lose.cities);
    winHeroes_ = std::move(win.fallen);
    loseHeroes_ = std::move(lose.fallen);
}

void Battle::placeObjects(const std::vector<engine::Value>& objects) {
    for (const engine::Value& object : objects) {
        const int type = object["type"].integer();
        if (type < LABEL_MONSTER || type > LABEL_SUMMON) {
            placeBuilding(object);
            continue;
        }
        const auto onGrid = [](int value) { return static_cast<float>(value & ~(QXPathFind::cellSize - 1)); };
        labels_.push_back(
            {type, object["id"].integer(), {onGrid(object["x"].integer()), onGrid(object["y"].integer())}});
    }
    createMapBuildRelation();
}

void Battle::placeBuilding(const engine::Value& object) {
    const int type = object["type"].integer(), id = object["id"].integer();
    const bool isKey = Building::IsKeyBuilding(type);
    if (isKey && !(object.has("near") && object.has("hero"))) REPORT_FAULT("a city without its door");
    const Vec2 position = {static_cast<float>(object["x"].integer()),
                           static_cast<float>(object["y"].integer())};
    Vec2 door = position;
    int column = 0, row = 0;
    if (std::sscanf(object["hero"].text().c_str(), "%d,%d", &column, &row) == 2)
        door = paths_.mapPointToGamePoint(column, row);
    const OWNER owner = isKey ? QXGameScript::instance()->getBuildInitOwner(id) : OWNER_ENEMY;
    const engine::Ref<Building> building =
        Building::createBuild(*this, owner, id, object["belong"].integer(), type, position, door);
    if (!building) return;
    if (isKey) GameGlobal::instance()->players[owner].addBuild(building);
    addBuild(building);
}

void Battle::createMapBuildRelation() {
    const auto isCity = [](const Building& building) { return building.isKey() && !building.dead(); };
    for (const auto& city : buildings_)
        if (isCity(*city)) city->forgetSatellites();
    // A plot that changes hands leaves the list as it is.
    for (const auto& plot : buildings_) {
        if (plot->isKey() || plot->dead() || plot->belong() == 0) continue;
        if (Building* city = getBuilding(plot->belong()); city && city->addSatellite(*plot))
            plot->changeOwner(city->getOwner());
    }
}
