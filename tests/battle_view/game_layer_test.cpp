/*
 * Runs whole battles through GameScene and GameLayer and checks that what is drawn keeps step with
 * what is fought. The tests step the layer by hand with Battle::tick, so the length of real frames
 * plays no part. The inherited battle pointer is borrowed from the layer once a scene is up, so it
 * is set to null before a scene is made and again before that scene goes.
 */
#include "Classes/battle/view/game_layer.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "Classes/battle/view/game_scene.h"
#include "Classes/battle/view/soldier_view.h"
#include "Classes/battle/view/squad_view.h"
#include "Classes/config/download_tag.h"
#include "engine/app/director.h"
#include "engine/script/script_engine.h"
#include "tests/support/field.h"

int openGameClasses(lua_State* state);

namespace {

class Shown : public Field {
  protected:
    // The same fight each time: three of every arm against three.
    void muster() {
        // Here i / 2 picks the soldier and the row, i % 2 the side: i = 3 puts soldier 5 of the
        // player at (200, 80), facing the enemy of i = 2 at (300, 80).
        constexpr int soldiers[] = {1, 5, 9, 13, 17};
        for (int i = 0; i < 10; ++i)
            squad(i % 2 ? OWNER_PLAYER : OWNER_ENEMY, soldiers[i / 2],
                  {i % 2 ? 200.0f : 300.0f, static_cast<float>(40 + i / 2 * 40)}, general(200, 900));
    }
    static constexpr char endless[] =
        "Chapter7.losetable = {PlayerStrongholdNum = -1}; Chapter7.wintable = {PlayerStrongholdNum = 9}";
    // The opened stage, on screen and under way.
    engine::Ref<GameScene> startShown() {
        // From here on squad() and state() must work on the battle on screen, so battle is moved
        // to the layer's own. The caller has to keep the scene that it gets back.
        battle = nullptr;
        const engine::Ref<GameScene> scene = GameScene::CreateWithLevel();
        battle = &scene->layer().battle();
        battle->startFight();
        return scene;
    }
    // The order of squads() counts too, so two runs are equal only if the same squads are left in
    // the same order.
    std::vector<std::pair<Vec2, int>> state() const {
        std::vector<std::pair<Vec2, int>> all;
        for (const auto& one : battle->squads()) all.emplace_back(one->getPosition(), one->getHp());
        return all;
    }
};

TEST_F(Shown, GoesAsItWouldUnseen) {
    constexpr int frames = 900;
    fight(endless);
    // Both runs set the seed just before muster(), so random numbers drawn while a stage opens
    // can't shift those of the fight.
    global.setSeed(5);
    muster();
    for (int i = 0; i < frames; ++i) battle->update(Battle::tick);
    const auto unseen = state();
    // Without a loss the counts of views below would say nothing about clearing up.
    ASSERT_LT(unseen.size(), 10u) << "nobody fell";

    open(endless);
    const engine::Ref<GameScene> scene = startShown();
    global.setSeed(5);
    muster();
    for (int i = 0; i < frames; ++i) scene->layer().update(Battle::tick);
    EXPECT_EQ(state(), unseen);
    // Whoever has fallen is no longer on the field either, nor are his figures.
    size_t squads = 0, figures = 0, standing = 0;
    for (const auto& node : scene->layer().getMapNode()->children()) {
        squads += dynamic_cast<SquadView*>(node.get()) != nullptr;
        figures += dynamic_cast<SoldierView*>(node.get()) != nullptr;
    }
    // A figure left behind by a fallen squad would make figures greater than this sum.
    for (const auto& squad : battle->squads()) standing += scene->layer().viewOf(*squad)->figures();
    EXPECT_EQ(squads, battle->squads().size());
    EXPECT_EQ(figures, standing);
    battle = nullptr;
}

TEST_F(Shown, WaitsForWhatItsScriptAsksFor) {
    open(endless);
    battle = nullptr;
    // One open request is enough to hold the fight in BATTLE_INIT, however often the layer is
    // updated.
    global.g_loadRequests.push_back(std::make_shared<DOWNLOAD_TAG>());
    const engine::Ref<GameScene> scene = GameScene::CreateWithLevel();
    ASSERT_TRUE(scene);
    GameLayer& layer = scene->layer();
    layer.update(Battle::tick);
    EXPECT_EQ(layer.battle().getGameState(), BATTLE_INIT);
    global.g_loadRequests.clear();
    layer.loadOK();
    layer.update(Battle::tick);
    EXPECT_EQ(layer.battle().getGameState(), BATTLE_STARTED);
}

// Squads that were sent together stand on one point.
TEST_F(Shown, KeepsIconsApart) {
    open(endless);
    const engine::Ref<GameScene> scene = startShown();
    for (int i = 0; i < 4; ++i) squad(OWNER_PLAYER, 1, {150, 60});
    for (int i = 0; i < 60; ++i) scene->layer().update(Battle::tick);
    std::vector<float> places;
    for (const auto& one : battle->squads())
        places.push_back(scene->layer().viewOf(*one)->getIconRectInWorldSpace(false).centre().x);
    std::sort(places.begin(), places.end());
    // The places are sorted, so gaps over 20 between neighbours mean that no two icons are nearer
    // than that.
    for (size_t i = 1; i < places.size(); ++i) EXPECT_GT(places[i] - places[i - 1], 20);
    battle = nullptr;
}

TEST_F(Shown, EndsAtTheEdgesOfTheMap) {
    open(endless);
    battle = nullptr;
    const engine::Ref<GameLayer> layer = GameLayer::CreateWithLevel();
    ASSERT_TRUE(layer);
    engine::Node& map = *layer->getMapNode();
    map.setContentSize({2000, 1000});
    const engine::Size window = engine::director().windowSize();
    for (const float way : {-5000.0f, 5000.0f}) {
        // 5000 is more than the map is long, so the move runs into the edge from wherever the map
        // stands. In a window 800 wide x would stop at 800 - 2000 = -1200.
        layer->moveMap(way, way);
        const Vec2 edge = way > 0 ? Vec2{} : Vec2{window.width - 2000, window.height - 1000};
        EXPECT_EQ(map.position(), edge);
    }
    layer->setMapMoveFlag(false);
    // The map stands at (0, 0) now, from where -10 would be a lawful move, so it is the flag that
    // holds it.
    layer->moveMap(-10, -10);
    EXPECT_EQ(map.position(), Vec2{});
}

// What happens before there is a first picture.
TEST_F(Shown, HearsAScriptThatActsAtOnce) {
    engine::scripts().addModule(openGameClasses);
    open(R"(function Chapter7.Init(c)
        c:HeroHalfSpeak("a", 0, "One.", "", 3)
        c:HeroHalfSpeak("a", 1, "Two.", "", 3)
        c:Summon(2, 1, 2)
        scene = GameGlobal:instance().gScene
    end)");
    battle = nullptr;
    engine::Ref<GameScene> scene = GameScene::CreateWithLevel();
    ASSERT_TRUE(scene);
    EXPECT_EQ(scene->layer().battle().squads().size(), 2u);
    EXPECT_EQ(engine::scripts().find("scene").object(), scene);
    // Another one may take its place before it is shown.
    scene = nullptr;
    // The script's own variable still refers to the scene, so the scripts have to go before gScene
    // can be expected to be null.
    engine::scripts().shutDown();
    engine::releaseFrameObjects();
    EXPECT_EQ(global.gScene, nullptr);
}

TEST_F(Shown, IsNothingWithoutAMap) {
    open();
    battle = nullptr;
    storeFile("field.tmx", "<map");
    EXPECT_FALSE(GameScene::CreateWithLevel());
    EXPECT_EQ(global.gScene, nullptr);
    EXPECT_EQ(global.gLayer, nullptr);
}

}  // namespace
