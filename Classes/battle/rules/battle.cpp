/*
 * Makes a battle out of its setup and takes it down again. init() resets the three sides, turns
 * the map into the grid for finding ways, and then opens the stage's script and places what the
 * map describes. That order is needed: buildings are handed to sides that are ready, their doors
 * are reckoned on the grid, and the script names the first owners of cities. Without a stage or a
 * usable map it gives up and returns false. Battles share running_ and may share their sides, so
 * the destructor first looks whether a newer one has taken them over.
 */
#include "Classes/battle/rules/battle.h"

#include "Classes/battle/rules/stage_library.h"
#include "Classes/config/qx_crypto.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/fault.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/value.h"
#include "engine/io/files.h"
#include "engine/map/tile_map.h"

namespace {

// Stands in when there is no listener, so events_ is never null and needs no test.
BattleEvents nobody;  // listens

constexpr char walkable[] = "path";

engine::TileMap* parseMap(const std::string& path) {
    const std::string text = engine::files().readText(path);
    // Tried through the cipher first and then as it stands, so both kinds of map file can be read.
    // Only when both fail is it an error.
    if (engine::TileMap* map = engine::TileMap::parse(QXCrypto::cryptAES256(text), path)) return map;
    engine::TileMap* map = engine::TileMap::parse(text, path);
    if (!map) {
        engine::log("ERROR tmx_map create fail " + path);
        engine::notices().post(engine::fileUnreadable, path);
    }
    return map;
}

std::string numbered(const std::array<std::string, 3>& goals) {
    return "1. " + goals[0] + "\n2. " + goals[1] + "\n3. " + goals[2];
}

}  // namespace

Battle* Battle::running_ = nullptr;

Battle* Battle::create(BattleSetup setup, BattleEvents* events) {
    return engine::make<Battle>(std::move(setup), events);
}

// Already the running one before init(), so whatever a script asks during the setup reaches this
// battle.
Battle::Battle() : record_(std::make_unique<ActorPassInstanceReq>()), events_(&nobody) { running_ = this; }

Battle::~Battle() {
    squads_.clear();  // they give back their generals
    script_.closeGame();
    // The next one has made itself at home already.
    if (running_ && running_ != this && running_->setup_.sides == setup_.sides) return;
    if (running_ == this) running_ = nullptr;
    if (!setup_.sides) return;
    for (QXPlayer& side : *setup_.sides) {
        side.resetFightState();
        side.resetBuild();
    }
}

void Battle::setEvents(BattleEvents* events) { events_ = events ? events : &nobody; }

bool Battle::init(BattleSetup setup, BattleEvents* events) {
    setEvents(events);
    setup_ = std::move(setup);
    if (!setup_.stage) {
        engine::log("ERROR no stage to fight on");
        return false;
    }
    prepareSides();
    const engine::TileMap* map = readMap(setup_.stage->mapId);
    if (!map) return false;
    setTimeLimit(setup_.stage->timeLimit);
    openScript(*map);
    player().updateRateData();
    paused_ = true;
    return true;
}

void Battle::prepareSides() {
    constexpr int food = 180, mana = 75;
    record_->set_chestnum(0);
    record_->set_armnum(0);
    // Anything below -1 is recorded as -1.
    record_->set_npassid(std::max(setup_.passId, -1));
    for (const OWNER owner : {OWNER_ENEMY, OWNER_PLAYER, OWNER_ALLY}) {
        QXPlayer& one = side(owner);
        one.setOwner(owner);
        one.resetFightState();
        one.resetBuild();
        // Only the player's side writes into the record.
        one.init(food, mana, 0, owner == OWNER_PLAYER ? record_.get() : nullptr);
    }
    // In this one mode the enemy gets no troops from the setup, and openScript() gives him no
    // general from the script either.
    side(OWNER_ENEMY).setStageTroops(isMode(PVE_MODE_RTPK) ? std::nullopt : std::optional(setup_.enemy));
    player().recordInPassInstance();
    QXPlayer::initWithLevel(player(), setup_.mode, setup_.stage->chapterId, setup_.stage->pointId);
}

const engine::TileMap* Battle::readMap(int mapId) {
    // An id of 0 or below leaves the path empty and so ends in the same error as an id that leads
    // to no file.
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
    // Goes through script(), not script_, so that this battle is the running one before the
    // stage's first line is run.
    script().openGame(*setup_.stage, stageLibrary);
    if (!isMode(PVE_MODE_RTPK)) script_.initAIHero(side(OWNER_ENEMY));
    winText_ = numbered(script_.getStarDescript());
    loseText_ = script_.getLoseDescript();
    if (const std::vector<engine::Value>* objects = map.objects("build")) placeObjects(*objects);
    script_.initMapItem();
    // The number held so far is handed in, and the one that comes back replaces it below.
    StageScript::Conditions win = script_.readConditions("wintable", getWinCityNum());
    StageScript::Conditions lose = script_.readConditions("losetable", getLoseCityNum());
    setWinCityNum(win.cities);
    setLoseCityNum(lose.cities);
    winHeroes_ = std::move(win.fallen);
    loseHeroes_ = std::move(lose.fallen);
}

void Battle::placeObjects(const std::vector<engine::Value>& objects) {
    for (const engine::Value& object : objects) {
        const int type = object["type"].integer();
        // Types from LABEL_MONSTER to LABEL_SUMMON are mere places on the map; all others are
        // buildings.
        if (type < LABEL_MONSTER || type > LABEL_SUMMON) {
            placeBuilding(object);
            continue;
        }
        // Rounds down to the edge of a cell, which works only while cellSize is a power of two:
        // with cells of 32, 75 would become 64.
        const auto onGrid = [](int value) { return static_cast<float>(value & ~(QXPathFind::cellSize - 1)); };
        labels_.push_back(
            {type, object["id"].integer(), {onGrid(object["x"].integer()), onGrid(object["y"].integer())}});
    }
    // Only after the whole list, since a plot may stand in it before its city.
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
    // Both numbers must be read; otherwise the door stays at the building's own position.
    if (std::sscanf(object["hero"].text().c_str(), "%d,%d", &column, &row) == 2)
        door = paths_.mapPointToGamePoint(column, row);
    // The script decides for key buildings only. Others begin as the enemy's and may pass to the
    // owner of their city in createMapBuildRelation().
    const OWNER owner = isKey ? script_.getBuildInitOwner(id) : OWNER_ENEMY;
    const engine::Ref<Building> building =
        Building::createBuild(*this, owner, id, object["belong"].integer(), type, position, door);
    if (!building) return;
    // A side holds its key buildings only, while the battle's own list below takes every building.
    if (isKey) side(owner).addBuild(building);
    addBuild(building);
}

void Battle::createMapBuildRelation() {
    const auto isCity = [](const Building& building) { return building.isKey() && !building.dead(); };
    // Emptied first, so that a repeated call builds the lists anew instead of adding the same
    // plots twice.
    for (const auto& city : buildings_)
        if (isCity(*city)) city->forgetSatellites();
    // A plot that changes hands leaves the list as it is.
    for (const auto& plot : buildings_) {
        if (plot->isKey() || plot->dead() || plot->belong() == 0) continue;
        // The plot takes the city's side only if the city has accepted it; with no such city it
        // keeps its owner.
        if (Building* city = getBuilding(plot->belong()); city && city->addSatellite(*plot))
            plot->changeOwner(city->getOwner());
    }
}
