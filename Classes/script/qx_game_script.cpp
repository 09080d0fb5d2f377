/*
 * Runs the Lua script of a stage and lets a battle or a page put questions to it.
 * loadChapterScript() keeps the name of the script's table in table_, and later calls look up
 * fields and functions under that name. For a battle, openGame() also notes which event functions
 * exist and reads the timers and first owners. From then on update() and the event methods call
 * into the script, until closeGame() drops the table with the last battle that uses it.
 */
#include "Classes/script/qx_game_script.h"

#include <algorithm>
#include <limits>
#include <map>

#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/ai_hero.h"
#include "Classes/model/point_model.h"
#include "engine/script/script_engine.h"
#include "engine/script/script_limits.h"

using engine::scripts;

namespace {

const engine::ScriptGlobal chapter{"Chapter"};  // the library
// In the order of the enum Hook, whose values index this array and hooks_; a new hook has to go
// into both at the same place.
constexpr const char* hookNames[] = {"HeroOut", "BuildChangeOwner", "ChapterSquadDead", "ChapterHeroDead",
                                     "SquadInFight"};
constexpr const char* tableNames[] = {"Chapter", "WorldWar", "Chapter", "Guild_dungeon", "RTPK"};  // by mode

std::vector<int> integers(const std::string& table) {
    std::vector<int> numbers;
    for (const engine::ScriptValue& value : scripts().find(table).list()) numbers.push_back(value.integer());
    return numbers;
}

std::map<std::string, int> battlesOn;  // a stage, by its table: they share what its script remembers

int toScript(OWNER side) { return side + 1; }

}  // namespace

bool StageScript::loadChapterScript(const PointModel* stage) {
    if (!stage) return false;
    // Set even if the stage turns out to have no script, so later lookups don't fall on the
    // previous stage's table. Mode 0 with id 12 gives "Chapter12", and so does mode 2.
    table_ = tableNames[stage->mode] + std::to_string(stage->id);
    return !stage->script.empty() && (scripts().runText(stage->script, table_), true);
}

void StageScript::releaseChapterScript() {
    // Lua keeps what require() has loaded in package.loaded. Both references must go before the
    // collector runs, or the table would still be reachable and stay in memory.
    if (scripts().isTable("package.loaded")) scripts().set("package.loaded." + table_, {});
    scripts().set(table_, {});
    scripts().collectGarbage();
}

void StageScript::initAIHero(QXPlayer& enemy) const {
    // A name's place here is the index into fightCards() that its heroes go to, so the order
    // matters.
    constexpr const char* tables[] = {"InfantryHeroTable", "ArcherHeroTable", "CavalryHeroTable",
                                      "SiegeHeroTable", "SpecialHeroTable"};
    enemy.resetFightCard();
    for (size_t type = 0; type < std::size(tables); ++type)
        for (const int hero : getAIHeroTable(tables[type]))
            enemy.fightCards()[type].addCard(createAICard(hero));
}

std::vector<int> StageScript::getAIHeroTable(const char* name) const { return integers(entry(name)); }

std::string StageScript::textOf(const char* function) const {
    return scripts().call(entry(function))->text();
}

std::array<std::string, 3> StageScript::getStarDescript() const {
    const engine::ScriptResult texts = scripts().call(entry("StarDescript"), {}, 3);
    return {texts[0].text(), texts[1].text(), texts[2].text()};
}

std::vector<StageScript::Timer> StageScript::readTimers(const std::string& table) {
    constexpr int most = 1000;  // a slip of the pen must not fill the memory
    const int count = std::min(scripts().find(table + ".TimeCountNum").integer(), most);
    std::vector<Timer> timers(static_cast<size_t>(std::max(count, 0)));
    // The script counts periods in tenths: a TimeCount1 of 25 becomes 2.5 in the unit of
    // update()'s step. Element 0 belongs to TimeCount1 and TimeOut1.
    for (size_t i = 0; i < timers.size(); ++i)
        timers[i].period =
            static_cast<float>(scripts().find(table + ".TimeCount" + std::to_string(i + 1)).number() / 10);
    return timers;
}

void StageScript::openGame(const PointModel& stage, const luaL_Reg* functions) {
    loadChapterScript(&stage);
    ++battlesOn[table_];
    scripts().addLibrary(chapter.name, functions);
    // Looked up once, after the script has run and defined its functions. One that a script
    // defines later in the battle is not noticed.
    for (size_t hook = 0; hook < hooks; ++hook) hooks_[hook] = scripts().isFunction(entry(hookNames[hook]));
    timers_ = readTimers(table_);

    initialOwners_.fill(OWNER_PLAYER);
    const auto give = [this](const char* cities, OWNER owner) {
        // City ids 1 to 10 go to places 0 to 9, and others are passed over. Unlisted cities stay
        // the player's; one in both lists ends up with OWNER_ALLY, because that list is applied
        // second.
        for (const int id : integers(entry(cities)))
            if (id >= 1 && id <= static_cast<int>(initialOwners_.size())) initialOwners_[id - 1] = owner;
    };
    give("StrongholdTable", OWNER_ENEMY);
    give("NeutralStrongholdTable", OWNER_ALLY);
    // To ask for a missing group is to fetch it.
    for (const int group : integers(entry("PreLoadResource")))
        QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(group));
}

void StageScript::closeGame() {
    // Goes by table_, so the stage loaded last must still be the one that openGame() was given.
    // With two battles on one stage, the first close takes the count from 2 to 1 and keeps the
    // table, the second releases it.
    const auto battles = battlesOn.find(table_);
    if (battles == battlesOn.end() || --battles->second > 0) return;
    battlesOn.erase(battles);
    releaseChapterScript();
}

OWNER StageScript::getBuildInitOwner(int mapId) const {
    const bool known = mapId >= 1 && mapId <= static_cast<int>(initialOwners_.size());
    return known ? initialOwners_[mapId - 1] : OWNER_ENEMY;
}

void StageScript::initMapItem() { scripts().call(entry("Init"), {chapter}, 0); }

StageScript::Conditions StageScript::readConditions(const char* table, int citiesWithout) const {
    const std::string conditions = entry(table);
    return {scripts().find(conditions + ".PlayerStrongholdNum").integer(citiesWithout),
            integers(conditions + ".HeroDead")};
}

void StageScript::update(float step) {
    // Runs backwards, so of two timers due in the same step the one with the higher number is
    // called first.
    for (size_t i = timers_.size(); i-- > 0;) {
        Timer& timer = timers_[i];
        timer.elapsed += step;
        if (timer.elapsed <= timer.period) continue;
        // Starts again from zero and drops the excess: with a period of 2.5 and steps of 1, the
        // call comes on every third step.
        timer.elapsed = 0;
        scripts().call(entry("TimeOut" + std::to_string(i + 1)), {chapter}, 0);
        // The next call would hold up the battle as long again.
        if (engine::scriptOverran()) timer.period = std::numeric_limits<float>::infinity();
    }
}

int StageScript::getStar(std::array<bool, 3>& stars) const {
    const engine::ScriptResult results = scripts().call(entry("Star"), {chapter}, 3);
    int count = 0;
    // Stores each star and counts it in one go: results of 1, 0, 1 give true, false, true and a
    // count of 2.
    for (size_t i = 0; i < stars.size(); ++i) count += stars[i] = results[i].integer() != 0;
    return count;
}

void StageScript::tell(Hook hook, engine::ScriptArguments arguments) {
    if (!hooks_[hook]) return;
    scripts().call(entry(hookNames[hook]), arguments, 0);
    // A function that took too long is switched off until openGame() looks the hooks up again.
    if (engine::scriptOverran()) hooks_[hook] = false;
}

void StageScript::heroOut(int cardModelId) {
    if (cardModelId > 0) tell(hookHeroOut, {chapter, cardModelId});
}

void StageScript::SquadInFight(OWNER side, int scriptId, int targetScriptId, bool targetIsSquad) {
    // Flags go over as 1 or 0. Lua takes the number 0 for true, so a script has to compare the
    // value.
    tell(hookFight, {chapter, toScript(side), scriptId, targetScriptId, int{targetIsSquad}});
}

void StageScript::HeroDead(OWNER side, int cardModelId) {
    tell(hookHeroDead, {chapter, toScript(side), cardModelId});
}

void StageScript::SquadDead(OWNER side, int scriptId, int cardModelId) {
    tell(hookSquadDead, {chapter, toScript(side), scriptId, cardModelId});
}

void StageScript::buildChangeOwner(int mapId, OWNER side, bool repaired) {
    tell(hookOwner, {chapter, mapId, toScript(side), int{repaired}});
}
