/*
 * Gathers what is known of a stage and guards the way into its battle. Descriptions come from the
 * JSON tables and the stage's script; the checks compare the stage with the player's level,
 * energy, attempts, progress and bag. A fight is first allowed by mayFight() and then requested by
 * askForLeave(), while a sweep gets a layer of its own.
 */
#include "Classes/UI/chapter/stage_facts.h"

#include <algorithm>

#include "Classes/UI/chapter/qx_chapter_auto_fight_layer.h"
#include "Classes/UI/dialog/packet_full_dialog.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/battle/way_in.h"
#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/feature.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/net/qx_net.h"
#include "Classes/script/qx_game_script.h"
#include "Classes/util/front.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"

// Those of the table, then those whom the battle's script brings along.
StageStory readStory(const PointModel& stage) {
    StageStory story;
    std::vector<std::string> names;
    // Skips empty names and repeats, and keeps the order in which names first appear.
    const auto add = [&](const std::string& name) {
        if (!name.empty() && std::find(names.begin(), names.end(), name) == names.end())
            names.push_back(name);
    };
    const Json::Value& heroes = JsonConfig::instance()->readJsonConfig("chapter_ai_hero", true);
    // Hero numbers count from 1 and table rows from 0, so hero 1 is read from row 0.
    for (const int hero : stage.aiHeroes) add(cellText(tableRow(heroes, hero - 1), "name"));
    QXGameScript& script = *QXGameScript::instance();
    // The script fills the shared enemy player, so its cards are read first and then reset, lest
    // they linger there. The texts are fetched before the script is released. If it can't be
    // loaded, win and lose stay empty and the names come from the table alone.
    if (script.loadChapterScript(&stage)) {
        QXPlayer& enemy = global().players[OWNER_ENEMY];
        script.initAIHero(enemy);
        for (const QXFightCard& line : enemy.fightCards())
            for (const auto& card : line.cards()) add(card->getCardName());
        enemy.resetFightCard();
        story.win = script.getWinDescript();
        story.lose = script.getLoseDescript();
        script.releaseChapterScript();
    }
    for (const std::string& name : names) story.enemies += (story.enemies.empty() ? "" : ", ") + name;
    return story;
}

// The difficulty must be 0, 1 or 2, as it indexes the names directly.
std::string difficultyName(int difficulty) {
    constexpr const char* names[] = {"TIP_CHAPTER_LEVEL_EASY", "TIP_CHAPTER_LEVEL_NORMAL",
                                     "TIP_CHAPTER_LEVEL_HARD"};
    return gameText(names[difficulty]);
}

int recommendedPower(const PointModel& stage, int difficulty) {
    const Json::Value& levels = JsonConfig::instance()->readJsonConfig("chapter_enemy_level", true);
    const auto power =
        static_cast<float>(cellNumber(tableRow(levels, stage.enemyLevel - 1), "recommend_power"));
    // The fraction is cut off: a power of 1001 at a rate of 1.25 gives 1251.
    return static_cast<int>(power * stage.difficulties[static_cast<size_t>(difficulty)].rate);
}

bool isWithinReach(const PointModel& stage, int difficulty) {
    const ChapterModel* chapter = models().getChapters()->getChapter(stage.chapterId, false);
    if (!chapter || !chapter->isReached(stage)) return false;
    if (attribute(ACTOR_PROP_LEVEL) < stage.levelNeed) return false;
    // Each easier difficulty needs at least one star: for 2, both 0 and 1 are checked; for 0,
    // nothing is.
    for (int easier = 0; easier < difficulty; ++easier)
        if (stage.difficulties[static_cast<size_t>(easier)].stars == 0) return false;
    return true;
}

bool isBagFull() {
    constexpr int firstCode = 500;
    const int state = models().checkGoodsContainerIdleState();
    // State 1 opens the dialog with code 500, state 2 with 501; other states count as room left.
    if (state == 1 || state == 2) PacketFullDialog::AddPacketFullDialog(firstCode + state - 1);
    return state == 1 || state == 2;
}

// In the order in which the player can do something about it.
bool mayFight(const PointModel& stage, int difficulty) {
    if (attribute(ACTOR_PROP_ENERGY) < stage.action) {
        offerEnergy(gameText("TIP_UPGRADE_VIP_FOR_BUY_ENERGY"));
        return false;
    }
    // The first reason found is the one told. Skill chapters skip the test of progress, but not
    // those of attempts and level. For difficulty 2 the refusal names difficulty 1.
    std::string refusal;
    if (stage.todayRemain <= 0)
        refusal = gameText("TIP_AUTOFIGHT_FINISH2");
    else if (attribute(ACTOR_PROP_LEVEL) < stage.levelNeed)
        refusal = gameText("TIP_CHAPTER_NO_PLAYER_LEVEL", {stage.levelNeed});
    else if (!skillChapters.has(stage.chapterId) && !isWithinReach(stage, difficulty))
        refusal = difficulty <= 0
                      ? gameText("TIP_CHAPTER_UNOPEN")
                      : fillText(gameText("TIP_CHAPTER_LEVEL_UNOPEN"), {difficultyName(difficulty - 1)});
    if (!refusal.empty()) popTip(refusal);
    // The bag comes last, so its dialog doesn't appear together with a tip.
    return refusal.empty() && !isBagFull();
}

void askForLeave(PointModel& stage, int difficulty) {
    BattleChoice choice{PVE_MODE_CHAPTER, stage.chapterId, stage.pointId, difficulty};
    choice.stage = &stage;
    // The choice is made before the server is asked, so that it is in place when the answer comes.
    chooseBattle(choice);
    QXNet::instance()->getStagePassID(difficulty, stage.id, 1);
    QX2GuideManager::getInstance()->trigged("click_rect");
}

bool isSweepOpen() { return isOpenOrTell(Feature::sweeping); }

void openSweep(PointModel& stage, int difficulty) {
    constexpr int aboveScreens = 10;
    // The sweep's fight() reads the difficulty from this global for each request.
    global().g_level_id = difficulty;
    const bool isHero = heroChapters.has(stage.chapterId);
    // Null makes the layer repeat the single stage; a chapter makes it go through the chapter's
    // stages.
    ChapterModel* chapter = isHero ? models().getChapters()->getChapter(stage.chapterId, false) : nullptr;
    engine::director().runningScene()->addChild(QXChapterAutoFightLayer::create(&stage, chapter),
                                                aboveScreens);
}
