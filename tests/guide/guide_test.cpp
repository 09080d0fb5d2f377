/*
 * Drives the tutorial from rows of a table and checks which step it is at, which touches reach the
 * game and where a player resumes. Each test loads its rows into the shared manager, shows the
 * guide layer over a new scene and then sends touches or events. The current step lives in the
 * manager and the step to resume from in the settings, and the two may differ. Whether the player
 * is in a battle is told by gScene, which is null in the town.
 */
#include <gmock/gmock.h>

#include "Classes/UI/components/qx_button.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_config.h"
#include "Classes/guide/first_battles.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/guide/qx2_guide_start_talk_layer.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/app/message_box.h"
#include "engine/base/notices.h"
#include "engine/io/settings.h"
#include "tests/support/device.h"

using engine::Rect;
using engine::Vec2;
using testing::ElementsAre;

namespace {

using Step = std::pair<int, int>;

class Owner : public QX2GuideDelegate {
  public:
    void finishMainStep() override { ++finished; }
    void pauseForGuide(bool pause) override { paused = pause; }
    int finished = 0;
    bool paused = false;
};

class Guide : public Device {
  protected:
    Guide() {
        // The manager and the settings are shared, so each test begins by putting the stored
        // progress back to the first step.
        engine::settings().setInteger("GUIDE_MAINSTEP", 1);
        engine::settings().setInteger("GUIDE_SUBSTEP", 1);
        TouchGuard::set(&manager());
    }
    ~Guide() override {
        // The manager outlives the test. It stops guarding touches before its layer and its steps
        // are taken away.
        TouchGuard::set(nullptr);
        manager().removeGuideLayer();
        manager().clear();
    }
    static QX2GuideManager& manager() { return *QX2GuideManager::getInstance(); }
    static Step step() { return {manager().getMainStep(), manager().getSubStep()}; }
    static Step storedStep() {
        return {engine::settings().integer("GUIDE_MAINSTEP"), engine::settings().integer("GUIDE_SUBSTEP")};
    }

    void load(const std::string& steps) {
        storeTable("guide2", readRows(steps));
        // The order matters: the new rows are stored first, then the configuration is told of the
        // change, and only then does the manager read them.
        JsonConfig::instance()->tableChanged("guide2");
        manager().loadData();
    }
    // The three that the tutorial leads through.
    static void readStages() {
        storeTable("chapter", readRows(R"([{"id":1,"chapter_id":1,"point_id":1},
            {"id":2,"chapter_id":1,"point_id":2},{"id":3,"chapter_id":1,"point_id":3}])"));
        ModelMgr::instance()->getChapters()->init();
    }
    static void win(int stages) {
        // Sets all three stages, so that wins from an earlier call are undone. With 2, stages 1
        // and 2 get one star and stage 3 gets none. The stages must have been read before.
        for (int stage = 1; stage <= 3; ++stage)
            ModelMgr::instance()->getChapters()->getPoint(stage)->difficulties[0].stars = stage <= stages;
    }
    // Over a scene with the current step.
    void show() {
        scene = engine::Scene::create();
        engine::director().replaceScene(scene);
        // The scene has to be running before the layer is added to it.
        runFrames(1);
        scene->addChild(manager().createGuideLayer(&owner));
    }
    // Tests count y from the bottom and raw touches from the top, so y is turned over by the
    // height of the window.
    static Vec2 raw(Vec2 at) { return {at.x, engine::director().windowSize().height - at.y}; }
    static Vec2 swipe(Vec2 from, Vec2 to) {
        const engine::Ref<engine::Touch> touch = engine::Touch::create(0, raw(from));
        engine::touches().dispatch(engine::TouchPhase::began, {touch});
        touch->moveTo(raw(to));
        engine::touches().dispatch(engine::TouchPhase::moved, {touch});
        engine::touches().dispatch(engine::TouchPhase::ended, {touch});
        return touch->location();
    }
    static void tap(Vec2 at) { swipe(at, at); }

    engine::Ref<engine::Scene> scene;
    // Stands in gScene for a running battle. The tests set gScene back to null before this node
    // goes.
    const engine::Ref<engine::Node> battle = engine::Node::create();
    Owner owner;
};

// The game's field below the tutorial.
class Field : public engine::Layer {
  public:
    bool touchBegan(engine::Touch* touch) override {
        log.emplace_back("down");
        return touch != nullptr;
    }
    void touchEnded(engine::Touch* touch) override {
        // The layer is asked at the end of the touch whether it keeps the tap from the game. The
        // place is read only afterwards, as the tutorial may have moved the touch.
        const bool taken = QX2GuideManager::getInstance()->getGuideLayer()->takesTap(touch);
        log.emplace_back(taken ? "taken" : "up");
        last = touch->location();
    }
    void touchCancelled(engine::Touch*) override { log.emplace_back("cancelled"); }
    std::vector<std::string> takeLog() { return std::exchange(log, {}); }
    std::vector<std::string> log;
    Vec2 last;
};

// The tail of a row: it closes the object and the list that the test opens. The two squares reach
// from 100 to 200 and from 300 to 400 across, both from 100 to 200 in height.
constexpr char rectangles[] =
    R"(, "rect_size": "{100,100,100,100}{300,100,100,100}", "position_type": "{0,0}", "trigger_type": "get_chest"}])";

TEST_F(Guide, LeavesToTheGameWhatTheStepAsksFor) {
    // The first two points lie in one square each and nowhere lies in the gap between them. The
    // points below and above are 10 outside opposite corners of the first square, so a box drawn
    // between them encloses it.
    const Vec2 first{110, 110}, second{390, 190}, nowhere{250, 250}, below{90, 90}, above{210, 210},
        inside{130, 130};
    struct Case {
        GuideKind kind;
        Vec2 from, to;
        std::vector<std::string> heard;
        Vec2 last;
    };
    // A right tap is moved to the middle of its square, 150 by 150, and a right drag to the middle
    // of the second one across. A tap that slides off is cancelled, while a drag or box that ends
    // wrongly is heard but taken. A box may start 10 inside the corner, at 110, but from 130 the
    // game does not hear it at all. Waiting lets everything through unchanged.
    const Case cases[] = {
        {GuideKind::talk, first, first, {}, {}},
        {GuideKind::tap, first, first, {"down", "up"}, {150, 150}},
        {GuideKind::tap, first, nowhere, {"down", "cancelled"}, {}},
        {GuideKind::tap, nowhere, first, {}, {}},
        {GuideKind::drag, first, second, {"down", "up"}, {350, 110}},
        {GuideKind::drag, first, nowhere, {"down", "taken"}, nowhere},
        {GuideKind::drag, second, second, {}, {}},
        {GuideKind::box, below, above, {"down", "up"}, above},
        {GuideKind::box, nowhere, second, {"down", "taken"}, second},
        {GuideKind::box, first, above, {"down", "up"}, above},
        {GuideKind::box, inside, above, {}, {}},
        {GuideKind::wait, nowhere, second, {"down", "up"}, second},
    };
    for (const Case& c : cases) {
        // The old steps have to go before the next row is loaded. The new field also starts with
        // an empty log and place, which the rows without a touch rely on.
        manager().clear();
        load(R"([{"id": 1, "main_step": 1, "sub_step": 1, "type": )" + std::to_string(int(c.kind)) +
             rectangles);
        show();
        const engine::Ref<Field> field = engine::make<Field>();
        field->setTouchEnabled(true);
        scene->addChild(field);
        engine::touches().step(1);
        swipe(c.from, c.to);
        EXPECT_EQ(field->takeLog(), c.heard) << int(c.kind) << " from " << c.from.x << " to " << c.to.x;
        EXPECT_EQ(field->last, c.last) << int(c.kind);
    }
}

TEST_F(Guide, GoesOnWithEachEventAndKeepsWhereToResume) {
    load(R"([
        {"id": 1, "main_step": 1, "sub_step": 1, "type": 5, "in_battle": 1, "pause_game": 1, "trigger_type": "in_battle"},
        {"id": 2, "main_step": 1, "sub_step": 2, "type": 1, "trigger_type": "touch_screen"},
        {"id": 3, "main_step": 1, "sub_step": 3, "type": 5, "key_step": 1, "wait_time_trigger": 500,
         "trigger_type": "get_chest"},
        {"id": 4, "main_step": 2, "sub_step": 1, "type": 5, "trigger_type": "empty"},
        {"id": 5, "main_step": 3, "sub_step": 1, "type": 5, "trigger_type": "game_win"}])");
    GameGlobal::instance()->gScene = battle;
    show();
    EXPECT_TRUE(owner.paused);
    // The step waits for another event, so this one is ignored.
    manager().trigged("get_chest");
    EXPECT_EQ(step(), Step(1, 1));
    manager().trigged("in_battle");
    EXPECT_EQ(step(), Step(1, 2));
    EXPECT_FALSE(owner.paused);
    tap({500, 500});
    EXPECT_EQ(step(), Step(1, 3));
    // Two steps are done but neither is a key step, so a player who quits now starts the lesson
    // again from (1, 1).
    EXPECT_EQ(storedStep(), Step(1, 1));
    // The step has wait_time_trigger, and these frames are long enough for it to raise the event
    // that nobody sends. As a key step it also stores the progress.
    runFrames(20);
    EXPECT_EQ(step(), Step(2, 1)) << "the event came by itself";
    EXPECT_EQ(storedStep(), Step(2, 1));
    EXPECT_EQ(owner.finished, 1);
    EXPECT_FALSE(manager().getGuideLayer()->isGuiding()) << "the next scene shows the next step";
    GameGlobal::instance()->gScene = nullptr;
    show();
    EXPECT_EQ(step(), Step(3, 1)) << "an empty step is passed over";
    EXPECT_TRUE(manager().waitsFor("game_win"));
    manager().trigged("game_win");
    EXPECT_TRUE(manager().isGuideOver());
}

// Else it would lie over the words that lead out of the battle.
TEST_F(Guide, GivesWayWhenTheBattleEndsInALesson) {
    GameGlobal::instance()->gScene = battle;
    load(R"([
        {"id": 1, "main_step": 1, "sub_step": 1, "type": 1, "in_battle": 1, "trigger_type": "touch_screen"},
        {"id": 2, "main_step": 1, "sub_step": 2, "type": 5, "in_battle": 1, "trigger_type": "game_win"},
        {"id": 3, "main_step": 1, "sub_step": 3, "type": 5, "in_battle": 1, "trigger_type": "server_game_win",
         "key_step": 1}])");
    // A victory skips what was left of the lesson and goes to the step that waits for the server's
    // word, (1, 3). A defeat goes back to its start.
    for (const auto& [won, left] : {std::pair(true, Step(1, 3)), std::pair(false, Step(1, 1))}) {
        manager().setStep(1, 1);
        show();
        manager().getGuideLayer()->battleEnded(won);
        EXPECT_EQ(step(), left);
    }
    show();
    GameGlobal::instance()->setGuide2Step(1, 1);
    // The same battle is first won and then lost: the step goes ahead to (1, 3) and has to come
    // all the way back, in the settings too.
    for (const bool won : {true, false}) manager().getGuideLayer()->battleEnded(won);
    EXPECT_EQ(step(), Step(1, 1)) << "the server did not accept the victory";
    EXPECT_EQ(storedStep(), Step(1, 1));
    GameGlobal::instance()->gScene = nullptr;
    manager().setStep(1, 1);
    show();
    EXPECT_FALSE(manager().getGuideLayer()->isGuiding()) << "in the hub, it would ask for what is not there";
}

// Whatever became of the battle before, and by whichever way the player has left it.
TEST_F(Guide, TeachesWhatBelongsToThePlace) {
    std::string steps;
    // Each pair is a main step and whether it belongs in a battle. Both get two sub-steps, and ids
    // such as 21 or 102 stay distinct because the main step counts tenfold.
    for (const auto& [main, isInBattle] : {std::pair{2, 1}, {3, 1}, {4, 1}, {5, 0}, {9, 1}, {10, 0}})
        for (const int sub : {1, 2})
            steps += (steps.empty() ? "[" : ",") +
                     std::string("{\"type\": 5, \"trigger_type\": \"game_win\"") +
                     ", \"id\": " + std::to_string(10 * main + sub) +
                     ", \"main_step\": " + std::to_string(main) + ", \"sub_step\": " + std::to_string(sub) +
                     ", \"in_battle\": " + std::to_string(isInBattle) + "}";
    load(steps + "]");
    readStages();
    // Stages are numbered 1 to 3, so these two values can share the same column without being
    // taken for one.
    constexpr int town = 0, duel = -1;
    const Step none{0, 0};
    // Stages won and place decide together. With one stage won, entering stage 2 moves from main
    // step 2 on to 3, but playing stage 1 again shows nothing, as its lesson is over. In stage 3 a
    // player who had reached step 9 stays there and is not sent back to 4.
    const struct {
        const char* story;
        int won, left, place;
        Step shown;
    } cases[] = {{"the first is lost, then fought again", 0, 2, 1, {2, 1}},
                 {"the first is lost, and he goes home", 0, 2, town, none},
                 {"the first was won without an answer", 1, 2, 2, {3, 1}},
                 {"so were two", 2, 2, 3, {4, 1}},
                 {"the second is lost, and he plays the first again", 1, 3, 1, none},
                 {"a friend asks him to a duel meanwhile", 1, 3, duel, none},
                 {"the third waits while he is at home", 2, 5, town, {5, 1}},
                 {"he has come back to the third, and lost it", 2, 9, 3, {9, 1}},
                 {"the third was won without an answer", 3, 9, town, {10, 1}}};
    for (const auto& c : cases) {
        win(c.won);
        // Away from the town he left off at the second sub-step. The expected first one shows that
        // a lesson begins anew with each battle.
        manager().setStep(static_cast<short>(c.left), c.place == town ? 1 : 2);
        GameGlobal& global = *GameGlobal::instance();
        global.gScene = c.place == town ? nullptr : battle.get();
        // A duel also has a scene, so the mode is what tells it from a stage of the story.
        global.setPVEMode(c.place == duel ? PVE_MODE_RTPK : PVE_MODE_CHAPTER);
        global.g_chapter_id = 1;
        global.g_point_id = c.place;
        show();
        EXPECT_EQ(manager().getGuideLayer()->isGuiding() ? step() : none, c.shown) << c.story;
    }
    GameGlobal::instance()->gScene = nullptr;
}

TEST_F(Guide, OneTapMayEndTwoSteps) {
    load(R"([
        {"id": 1, "main_step": 1, "sub_step": 1, "type": 5, "trigger_type": "drag_rect"},
        {"id": 2, "main_step": 1, "sub_step": 2, "type": 5, "trigger_type": "click_rect"},
        {"id": 3, "main_step": 1, "sub_step": 3, "type": 5, "trigger_type": "click_rect"}])");
    show();
    QXButton* button = QXButton::create("");
    button->setContentSize({100, 100});
    button->setPosition({200, 200});
    scene->addChild(button);
    // The tap raises drag_rect first and click_rect after it, which ends steps 1 and 2. Step 3
    // waits for click_rect as well but remains, because one tap gives only one click.
    tap({200, 200});
    EXPECT_EQ(step(), Step(1, 3));
}

// A step without what it needs lets the player do as he likes.
TEST_F(Guide, ReportsWhatTheTableLacks) {
    // A tap without a rectangle, a drag with only one and an unknown type all turn into waiting,
    // so the player is not stuck. The last row is reported too, but has both its rectangles and
    // remains a drag.
    const std::pair<const char*, GuideKind> cases[] = {
        {R"([{"id": 1, "main_step": 1, "sub_step": 1, "type": 2, "trigger_type": "click_rect"}])",
         GuideKind::wait},
        {R"([{"id": 1, "main_step": 1, "sub_step": 1, "type": 3, "rect_size": "{1,2,3,4}", "trigger_type": "drag_rect"}])",
         GuideKind::wait},
        {R"([{"id": 1, "main_step": 1, "sub_step": 1, "type": 9, "trigger_type": "drag_rect"}])",
         GuideKind::wait},
        {R"([{"id": 1, "main_step": 1, "sub_step": 1, "type": 3, "rect_size": "{1,2,3,4}{5,6,7,8}", "trigger_type": "drag_rect"}])",
         GuideKind::drag}};
    for (const auto& [table, kind] : cases) {
        manager().clear();
        // Boxes left from the row before would let the next check pass without a report.
        engine::clearRecentMessageBoxes();
        load(table);
        EXPECT_FALSE(engine::recentMessageBoxes().empty()) << table;
        show();
        EXPECT_EQ(manager().getGuideData(1, 1)->kind, kind) << table;
    }
}

TEST_F(Guide, LeadsANewPlayerThroughTheFirstBattles) {
    static std::vector<std::string> opened;
    // These screens only note their names, so the test sees what would have opened without
    // building it.
    for (const std::string name : {screens::openingTalk, screens::battle, screens::campaign})
        engine::addScreen(name, [name](const engine::ScreenArguments&) { opened.emplace_back(name); });
    readStages();
    load(
        R"([{"id": 1, "main_step": 4, "sub_step": 1, "type": 5, "in_battle": 1, "trigger_type": "game_win"}])");
    // With no stage won the opening talk comes, and with one the next battle, though the stored
    // step 7 is not in the table. From two wins on, the stored step decides: 4 leads to the battle
    // and 5 to the campaign, while 7 and -1 open nothing.
    const struct {
        int wonStages, storedStep;
        std::vector<std::string> opened;
    } cases[] = {{0, 7, {screens::openingTalk}},
                 {1, 7, {screens::battle}},
                 {2, 4, {screens::battle}},
                 {2, 7, {}},
                 {3, 5, {screens::campaign}},
                 {3, 7, {}},
                 {3, -1, {}}};
    for (const auto& c : cases) {
        win(c.wonStages);
        engine::settings().setInteger("GUIDE_MAINSTEP", c.storedStep);
        EXPECT_EQ(goOnWithTutorial(), !c.opened.empty());
        EXPECT_EQ(std::exchange(opened, {}), c.opened) << c.wonStages << " won, at " << c.storedStep;
    }
    // The last row stored -1, and with that the tutorial is switched off.
    EXPECT_FALSE(QXConfig::instance()->getGuide2Open());
}

// Nothing else would lead on.
TEST_F(Guide, GoesToTheBattleWhereThereIsNothingToTell) {
    static bool fought;
    engine::addScreen(screens::battle, [](const engine::ScreenArguments&) { fought = true; });
    // This test loads no steps, so the talk has no words to show and must open the battle by
    // itself within one frame.
    engine::director().replaceScene(QX2GuideStartTalkLayer::createScene());
    runFrames(1);
    EXPECT_TRUE(fought);
}

}  // namespace
