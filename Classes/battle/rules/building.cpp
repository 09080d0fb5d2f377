/*
 * Makes the buildings of a battle and lets them work. createBuild() is the way in: it turns away
 * types that the table of kinds lacks, since later lookups in that table rely on finding a row.
 * The animation serves as a clock: play() starts a section, and movePictures() decides at its end
 * what follows, including when a new building goes into service. Cities and their plots are linked
 * both ways, and distances between buildings are measured once and then remembered.
 */
#include "Classes/battle/rules/building.h"

#include <algorithm>

#include "Classes/battle/rules/battle.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/util/fault.h"

namespace {

struct Kind {
    int type;
    const char* file;
    const char* suffix;  // of the looks that depend on the size of the city
    // The lowest bit is arm 0: 0b10011 allows the arms 0, 1 and 4.
    int recruits;        // a bit for each arm
};
constexpr Kind kinds[] = {
    {BUILD_KEY_CITY_1, "mapitem_build.sam", "_1", 0b11111},
    {BUILD_KEY_CITY_2, "mapitem_build.sam", "_2", 0b00111},
    {BUILD_KEY_CITY_3, "mapitem_build.sam", "_3", 0b10011},
    {BUILD_KEY_CITY_4, "mapitem_build.sam", "_4", 0b11111},
    {BUILD_EMPTY_LAND, "mapitem_empty.sam", "", 0},
    {BUILD_CAMP, "mapitem_camp.sam", "", 0},
    {BUILD_WELL, "mapitem_well.sam", "", 0},
};

const Kind* kindOf(int type) {
    const auto found =
        std::find_if(std::begin(kinds), std::end(kinds), [=](const Kind& kind) { return kind.type == type; });
    return found == std::end(kinds) ? nullptr : found;
}

constexpr int pictures = 102;  // the folder's number
constexpr int groundNearCity = 48;
// A share of the full hit points, cut to a whole number by the constructor: 1010 give 30.
constexpr float repairedEachSecond = 0.03f;

}  // namespace

bool Building::IsKeyBuilding(int type) {
    // The fourth city is tested by itself, so its number need not follow the other three.
    return (type >= BUILD_KEY_CITY_1 && type <= BUILD_KEY_CITY_3) || type == BUILD_KEY_CITY_4;
}

engine::Ref<Building> Building::createBuild(Battle& battle, OWNER owner, int mapId, int belong, int type,
                                            Vec2 position, Vec2 heroBornPos) {
    if (!kindOf(type)) {
        REPORT_FAULT("no such building");
        return {};
    }
    auto building = engine::Ref<Building>::adopt(new Building(battle, owner, mapId, belong, type));
    building->setHeroBornPos(heroBornPos);
    building->setPosition(position);
    building->gamePosition_ = position;
    // A city off the paths is reported but still made.
    if (building->isKey() &&
        !battle.paths().getTheNearestPathInMapNodePixel(building->gamePosition_, groundNearCity))
        REPORT_FAULT("a city that nobody can reach");
    return building;
}

Building::Building(Battle& battle, OWNER owner, int mapId, int belong, int type)
    : QXLifeNode(battle, TargetNode::Kind::building, owner),
      type_(type),
      mapId_(mapId),
      belong_(belong),
      hp_(QXBuildConfig::getHP(type, battle.setup().enemy.hp)),
      name_(QXBuildConfig::getName(type)) {
    setHPMax(hp_);
    repairAmount_ = static_cast<int>(static_cast<float>(hp_) * repairedEachSecond);
    setCapacity(QXBuildConfig::getCapacity(type));
    setMana(QXBuildConfig::getMana(type, battle.setup().mode));
    setFood(QXBuildConfig::getFood(type, battle.setup().mode));
    setCollideRadius(QXBuildConfig::getCollideRadius(type));

    const engine::AnimationFile* figure = readFigure(figureFile());
    // play() needs these lengths, so they are read before the first look is chosen.
    for (int look = LOOK_NORMAL; look <= LOOK_LOCK; ++look)
        lookLengths_[look] = lengthOf(figure, sectionOf(look));
    if (type == BUILD_EMPTY_LAND && owner == OWNER_PLAYER && play(LOOK_PLAY)) return;
    // A building whose figure has this section starts out of service until it has played to its
    // end; one without it is ready at once.
    outOfService_ = play(LOOK_CD);
    if (!outOfService_) play(LOOK_NORMAL);
}

std::string Building::figureFile() const { return QXResouce_GetResoucePath(pictures) + kindOf(type_)->file; }

std::string Building::sectionOf(int look) const {
    constexpr const char* names[] = {"normal", "damage", "cd", "play", "lock"};
    // Only the first two looks differ by size: the second kind of city plays "damage_2" but plain
    // "cd".
    return look <= LOOK_DAMAGE ? std::string(names[look]) + kindOf(type_)->suffix : names[look];
}

bool Building::canRecruit(int soldierType) const {
    // The range is tested before the shift, which is undefined for a negative count.
    return soldierType >= 0 && soldierType < soldierSeries && (kindOf(type_)->recruits >> soldierType & 1);
}

bool Building::pointOnBuilding(Vec2 point, int extra) const {
    const int reach = extra + getCollideRadius();
    // Compares squares and so needs no root. With a radius of 30 and 10 extra, a point exactly 40
    // away is already outside.
    return wholeDistanceSquared(getPosition(), point) < reach * reach;
}

float Building::buildingDistance(Building& other) {
    constexpr int step = 32;
    constexpr float noWay = 10000;
    const auto known = distances_.find(other.mapId_);
    if (known != distances_.end()) return known->second;
    QXPathFind& paths = battle().paths();
    QXPath path;
    const bool found = paths.setStartPointInMap(getGamePosition()) &&
                       paths.setAimPointInMap(other.getGamePosition()) && paths.findPath() &&
                       paths.createShowPathInMapNodePiexlEnd2StartNoAllocMemory(step, path);
    const float distance = found ? static_cast<float>(path.length) : noWay;
    // The way counts the same in both directions, so both buildings remember it. A missing way is
    // kept too, as 10000, and not searched for again.
    other.distances_.emplace(mapId_, distance);
    return distances_[other.mapId_] = distance;
}

void Building::forgetSatellites() {
    // The plots may live on, so their pointers back to this city must go before the list does.
    for (const auto& plot : satellites_) plot->city_ = nullptr;
    satellites_.clear();
}

bool Building::addSatellite(Building& plot) {
    if (satellites_.size() >= mostSatellites) {
        REPORT_FAULT("a city with too many plots");
        return false;
    }
    satellites_.emplace_back(&plot);
    // The city holds a reference to the plot; the plot only points back. forgetSatellites() undoes
    // both.
    plot.city_ = this;
    return true;
}

bool Building::play(BuildingLook look) {
    // If the section cannot be played, sectionOver_ stays as it is and the caller may try another
    // look.
    if (!picture_.play(look, lookLengths_[look])) return false;
    sectionOver_ = false;
    return true;
}

void Building::movePictures(float seconds) {
    picture_.advance(seconds);
    // The end of a section is handled once, even if no other can be started after it.
    if (sectionOver_ || !picture_.ended()) return;
    sectionOver_ = true;
    const int look = picture_.section();
    // These two looks repeat until something else is played.
    if (look == LOOK_PLAY || look == LOOK_LOCK) {
        play(static_cast<BuildingLook>(look));
    } else if (look == LOOK_CD) {
        outOfService_ = false;
        play(LOOK_NORMAL);
        if (getOwner() != OWNER_PLAYER) return;
        battle().side(OWNER_PLAYER).updateRateData();
        battle().events().built(*this);
    } else {
        // At half the hit points or less the damaged look is chosen: 50 of 100 shows it, 51 does
        // not.
        play(outOfService_ || hp_ <= getHPMax() / 2 ? LOOK_DAMAGE : LOOK_NORMAL);
    }
}

void Building::setLock(bool locked) {
    // Only empty land can be locked. Once unlocked, the player's own plot shows LOOK_PLAY if its
    // figure has it; other plots go back to normal.
    if (type_ != BUILD_EMPTY_LAND) return;
    locked_ = locked;
    if (locked)
        play(LOOK_LOCK);
    else if (getOwner() != OWNER_PLAYER || !play(LOOK_PLAY))
        play(LOOK_NORMAL);
}
