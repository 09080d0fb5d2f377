// What fingers on the field make the battle do.

#include "Classes/battle/control/battle_hands.h"

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/battle/control/build_dlg.h"
#include "Classes/battle/control/game_menu.h"
#include "Classes/battle/control/qx_hud.h"
#include "Classes/battle/control/qx_skill_button.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/game_scene.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "engine/app/director.h"
#include "tests/support/field.h"

using engine::Touch;
using engine::TouchPhase;

namespace {

// Puts a whole scene under the director and sends touches through the engine's dispatcher, so it
// also counts which node gets a touch first. hands and hud are borrowed from the scene's children
// and are good only as long as that scene is; begin() looks them up again.
class Fingers : public Field {
  protected:
    Fingers() { begin(); }
    // A test may call this again for a fresh battle, with other ground if it likes. References to
    // squads of the battle before must not be used after that.
    void begin(const std::vector<std::string>& ground = {}) {
        open("Chapter7.losetable = {PlayerStrongholdNum = -1}; Chapter7.wintable = {PlayerStrongholdNum = 9}",
             ground);
        battle = nullptr;
        scene = GameScene::CreateWithLevel();
        engine::director().replaceScene(scene);
        runFrames(1);
        battle = &scene->layer().battle();
        battle->startFight();
        for (const auto& child : scene->children()) {
            if (auto* found = dynamic_cast<BattleHands*>(child.get())) hands = found;
            if (auto* found = dynamic_cast<QXHUD*>(child.get())) hud = found;
        }
    }
    ~Fingers() override {
        // battle points into the scene, so it is cleared first. The director has its own hold on
        // the scene and is shut down last.
        battle = nullptr;
        scene = nullptr;
        engine::director().shutDown();
    }

    // Points are those of the map.
    void touch(TouchPhase phase, const std::vector<Vec2>& points) {
        // The Touch objects live in fingers from began to ended and are found by index. A later
        // phase must therefore name its points in the order of began, and no more of them.
        std::vector<engine::Ref<Touch>> moved;
        for (size_t i = 0; i < points.size(); ++i) {
            const Vec2 at = scene->layer().getMapNode()->toWorld(points[i]);
            // Raw touches count y from the top and the world counts it from the bottom: in a
            // window 600 high, world y 150 becomes 450.
            const Vec2 raw = {at.x, engine::director().windowSize().height - at.y};
            if (phase == TouchPhase::began) fingers.emplace_back(Touch::create(static_cast<int>(i), raw));
            fingers[i]->moveTo(raw);
            moved.push_back(fingers[i]);
        }
        engine::touches().dispatch(phase, moved);
        // Whoever ends touches through the dispatcher directly leaves fingers filled, and a began
        // after that would add to the old ones.
        if (phase == TouchPhase::ended) fingers.clear();
    }
    void drag(Vec2 from, Vec2 to) {
        // The way is cut into twenty moves, as a real finger would make them; from x 90 to 300
        // each is 10.5 long. The last one already reaches the end, so lifting adds no way.
        constexpr float steps = 20;
        touch(TouchPhase::began, {from});
        for (float step = 1; step <= steps; ++step)
            touch(TouchPhase::moved, {from + (to - from) * (step / steps)});
        touch(TouchPhase::ended, {to});
    }
    void tap(Vec2 at) {
        touch(TouchPhase::began, {at});
        touch(TouchPhase::ended, {at});
    }
    size_t chosen() const { return hands->getSelectedSquads().size(); }
    // Null when no ring is open, which is how the tests ask whether there is one.
    BuildDlg* ring() const { return dynamic_cast<BuildDlg*>(hud->childByTag(10)); }

    engine::Ref<GameScene> scene;
    BattleHands* hands = nullptr;
    QXHUD* hud = nullptr;
    std::vector<engine::Ref<Touch>> fingers;
};

TEST_F(Fingers, ChooseAndSend) {
    Squad& own = *squad(OWNER_PLAYER, 1, {150, 60});
    const Vec2 at = own.getPosition(), open = {300, 60};
    tap(at);
    EXPECT_EQ(chosen(), 1u);
    EXPECT_FALSE(own.isMoving()) << "whoever taps a squad only chooses it";
    // A finger that trembles by about four points is not dragging: the squad stays put, and the
    // tap on open ground that follows still sends it.
    drag(at, at + Vec2{3, 3});
    EXPECT_FALSE(own.isMoving());
    tap(open);
    EXPECT_TRUE(own.isMoving());
    EXPECT_EQ(chosen(), 0u);
    // Squared distances save a root: 100 allows ten points, since the squad may be aimed at a spot
    // near the one touched.
    EXPECT_LT(distanceSquared(own.aimPoint(), open), 100);
    // The target lies above the finger that drags.
    drag(own.getPosition(), Vec2{250, 40});
    // The finger lifts at y 40 and the aim is at 90, thus 50 higher. Tests below that want to hit
    // something hold the finger about that far beneath it.
    EXPECT_LT(distanceSquared(own.aimPoint(), {250, 90}), 100);
}

TEST_F(Fingers, DrawABoxRoundSquads) {
    for (const float x : {150.0f, 250.0f}) squad(OWNER_PLAYER, 1, {x, 60});
    // The enemy stands inside the box as well, between the two others, so a count of two means
    // that he was left out.
    squad(OWNER_ENEMY, 1, {200, 60})->setBattleFlag(false);
    drag({90, 20}, {300, 100});
    EXPECT_EQ(chosen(), 2u);
    // This box holds nobody, and drawing it gives up the earlier choice.
    drag({400, 20}, {410, 30});
    EXPECT_EQ(chosen(), 0u) << "squads that are chosen go to where one taps";
}

// Else a box that begins on a squad would send it away, and nobody be left for the lesson.
TEST_F(Fingers, DrawTheBoxThatALessonAsksFor) {
    storeTable("guide2", readRows(R"([{"id": 1, "main_step": 1, "sub_step": 1, "type": 5, "in_battle": 1,
                                       "trigger_type": "contain_rect"}])"));
    // The order matters: the table must be stored before it is loaded, and the step set before the
    // layer for it is made.
    guideManager().loadData();
    guideManager().setStep(1, 1);
    scene->addChild(guideManager().createGuideLayer());
    Squad& own = *squad(OWNER_PLAYER, 1, {150, 60});
    // The same drag from a squad sends it in ChooseAndSend. Here the step that waits for a box
    // turns it into one, and the finished box ends the step.
    drag(own.getPosition(), {300, 100});
    EXPECT_FALSE(own.isMoving());
    EXPECT_EQ(chosen(), 1u);
    EXPECT_FALSE(guideManager().waitsFor("contain_rect"));
    // The guide manager is shared and outlives this test, so a step left in it would change how
    // the next one's touches are taken.
    guideManager().clear();
}

// Whoever leaves a question open finds the pause menu beneath it.
TEST_F(Fingers, AnswerTheQuestionOverTheMenu) {
    bool answered = false;
    QXDialogTips* question = QXDialogTips::popTips("?", TipKind::question);
    question->setCloseCallBack([&](bool) { answered = true; });
    scene->addChild(GameMenu::create(), 6);
    constexpr int ok = 10;
    // tap() takes points of the map, so the centre of the button goes from world to map here and
    // back again in touch().
    tap(scene->layer().getMapNode()->toNode(question->childByTag(ok)->worldBox().centre()));
    EXPECT_TRUE(answered);
}

TEST_F(Fingers, KeepTheBattleGoingUntilTheyRest) {
    constexpr int firstFreeStage = 3;
    constexpr float seconds = 40;
    Chapters& chapters = *models().getChapters();
    storeTable("chapter", readRows(R"([{"id": 3, "chapter_id": 1, "point_id": 3}])"));
    // The row has to be stored before init() reads it, else there is no stage to give a star to.
    chapters.init();
    ASSERT_TRUE(chapters.getPoint(firstFreeStage));
    chapters.getPoint(firstFreeStage)->difficulties[0].stars = 1;
    const auto isPaused = [this] {
        return std::any_of(scene->children().begin(), scene->children().end(),
                           [](const auto& child) { return dynamic_cast<GameMenu*>(child.get()) != nullptr; });
    };
    touch(TouchPhase::began, {middle});
    // Three waits of 40 seconds make 120 in all, yet no menu comes, because each touch starts the
    // wait anew. A finger that is merely held, and reports moves on one spot, counts as well.
    for (const TouchPhase phase : {TouchPhase::moved, TouchPhase::moved, TouchPhase::ended}) {
        hud->update(seconds);
        touch(phase, {middle});
        EXPECT_FALSE(isPaused());
    }
    // Now two waits pass without a touch between them. The pause thus comes after more than 40
    // seconds of rest and at 80 at the latest.
    for (int i = 0; i < 2; ++i) hud->update(seconds);
    EXPECT_TRUE(isPaused());
}

TEST_F(Fingers, TwoOnlyMoveTheMap) {
    Squad& own = *squad(OWNER_PLAYER, 1, {150, 60});
    // The squad is chosen beforehand and one finger begins on it, so either a send or a kept
    // choice would show.
    own.selected();
    touch(TouchPhase::began, {{150, 60}, {200, 60}});
    touch(TouchPhase::moved, {{250, 60}, {300, 60}});
    touch(TouchPhase::ended, {{250, 60}, {300, 60}});
    EXPECT_EQ(chosen(), 0u);
    EXPECT_FALSE(own.isMoving());
    // Lifted one after the other over a city.
    touch(TouchPhase::began, {west, middle});
    touch(TouchPhase::moved, {west, middle});
    // touch() would lift both at once. Here the finger over the city stays as the last one, and
    // lifting it must not pass for a tap that opens the ring.
    engine::touches().dispatch(TouchPhase::ended, {fingers[1]});
    engine::touches().dispatch(TouchPhase::ended, {fingers[0]});
    EXPECT_FALSE(ring());
}

TEST_F(Fingers, AimAtWhoeverStandsThere) {
    Squad& own = *squad(OWNER_PLAYER, 1, {150, 60});
    Squad& other = *squad(OWNER_ENEMY, 1, {300, 120});
    other.setBattleFlag(false);
    // With the 50 points that the aim lies above the finger, this is 4 to the left of the other
    // squad and 4 below it. That is near enough to count as aiming at him, so the aim is his exact
    // place.
    drag(own.getPosition(), other.getPosition() - Vec2{4, 54});
    EXPECT_EQ(own.aimPoint(), other.getPosition());
    drag(own.getPosition(), city(eastId).getPosition() - Vec2{0, 50});
    EXPECT_EQ(own.aimPoint(), city(eastId).getGamePosition());
}

// He walks close round corners, where nobody can be sent.
TEST_F(Fingers, AimAtWhoeverCutsACorner) {
    std::vector<std::string> ground(rows, std::string(columns, '.'));
    // The eight signs replace eight others, so the rows keep their length. Together they make a
    // block of 8 by 8 cells for the walker to go round.
    for (int row = 20; row < 28; ++row) ground[row].replace(28, 8, "########");
    begin(ground);
    Squad& other = *squad(OWNER_ENEMY, 1, {210, 60});
    other.setBattleFlag(false);
    int cut = 0;
    const Vec2 corners[] = {{300, 110}, {210, 20}, {300, 110}, {210, 110}, {300, 20}};
    for (const Vec2 corner : corners) {
        battle->order({&other}, corner);
        // At most 300 steps of 0.1, so a walker that got stuck would end the loop instead of
        // hanging the test.
        for (int step = 0; step < 300 && other.isMoving(); ++step) {
            run(0.1f);
            // Places where a squad can be sent are skipped; what matters is where he stands
            // although no order could lead there.
            if (battle->paths().setAimPointInMap(other.getPosition())) continue;
            ++cut;
            // A new squad is made for each such place and struck down afterwards, so that it
            // neither fights nor stands in the way of the next drag.
            Squad& own = *squad(OWNER_PLAYER, 1, {120, 60});
            drag(own.getPosition(), other.getPosition() - Vec2{0, 50});
            EXPECT_LT(distanceSquared(own.aimPoint(), other.getPosition()), 400);
            own.changeHP(-9000, nullptr, false);
        }
    }
    // Without this the test would also pass if he had not cut a single corner.
    EXPECT_GT(cut, 0);
}

TEST_F(Fingers, RaiseTroopsInACity) {
    tap(west);
    ASSERT_TRUE(ring());
    // Taken before the purchase, so the check below sees the price of 30 and nothing that the
    // start of the battle gave.
    const int food = player.getResHave().food;
    // A touch elsewhere closes it, and may choose another.
    tap({10, 20});
    EXPECT_FALSE(ring());
    tap(east);
    EXPECT_FALSE(ring()) << "it is not his";
    tap(west);
    ASSERT_TRUE(ring());
    tap(scene->layer().getMapNode()->toNode(ring()->getMenuRect(SOLDIER_INFANTRY).centre()));
    EXPECT_EQ(battle->squads().size(), 1u);
    EXPECT_EQ(player.getResHave().food, food - 30);
    EXPECT_FALSE(ring());
}

TEST_F(Fingers, OfABeginnerLearnWhyThereAreNoMoreTroops) {
    const struct {
        PVEMode mode;
        int chapter;
        bool helps;
    } cases[] = {{PVE_MODE_CHAPTER, 3, false}, {PVE_MODE_WORLD_BOSS, 1, false}, {PVE_MODE_CHAPTER, 2, true}};
    for (const auto& [mode, chapter, helps] : cases) {
        begin();
        // Set after begin(), so that opening the stage can't overwrite them. Each case needs a
        // fresh battle anyway, as the last one left its ring and perhaps a tip on screen.
        global.setPVEMode(mode);
        global.g_chapter_id = chapter;
        tap(west);
        ASSERT_TRUE(ring());
        player.resetBuild();  // no land is left to build a camp on
        player.setResRate({});
        // The ring was opened while the player still had his means, so it has to look at them
        // again.
        ring()->checkRes();
        const size_t shown = scene->children().size();
        tap(scene->layer().getMapNode()->toNode(ring()->getMenuRect(SOLDIER_INFANTRY).centre()));
        // helps counts as 0 or 1: chapter 2 must add one child to the scene. Chapter 3 adds none,
        // nor does the world boss, although his chapter is 1.
        EXPECT_EQ(scene->children().size(), shown + helps) << mode << ", chapter " << chapter;
    }
}

TEST_F(Fingers, CastTheChosenSkill) {
    storeTable("skill", readRows(R"([{"id":1,"series":"1,1","max_level":5,"mana_cost":50,"area_img":"x"}])"));
    const auto skill = engine::Ref<SkillModel>::adopt(
        new SkillModel(readRows(R"({"id":1,"mana_cost":50,"series":"1,1","area_img":"x"})")));
    const int mana = player.getResHave().mana;
    hands->setSkill(skill);
    EXPECT_EQ(hands->skill(), skill);
    tap({2000, 2000});
    EXPECT_FALSE(hands->skill());
    EXPECT_EQ(player.getResHave().mana, mana) << "nobody can stand there";
    // The failed cast has already put the skill away, so it must be chosen again.
    hands->setSkill(skill);
    tap(middle);
    EXPECT_EQ(player.getResHave().mana, mana - 50);
    EXPECT_TRUE(battle->checkRunningSkill(1));
    // One cast of 50 is paid and the rest doesn't cover another, so setSkill leaves nothing
    // chosen.
    hands->setSkill(skill);
    EXPECT_FALSE(hands->skill()) << "too dear by now";
}

TEST_F(Fingers, UseUpASkillThatWasFound) {
    constexpr int found = 103;
    storeTable("skill", readRows(R"([{"id":1,"series":"1,1","max_level":5,"mana_cost":50,"area_img":"x"}])"));
    const auto chest = MapChest::Create(*battle, 1, {CHEST_SKILL, 2, 1}, middle, 40);
    battle->addChest(chest);
    chest->onActive(OWNER_PLAYER);
    run(5);
    const auto* button = dynamic_cast<QXSkillButton*>(hud->childByTag(found));
    ASSERT_TRUE(button);
    const int mana = player.getResHave().mana;
    // The model comes from the button of the find, not from a new SkillModel as in the test above,
    // and this cast takes no mana.
    hands->setSkill(button->getSkillModel());
    tap(middle + Vec2{40, 0});
    // The button leaves the hud with the cast, so the pointer to it must not be used from here on.
    EXPECT_FALSE(hud->childByTag(found));
    EXPECT_TRUE(battle->checkRunningSkill(1));
    EXPECT_EQ(player.getResHave().mana, mana) << "it costs nothing";
}

}  // namespace
