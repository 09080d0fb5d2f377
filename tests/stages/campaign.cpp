#include "tests/stages/campaign.h"

#include <algorithm>
#include <filesystem>

#include "Classes/config/json_config.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/model/arena.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "engine/base/log.h"
#include "engine/io/archive.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "engine/script/script_engine.h"

namespace {

// The content as it is downloaded, unpacked once.
std::string unpack(const std::string& directory) {
    const std::string served = CONTENT "download/plix/mirv/encoderesuniversal_en/";
    for (const std::string folder : {"group", "hero", "map", "skill"})
        for (const auto& file : std::filesystem::directory_iterator(served + folder))
            engine::Archive(file.path().string()).extractAll(directory + folder + "/");
    return directory;
}

// Their main files, as if they had been shipped.
Json::Value shipped(Json::Value resources) {
    constexpr int figure = 4, map = 8;
    for (Json::Value& row : resources) {
        const std::filesystem::path path = row["path"].asString();
        const int type = row["type"].asInt();
        row["path"] = (path.parent_path() / path.stem() / path.stem()).string() + (type == figure ? ".sam"
                                                                                   : type == map  ? ".tmx"
                                                                                                  : ".ok");
        row["isnet"] = false;
    }
    return resources;
}

PseudoInstantPVPEnemy duellist() {
    PseudoInstantPVPEnemy enemy;
    for (const int soldier : {1, 9}) {
        General& general = *enemy.mutable_statistics()->add_generals();
        general.set_model(soldier);
        general.set_armytype(soldier);
        general.set_dmg(180);
        general.set_hp(1400);
    }
    return enemy;
}

}  // namespace

Campaign::Campaign() : global(*GameGlobal::instance()), player(global.players[OWNER_PLAYER]) {
    static const engine::TemporaryDirectory directory;
    static const std::string content = unpack(directory.path());
    engine::files().addSearchDirectory(content);
    for (const auto& file : std::filesystem::directory_iterator(CONTENT "tables")) {
        const std::string name = file.path().stem().string();
        const Json::Value rows = readRows(engine::files().readText(file.path().string()));
        storeTable(name, name == "resmanagement" ? shipped(rows) : rows);
    }
    JsonConfig::instance()->mkResDir();
    ModelMgr::instance()->getSoldierModelMgr()->init();
    Chapters& chapters = *ModelMgr::instance()->getChapters();
    chapters.init();
    chapters.initWorldBoss();
    chapters.initGuildDungeon();
    chapters.initRTPK();
    chapters.initWorldWar();
    global.setInGame(true);
    global.setStagePassID(1);
    arena().setRTPKEnemy(duellist());
    engine::scripts().onFailure([] { ADD_FAILURE() << engine::recentLog().back(); });
}

std::vector<const PointModel*> Campaign::allStages() {
    Chapters& all = *ModelMgr::instance()->getChapters();
    std::vector<const PointModel*> stages;
    const auto add = [&](const ChapterModel& chapter) {
        for (const auto& [number, stage] : chapter.getPoints()) stages.push_back(stage);
    };
    for (const auto* chapters : {&all.getChapterMap(), &all.getActivityMap(), &all.getWorldWar()})
        for (const auto& [id, chapter] : *chapters) add(*chapter);
    for (const ChapterModel* chapter : {all.getWorldBoss(), all.getGuildDungeons(), all.getRTPK()})
        add(*chapter);
    return stages;
}

void Campaign::lineUp(const std::vector<std::pair<int, int>>& damageAndHp) {
    player.resetFightCard();
    int model = 0;
    for (const auto& [damage, hp] : damageAndHp) {
        const auto card = engine::Ref<CardModel>::adopt(new CardModel(++model));
        card->setDBId(model);
        card->setDmg(damage);
        card->setMaxHP(hp);
        player.fightCards()[model - 1].addCard(card);
    }
}

void Campaign::lineUpAsRecommended(int generals, int columns) {
    constexpr float difference = 0.15f;  // from one column to the next
    player.resetFightCard();
    for (int i = 0; i < generals; ++i) {
        const int column = i % columns;
        const float share =
            1 + difference * (static_cast<float>(columns - 1) / 2 - static_cast<float>(column));
        const int power =
            static_cast<int>(share * static_cast<float>(global.g_levelConfig->getAI_Power() / generals));
        const auto card = engine::Ref<CardModel>::adopt(new CardModel(i + 1));
        card->setDBId(i + 1);
        card->setDmg(power);
        card->setMaxHP(power * 7);
        player.fightCards()[static_cast<size_t>(column)].addCard(card);
    }
}

void Campaign::lineUpAsRecommended() {
    constexpr int firstChapter = 10;  // levels
    const PointModel& stage = *global.getCurPointModel();
    const bool isBeginner = stage.mode != PVE_MODE_CHAPTER || stage.enemyLevel <= firstChapter;
    if (!isBeginner) return lineUpAsRecommended(12, 4);
    const int power = global.g_levelConfig->getAI_Power() / 3;
    lineUp({{power, power * 7}, {power, power * 7}, {power, power * 7}});
}

void Campaign::open(const PointModel& stage, int difficulty, int dice) {
    battle = nullptr;
    engine::releaseFrameObjects();  // no frame ends here, and scripts stop where the memory is full
    global.setCurPointModel(nullptr);
    global.setPVEMode(stage.mode);
    global.g_chapter_id = stage.chapterId;
    global.g_point_id = stage.mode == PVE_MODE_WORLD_BOSS ? stage.id : stage.pointId;
    global.g_level_id = difficulty;
    global.setWorldBossID(stage.mode == PVE_MODE_WORLD_BOSS ? stage.aiHeroes.at(0) : 0);
    global.g_levelConfig = std::make_shared<QXLevelConfig>(stage.chapterId, global.g_point_id);
    global.g_levelConfig->loadData(true);
    lineUpAsRecommended();
    global.setSeed(dice);
    battle = Battle::CreateWithLevel(&talks);
    ASSERT_TRUE(battle) << stage.name;
    battle->startFight();
}

void Campaign::command(const Hands& hands) {
    const int arms = player.getFightCardNum(), before = recruited_;
    for (Building* city : player.keyBuildings())
        for (int arm = 0; arm < arms && recruited_ < before + hands.recruits; ++arm)
            recruited_ += battle->recruit(*city, (recruited_ + arm) % arms);
    std::vector<Squad*> idle;
    for (const auto& squad : battle->squads())
        if (squad->getOwner() == OWNER_PLAYER && !squad->isDying() && !squad->isFight() && !squad->isMoving())
            idle.push_back(squad);
    const auto& aims = global.players[OWNER_ENEMY].keyBuildings();
    if (idle.size() < hands.atLeast || aims.empty()) return;
    const auto distance = [&](Building* city) {
        return distanceSquared(city->getPosition(), idle[0]->getPosition());
    };
    const auto nearest = std::min_element(
        aims.begin(), aims.end(), [&](Building* a, Building* b) { return distance(a) < distance(b); });
    battle->order(idle, (*nearest)->getGamePosition());
}

void Campaign::fight(const Hands& hands) {
    constexpr int longest = 900;
    recruited_ = 0;
    int next = 0;
    while (battle->getGameState() < BATTLE_OVER && battle->getUseTime() < longest) {
        if (hands.atLeast > 0 && battle->getUseTime() >= next) {
            next = battle->getUseTime() + hands.pause;
            command(hands);
        }
        const int mana = player.getResHave().mana;
        battle->step();
        EXPECT_GE(player.getResHave().mana, mana) << "nobody has cast a skill";
    }
}
