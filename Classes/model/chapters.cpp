/*
 * Builds chapters and stages from the config tables, lays the servers' progress over them and
 * works out what the player may fight. Each init method hands readStages a table and a row reader;
 * getChapter finds the map or single chapter an id belongs to and makes the chapter if asked.
 * Stage ids have ranges of their own, by which getPoint chooses the map to search. Tables must be
 * read before stars and claimed flags are applied, because those steps only fill in what is there.
 */
#include "Classes/model/chapters.h"

#include "Classes/config/json_config.h"
#include "Classes/config/qx_config.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/feature.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/fault.h"
#include "Classes/util/text.h"

namespace {

// Starts one below skillChapters, so chapter 400 lands in activities_ as well.
constexpr IdRange activityChapters{400, skillChapters.last};
constexpr IdRange worldWarPoints{101, 200}, heroPoints{201, 400}, skillPoints{401, 500};

LimitModelMgr& limits() { return *ModelMgr::instance()->getLimitModelMgr(); }

bool areHeroChaptersClosed() {
    const LimitModel* feature = limits().getLimitModel(static_cast<int>(Feature::heroChapters));
    return feature && !feature->getOpen();
}

const Json::Value& table(const char* name) { return JsonConfig::instance()->readJsonConfig(name, true); }

ChapterBonus readBonus(const Json::Value& row) {
    ChapterBonus bonus;
    bonus.id = cellNumber(row, "id");
    bonus.star = cellNumber(row, "star");
    bonus.rmb = cellNumber(row, "rmb");
    bonus.money = cellNumber(row, "money");
    // A repeated item id keeps its first count, since emplace does not overwrite.
    for (const std::vector<int>& item : readGroups(cellText(row, "item"), 2))
        bonus.items.emplace(item[0], item[1]);
    return bonus;
}

// Two bits for the stars of each difficulty, of which hero stages have one. Those and the skill dungeons then
// tell whether today's fight is over.
void applyPassInfo(PointModel& point, int info) {
    constexpr int stars = 3, bitsEach = 2;
    // Lowest bits first: 27 is 01 10 11 in binary, which gives 3, 2 and 1 stars.
    point.difficulties[0].stars = info & stars;
    if (heroPoints.has(point.id)) {
        // In a hero stage the second pair tells of today's fight: 7 means 3 stars and no fight
        // left. Returning here keeps that pair from being read as stars.
        point.todayRemain = info >> bitsEach & stars ? 0 : 1;
        return;
    }
    point.difficulties[1].stars = info >> bitsEach & stars;
    point.difficulties[2].stars = info >> 2 * bitsEach & stars;
    if (skillPoints.has(point.id)) point.todayRemain = info >> 3 * bitsEach & stars ? 0 : 1;
}

// Bonus ids count from 1, 32 to a word: bonus 32 is bit 31 of word 0, bonus 33 is bit 0 of word 1.
// Words the message lacks count as unclaimed. The test for an id above 0 must come before the
// shift, because id 0 would shift by -1.
bool isClaimed(const ChapterStarShopFlagAck& flags, int bonusId) {
    constexpr int bits = 32;
    const int word = (bonusId - 1) / bits, bit = (bonusId - 1) % bits;
    return bonusId > 0 && word < flags.arrchapterflag_size() &&
           static_cast<uint32_t>(flags.arrchapterflag(word)) >> bit & 1;
}

}  // namespace

void Chapters::init() {
    // Reading twice would append every bonus again, as addBonus does not look for duplicates.
    if (!chapters_.empty()) return resetChapters();
    const Json::Value& stages = table("chapter");
    // The stages come first: both loops below look chapters up without creating them and skip rows
    // whose chapter no stage has made.
    readStages(stages, &PointModel::InitChapterConfig);
    for (const Json::Value& row : table("chapter_star"))
        if (ChapterModel* chapter = getChapter(cellNumber(row, "chapter"), false))
            chapter->addBonus(readBonus(row));
    for (const Json::Value& row : table("chapter_bonus"))
        if (ChapterModel* chapter = getChapter(cellNumber(row, "chapter_id"), false))
            chapter->setDropDescript(cellText(row, "drop_descript"));
}

void Chapters::initWorldBoss() {
    if (!worldBoss_) readStages(table("world_boss"), &PointModel::InitWorldBossConfig);
}

void Chapters::initGuildDungeon() {
    if (!guildDungeons_) readStages(table("guild_dungeon"), &PointModel::InitGuildDungeonConfig);
}

void Chapters::initRTPK() {
    if (!duels_) readStages(table("real_time_pvp"), &PointModel::InitRTPKConfig);
}

void Chapters::initWorldWar() {
    if (worldWar_.empty()) readStages(table("world_war_config"), &PointModel::InitWorldWarConfig);
}

void Chapters::readStages(const Json::Value& table, ReadRow readRow) {
    int position = 0;
    for (const Json::Value& row : table) {
        const auto point = engine::Ref<PointModel>::adopt(new PointModel);
        (point->*readRow)(row);
        // Skipped rows are counted too, so row stays the index in the table.
        point->row = position++;
        ChapterModel* chapter = point->pointId == 0 ? nullptr : getChapter(point->chapterId, true);
        if (!chapter) continue;
        if (chapter->getChapterName().empty()) chapter->setChapterName(cellText(row, "chapter_name"));
        chapter->addPoint(point);
    }
}

void Chapters::initWithInstanceInfo(const InstanceInfoInit& info) {
    constexpr int neverMissed = 1;  // every new player has it, also where no campaign is
    for (const InstanceInfo& entry : info.infoarray()) {
        if (PointModel* point = getPoint(entry.ninstanceid()))
            applyPassInfo(*point, entry.npassinfo());
        else if (entry.ninstanceid() != neverMissed)
            REPORT_FAULT("stars of an unknown stage");
    }
}

void Chapters::parseStarShopInfo(const ChapterStarShopFlagAck& flags) {
    for (const auto& [id, chapter] : chapters_)
        for (ChapterBonus& bonus : chapter->getBonuses()) bonus.claimed = isClaimed(flags, bonus.id);
}

Chapters::ChapterMap* Chapters::mapOf(int chapterId) {
    if (campaignChapters.has(chapterId) || heroChapters.has(chapterId)) return &chapters_;
    if (worldWarChapters.has(chapterId)) return &worldWar_;
    return activityChapters.has(chapterId) ? &activities_ : nullptr;
}

ChapterModel* Chapters::getChapter(int id, bool create) {
    const auto make = [id](engine::Ref<ChapterModel>& chapter) {
        if (!chapter) chapter = engine::Ref<ChapterModel>::adopt(new ChapterModel(id));
        return chapter.get();
    };
    // The single chapters come before mapOf, because 300 and 301 also lie in the range of the
    // world war.
    if (id == worldBossChapter) return make(worldBoss_);
    if (id == guildDungeonChapter) return make(guildDungeons_);
    if (id == duelChapter) return make(duels_);
    ChapterMap* map = mapOf(id);
    if (!map) {
        // Gaps between the ranges, such as 200, are reported; ids above 500 give null quietly.
        if (id <= activityChapters.last) REPORT_FAULT("no such chapter");
        return nullptr;
    }
    // Only a creating call may use the brackets: they insert an empty reference, which make fills
    // at once. Other loops dereference every entry of the map.
    if (create) return make((*map)[id]);
    const auto found = map->find(id);
    return found == map->end() ? nullptr : found->second.get();
}

PointModel* Chapters::getPoint(int id) const {
    const ChapterMap& map = skillPoints.has(id)      ? activities_
                            : worldWarPoints.has(id) ? worldWar_
                                                     : chapters_;
    for (const auto& [chapterId, chapter] : map)
        if (PointModel* point = chapter->getPointModelByID(id)) return point;
    return nullptr;
}

bool Chapters::isPointPass(int id) const {
    const PointModel* point = getPoint(id);
    return point && point->difficulties[0].stars > 0;
}

bool Chapters::isPointCanFight(int id) const {
    if (id >= heroPoints.first && !isOpen(Feature::heroChapters)) return false;
    const PointModel* point = getPoint(id);
    if (!point) return false;
    // Looks back by id, not by number in the chapter, so the stage before may lie in another
    // chapter. Having none is no obstacle.
    const PointModel* previous = getPoint(id - 1);
    return point->isPass() || !previous || isPointCanFight(previous);
}

bool Chapters::isPointCanFight(const PointModel* previous) {
    return previous && previous->difficulties[0].stars > 0 &&
           attribute(ACTOR_PROP_LEVEL) >= previous->levelNeed;
}

int Chapters::getChapterOpenNum(ChapterMode mode) {
    const bool hero = mode != CHAPTER_MODE_NORMAL;
    if (hero && areHeroChaptersClosed()) return 0;
    const auto [first, last] = hero ? heroChapters : campaignChapters;
    // With chapters 1 and 2 cleared and 3 open but not cleared, the loop ends at 3 - 1 + 1 = 3; if
    // 3 is not open yet, at 3 - 1 = 2. While getChapterOpen is set, clearing does not matter.
    for (int id = first; id <= last; ++id) {
        const ChapterModel* chapter = getChapter(id, false);
        if (!chapter || !chapter->isAllOpen()) return id - first;
        // The first that is not cleared is open, too.
        if (!QXConfig::instance()->getChapterOpen() && !chapter->isCleared()) return id - first + 1;
    }
    return last - first + 1;
}

bool Chapters::isChapterCanFight(int chapterId) {
    if (chapterId >= heroChapters.last) return true;
    if (chapterId <= campaignChapters.last) return getChapterOpenNum(CHAPTER_MODE_NORMAL) >= chapterId;
    // Hero chapters are counted from 1, so 3 open ones reach up to 53. While they are closed the
    // sum is 50, below every id that gets here.
    return getChapterOpenNum(CHAPTER_MODE_HERO) + campaignChapters.last >= chapterId;
}

void Chapters::forEach(const std::function<void(ChapterModel&)>& visit) const {
    for (const ChapterMap* map : {&chapters_, &activities_, &worldWar_})
        for (const auto& [id, chapter] : *map) visit(*chapter);
    for (ChapterModel* single : {worldBoss_.get(), guildDungeons_.get(), duels_.get()})
        if (single) visit(*single);
}

void Chapters::resetChapters() { forEach(std::mem_fn(&ChapterModel::resetData)); }
void Chapters::resetTodayRemain() { forEach(std::mem_fn(&ChapterModel::resetTodayRemain)); }
