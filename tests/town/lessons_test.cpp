// The first tutorial, off as it is shipped, and on.

#include <gmock/gmock.h>

#include <optional>
#include <set>

#include "Classes/UI/components/qx_scene.h"
#include "Classes/UI/everyday/billboard_layer.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/app/screens.h"
#include "Classes/battle/view/game_scene.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/guide/steps/lesson.h"
#include "Classes/guide/steps/qx_start_cg_layer.h"
#include "Classes/util/front.h"
#include "engine/app/seen.h"
#include "engine/base/log.h"
#include "tests/guide/learner.h"
#include "tests/town/player.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The highest flag that due() looks at. A lesson with a higher one would be neither found nor
// forgotten by these tests.
constexpr int lastFlag = 52;

// The flags come in ascending order, and the tests rely on it when they compare lists or take the
// first one as the next lesson.
std::vector<int> due() {
    std::vector<int> flags;
    for (int flag = 1; flag <= lastFlag; ++flag)
        if (global().checkGuideStep(flag)) flags.push_back(flag);
    return flags;
}
// due() gives a list of its own, so closing flags does not disturb the walk over it.
void forgetLessons() {
    for (const int flag : due()) global().closeGuideStep(flag);
}

// Lessons of the town begin some frames after the main layer has appeared, hence the frames at the
// end.
void openTown() {
    QXScene* scene = QXScene::create();
    scene->addChild(MainLayer::create());
    engine::director().replaceScene(scene);
    Townsman::frames(20);
}

// Counts the lessons that are on the screen, whereas QXGuide::GetRunGuide() names the one that is
// running. The two can differ if a replaced lesson stays in the scene.
size_t lessonsSeen() {
    return engine::seenNodes([](const engine::Node& node) { return dynamic_cast<const QXGuide*>(&node); })
        .size();
}

// A player with enough generals, pieces and coins to do what the lessons ask of him. Flags outlive
// the object: a new pupil begins with none, while isNew = false keeps those of the pupil before,
// as after a restart of the game.
struct Pupil : Townsman {
    explicit Pupil(bool isNew = true) : Townsman(20) {
        addScreens();
        ownMany(20);
        ownPiece(100, 2001);
        has(ACTOR_PROP_COINS, 100000);
        if (isNew) forgetLessons();
    }
    // Until nobody teaches him any more.
    static void learn() {
        constexpr int mostSteps = 300, patience = 60;
        // Each round lasts 10 frames, and idle counts frames without a lesson, so learning ends
        // after six such rounds in a row. A short gap between two lessons does not end it. The 300
        // rounds stop a lesson that never finishes; the caller then still finds it running.
        for (int step = 0, idle = 0; step < mostSteps && idle < patience; ++step) {
            frames(10);
            idle = QXGuide::GetRunGuide() ? 0 : idle + 10;
            Learner::follow(true);
        }
    }
};

TEST(Lessons, AreForgottenAsShipped) {
    const std::set<int> ofTheTown{2,  4,  6,  8,  10, 12, 14, 16, 18, 20, 22, 24,
                                  26, 40, 32, 42, 30, 33, 35, 37, 28, 45, 51};
    // There is no Learner here, so the lessons are off. Opening the town then has to drop the
    // flags that would begin there without showing anything, while a flag that belongs to another
    // screen, such as 3, stays due. Each flag gets a new pupil, so that none is left from the
    // round before.
    for (int flag = 2; flag <= lastFlag; ++flag) {
        Pupil player;
        global().setGuideStep(flag, true);
        openTown();
        EXPECT_EQ(due().empty(), ofTheTown.count(flag) > 0) << flag;
        EXPECT_EQ(lessonsSeen(), 0u) << flag;
    }
}

TEST(Lessons, ComeOneByOne) {
    Pupil player;
    const Learner learner;
    // Both lessons begin in the town. Flag 6 is taken up and closed, and 12 has to wait its turn.
    for (const int flag : {6, 12}) global().setGuideStep(flag, true);
    openTown();
    EXPECT_THAT(due(), ElementsAre(12));
    // A bare pointer without a reference: it is checked at once and not used after the second
    // lesson has opened.
    QXGuide* first = QXGuide::GetRunGuide();
    ASSERT_TRUE(first);
    const engine::Ref<QXGuide> second = QXGuide::create();
    // A lesson that opens while another runs takes its place, and the former leaves the screen, so
    // one is seen and not two.
    second->open(engine::director().runningScene(), "QXGuide_MainLayer_Equip_Trigger");
    EXPECT_EQ(QXGuide::GetRunGuide(), second);
    EXPECT_EQ(lessonsSeen(), 1u);
}

TEST(Lessons, WaitUntilTheNewsIsRead) {
    Pupil player;
    const Learner learner;
    global().setGuideStep(6, true);
    // This way into the town shows the news as well, unlike openTown(), which builds the main
    // layer alone.
    MainLayerScene::show(true);
    Townsman::frames(60);
    const auto news = engine::seenNodes(
        [](const engine::Node& node) { return dynamic_cast<const BillboardLayer*>(&node) != nullptr; });
    ASSERT_EQ(news.size(), 1u);
    // There may be no lesson, or one that has no step at the moment. Both count as not asking.
    const auto asksForATap = [] {
        const QXGuideData* step = QXGuide::GetRunGuide() ? QXGuide::GetRunGuide()->present() : nullptr;
        return step && step->kind == StepKind::click;
    };
    EXPECT_FALSE(asksForATap());
    // The nodes seen are handed out as const, but taking the news off changes its parent.
    const_cast<engine::Node*>(news.front().node)->removeFromParent();
    Townsman::frames(30);
    EXPECT_TRUE(asksForATap());
}

// Whatever begins elsewhere than in the town.
void openSchoolOf(int flag) {
    // Where each of these lessons begins. Flags found neither here nor in the line for the tavern
    // below begin in the town.
    const std::pair<std::string, std::set<int>> schools[] = {
        {screens::generalsHouse, {3, 5}},  {screens::lineUp, {7, 9, 17, 19, 23, 25, 27, 29}},
        {screens::campaign, {11, 31, 41}}, {screens::equipment, {13, 52}},
        {screens::blacksmith, {15}},       {screens::skills, {21}},
        {screens::arena, {34, 36}},        {screens::gemHouse, {38}},
        {screens::inlayGems, {39}},        {screens::missions, {46}}};
    for (const auto& [school, flags] : schools)
        if (flags.count(flag)) return void(engine::openScreen(school));
    const bool isInTavern = flag == 44 || flag == 48;
    // The lesson in the tavern is started directly, without a screen of its own; the conditional
    // needs void on both sides.
    isInTavern ? void(QXGuide::CreateActivitiesGuide(nullptr)) : openTown();
}

// The flags of what follows from each other, from the first lesson in the town on.
class Course : public testing::TestWithParam<std::vector<int>> {};

// Sets the first flag alone and plays on in one session. Every further lesson has to be raised by
// the one before it, until none is running.
TEST_P(Course, LeadsFromItsFirstStepToItsLast) {
    Pupil player;
    const Learner learner;
    global().setGuideStep(GetParam().front(), true);
    // Emptied first, so that the complaints looked for at the end can only come from this course.
    engine::clearRecentLog();
    openTown();
    EXPECT_TRUE(QXGuide::GetRunGuide());
    Pupil::learn();
    EXPECT_FALSE(QXGuide::GetRunGuide());
    EXPECT_THAT(engine::recentLog(), testing::Not(testing::Contains(HasSubstr("QXGUIDE"))));
}

// The game is killed as soon as something else is due; the next start goes on with that.
TEST_P(Course, GoesOnAfterEachNewStart) {
    // This flag is due like the others, but no lesson appears for it.
    constexpr int withoutSteps = 27;
    std::vector<int> taught;
    // One round is one run of the game. Pupil and Learner end with the round, the flags stay, and
    // the loop stops when nothing untaught is due.
    for (std::optional<int> present = GetParam().front(); present;) {
        // Only the first round starts with a clean slate. A later one that forgot the flags would
        // lose what it is to go on with.
        Pupil player(taught.empty());
        const Learner learner;
        if (taught.empty()) global().setGuideStep(*present, true);
        taught.push_back(*present);
        openSchoolOf(*present);
        // Looked at in every frame, because a short lesson may be over before the 30 frames are.
        bool begun = false;  // some are short
        for (int i = 0; i < 30; ++i) {
            begun = begun || QXGuide::GetRunGuide();
            Townsman::frames(1);
        }
        EXPECT_EQ(begun, *present != withoutSteps) << *present;
        // Follows the lesson until the set of due flags changes, and breaks off there. If it never
        // changes, the end of the lesson stops the loop.
        for (const std::vector<int> before = due(); QXGuide::GetRunGuide() && due() == before;) {
            Townsman::frames(3);
            Learner::follow(true);
        }
        // The lowest due flag that has not been taught comes next. Those already taught are passed
        // over, as a broken-off lesson may still be due. In the course 8, 9, 4, 5, 52 this leads
        // from 9 back to 4.
        present.reset();
        for (const int flag : due())
            if (!present && std::find(taught.begin(), taught.end(), flag) == taught.end()) present = flag;
    }
    EXPECT_EQ(taught, GetParam());
}

// Each list is the exact order in which the flags have to come up. The tests are named after the
// first flag, and names must be unique, so no two lists may begin alike.
INSTANTIATE_TEST_SUITE_P(Lessons, Course,
                         testing::ValuesIn(std::vector<std::vector<int>>{{2, 3, 6, 7, 10, 11, 52},
                                                                         {4, 5, 52},
                                                                         {8, 9, 4, 5, 52},
                                                                         {12, 13, 32},
                                                                         {14, 15},
                                                                         {16, 17},
                                                                         {18, 19},
                                                                         {20, 21, 32},
                                                                         {22, 23},
                                                                         {24, 25},
                                                                         {26, 27},
                                                                         {28, 29},
                                                                         {30, 31},
                                                                         {33, 34},
                                                                         {35, 36},
                                                                         {37, 38, 39},
                                                                         {40, 41},
                                                                         {42},
                                                                         {43, 44},
                                                                         {45, 46, 47, 48}}),
                         [](const auto& course) { return "From" + std::to_string(course.param.front()); });

TEST(Lessons, OfDrawingGeneralsDependOnWhatThePlayerHas) {
    Pupil player;
    const Learner learner;
    // The flags choose the kind: 48 goes before 44, so with both due it is 0; 44 alone gives 1,
    // with 299 ingots as with 300; 50 gives 2. Without a flag there is no lesson, however many
    // ingots there are.
    const struct {
        std::vector<int> flags;
        int ingots, kind;
        const char* says;
    } cases[] = {{{48, 44}, 0, 0, nullptr},
                 {{44}, 299, 1, "costs nothing"},
                 {{44}, 300, 1, "the best you have"},
                 {{50}, 0, 2, nullptr},
                 {{}, 500, 0, nullptr}};
    for (const auto& [flags, ingots, kind, words] : cases) {
        forgetLessons();
        for (const int flag : flags) global().setGuideStep(flag, true);
        Townsman::has(ACTOR_PROP_RMB, ingots);
        const engine::Ref<QXGuide> guide = QXGuide::CreateActivitiesGuide(nullptr);
        // Ends the test if a lesson is missing, and likewise if one comes without a flag.
        ASSERT_EQ(guide != nullptr, !flags.empty());
        if (!guide) continue;
        EXPECT_EQ(guide->getKeyValue(), kind);
        // Closed before the next round sets its flags, so that no lesson runs on into it.
        guide->close();
    }
}

TEST(Lessons, ExplainWhatHasJustOpened) {
    Pupil player;
    // Opening feature 1 raises flag 14 and feature 21 flag 28. Feature 6 has no lesson, which the
    // 0 stands for.
    for (const auto& [feature, flag] : {std::pair{1, 14}, {21, 28}, {6, 0}}) {
        forgetLessons();
        global().notifyLimitOpen(feature);
        EXPECT_EQ(due(), flag ? std::vector<int>{flag} : std::vector<int>()) << feature;
    }
    // From here on lessons are on, and the same call starts one at once, without the town being
    // opened. Feature 6 comes first, while nothing is running yet.
    const Learner learner;
    global().notifyLimitOpen(6);
    EXPECT_FALSE(QXGuide::GetRunGuide());
    global().notifyLimitOpen(1);
    EXPECT_TRUE(QXGuide::GetRunGuide());
}

// Only the first battles of the campaign have one, and those whose stage brings its own.
TEST(Lessons, BelongToTheirBattles) {
    Pupil player;
    const Learner learner;
    // adopt() takes over the reference that the new object is born with, so the stage is freed
    // when the test ends.
    const engine::Ref<PointModel> stage = engine::Ref<PointModel>::adopt(new PointModel);
    // Chapter and point count in the campaign only: 1 and 1 have a lesson there, but none in the
    // world war. Point 7 of chapter 2 gets one through its story alone.
    const struct {
        PVEMode mode;
        int chapter, point;
        const char* story;
        bool taught;
    } cases[] = {{PVE_MODE_CHAPTER, 1, 1, "", true},
                 {PVE_MODE_CHAPTER, 2, 7, "", false},
                 {PVE_MODE_CHAPTER, 2, 7, "x = 1", true},
                 {PVE_MODE_CHAPTER, 3, 3, "", true},
                 {PVE_MODE_WORLD_WAR, 1, 1, "", false}};
    for (const auto& c : cases) {
        global().setPVEMode(c.mode);
        global().g_chapter_id = c.chapter;
        global().g_point_id = c.point;
        stage->story = c.story;
        global().setCurPointModel(stage);
        QXGuide::CreateWithLevel(engine::director().runningScene());
        EXPECT_EQ(QXGuide::GetRunGuide() != nullptr, c.taught) << c.chapter << " " << c.point << c.story;
        // A lesson left open would be taken for that of the next battle.
        if (QXGuide* guide = QXGuide::GetRunGuide()) guide->close();
    }
}

// What the stage asks for stands over the field until the player has read it.
bool readConditions(Pupil& player) {
    // Finds the button by its picture and taps its centre. The result tells whether a tap was
    // spent on it; without the button nothing is touched.
    const auto seen = engine::seenNodes();
    const engine::Seen* button = engine::findPicture(seen, "gameover/queding.png");
    if (!button) return false;
    player.press(button->node->worldBox().centre());
    player.lift();
    return true;
}

// The steps taken in a battle that goes on meanwhile; its cities, plates and squads are found and touched.
// `opened` by a script, in place of the stage's own.
std::vector<int> learnInBattle(Pupil& player, int chapter, int point, const char* opened = nullptr) {
    // The scene is made without arguments and takes its battle from global(), so mode, chapter,
    // point, stage and loaded level configuration all have to be set before CreateWithLevel().
    PointModel* stage = models().getChapters()->getChapter(chapter, false)->getPointModelByPointID(point);
    global().setPVEMode(PVE_MODE_CHAPTER);
    global().g_chapter_id = chapter;
    global().g_point_id = point;
    global().g_level_id = 0;
    global().setCurPointModel(stage);
    global().g_levelConfig = std::make_shared<QXLevelConfig>(chapter, point);
    global().g_levelConfig->loadData(true);
    engine::director().replaceScene(GameScene::CreateWithLevel());
    if (opened) {
        // One frame lets the new scene take over, so that the lesson opens in the battle and not
        // in the scene before.
        Townsman::frames(1);
        engine::openScreen("QXGuide", {std::string(opened)});
    }
    std::vector<int> steps;
    // The first 30 frames run in any case, since the lesson may not have begun yet. After that its
    // end stops the loop, or the limit of 3000 frames if it never ends.
    for (int i = 0; i < 3000 && (i < 30 || QXGuide::GetRunGuide()); ++i) {
        const QXGuide* guide = QXGuide::GetRunGuide();
        const QXGuideData* step = guide ? guide->present() : nullptr;
        // The step is looked at in every frame but noted only when it changes: 0, 0, 2, 2 becomes
        // 0, 2.
        if (step && (steps.empty() || steps.back() != step->number)) steps.push_back(step->number);
        // Acts in every tenth frame. While the conditions cover the field their button gets the
        // tap, and the lesson is followed the next time.
        if (i % 10 == 9 && !readConditions(player)) Learner::follow(true);
        Townsman::frames(1);
    }
    return steps;
}

// The player has no skills yet: what is said of them is left out.
TEST(Lessons, LeadThroughTheirBattles) {
    // Static, so that the screen's handler can count without capturing, and the counter still
    // exists if the handler outlives the test.
    static int battles;
    // The steps are the exact numbers in order, with gaps where steps are left out. Point 2 of
    // chapter 1 stands here twice: the lesson opened by a script takes another path after step 5
    // than the stage's own.
    const struct {
        int chapter, point;
        std::vector<int> steps;
        int nextPoint;  // of the battle that follows
        const char* opened = nullptr;
    } cases[] = {{1, 1, {0, 2, 3, 4, 6, 7, 11, 12, 13, 15, 16, 17, 18, 20, 21, 22, 28, 100}, 2},
                 {1, 2, {0, 1, 2, 3, 4, 5, 7, 9, 100}, 0},
                 {2, 1, {0, 2, 3, 4, 6, 7, 8, 9, 10}, 0},
                 {2, 2, {0, 2, 3, 5, 9, 10, 11, 12, 13}, 0},
                 {2, 3, {0, 2, 3, 5, 6, 7, 9}, 0},
                 {2, 4, {0, 1, 2, 3, 4, 5}, 0},
                 {2, 5, {0, 2, 3, 5}, 0},
                 {2, 6, {0, 2, 3, 5}, 0},
                 {3, 3, {0, 1, 2, 3, 5}, 0},
                 {1, 2, {0, 1, 2, 3, 4, 5, 6, 8, 10, 11}, 0, "QXGuide_Chapter1Pointx_Trigger"},
                 {3, 2, {0, 2, 3, 4, 5}, 0, "QXGuide_Chapter3Point2_Trigger"},
                 {3, 5, {0, 2, 3, 4, 5}, 0, "QXGuide_Chapter3Point5_Trigger"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.chapter) + " " + std::to_string(c.point));
        battles = 0;
        Pupil player;
        const Learner learner;
        // Registered after the pupil, whose constructor adds the game's screens, so that this
        // handler is the later one. It counts the battles without starting them.
        engine::addScreen(screens::battle, [](const engine::ScreenArguments&) { ++battles; });
        Townsman::standInLine({1, 2, 3, 4, 5});
        EXPECT_EQ(learnInBattle(player, c.chapter, c.point, c.opened), c.steps);
        EXPECT_FALSE(QXGuide::GetRunGuide());
        // A true compares as 1, so where a battle follows there must be exactly one.
        EXPECT_EQ(battles, c.nextPoint > 0);
        // After the first battle the point has moved from 1 to 2. The others leave it as it was.
        EXPECT_EQ(global().g_point_id, c.nextPoint > 0 ? c.nextPoint : c.point);
    }
}

// The first tap after the first part leads on, with the lesson or without.
TEST(Lessons, TellTheStoryBeforeTheFirstBattle) {
    Pupil player;
    static int battles;
    for (const bool taught : {false, true}) {
        // Switched directly in the configuration, as no Learner is used here.
        QXConfig::instance()->setGuideOpen(taught);
        battles = 0;
        engine::addScreen(screens::battle, [](const engine::ScreenArguments&) { ++battles; });
        engine::openScreen("QXStartCGScene");
        Townsman::frames(2);
        const auto tap = [&player] {
            player.press({500, 300});
            player.lift();
            Townsman::frames(40);
        };
        tap();
        // The first tap falls into the first part of the story and must not start the battle yet.
        EXPECT_EQ(battles, 0);
        Townsman::frames(30 * 8);
        // One tap is enough to lead on. The further ones show that impatient tapping does not
        // start a second battle.
        for (int taps = 0; taps < 3; ++taps) tap();
        EXPECT_EQ(battles, 1) << taught;
    }
    // The configuration is shared by the whole process, so the lessons are switched off again for
    // the tests that follow.
    QXConfig::instance()->setGuideOpen(false);
}

}  // namespace
