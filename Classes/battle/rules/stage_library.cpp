/*
 * Lets stage scripts act on a battle and ask about it. The table at the end gives the functions
 * their script names, and scriptFunction wraps them for Lua. They take plain numbers and texts,
 * find squads by script id and places by map id, and pass the work to the battle, its players,
 * squads and buildings. An id that finds nothing mostly means no effect or an answer of zero.
 * Scripts count sides, troops and table rows from 1, the code from 0, so numbers are shifted on
 * the way in and out.
 */
#include "Classes/battle/rules/stage_library.h"

#include <algorithm>

#include "Classes/battle/rules/native_functions.h"
#include "Classes/battle/rules/squad_states.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/point_model.h"
#include "Classes/model/skill_model.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/fault.h"

namespace {

using Text = std::optional<std::string>;

constexpr int mostAtOnce = 50;  // of squads that one call may raise

QXPlayer& enemyOf(const Battle& battle) { return battle.side(OWNER_ENEMY); }

// Scripts count sides from 1. Null, with a fault, for one that is not there.
QXPlayer* sideOf(const Battle& battle, int side) {
    // Side 1 is OWNER 0 and side 3 is OWNER 2.
    if (side >= 1 && side <= 3) return &battle.side(static_cast<OWNER>(side - 1));
    REPORT_FAULT("a script names no side");
    return nullptr;
}

// 1 to 5; anything else is whatever the enemy has.
int troopType(const Battle& battle, int type) {
    // Type 1 becomes 0. Monster passes 0 on purpose to get a random type, drawn with the battle's
    // dice.
    return type >= 1 && type <= QXPlayer::soldierTypes
               ? type - 1
               : enemyOf(battle).getRandomSoldier(*battle.setup().dice);
}

SoldierDir facing(int flag) { return flag ? DIR_RIGHT_DOWN : DIR_LEFT_DOWN; }

// Searches the enemy's key buildings alone. Id 0 stands for no city, so it finds none.
Building* enemyCity(const Battle& battle, int id) {
    const auto& cities = enemyOf(battle).keyBuildings();
    const auto found =
        std::find_if(cities.begin(), cities.end(), [=](const Building* city) { return city->mapId() == id; });
    return id == 0 || found == cities.end() ? nullptr : *found;
}

// A place is a city, else a point of the map with that id. Where its people appear, or where others go.
std::optional<Vec2> bornAt(const Battle& battle, int place) {
    // The city comes first, so a label with the same id is reached only if there is no such city.
    if (const Building* city = battle.getBuilding(place)) return city->getHeroBornPos();
    const MapLabel* label = battle.getMapLabel(LABEL_SUMMON, place);
    return label ? std::optional<Vec2>(label->position) : std::nullopt;
}
std::optional<Vec2> placeOf(const Battle& battle, int place) {
    // For a city this is its own position, not the spot where its general appears; a label serves
    // for both.
    if (Building* city = battle.getBuilding(place)) return city->getGamePosition();
    return bornAt(battle, place);
}

// Runs act on the squad with that script id. Without one nothing happens, so scripts may give
// orders to squads that are gone.
template <class Act>
void withSquad(const Battle& battle, int scriptId, Act act) {
    if (Squad* squad = battle.getSquadByScriptID(scriptId)) act(*squad);
}
// As above, but the squad must have a general as well.
template <class Act>
void withHero(const Battle& battle, int scriptId, Act act) {
    if (Squad* squad = battle.getSquadByScriptID(scriptId); squad && squad->hero())
        act(static_cast<Hero&>(*squad->hero()));
}

// ---- Squads come

void Summon(Battle& battle, int cityId, int type, int count) {
    Building* city = enemyCity(battle, cityId);
    // A city out of service raises nobody.
    if (!city || city->outOfService()) return;
    // A count of 80 raises 50, a negative one none.
    for (int i = 0; i < count && i < mostAtOnce; ++i) {
        // Drawn anew for each squad, so a random type gives a mixture.
        const int troops = troopType(battle, type);
        city->recruitSquad(troops, enemyOf(battle).getCanRecruitCard(troops), DIR_RIGHT_DOWN);
    }
}

void Monster(Battle& battle, int labelId) {
    constexpr int sight = 60;
    const MapLabel* label = battle.getMapLabel(LABEL_MONSTER, labelId);
    if (!label) return;
    const SquadData troops(enemyOf(battle), troopType(battle, 0), nullptr);
    Squad* squad = Squad::createSquad(battle, troops, label->position, DIR_RIGHT_DOWN);
    // A chest made with the same label id opens when this squad dies, as dying looks for the chest
    // with the squad's drop id.
    squad->setDropID(labelId);
    squad->setSight(sight);
    squad->setMonster(true);
}

bool isWorldBoss(const Battle& battle, int heroId) {
    return battle.isMode(PVE_MODE_WORLD_BOSS) && heroId == battle.setup().boss.id;
}

// Raises a general without troops. Null when there is no card or the place is unknown, so callers
// must check.
Squad* summonAlone(Battle& battle, OWNER owner, int place, CardModel* card, int dir, int scriptId) {
    const std::optional<Vec2> position = card ? bornAt(battle, place) : std::nullopt;
    if (!position) return nullptr;
    Squad* squad =
        Squad::createSquad(battle, SquadData(battle.side(owner), SOLDIER_HERO, card), *position, facing(dir));
    squad->setScriptID(scriptId);
    return squad;
}

// The boss of all players has the hit points that the others have left him.
Squad* summonEnemy(Battle& battle, int place, int heroId, int dir) {
    const engine::Ref<CardModel> card = createAICard(heroId);
    const bool isBoss = card && isWorldBoss(battle, heroId);
    // Set before the squad is made, since SquadData takes its hit points from the card.
    if (isBoss) card->setMaxHP(battle.setup().boss.hpMax);
    // The hero id serves as script id too, so later calls find him by it.
    Squad* squad = summonAlone(battle, OWNER_ENEMY, place, card, dir, heroId);
    // The present hit points can be set only now, on the general who has been made from the card.
    if (squad && isBoss) squad->hero()->setHp(battle.setup().boss.hp);
    return squad;
}

// The script's third argument is accepted and not used.
void SummonHero(Battle& battle, int place, int heroId, native::Ignored, int dir) {
    summonEnemy(battle, place, heroId, dir);
}

void SummonHeroWithDmgBuff(Battle& battle, int place, int heroId, native::Ignored, int dir,
                           int damagePercent) {
    constexpr float sizeOfBoss = 1.4f;
    Squad* squad = summonEnemy(battle, place, heroId, dir);
    if (!squad) return;
    // From percent to a factor: 50 makes 0.5.
    squad->hero()->setIncomingDamageFactor(static_cast<float>(damagePercent) / 100);
    if (isWorldBoss(battle, heroId)) squad->hero()->setScale(sizeOfBoss);
}

void SummonFriendHero(Battle& battle, int place, int heroId, native::Ignored, int fights, int dir) {
    // With fights 0 he is a bystander: without the battle flag he looks for no target, and
    // searching enemies pass him over.
    if (Squad* squad = summonAlone(battle, OWNER_ALLY, place, createAICard(heroId), dir, heroId))
        squad->setBattleFlag(fights != 0);
}

// A card with the script's own numbers. Null for a model id that is not positive or has no card
// resource, which shows only once the card has been made; the Ref then frees it.
engine::Ref<CardModel> cardWith(int modelId, int damage, int hp) {
    auto card = engine::Ref<CardModel>::adopt(new CardModel(modelId));
    if (modelId <= 0 || card->getCardResId() == 0) return {};
    card->setDmg(damage);
    card->setMaxHP(hp);
    return card;
}

void SummonBoss(Battle& battle, int place, int modelId, int damage, int hp, int dir, int scriptId) {
    summonAlone(battle, OWNER_ENEMY, place, cardWith(modelId, damage, hp), dir, scriptId);
}

void SummonArmy(Battle& battle, int place, int type, int modelId, int damage, int hp, int scriptId) {
    if (place == 0) return;
    // Troops and general each get half: damage of 1000 makes 500 for the card and 500 for the
    // troops. An odd remainder is dropped.
    damage /= 2;
    hp /= 2;
    const engine::Ref<CardModel> card = modelId >= 1 ? cardWith(modelId, damage, hp) : nullptr;
    // A general was asked for and does not exist, so nobody comes at all.
    if (modelId >= 1 && !card) return;
    const int troops = troopType(battle, type);
    QXPlayer& enemy = enemyOf(battle);
    // The stage's usual strength is swapped for the script's while the squad is made, because
    // SquadData asks the side for its numbers. It is put back below, so no return may come
    // between. A side without a stage strength is left alone.
    const auto usual = enemy.getStageTroops();
    if (usual) enemy.setStageTroops(QXPlayer::Strength{damage, hp});
    Squad* squad = nullptr;
    // A city of the enemy goes before a label. If the city is out of service the label is not
    // tried.
    if (Building* city = enemyCity(battle, place)) {
        if (!city->outOfService()) squad = city->recruitSquad(troops, card, DIR_RIGHT_DOWN);
    } else if (const MapLabel* label = battle.getMapLabel(LABEL_SUMMON, place)) {
        squad = Squad::createSquad(battle, SquadData(enemy, troops, card), label->position, DIR_RIGHT_DOWN);
    }
    enemy.setStageTroops(usual);
    if (squad) squad->setScriptID(scriptId);
}

// ---- Squads act

void Move(Battle& battle, int fromId, int toId, int count) {
    Building *from = battle.getBuilding(fromId), *to = battle.getBuilding(toId);
    if (!from || !to || from == to || from->outOfService()) return;
    const auto& garrison = from->garrison();
    // Raised to 0 before the cast: -1 as a size_t would be huge and send out the whole garrison.
    const size_t leaving = std::min(garrison.size(), static_cast<size_t>(std::max(count, 0)));
    for (size_t i = 0; i < leaving; ++i) {
        if (garrison[i]->isDying()) continue;
        if (const CardModel* card = garrison[i]->card())
            battle.playHeroVol(card->getVolEntry(), VOICE_ENTERS);
        // Only an order. The squads leave later by themselves, when stand sees that they are not
        // at their aim point, so the garrison keeps still during this loop.
        garrison[i]->setAimPoint(to->getGamePosition(), true);
    }
    // The alarm is for the enemy marching on a city that is not his.
    if (leaving > 0 && from->getOwner() == OWNER_ENEMY && to->getOwner() != OWNER_ENEMY)
        battle.tellBeginner("PVE_ALARM");
}

void MoveHero(Battle& battle, int scriptId, int place) {
    const std::optional<Vec2> aim = placeOf(battle, place);
    withSquad(battle, scriptId, [&](Squad& squad) {
        // A squad with a target fights on first, as stand follows the aim point only without one.
        if (aim && !squad.isDying()) squad.setAimPoint(*aim, true);
    });
}

void ChangeStateFight(Battle& battle, int scriptId, int fights) {
    // Without the flag updateTarget answers false at once, and other squads do not choose this
    // one.
    withSquad(battle, scriptId, [=](Squad& squad) { squad.setBattleFlag(fights != 0); });
}

void KillHero(Battle& battle, int scriptId) {
    withSquad(battle, scriptId, [](Squad& squad) {
        squad.forEachUnit([](Soldier& unit) {  // whatever has protected them
            unit.setFightState(Soldier::fightsNormally);
            unit.setIncomingDamageFactor(1);
        });
        // Ten times the maximum, to get through soldiers and general alike. Computed in 64 bits,
        // since an int would overflow above 214,748,364 hit points.
        squad.changeHP(wholeNumber(int64_t{-10} * squad.getHPMax()), nullptr, false);
    });
}

void ChangeOwner(Battle& battle, int scriptId, int side) {
    if (side < 1 || side > 3) return;
    withSquad(battle, scriptId, [=](Squad& squad) { squad.setOwner(static_cast<OWNER>(side - 1)); });
}

void SetHeroState(Battle& battle, int scriptId, int state) {
    // Taken as it is, so the script has to pass a number that FightState knows.
    withHero(battle, scriptId,
             [=](Hero& hero) { hero.setFightState(static_cast<Soldier::FightState>(state)); });
}
void SetHeroAttackNum(Battle& battle, int scriptId, int count) {
    withHero(battle, scriptId, [=](Hero& hero) { hero.setAtkNum(count); });
}
void SetHeroAttackRange(Battle& battle, int scriptId, int range) {
    withHero(battle, scriptId, [=](Hero& hero) { hero.setAtkSoldierRange(range); });
}
void HeroScale(Battle& battle, int scriptId, float scale) {
    withHero(battle, scriptId, [=](Hero& hero) { hero.setScale(scale); });
}
void PlayHeroSkillSfx(Battle& battle, int scriptId) {
    withSquad(battle, scriptId, [](Squad& squad) { squad.playFightAnimSfx(); });
}

constexpr float speechTime = 3;

void HeroSpeak(Battle& battle, int scriptId, std::string text) {
    withSquad(battle, scriptId, [&](Squad& squad) { squad.speak(text, speechTime); });
}
void HeroSpeakByType(Battle& battle, int scriptId, int kind) {
    // Scripts count the kinds from 1, so both limits are shifted by one. Others are ignored.
    if (kind < SPEAK_BORN + 1 || kind > SPEAK_SKILL + 1) return;
    withSquad(battle, scriptId, [=](Squad& squad) { squad.speak(static_cast<HERO_SPEAK>(kind - 1), 0); });
}
void PlayerHeroSpeak(Battle& battle, int modelId, std::string text) {
    // Found by the model of the card, not by a script id as above.
    if (Squad* squad = battle.getPlayerHeroByModelID(modelId)) squad->speak(text, speechTime);
}
void HeroHalfSpeak(Battle& battle, Text image, int side, Text text, Text unused, int seconds) {
    constexpr int images = 122;
    // The second text is not shown, but all three must be there for the dialog to appear.
    if (image && text && unused)
        battle.showHeroDialog(*text, QXResouce_GetResoucePath(images) + *image, side,
                              static_cast<float>(seconds));
}

// ---- Squads are asked about

bool HeroDeadId(Battle& battle, int scriptId) {
    // A dying squad loses its script id, so it can no longer be found by it and this list has to
    // answer. An id that never appeared gives false.
    const std::vector<int>& dead = battle.getVectorDeadScriptSquad();
    return std::find(dead.begin(), dead.end(), scriptId) != dead.end();
}
// False before the squad has come as well as after it has died.
bool ArmyExist(Battle& battle, int scriptId) { return battle.getSquadByScriptID(scriptId); }

int GetHeroOwner(Battle& battle, int scriptId) {
    const Squad* squad = battle.getSquadByScriptID(scriptId);
    // Counted from 1 again, which leaves 0 free for no such squad.
    return squad ? squad->getOwner() + 1 : 0;
}

// Gives the place where the squad last left a city, not where it is now. Without a squad it is (0,
// 0).
Vec2 GetScriptSquadPostion(Battle& battle, int scriptId) {
    const Squad* squad = battle.getSquadByScriptID(scriptId);
    return squad ? squad->leftCityAt() : Vec2();
}

// The first in the battle's order, not the nearest or strongest. A side that does not exist finds
// nobody.
Squad* firstOf(const Battle& battle, int side, bool fighting) {
    const auto& squads = battle.squads();
    const auto found = std::find_if(squads.begin(), squads.end(), [=](const auto& squad) {
        return !squad->dead() && squad->getOwner() + 1 == side && (!fighting || squad->isFight());
    });
    return found == squads.end() ? nullptr : found->get();
}

// Fractions are cut off, and no squad gives 0, 0. The pointer is not const because getGamePosition
// may correct the position.
std::array<int, 2> wholePosition(Squad* squad) {
    if (!squad) return {};
    const Vec2 position = squad->getGamePosition();
    return {static_cast<int>(position.x), static_cast<int>(position.y)};
}

bool IsFight(Battle& battle, int side) { return firstOf(battle, side, true); }
std::array<int, 2> GetFighterPos(Battle& battle, int side) {
    return wholePosition(firstOf(battle, side, true));
}
std::array<int, 2> GetEnemyPos(Battle& battle, int side) {
    Squad* fighter = firstOf(battle, side, true);
    // A squad that fights is preferred; failing that, any of that side will do.
    return wholePosition(fighter ? fighter : firstOf(battle, side, false));
}

// ---- Buildings

// For scripts the ally has no cities of interest.
QXPlayer* cityHolder(const Battle& battle, int side) {
    // The fault is a notice only: the question is still answered from the ally's buildings.
    if (side == 3) REPORT_FAULT("a script asks for the ally's cities");
    return sideOf(battle, side);
}

int GetStronghold(Battle& battle, int side, int search) {
    const QXPlayer* player = cityHolder(battle, side);
    const Building* city = player ? player->getBuildingByType(search) : nullptr;
    return city ? city->mapId() : 0;
}

// The first city whose garrison no other beats.
template <class Beats>
int cityByGarrison(const Battle& battle, int side, int atLeast, Beats beats) {
    // Beats must be strict, so that of equals the first stays: among garrisons of 3, 1 and 1 the
    // smallest is the second city. An unknown side or no fitting city gives 0.
    const QXPlayer* player = cityHolder(battle, side);
    const Building* chosen = nullptr;
    if (player)
        for (const Building* city : player->keyBuildings()) {
            const int squads = static_cast<int>(city->garrison().size());
            if (!city->outOfService() && squads >= atLeast &&
                (!chosen || beats(squads, static_cast<int>(chosen->garrison().size()))))
                chosen = city;
        }
    return chosen ? chosen->mapId() : 0;
}
int GetSmallestStronghold(Battle& battle, int side) {
    // An empty city counts here, and is then the smallest.
    return cityByGarrison(battle, side, 0, std::less<int>());
}
int GetLargestStronghold(Battle& battle, int side) {
    // At least one squad is asked for, so the answer is 0 when all garrisons are empty.
    return cityByGarrison(battle, side, 1, std::greater<int>());
}

int GetBattleStrongholdNum(Battle& battle, int side) {
    const QXPlayer* player = cityHolder(battle, side);
    if (!player) return 0;
    const auto& cities = player->keyBuildings();
    return static_cast<int>(std::count_if(cities.begin(), cities.end(), [](const Building* city) {
        // Having listeners is what counts as being in battle.
        return !city->outOfService() && !city->getListeners().empty();
    }));
}

bool GetStrongholdSide(Battle& battle, int side, int mapId) {
    // Checked here and not by sideOf, so a wrong side gives false without a fault.
    if (side < 1 || side > 3) return false;
    const auto& cities = battle.side(static_cast<OWNER>(side - 1)).keyBuildings();
    return std::any_of(cities.begin(), cities.end(),
                       [=](const Building* city) { return city->mapId() == mapId; });
}

// Squads marked dead are still in the list and must be passed over; those that are dying count.
template <class Fits>
int countSquads(const Battle& battle, Fits fits) {
    const auto& squads = battle.squads();
    return static_cast<int>(std::count_if(squads.begin(), squads.end(),
                                          [&](const auto& squad) { return !squad->dead() && fits(*squad); }));
}

int GetSoldierNum(Battle& battle, int cityId) {
    constexpr float near = 6400;  // squared
    Building* city = battle.getBuilding(cityId);
    // Counts squads, not soldiers: those of the city's owner within 80 of it, without lone
    // generals and monsters.
    return !city ? 0 : countSquads(battle, [=](Squad& squad) {
        return squad.type() != SOLDIER_HERO && !squad.getMonster() && squad.getOwner() == city->getOwner() &&
               distanceSquared(squad.getGamePosition(), city->getGamePosition()) < near;
    });
}

bool StrongholdInbattle(Battle& battle, int cityId) {
    constexpr int near = 80;
    Building* city = battle.getBuilding(cityId);
    if (!city) return false;
    return !city->getListeners().empty() ||
           countSquads(battle, [=](Squad& squad) {
               // Larger squads count from farther off: a radius of 30 reaches 110.
               const auto reach = static_cast<float>(squad.getCollideRadius() + near);
               return squad.isEnemy(city->getOwner()) &&
                      distanceSquared(squad.getGamePosition(), city->getGamePosition()) < reach * reach;
           }) > 0;
}

int EnemyAimInBldCircle(Battle& battle, int cityId, int radius) {
    Building* city = battle.getBuilding(cityId);
    // Once the city has listeners the answer is 0, even if others are on their way.
    if (!city || !city->getListeners().empty()) return 0;
    const auto reach = static_cast<float>(radius);
    return countSquads(battle, [=](const Squad& squad) {
        // Goes by where a squad is bound, not where it stands, so a script learns of an attack
        // before it arrives.
        return squad.isEnemy(city->getOwner()) &&
               distanceSquared(squad.aimPoint(), city->getGamePosition()) < reach * reach;
    });
}

void SetStrongholdHp(Battle& battle, int cityId, int hp) {
    Building* city = battle.getBuilding(cityId);
    if (!city || hp <= 0) return;
    // The maximum goes first, so that there is room for the hit points added next.
    city->setHPMax(hp);
    city->changeHP(hp, nullptr, false);
}

void Build(Battle& battle, int cityId, int satelliteId, int type) {
    Building* old = battle.getBuilding(cityId);
    if (!old) return;
    // A key building replaces the city itself; anything else goes on one of its plots.
    if (!Building::IsKeyBuilding(type)) {
        const auto& plots = old->satellites();
        // Searched from the back, so among plots with the same id the last one is taken.
        const auto found = std::find_if(plots.rbegin(), plots.rend(),
                                        [=](const auto& plot) { return plot->mapId() == satelliteId; });
        if (found == plots.rend()) return;
        old = *found;
    }
    // The new building keeps the owner of the old one.
    battle.replaceBuild(*old, type, old->getOwner());
}

void FieldLimitEx(Battle& battle, int cityId, int locked) {
    if (const Building* city = battle.getBuilding(cityId))
        for (const auto& plot : city->satellites()) plot->setLock(locked != 0);
}
void field_limit(Battle& battle, int cityId) { FieldLimitEx(battle, cityId, true); }

void Chest(Battle& battle, int labelId, int type, int value, int index, std::string text) {
    constexpr int radius = 40;
    const MapLabel* label = battle.getMapLabel(LABEL_CHEST, labelId);
    if (!label) return;
    battle.addChest(
        MapChest::Create(battle, labelId, {type, value, index, std::move(text)}, label->position, radius));
    // The battle's report counts the chests laid out, opened or not.
    battle.record().set_chestnum(battle.record().chestnum() + 1);
    // To ask for a missing group is to fetch it before the chest is opened.
    const auto fetch = [](int group) {
        // Called for its effect; the path is not needed. Ids of 0 or less name no group and would
        // turn huge in the cast.
        if (group > 0) QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(group));
    };
    if (type == CHEST_SKILL) {
        // Scripts number skills from 1, the rows start at 0.
        const Json::Value& row = tableRow(JsonConfig::instance()->readJsonConfig("skill", true), index - 1);
        for (const char* column : {"icon_res_id", "anim_res_id"}) fetch(cellNumber(row, column));
    } else if (type == CHEST_HERO) {
        // Made for the moment, just to learn which groups the hero needs.
        const CardModel card(index);
        for (const int group : {card.getCardAnimID(), card.getVolEntry(), card.getVolDie(), card.getVolWin()})
            fetch(group);
    }
}

// ---- Skills

void CastSkill(Battle& battle, int skillId, int level) { battle.doSkill(skillId, level, OWNER_ENEMY, {}); }

void CastSkillEx(Battle& battle, int skillId, int level, int side, int x, int y) {
    // Asked only to report a wrong side; nothing is cast then.
    if (sideOf(battle, side))
        battle.doSkill(skillId, level, static_cast<OWNER>(side - 1),
                       {static_cast<float>(x), static_cast<float>(y)});
}

void AICastSkill(Battle& battle, int skillId, int x, int y) {
    // The level is the enemy's own, and a skill he does not have is not cast.
    if (const SkillModel* skill = enemyOf(battle).getGameSkillByID(skillId))
        battle.doSkill(skillId, skill->getLevel(), OWNER_ENEMY,
                       {static_cast<float>(x), static_cast<float>(y)});
}

std::array<int, 6> GetSkillData(Battle& battle, int side) {
    // Id and level lie side by side: slot 1 fills entries 2 and 3. An empty slot stays 0, 0. Six
    // entries hold three slots, so skillSlots must not exceed 3.
    std::array<int, 6> data{};
    const QXPlayer* player = sideOf(battle, side);
    for (int slot = 0; player && slot < QXPlayer::skillSlots; ++slot)
        if (const SkillModel* skill = player->getGameSkill(slot)) {
            data[2 * slot] = skill->getID();
            data[2 * slot + 1] = skill->getLevel();
        }
    return data;
}

// ---- The player and the stage

int GetUseTime(Battle& battle) { return battle.getUseTime(); }
int GetRemainTime(Battle& battle) { return battle.getRemainTime(); }
int GetHardSet(Battle& battle) { return battle.setup().difficulty; }
int GetPlayerPower(Battle& battle) { return battle.side(OWNER_PLAYER).getPowerNum(); }

void SetInitRes(Battle& battle, int food, int mana) {
    QXPlayer& player = battle.side(OWNER_PLAYER);
    // Read before it is overwritten, as both maxima need the old amounts. With a maximum of 500,
    // 300 left and 1000 to set, the maximum becomes 500 + 1000 - 300 = 1200, and 200 still count
    // as spent.
    QXRes have = player.getResHave();
    // What has been spent before stays in the report, and so must what it was spent from.
    battle.record().set_foodmax(battle.record().foodmax() + food - have.food);
    battle.record().set_manamax(battle.record().manamax() + mana - have.mana);
    have.food = food;
    have.mana = mana;
    // Written back whole, so resources other than these two stay as they were.
    player.setResHave(have);
    player.refreshUI();
}

bool GetPlayerCardId(Battle& battle, int modelId) {
    // Looks through the cards of all troop lines, whether or not they are in the field.
    for (const QXFightCard& list : battle.side(OWNER_PLAYER).fightCards())
        for (const auto& card : list.cards())
            if (card->getModelId() == modelId) return true;
    return false;
}

int strengthByLevel(const Battle& battle, const char* column, int otherwise) {
    const PointModel& stage = *battle.setup().stage;
    const Json::Value& table = JsonConfig::instance()->readJsonConfig("world_war_level", true);
    // A stage without an enemy level, or a missing table, gets the caller's default.
    if (stage.enemyLevel <= 0 || table.isNull()) return otherwise;
    // Level 1 is row 0.
    return cellNumber(tableRow(table, stage.enemyLevel - 1), column);
}
int GetAtkByLevel(Battle& battle) { return strengthByLevel(battle, "atk", 1000); }
int GetHpByLevel(Battle& battle) { return strengthByLevel(battle, "hp", 10000); }

std::array<int, 9> GetSquadData(Battle& battle, int side, int type) {
    std::array<int, 9> data{};
    QXPlayer* player = sideOf(battle, side);
    if (!player || type < 1 || type > QXPlayer::soldierTypes) {
        // Only for a wrong type: a wrong side has been reported by sideOf already.
        if (player) REPORT_FAULT("a script names no troops");
        return data;
    }
    const QXFightCard& line = player->fightCards()[type - 1];
    // Doubles, so that percentages lose nothing before the end. Damage of 200 at 150 percent with
    // five soldiers makes 200 * 150 / 100 * 5 = 1500. Without a soldier model the line's plain
    // numbers are used.
    double damage = line.getDMG(), hp = line.getHP();
    if (const SoldierModel* soldier =
            ModelMgr::instance()->getSoldierModelMgr()->getSoldierModel(type - 1, line.getSoldierID())) {
        damage = damage * soldier->getDMGPercent() / 100 * soldier->getNumber();
        hp = hp * soldier->getHPPercent() / 100 * soldier->getNumber();
    }
    data[0] = line.getSoldierID();
    data[1] = native::toInteger(damage);
    data[2] = native::toInteger(hp);
    // Two cards at most, as 3 + 2 * 3 fills the nine entries. The second lies in 6, 7 and 8; a
    // missing one stays 0.
    for (size_t i = 0; i < 2 && i < line.cards().size(); ++i) {
        const CardModel& card = *line.cards()[i];
        data[3 * i + 3] = card.getModelId();
        data[3 * i + 4] = card.getDmg();
        data[3 * i + 5] = card.getMaxHP();
    }
    return data;
}

void PrintToScreen(Battle& battle, std::string text, int line) { battle.events().screenText(text, line); }

std::string LoadResourceAndGetPath(Battle&, int group) {
    // Asking for the path also fetches a missing group. A group of 0 or less gives an empty text.
    return group > 0 ? QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(group)) : std::string();
}

}  // namespace

// The function's name becomes the script's name, so renaming a function here would break the
// scripts that call it.
#define ENTRY(name) \
    { #name, scriptFunction < name> }

// Lua reads the list up to the pair of nulls, so new entries must go before it. MoveHero is listed
// twice, since ArmyMove does the same.
const luaL_Reg stageLibrary[] = {
    ENTRY(Summon),
    ENTRY(GetStronghold),
    ENTRY(Move),
    ENTRY(GetSoldierNum),
    ENTRY(GetSmallestStronghold),
    ENTRY(GetLargestStronghold),
    ENTRY(GetBattleStrongholdNum),
    ENTRY(Chest),
    ENTRY(Build),
    ENTRY(Monster),
    ENTRY(SummonHero),
    ENTRY(SummonHeroWithDmgBuff),
    ENTRY(SummonFriendHero),
    ENTRY(SummonBoss),
    ENTRY(SummonArmy),
    ENTRY(GetUseTime),
    ENTRY(GetRemainTime),
    ENTRY(HeroScale),
    ENTRY(MoveHero),
    {"ArmyMove", scriptFunction<MoveHero>},
    ENTRY(ChangeStateFight),
    ENTRY(KillHero),
    ENTRY(ChangeOwner),
    ENTRY(SetHeroState),
    ENTRY(SetStrongholdHp),
    ENTRY(HeroDeadId),
    ENTRY(ArmyExist),
    ENTRY(GetStrongholdSide),
    ENTRY(HeroSpeak),
    ENTRY(HeroSpeakByType),
    ENTRY(PlayerHeroSpeak),
    ENTRY(HeroHalfSpeak),
    ENTRY(GetHeroOwner),
    ENTRY(SetHeroAttackNum),
    ENTRY(SetHeroAttackRange),
    ENTRY(SetInitRes),
    ENTRY(GetPlayerCardId),
    ENTRY(GetHardSet),
    ENTRY(CastSkill),
    ENTRY(CastSkillEx),
    ENTRY(AICastSkill),
    ENTRY(field_limit),
    ENTRY(FieldLimitEx),
    ENTRY(StrongholdInbattle),
    ENTRY(EnemyAimInBldCircle),
    ENTRY(GetAtkByLevel),
    ENTRY(GetHpByLevel),
    ENTRY(GetPlayerPower),
    ENTRY(GetSquadData),
    ENTRY(GetSkillData),
    ENTRY(PrintToScreen),
    ENTRY(GetScriptSquadPostion),
    ENTRY(LoadResourceAndGetPath),
    ENTRY(IsFight),
    ENTRY(GetFighterPos),
    ENTRY(GetEnemyPos),
    ENTRY(PlayHeroSkillSfx),
    {nullptr, nullptr},
};
