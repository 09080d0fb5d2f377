/*
 * Answers what soldiers can do and where their pictures are, either by soldier id or by type and
 * side. In the second case troopsOf turns the type into the id that the side uses and looks up its
 * model; numberOf then reads one number or gives a fallback when there is no model. Hit points and
 * damage share one calculation, which combines the soldier's percentage, the strength of the
 * generals or the stage, and the leader's addition. Picture names are put together from the icon
 * name of the model.
 */
#include "Classes/model/qx_soldier_data_config.h"

#include <cstdio>

#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_addition.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/fault.h"
#include "engine/io/files.h"

namespace {

using Number = const int& (SoldierModel::*)() const;

// May be null for an unknown id, so callers test it or go through numberOf.
const SoldierModel* soldierOf(int soldierId) {
    return ModelMgr::instance()->getSoldierModelMgr()->getSoldierModel(soldierId);
}

// The allies' troops are never asked for: they fight with those of the stage.
bool hasTroops(int type, const QXPlayer& side) {
    // Relies on the order of OWNER: enemy and player come before the ally.
    return side.getOwner() <= OWNER_PLAYER && type >= 0 && type < soldierSeries;
}

const SoldierModel* troopsOf(int type, const QXPlayer& side) {
    if (!hasTroops(type, side)) return nullptr;
    return ModelMgr::instance()->getSoldierModelMgr()->getSoldierModel(type, side.getSoldierID(type));
}

int numberOf(const SoldierModel* soldier, Number number, int otherwise) {
    // The getter is passed as a member pointer, so that one null check serves all numbers.
    return soldier ? (soldier->*number)() : otherwise;
}

// What the general who leads the player's squad does for it: 1 is nothing.
float factorOf(int type, const QXPlayer& side, const CardModel* leader, SOLDIER_ADDITION_TYPE addition) {
    if (side.getOwner() != OWNER_PLAYER || !leader) return 1;
    // The addition is a fraction: 0.2 makes the factor 1.2. It is asked for by soldier id, not by
    // type.
    return 1 + leader->getAdditionValue(side.getSoldierID(type), addition);
}

// Hit points or damage: where each of the game's models keeps it.
struct Strength {
    // Read when the squad is a general himself; the other members serve his soldiers.
    const int& (CardValues::*ofGeneral)() const;
    Number percent;
    int (QXFightCard::*ofLineUp)() const;
    // Takes the place of ofLineUp when the stage sets the strength.
    int QXPlayer::Strength::*ofStage;
    SOLDIER_ADDITION_TYPE addition;
};
// The two tables are all that sets getHP and getDMG apart. Each must name getters of the same
// quantity throughout.
constexpr Strength hitPoints = {&CardValues::getMaxHP, &SoldierModel::getHPPercent, &QXFightCard::getHP,
                                &QXPlayer::Strength::hp, ADDITION_HP};
constexpr Strength damage = {&CardValues::getDmg, &SoldierModel::getDMGPercent, &QXFightCard::getDMG,
                             &QXPlayer::Strength::damage, ADDITION_DMG};

int strengthOfGenerals(int type, const QXPlayer& side, const Strength& strength) {
    // The strength from the stage goes first, so such a side needs no generals. The star unpacks
    // the optional before .* picks the field.
    if (side.getStageTroops()) return *side.getStageTroops().*strength.ofStage;
    // The type is a valid index here, because strengthOfOne has found a model for it.
    const QXFightCard& generals = side.fightCards()[static_cast<size_t>(type)];
    if (generals.cards().empty()) REPORT_FAULT("no general leads these soldiers");
    return (generals.*strength.ofLineUp)();
}

// The strength of a single fighter. A general counts with his own value, without percentage or
// addition, and as 0 when there is none. Soldiers get a share of all generals of their type
// together, not of the leader alone.
float strengthOfOne(int type, const QXPlayer& side, const CardModel* leader, const Strength& strength) {
    if (side.getOwner() > OWNER_PLAYER) return 0;
    if (type >= SOLDIER_HERO) return leader ? static_cast<float>((leader->*strength.ofGeneral)()) : 0;
    const SoldierModel* soldier = troopsOf(type, side);
    if (!soldier) {
        REPORT_FAULT("no such soldiers");
        return 0;
    }
    const auto percent = static_cast<float>((soldier->*strength.percent)());
    const auto generals = static_cast<float>(strengthOfGenerals(type, side, strength));
    // With 40 percent, generals of 500 together and a factor of 1.2, this is 40 * 500 * 1.2 / 100
    // = 240.
    return percent * generals * factorOf(type, side, leader, strength.addition) / 100;
}

const char* suffixOf(QXSoldierDataConfig::IconColor color) {
    switch (color) {
        case QXSoldierDataConfig::green:
            return "_green.png";
        case QXSoldierDataConfig::red:
            return "_red.png";
        case QXSoldierDataConfig::yellow:
            return "_yellow.png";
        default:
            return "_gray.png";
    }
}

// Without a model the path lacks its name, and the picture is missing.
std::string iconNameOf(const SoldierModel* soldier) {
    if (soldier) return soldier->getIconName();
    REPORT_FAULT("no such soldiers");
    return {};
}

std::string iconIn(int folder, const std::string& name) {
    return engine::files().fullPath(QXResouce_GetResoucePath(folder) + name);
}
constexpr int recruitIcons = 102, soldierFrames = 103, roundIcons = 120;

}  // namespace

// Spreads a squad around its centre on a grid of nine places, 15 apart. Index 1 stands at (0, 15),
// and index 10 shares that place, as 10 % 9 = 1. A single fighter takes the last place, the
// middle. The index must not be negative.
engine::Vec2 QXSoldierDataConfig::getCenterOffset(int index, int count) {
    constexpr int places = 9, middle = 8, distance = 15;
    constexpr int matrix_x[places] = {1, 0, 0, -1, -1, -1, 1, 1, 0};
    constexpr int matrix_y[places] = {0, 1, -1, 1, -1, 0, -1, 1, 0};
    const int place = count == 1 ? middle : index % places;
    return {static_cast<float>(matrix_x[place] * distance), static_cast<float>(matrix_y[place] * distance)};
}

int QXSoldierDataConfig::getCollideRadius(int type) {
    constexpr int radii[] = {8, 5, 12, 20, 8, 15};
    // The table needs an entry for each type up to SOLDIER_HERO; any other type gets the first
    // one.
    return type >= 0 && type <= SOLDIER_HERO ? radii[type] : radii[0];
}

float QXSoldierDataConfig::getWeightReciprocal(int type) {
    constexpr float reciprocals[] = {1, 1, 0.5f, 0.2f, 1, 0.2f};
    return type >= 0 && type <= SOLDIER_HERO ? reciprocals[type] : reciprocals[0];
}

const char* QXSoldierDataConfig::getAnimStateName(int state) {
    constexpr const char* names[] = {"stand", "go", "attack", "die", "melee"};
    // The names follow the order of the ANIM constants. An unknown state is shown standing.
    return state >= ANIM_STAND && state <= ANIM_MELEE ? names[state] : names[ANIM_STAND];
}

const char* QXSoldierDataConfig::getAnimDirName(int dir) { return dir == ANIM_UP ? "up" : "down"; }

const char* QXSoldierDataConfig::getAnimSectionName(int section) {
    constexpr const char* names[] = {"idle", "walk", "attack1", "attack2", "die", "superattack"};
    if (section >= SWF_IDLE && section <= SWF_SUPERATTACK) return names[section];
    // Unlike the names above there is no substitute: the caller gets null.
    REPORT_FAULT("no such section");
    return nullptr;
}

int QXSoldierDataConfig::getFrameNum(int soldierId, int state) {
    // In the order of the ANIM constants, like the names in getAnimStateName.
    constexpr Number frames[] = {&SoldierModel::getFrameIdel, &SoldierModel::getFrameWalk,
                                 &SoldierModel::getFrameAtk, &SoldierModel::getFrameDie,
                                 &SoldierModel::getFrameMelee};
    const bool known = state >= ANIM_STAND && state <= ANIM_MELEE;
    // A state outside the range gets the melee count, and an unknown soldier has 0 frames.
    return numberOf(soldierOf(soldierId), frames[known ? state : ANIM_MELEE], 0);
}

int QXSoldierDataConfig::getSoldierSize(int soldierId) {
    return numberOf(soldierOf(soldierId), &SoldierModel::getSize, 0);
}

float QXSoldierDataConfig::getDMGPercent(int soldierId) {
    // Per cent become a factor: 150 gives 1.5. An unknown soldier gives 0.
    return static_cast<float>(numberOf(soldierOf(soldierId), &SoldierModel::getDMGPercent, 0)) / 100;
}

float QXSoldierDataConfig::getHPPercent(int soldierId) {
    return static_cast<float>(numberOf(soldierOf(soldierId), &SoldierModel::getHPPercent, 0)) / 100;
}

std::string QXSoldierDataConfig::getName(int soldierId) {
    const SoldierModel* soldier = soldierOf(soldierId);
    return soldier ? soldier->getName() : std::string();
}

std::string QXSoldierDataConfig::getIconName(int soldierId) { return iconNameOf(soldierOf(soldierId)); }

std::string QXSoldierDataConfig::getAnimFileNamePrifix(int soldierId, int state, int dir, OWNER owner) {
    // For an icon name "x", an enemy attacking upwards gives "x_up_attack_red_". Allies share the
    // green pictures with the player.
    return getIconName(soldierId) + '_' + getAnimDirName(dir) + '_' + getAnimStateName(state) +
           (owner == OWNER_ENEMY ? "_red_" : "_green_");
}

std::string QXSoldierDataConfig::getAnimPath(int soldierId, int state, int dir) {
    return QXResouce_GetResoucePath(soldierFrames) + getIconName(soldierId) + '/' + getAnimDirName(dir) +
           '_' + getAnimStateName(state);
}

std::string QXSoldierDataConfig::getAnimFrame(int soldierId, int state, int dir, OWNER owner, int frame) {
    // Sixteen bytes hold even the longest int: eleven characters, ".png" and the closing zero.
    char file[16];
    std::snprintf(file, sizeof(file), "%02d.png", frame);
    // Frame 7 of that enemy ends in "x/up_attack/x_up_attack_red_07.png": the folder has no
    // colour, the file name has one.
    return getAnimPath(soldierId, state, dir) + '/' + getAnimFileNamePrifix(soldierId, state, dir, owner) +
           file;
}

float QXSoldierDataConfig::getMeleePenalty(int type, const QXPlayer& side) {
    return static_cast<float>(numberOf(troopsOf(type, side), &SoldierModel::getMeleePenalty, 0));
}

int QXSoldierDataConfig::getMorale(int type, const QXPlayer& side) {
    constexpr int usual = 50;
    // A positive morale proves that there is a model, so the pointer needs no check here.
    // Otherwise 50 applies.
    return isMoraleEffect(type, side) ? troopsOf(type, side)->getMorale() : usual;
}

bool QXSoldierDataConfig::isMoraleEffect(int type, const QXPlayer& side) {
    return numberOf(troopsOf(type, side), &SoldierModel::getMorale, 0) > 0;
}

int QXSoldierDataConfig::getSight(int type, const QXPlayer& side) {
    // The fallback serves allies and types without troops.
    return numberOf(troopsOf(type, side), &SoldierModel::getSight, 120);
}

int QXSoldierDataConfig::getRange(int type, const QXPlayer& side) {
    // Allies are tested first, since troopsOf has no model for them either and they would get 20.
    return side.getOwner() > OWNER_PLAYER ? 10 : numberOf(troopsOf(type, side), &SoldierModel::getRange, 20);
}

int QXSoldierDataConfig::getFood(int type, const QXPlayer& side) {
    return numberOf(troopsOf(type, side), &SoldierModel::getFoodNeed, 0);
}

int QXSoldierDataConfig::getCapacity(int type, const QXPlayer& side) {
    return numberOf(troopsOf(type, side), &SoldierModel::getSupplyNeed, 0);
}

int QXSoldierDataConfig::getUnitsNum(int type, const QXPlayer& side) {
    // The 0 also makes getSquadPower 0 for them. Below, a missing model counts as one soldier.
    if (type == SOLDIER_HERO || side.getOwner() > OWNER_PLAYER) return 0;
    if (!hasTroops(type, side)) REPORT_FAULT("no such soldiers");
    return numberOf(troopsOf(type, side), &SoldierModel::getNumber, 1);
}

float QXSoldierDataConfig::getMovSpd(int type, const QXPlayer& side, const CardModel* leader) {
    constexpr float usual = 20;
    const SoldierModel* soldier = troopsOf(type, side);
    if (soldier)
        return static_cast<float>(soldier->getMoveSpeed()) *
               factorOf(type, side, leader, ADDITION_MOVE_SPEED);
    // Only a side and type that should have troops are reported. Allies and other types get the
    // usual speed silently.
    if (hasTroops(type, side)) REPORT_FAULT("no such soldiers");
    return usual;
}

float QXSoldierDataConfig::getAtkSpd(int type, const QXPlayer& side, const CardModel* leader) {
    constexpr float usual = 2;
    const SoldierModel* soldier = troopsOf(type, side);
    if (!soldier) return usual;
    // The addition divides here, so a better leader makes the result smaller, as with a pause
    // between blows. A table value of 15 with a factor of 1.5 gives 15 / 1.5 * 0.1 = 1.
    return static_cast<float>(soldier->getAtkSpeed()) / factorOf(type, side, leader, ADDITION_ATK_SPEED) *
           0.1f;
}

float QXSoldierDataConfig::getDMG(int type, const QXPlayer& side, const CardModel* leader) {
    return strengthOfOne(type, side, leader, damage);
}

float QXSoldierDataConfig::getHP(int type, const QXPlayer& side, const CardModel* leader) {
    return strengthOfOne(type, side, leader, hitPoints);
}

int QXSoldierDataConfig::getSquadPower(int type, const QXPlayer& side, const CardModel* leader) {
    const int hp = static_cast<int>(getHP(type, side, leader));
    const int dmg = static_cast<int>(getDMG(type, side, leader));
    // The division by 14 drops its remainder, that of the damage does not: 100 hit points and 25
    // damage give 7 + 12.5 = 19.5, and ten soldiers 195.
    return static_cast<int>(getUnitsNum(type, side) * (hp / 14 + dmg * 0.5));
}

std::string QXSoldierDataConfig::getSIconFile(int soldierId) {
    return engine::files().fullPath("ui/cardchoose/" + getIconName(soldierId) + ".png");
}

std::string QXSoldierDataConfig::getRIconFile(int type, const QXPlayer& side, IconColor color) {
    // Generals have no such picture. Leaving early also avoids a report about missing soldiers.
    if (type >= SOLDIER_HERO) return {};
    // These pictures come in two colours, so every colour but green becomes grey.
    return iconIn(recruitIcons,
                  "jz" + iconNameOf(troopsOf(type, side)) + suffixOf(color == green ? green : grey));
}

std::string QXSoldierDataConfig::getCIconFile(int type, const QXPlayer& side, IconColor color) {
    // Generals share one picture, whoever leads, and need no model.
    const std::string name = type >= SOLDIER_HERO ? "wujiang" : iconNameOf(troopsOf(type, side));
    return iconIn(roundIcons, name + suffixOf(color));
}

std::string QXSoldierDataConfig::getCIconFile(int soldierId, IconColor color) {
    // This id stands for all kinds together and is tested before any model is looked up.
    constexpr int allSoldiers = 30;
    return iconIn(roundIcons,
                  (soldierId == allSoldiers ? "allbingzhong" : getIconName(soldierId)) + suffixOf(color));
}
