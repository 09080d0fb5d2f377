// The first tutorial, off as it is shipped, and on.

#include <gmock/gmock.h>

#include <set>

#include "Classes/UI/components/qx_scene.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/app/screens.h"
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

constexpr int lastFlag = 51;

std::vector<int> due() {
    std::vector<int> flags;
    for (int flag = 1; flag <= lastFlag; ++flag)
        if (global().checkGuideStep(flag)) flags.push_back(flag);
    return flags;
}
void forgetLessons() {
    for (const int flag : due()) global().closeGuideStep(flag);
}

void openTown() {
    QXScene* scene = QXScene::create();
    scene->addChild(MainLayer::create());
    engine::director().replaceScene(scene);
    Townsman::frames(20);
}

size_t lessonsSeen() {
    return engine::seenNodes([](const engine::Node& node) { return dynamic_cast<const QXGuide*>(&node); })
        .size();
}

struct Pupil : Townsman {
    Pupil() : Townsman(20) {
        addScreens();
        ownMany(20);
        ownPiece(100, 2001);
        has(ACTOR_PROP_COINS, 100000);
        forgetLessons();
    }
    // Until nobody teaches him any more.
    static void learn() {
        constexpr int mostSteps = 300, patience = 60;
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
    for (const int flag : {6, 12}) global().setGuideStep(flag, true);
    openTown();
    EXPECT_THAT(due(), ElementsAre(12));
    QXGuide* first = QXGuide::GetRunGuide();
    ASSERT_TRUE(first);
    const engine::Ref<QXGuide> second = QXGuide::create();
    second->open(engine::director().runningScene(), "QXGuide_MainLayer_Equip_Trigger");
    EXPECT_EQ(QXGuide::GetRunGuide(), second);
    EXPECT_EQ(lessonsSeen(), 1u);
}

// From the town to the screen where something is learnt, each with all that follows from it.
TEST(Lessons, LeadFromTheirFirstStepToTheirLast) {
    for (const int flag : {2, 4, 6, 8, 10, 12, 14, 16, 18, 20, 22, 24, 26, 28, 30, 33, 35, 37, 40, 42, 45}) {
        SCOPED_TRACE(flag);
        Pupil player;
        const Learner learner;
        global().setGuideStep(flag, true);
        engine::clearRecentLog();
        openTown();
        EXPECT_TRUE(QXGuide::GetRunGuide());
        Pupil::learn();
        EXPECT_FALSE(QXGuide::GetRunGuide());
        EXPECT_THAT(engine::recentLog(), testing::Not(testing::Contains(HasSubstr("QXGUIDE"))));
    }
}

TEST(Lessons, GoOnAfterANewStart) {
    {
        Pupil player;
        const Learner learner;
        global().setGuideStep(14, true);
        openTown();
        while (due().empty() && QXGuide::GetRunGuide()) {
            Townsman::frames(3);
            Learner::follow(true);
        }
        EXPECT_THAT(due(), ElementsAre(15));
    }
    Townsman player(20);
    const Learner learner;
    addScreens();
    engine::openScreen(screens::blacksmith);
    Townsman::frames(30);
    ASSERT_TRUE(QXGuide::GetRunGuide());
    EXPECT_THAT(due(), ElementsAre());
}

TEST(Lessons, OfDrawingGeneralsDependOnWhatThePlayerHas) {
    Pupil player;
    const Learner learner;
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
        ASSERT_EQ(guide != nullptr, !flags.empty());
        if (!guide) continue;
        EXPECT_EQ(guide->getKeyValue(), kind);
        guide->close();
    }
}

TEST(Lessons, ExplainWhatHasJustOpened) {
    Pupil player;
    for (const auto& [feature, flag] : {std::pair{1, 14}, {21, 28}, {6, 0}}) {
        forgetLessons();
        global().notifyLimitOpen(feature);
        EXPECT_EQ(due(), flag ? std::vector<int>{flag} : std::vector<int>()) << feature;
    }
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
    const engine::Ref<PointModel> stage = engine::Ref<PointModel>::adopt(new PointModel);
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
        if (QXGuide* guide = QXGuide::GetRunGuide()) guide->close();
    }
}

// The first tap after the first part leads on, with the lesson or without.
TEST(Lessons, TellTheStoryBeforeTheFirstBattle) {
    Pupil player;
    static int battles;
    for (const bool taught : {false, true}) {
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
        EXPECT_EQ(battles, 0);
        Townsman::frames(30 * 8);
        for (int taps = 0; taps < 3; ++taps) tap();
        EXPECT_EQ(battles, 1) << taught;
    }
    QXConfig::instance()->setGuideOpen(false);
}

}  // namespace
