/*
 * Turns rows of the configuration tables into stages and keeps each stage's stars and remaining
 * fights. Every kind of stage has its own Init method, built on shared readers: readScene for
 * stages with their own scene, readPlace for those on a shared map. Each Init method ends with
 * resetTodayRemain, because the daily limit depends on the mode and chapter set before it.
 * Afterwards countFight uses up the fights, and resetData clears the progress but leaves the
 * configuration.
 */
#include "Classes/model/point_model.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/config/qx_config.h"
#include "Classes/model/card_model.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/util/text.h"

namespace {

std::vector<int> cellNumbers(const Json::Value& row, const char* column) {
    return readNumbers(cellText(row, column));
}

// Copies no more ids than the difficulty has room for: surplus ids in the cell are dropped, and
// slots beyond a short list keep their values.
void readSoldiers(const Json::Value& row, const char* column, PointModel::Difficulty& difficulty) {
    const std::vector<int> ids = cellNumbers(row, column);
    const size_t count = std::min(ids.size(), difficulty.soldiers.size());
    std::copy_n(ids.begin(), count, difficulty.soldiers.begin());
}

// A harder fight that a stage lacks leaves no gap: the next one takes its place.
void readDifficulties(const Json::Value& row, PointModel& point) {
    // Rates are stored in tenths, so 15 becomes 1.5. A rate of 0 or less means the stage has no
    // such fight and adds no difficulty.
    for (const char* column : {"normal_rate", "hard_rate"})
        if (const int tenths = cellNumber(row, column); tenths > 0)
            point.difficulties[point.difficultyCount++].rate = static_cast<float>(tenths) / 10.0f;
    constexpr const char* columns[] = {"AI_soldier", "normal_soldier", "hard_soldier"};
    for (int i = 0; i < point.difficultyCount; ++i) readSoldiers(row, columns[i], point.difficulties[i]);
}

std::vector<int> readDrops(const Json::Value& row, int chapter) {
    const bool hero = heroChapters.has(chapter);
    // Chapters between the campaign and the skill chapters have no drops to read, unless they are
    // hero chapters.
    if (!hero && chapter > campaignChapters.last && chapter < skillChapters.first) return {};
    std::vector<int> drops;
    for (const std::vector<int>& drop : readGroups(cellText(row, hero ? "hero_item_drop" : "item_drop")))
        drops.push_back(drop.front());
    return drops;
}

// The cell has a place for each number of stars, the most first.
void readCardDrops(const Json::Value& row, PointModel& point) {
    const std::vector<int> places = cellNumbers(row, "card_drop");
    const auto drops = [](int chance) { return chance != 0; };
    const auto best = std::find_if(places.begin(), places.end(), drops);
    // Without any chance above or below 0 both limits keep their values. Past this point the
    // search from the back must succeed too.
    if (best == places.end()) return;
    // Stars are counted from the end of the list. With places 0, 1, 1 the first hit is at index 1,
    // which gives 3 - 1 = 2 stars at most.
    point.cardDropHigh = static_cast<int>(places.end() - best);
    // From the back, 0, 1, 1 hits at once and gives 1 star at least; 1, 1, 0 skips one place and
    // gives 2.
    point.cardDropLow =
        1 + static_cast<int>(std::find_if(places.rbegin(), places.rend(), drops) - places.rbegin());
}

// What stages with a scene of their own have in common.
void readScene(const Json::Value& row, PointModel& point) {
    constexpr int firstStageKey = 5500;
    point.id = cellNumber(row, "id");
    point.pointId = cellNumber(row, "point_id");
    // The key is the row's id moved up by 5500, so id 12 has key 5512.
    point.stageKey = point.id + firstStageKey;
    point.mapId = cellNumber(row, "map_id");
    point.timeLimit = cellNumber(row, "time_limit");
    // A level below 1 in the table is raised to 1.
    point.enemyLevel = std::max(1, cellNumber(row, "enemy_level"));
    point.levelNeed = cellNumber(row, "level_need");
    point.action = cellNumber(row, "action");
    point.name = cellText(row, "point_name");
    point.chapterName = cellText(row, "chapter_name");
    point.friendHeroes = cellNumbers(row, "FRIEND_hero");
    point.script = cellText(row, "point_AI");
}

void readOpening(const Json::Value& row, PointModel& point) {
    point.open = cellNumber(row, "open") != 0;
    point.openDays = cellNumbers(row, "open_date");
}

// What stages on a shared map have in common.
void readPlace(const Json::Value& row, PointModel& point) {
    // Soldiers are read for the first difficulty only; these stages take no rates for harder
    // fights.
    point.id = cellNumber(row, "id");
    point.mapId = cellNumber(row, "map_res_id");
    readSoldiers(row, "AI_soldier", point.difficulties[0]);
    readOpening(row, point);
}

}  // namespace

// chapterId has to be set before the drops are read, as it decides which column they come from,
// and before the daily limit is worked out. The mode is not touched here; it stays as it was.
void PointModel::InitChapterConfig(const Json::Value& row) {
    readScene(row, *this);
    readOpening(row, *this);
    readDifficulties(row, *this);
    readCardDrops(row, *this);
    chapterId = cellNumber(row, "chapter_id");
    position = {static_cast<float>(cellNumber(row, "chapter_x")),
                static_cast<float>(cellNumber(row, "chapter_y"))};
    story = cellText(row, "story");
    aiHeroes = cellNumbers(row, "AI_hero");
    itemDrops = readDrops(row, chapterId);
    resetTodayRemain();
}

void PointModel::InitWorldBossConfig(const Json::Value& row) {
    // The row is read like a campaign stage, so its own chapter_id still chooses the item drops.
    // Only then is the chapter replaced, and the limit is set again for the new mode and chapter.
    InitChapterConfig(row);
    mode = PVE_MODE_WORLD_BOSS;
    chapterId = worldBossChapter;
    resetTodayRemain();
}

void PointModel::InitWorldWarConfig(const Json::Value& row) {
    readPlace(row, *this);
    mode = PVE_MODE_WORLD_WAR;
    // Areas count from 1: area 1 is the first world war chapter, area 3 the one two after it.
    chapterId = worldWarChapters.first - 1 + cellNumber(row, "area_id");
    pointId = cellNumber(row, "map_id");
    // Here the key comes from the icon type, at least 1, and not from the id as in readScene.
    stageKey = std::max(1, cellNumber(row, "icon_type"));
    // The braces make the cell's text a list for readNumbers: 120,80 becomes the position 120 by
    // 80. With fewer than two numbers the position is left alone.
    const std::vector<int> place = readNumbers('{' + cellText(row, "icon_pos") + '}');
    if (place.size() > 1) position = {static_cast<float>(place[0]), static_cast<float>(place[1])};
    enemyLevel = std::max(1, cellNumber(row, "design_level"));
    name = cellText(row, "area_name");
    script = cellText(row, "lua");
    resetTodayRemain();
}

void PointModel::InitGuildDungeonConfig(const Json::Value& row) {
    readPlace(row, *this);
    mode = PVE_MODE_GUILD_DUNGEON;
    chapterId = guildDungeonChapter;
    // The row has no separate point number, so the id serves as both.
    pointId = id;
    name = cellText(row, "name");
    script = cellText(row, "AI_lua");
    guildDungeon = {cellNumber(row, "guild_level_limit"), cellNumbers(row, "card_chip_drop"),
                    cellText(row, "drop_descript")};
    resetTodayRemain();
}

void PointModel::InitRTPKConfig(const Json::Value& row) {
    readScene(row, *this);
    mode = PVE_MODE_RTPK;
    chapterId = duelChapter;
    resetTodayRemain();
}

// Stars of the first difficulty decide; harder fights do not matter. The configuration switch
// makes every stage count as passed, whatever its stars.
bool PointModel::isPass() const {
    return QXConfig::instance()->getChapterOpen() || difficulties[0].stars > 0;
}

bool PointModel::isOpen4Week(int weekday) const {
    // An empty list of days matches no weekday. The open flag is not looked at here, so a caller
    // must check it separately.
    return std::find(openDays.begin(), openDays.end(), weekday) != openDays.end();
}

// Stars add up over all three slots, used or not: 3, 2 and 0 make 5.
int PointModel::getAllStar() const {
    return difficulties[0].stars + difficulties[1].stars + difficulties[2].stars;
}

int PointModel::getAvatarId() const {
    // Only the first hero of the stage counts. With no hero, or one that the table lacks, the
    // result is leaderless; the table is searched anew at each call.
    if (aiHeroes.empty()) return CardModel::leaderless;
    for (const Json::Value& hero : JsonConfig::instance()->readJsonConfig("chapter_ai_hero", true))
        if (cellNumber(hero, "id") == aiHeroes.front()) return cellNumber(hero, "avatar_id");
    return CardModel::leaderless;
}

// Must run again whenever mode or chapterId changes, since both feed the limit. Modes other than
// chapter and world boss are never limited.
void PointModel::resetTodayRemain() {
    const bool counted = mode == PVE_MODE_CHAPTER || mode == PVE_MODE_WORLD_BOSS;
    todayRemain = counted && chapterId >= campaignChapters.last ? 1 : unlimited;
    resetCount = 0;
}

void PointModel::countFight() {
    // unlimited is a marker and not a number of fights, so it must not be counted down. A real
    // count stops at 0.
    if (todayRemain != unlimited) todayRemain = std::max(todayRemain - 1, 0);
}

// Clears what the player has achieved, for all difficulties, along with today's count; the values
// read from the table remain, so no Init method has to run again.
void PointModel::resetData() {
    resetTodayRemain();
    for (Difficulty& difficulty : difficulties) difficulty.stars = 0;
}
