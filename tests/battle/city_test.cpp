/*
 * Checks cities on a small map: who owns them, how they fall, are repaired, recruit and build, and
 * how chests and income fill the stores. The fixture starts a battle before each test, and a test
 * that needs another mode or script starts a fresh one over it. Tests change the state directly
 * through squads, buildings and players, then let time pass with run and read the outcome from the
 * same objects or from the battle's record.
 */
#include "Classes/proto/ActorCommonPart.pb.h"
#include "tests/support/field.h"

namespace {

class Cities : public Field {
  protected:
    Cities() { fight(openEnd); }
};

TEST_F(Cities, StandWhereTheMapSays) {
    ASSERT_EQ(battle->buildings().size(), 4u);
    EXPECT_EQ(city(westId).getOwner(), OWNER_PLAYER);
    EXPECT_EQ(city(eastId).getOwner(), OWNER_ENEMY);
    EXPECT_EQ(city(westId).hp(), 4000);
    EXPECT_EQ(city(westId).satellites().at(0)->getOwner(), OWNER_PLAYER);
    EXPECT_EQ(city(eastId).satellites().at(0)->type(), BUILD_CAMP);
    ASSERT_TRUE(battle->getMapLabel(LABEL_MONSTER, 1));
    EXPECT_EQ(battle->getMapLabel(LABEL_MONSTER, 1)->position, (Vec2{96, 40})) << "on the grid";
    EXPECT_EQ(city(westId).buildingDistance(city(eastId)), 376);
}

TEST_F(Cities, FallAndAreRepairedByTheirGarrison) {
    Building& east = city(eastId);
    // Held by reference count, since the fall of the city puts empty land in its place and the old
    // camp is still asked whether it is dead.
    const engine::Ref<Building> camp = east.satellites()[0];
    camp->setLock(true);
    Squad& riders = *squad(OWNER_PLAYER, 9, {400, 128});
    // The result tells whether the blow felled the city: none for 0, yes for the whole 4000.
    EXPECT_FALSE(east.changeHP(0, &riders, false));
    EXPECT_TRUE(east.changeHP(-4000, &riders, false));
    EXPECT_EQ(east.getOwner(), OWNER_PLAYER);
    EXPECT_TRUE(east.outOfService());
    EXPECT_TRUE(camp->dead());
    EXPECT_EQ(east.satellites().at(0)->type(), BUILD_EMPTY_LAND);
    EXPECT_EQ(player.keyBuildings().size(), 2u);
    EXPECT_TRUE(enemy.keyBuildings().empty());
    EXPECT_EQ(player.getResRate().food, 4) << "a ruin gives nothing";

    ASSERT_TRUE(battle->order({&riders}, east.getGamePosition()));
    ASSERT_TRUE(run(30, [&] { return riders.isInCity(); }));
    const int before = east.hp();
    // A little over a second, so that the repair of one full second is in and a second one is not:
    // 3 percent of 4000 is 120.
    run(1.05f);
    EXPECT_EQ(east.hp(), before + 120) << "three percent a second";
    Squad& others = *squad(OWNER_PLAYER, 9, {400, 128});
    ASSERT_TRUE(battle->order({&others}, east.getGamePosition()));
    ASSERT_TRUE(run(30, [&] { return others.isInCity(); }));
    const int withOne = east.hp();
    run(1.05f);
    EXPECT_EQ(east.hp(), withOne + 240) << "each squad repairs";
    // The city works again once it is repaired, and its 4 food come back on top of the 4 from the
    // west.
    EXPECT_TRUE(run(60, [&] { return !east.outOfService(); }));
    EXPECT_EQ(player.getResRate().food, 8);
}

TEST_F(Cities, AreTakenForThePlayerByHisAllyButInADuel) {
    for (const auto& [mode, owner] :
         {std::pair{PVE_MODE_CHAPTER, OWNER_PLAYER}, {PVE_MODE_RTPK, OWNER_ALLY}}) {
        // The mode is set in both places before the battle is started anew, so that the new battle
        // begins with it.
        global.setPVEMode(mode);
        stage->mode = mode;
        fight(openEnd);
        city(eastId).changeHP(-4000, squad(OWNER_ALLY, 0, {400, 128}, general(1, 1)), false);
        EXPECT_EQ(city(eastId).getOwner(), owner) << mode;
    }
}

TEST_F(Cities, KeepTheirPlotsWhileTheyAreNeutral) {
    fight(std::string("Chapter7.NeutralStrongholdTable = {2}; ") + openEnd);
    // A neutral city is held by OWNER_ALLY, and its plot has to follow it.
    EXPECT_EQ(city(eastId).getOwner(), OWNER_ALLY);
    EXPECT_EQ(city(eastId).satellites().at(0)->getOwner(), OWNER_ALLY) << "he would build for nobody";
}

TEST_F(Cities, RecruitForFoodAndRoom) {
    Building& west = city(westId);
    EXPECT_EQ(battle->recruitCost(0), 30);
    EXPECT_FALSE(battle->recruit(city(eastId), 0));
    int squads = 0;
    while (squads < 9 && battle->recruit(west, 0)) ++squads;
    EXPECT_EQ(squads, 5) << "there is room for no more";
    // Five squads cost 70 in all, 30 for the first and 40 for the other four, which leaves 110 of
    // 180.
    EXPECT_EQ(player.getResHave().food, 180 - 30 - 4 * 10);
    EXPECT_EQ(west.garrison().size(), 5u);
    const ActorPassInstanceReq& report = battle->record();
    EXPECT_EQ(report.armnum(), 5);
    EXPECT_EQ(report.herodataarray(0).recruitnum(), 1);
    EXPECT_EQ(report.foodconsumearray_size(), 5);
    EXPECT_EQ(report.playerdata_size(), 5);

    Building& land = *west.satellites()[0];
    ASSERT_TRUE(battle->build(land, BUILD_CAMP));
    EXPECT_EQ(player.getResRate().troops, 8);
    Building& camp = *west.satellites()[0];
    ASSERT_TRUE(run(30, [&] { return !camp.outOfService(); }));
    // The finished camp makes room for a sixth squad. It cannot be torn down until the garrison
    // fits without it: three of the six are killed, and the remaining three need no more than the
    // five places of the bare city.
    ASSERT_TRUE(battle->recruit(west, 2));
    EXPECT_FALSE(battle->destroy(camp)) << "it is lived in";
    // The three are copied out first, so that a garrison which changes as its squads die does not
    // disturb the loop.
    for (const auto& squad : std::vector(west.garrison().begin(), west.garrison().begin() + 3))
        squad->changeHP(-9000, nullptr, false);
    run(5);
    EXPECT_TRUE(battle->destroy(camp));
}

TEST_F(Cities, ChestsGiveOnce) {
    battle->addChest(MapChest::Create(*battle, 1, {CHEST_FOOD, 100, 0}, {200, 40}, 40));
    battle->addChest(MapChest::Create(*battle, 1, {CHEST_MANA, 1000, 0}, {200, 40}, 40));
    battle->addChest(MapChest::Create(*battle, 2, {CHEST_BOMB, 50, 0}, {200, 200}, 40));
    Squad& bearer = *squad(OWNER_ENEMY, 1, {300, 40});
    bearer.setDropID(1);
    bearer.changeHP(-9000, nullptr, false);
    Squad& finder = *squad(OWNER_PLAYER, 1, {210, 200});
    player.setResHave({200, 0, 0});
    // Without income the stores change by the chests alone: food goes from 200 to 300, past the
    // limit of 250, while 1000 mana is cut to 250.
    player.setResRate({});
    run(6);
    EXPECT_TRUE(battle->chests().empty());
    EXPECT_EQ(player.getResHave().food, 300) << "more than can be stored";
    EXPECT_EQ(player.getResHave().mana, 250);
    EXPECT_EQ(finder.getHp(), 4500);
    EXPECT_EQ(battle->record().chestdataarray_size(), 3);
}

TEST_F(Cities, IncomeStopsAtTheLimit) {
    // The last field of the change says whether the limit holds. With it, 240 + 30 stops at 250
    // and 10 are reported; without it, all 30 arrive. A store already above the limit is not cut
    // down, and spending is not reported as income.
    const struct {
        int have;
        QXRes change;
        int left, reported;
    } cases[] = {{240, {30, 0, 0, true}, 250, 10},
                 {250, {30, 0, 0, true}, 250, 0},
                 {300, {30, 0, 0, true}, 300, 0},
                 {240, {30, 0, 0, false}, 270, 30},
                 {100, {-40, 0, 0, true}, 60, 0}};
    for (const auto& [have, change, left, reported] : cases) {
        player.setResHave({have, 0, 0});
        // The record adds up over the cases, so the growth is compared and not the total.
        const int before = battle->record().foodmax();
        player.changeHaveRes(change);
        EXPECT_EQ(player.getResHave().food, left);
        EXPECT_EQ(battle->record().foodmax() - before, reported);
    }
}

}  // namespace
