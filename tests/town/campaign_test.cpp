/*
 * Plays the campaign as a townsman of a given level, whose won stages are set directly, and feeds
 * the screens the answers that servers would send. The cases go from the conditions for a single
 * fight, through star rewards and the way to a new chapter on the world map, to sweeps, which
 * repeat won stages one answer at a time. What the player was told, the global ids and the models
 * show the outcome.
 */
#include <gmock/gmock.h>

#include "Classes/UI/chapter/chapter_view.h"
#include "Classes/UI/chapter/checkpoint_view.h"
#include "Classes/UI/chapter/qx_chapter_auto_fight_layer.h"
#include "Classes/UI/chapter/qx_world_layer.h"
#include "Classes/app/screens.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "engine/io/settings.h"
#include "tests/town/player.h"

using testing::HasSubstr;

namespace {

TEST(Stage, TellsWhatStandsBetweenThePlayerAndTheBattle) {
    addScreens();
    Townsman player(5);
    Townsman::wins(11);
    PointModel& next = Townsman::stage(12);
    // The order counts. Each row puts one obstacle up and takes it away again, except that the
    // fourth, when it is done, wins stage 12. Only then does the fifth get past Easy and meet the
    // demand for Normal.
    const struct {
        const char* text;
        int difficulty;
        std::function<void()> change, back;
    } cases[] = {
        {"no attempts left", 0, [&] { next.todayRemain = 0; },
         [&] { next.todayRemain = PointModel::unlimited; }},
        {"level 30", 0, [&] { next.levelNeed = 30; }, [&] { next.levelNeed = 4; }},
        {"still closed", 0, [] { Townsman::wins(11, 0); }, [] { Townsman::wins(11); }},
        {"\"Easy\" first", 1, [] {}, [] { Townsman::wins(12); }},
        {"\"Normal\" first", 2, [] {}, [] {}},
    };
    for (const auto& [text, difficulty, change, back] : cases) {
        change();
        // The view is made anew after each change, so it starts from the state of the model as it
        // is now.
        Townsman::shows(CheckpointView::create(&next))->fight(difficulty);
        EXPECT_THAT(Townsman::told(), HasSubstr(text));
        back();
    }
    // Easy was won on the way through the table, so difficulty 1 is open and nobody has to be told
    // anything.
    Townsman::shows(CheckpointView::create(&next))->fight(1);
    EXPECT_EQ(Townsman::told(), "");
    EXPECT_EQ(GameGlobal::instance()->g_level_id, 1);
    // Stage 11 is the first of its chapter, so 12 is number 2.
    EXPECT_EQ(GameGlobal::instance()->g_point_id, 2) << "its number in the chapter";
}

// Whether or not the servers have told before how often it was reset today.
TEST(Stage, HasOneAttemptAfterAPaidReset) {
    Townsman player(45);
    PointModel& dungeon = Townsman::stage(401);
    Townsman::shows(CheckpointView::create(&dungeon));
    for (const int count : {1, 2}) {
        // Uses up an attempt first. The answer leaves exactly one, in the second round as well, so
        // it sets the number and doesn't add to it.
        dungeon.countFight();
        SkillInstanceResetAck answer;
        answer.set_rescode(1);
        answer.set_nresetcount(count);
        Townsman::hears(MessageId::SkillInstanceResetAck, answer);
        EXPECT_EQ(dungeon.todayRemain, 1) << count;
    }
}

// Missions and the battle before name difficulties that the first stages don't have.
TEST(Stage, ShowsTheHardestItHas) {
    Townsman player(5);
    // Difficulty 2 is asked for, but this stage has none above 0, so 0 is what the global id ends
    // at.
    Townsman::shows(CheckpointView::create(&Townsman::stage(1)))->updateInfo(2);
    EXPECT_EQ(GameGlobal::instance()->g_level_id, 0);
}

TEST(Chapter, AStarRewardIsClaimedOnce) {
    Townsman player(5);
    for (int stage = 1; stage <= 4; ++stage) Townsman::wins(stage);
    Townsman::shows(ChapterView::create(1));
    ChapterModel& chapter = *ModelMgr::instance()->getChapters()->getChapter(1, false);
    EXPECT_EQ(chapter.getMaxStar(), 30);
    ChapterStarShopAck answer;
    answer.set_lid(1);
    // The refusal comes first, because a claimed reward stays claimed: after code 19 it must still
    // be open, after code 1 it is taken.
    for (const int code : {19, 1}) {
        answer.set_rescode(code);
        Townsman::hears(MessageId::ChapterStarShopAck, answer);
        EXPECT_EQ(chapter.getChapterBonus(1)->claimed, code == 1);
    }
    // Four stages are won, so the fifth can be entered and the sixth can't yet.
    EXPECT_TRUE(chapter.isReached(Townsman::stage(5)));
    EXPECT_FALSE(chapter.isReached(Townsman::stage(6)));
}

TEST(WorldMap, LeadsToANewChapterOnce) {
    Townsman player(5);
    for (int stage = 1; stage <= 10; ++stage) Townsman::wins(stage);
    engine::settings().setInteger("OPENCHAPTER0", 2);
    QXWorldLayer* map = Townsman::shows(QXWorldLayer::create());
    map->showAnim();
    EXPECT_FALSE(map->canChoose());
    // The note about the new chapter is used up when the animation starts, not when it ends, so it
    // can't play a second time.
    EXPECT_EQ(engine::settings().integer("OPENCHAPTER0"), 0);
    // Five seconds at 30 frames each are enough for the animation, and the map can be used again.
    Townsman::frames(30 * 5);
    EXPECT_TRUE(map->canChoose());
    // With the note at 0 there is nothing to show, and the map isn't locked.
    map->showAnim();
    EXPECT_TRUE(map->canChoose());
}

TEST(WorldMap, StaysOpenWhereNoPathLeadsToTheNewChapter) {
    Townsman player(5);
    // The first chapter has none before it that a path could start from. The map must not lock
    // itself and wait for an animation that doesn't come.
    engine::settings().setInteger("OPENCHAPTER0", 1);
    QXWorldLayer* map = Townsman::shows(QXWorldLayer::create());
    map->showAnim();
    EXPECT_TRUE(map->canChoose());
}

// Starts with a player of level 10 who has won stage 1. A sweep fights one battle per answer, so a
// test steps it by calling answer() with the code of its choice.
class Sweep : public testing::Test {
  protected:
    Sweep() : player(10) { Townsman::wins(1); }
    void answer(int code) const {
        // 65 frames are a little over two seconds at 30 a second.
        Townsman::frames(65);  // the servers want a pause
        AutoPassInstanceAck ack;
        ack.set_rescode(code);
        ack.set_nprizemoney(10);
        Townsman::hears(MessageId::AutoPassInstanceAck, ack);
    }
    Townsman player;
};

TEST_F(Sweep, FightsAsOftenAsThePlayerChose) {
    // Without a chapter the sweep repeats the one stage.
    auto* sweep = Townsman::shows(QXChapterAutoFightLayer::create(&Townsman::stage(1), nullptr));
    // The finger goes down before the number is changed and up after it. Lifting it must not start
    // a sweep with a number it wasn't meant for.
    player.press({797, 120});
    sweep->chooseRounds(1);
    player.lift();
    EXPECT_FALSE(sweep->isAutoRunning()) << "that finger was to begin with another number";
    sweep->start();
    // Choice 1 is a place in the list, not a count; here it means four battles. The sweep must be
    // running before each answer and stop right after the fourth.
    for (int i = 0; i < 4; ++i) {
        EXPECT_TRUE(sweep->isAutoRunning());
        answer(1);
    }
    EXPECT_FALSE(sweep->isAutoRunning());
    EXPECT_EQ(sweep->resultCount(), 4);
    sweep->chooseRounds(2);  // takes more energy than there is
    sweep->start();
    EXPECT_FALSE(sweep->isAutoRunning());
}

TEST_F(Sweep, ARefusedBattleDoesNotCountAndEndsIt) {
    auto* sweep = Townsman::shows(QXChapterAutoFightLayer::create(&Townsman::stage(1), nullptr));
    sweep->start();
    answer(1);
    // The refused battle adds no result, so the one from before stays the only one, and no further
    // battle follows.
    answer(500);
    EXPECT_FALSE(sweep->isAutoRunning());
    EXPECT_EQ(sweep->resultCount(), 1);
}

TEST_F(Sweep, TakesTheStagesOfAHeroChapterOnceEach) {
    for (const int stage : {201, 202}) Townsman::wins(stage);
    ChapterModel* chapter = ModelMgr::instance()->getChapters()->getChapter(51, false);
    // Given a chapter, the sweep goes through its won stages instead of repeating the first.
    auto* sweep = Townsman::shows(QXChapterAutoFightLayer::create(&Townsman::stage(201), chapter));
    sweep->start();
    answer(1);
    // The stages have one attempt each and are taken in turn: the first answer uses up 201 and
    // leaves 202 as it was.
    EXPECT_EQ(Townsman::stage(201).todayRemain, 0);
    EXPECT_EQ(Townsman::stage(202).todayRemain, 1);
    answer(1);
    EXPECT_EQ(Townsman::stage(202).todayRemain, 0);
    EXPECT_EQ(sweep->resultCount(), 2);
}

}  // namespace
