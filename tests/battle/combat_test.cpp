/*
 * Checks how squads and single soldiers fight: damage, buffs, poison, healing, morale, walking and
 * orders. The fixture starts a battle whose end stays open. Some tests call soldiers directly
 * while no time passes, which gives exact numbers; others place squads, give orders and let the
 * battle run until a condition holds or the time is up. Squads stay on the field until they die,
 * so a test that counts neighbours starts a new battle for each case.
 */
#include "tests/support/field.h"

namespace {

class Combat : public Field {
  protected:
    Combat() { fight(openEnd); }
    // One of each, face to face.
    Soldier& striker(int soldierId) { return *squad(OWNER_PLAYER, soldierId, middle)->soldiers()[0]; }
    Soldier& victim(int soldierId) {
        return *squad(OWNER_ENEMY, soldierId, middle + Vec2{60, 0})->soldiers()[0];
    }
};

TEST_F(Combat, DamageFollowsMoraleAndArms) {
    // The values sit on both sides of each step in morale: 87.5 percent up to 24, 100 up to 74,
    // 112.5 up to 99 and 125 at 100. A favourable pairing such as 3 against 9 multiplies by 1.5
    // instead, here at morale 50. Both faces are checked: at morale 0 and 100 the striker shows
    // his morale, and laughter does not need extra damage, as 13 against 1 shows.
    const struct {
        int striker, victim, morale;
        float damage;
        int ownFace, otherFace;  // numbers of pictures: 2 laughs, 3 is afraid
    } cases[] = {{1, 1, 0, 87.5f, 4, 0}, {1, 1, 24, 87.5f, 0, 0},  {1, 1, 25, 100, 0, 0},
                 {1, 1, 74, 100, 0, 0},  {1, 1, 75, 112.5f, 0, 0}, {1, 1, 99, 112.5f, 0, 0},
                 {1, 1, 100, 125, 1, 0}, {3, 9, 50, 150, 2, 3},    {3, 1, 50, 100, 0, 0},
                 {9, 1, 50, 150, 2, 3},  {9, 3, 50, 100, 0, 0},    {13, 1, 50, 100, 2, 0},
                 {1, 3, 100, 125, 1, 0}};
    for (const auto& [own, other, morale, damage, ownFace, otherFace] : cases) {
        SCOPED_TRACE(std::to_string(own) + " against " + std::to_string(other) + " with morale " +
                     std::to_string(morale));
        Soldier& soldier = striker(own);
        soldier.squad().setMorale(morale);
        Soldier& target = victim(other);
        soldier.setTarget(&target);
        EXPECT_EQ(soldier.getDamageNum(), damage);
        EXPECT_EQ(soldier.squad().moraleBadge(), ownFace);
        EXPECT_EQ(target.squad().moraleBadge(), otherFace);
    }
    Soldier& catapult = striker(13);
    catapult.setTarget(&city(eastId));
    // Five times what the same soldier does to a man at middling morale.
    EXPECT_EQ(catapult.getDamageNum(), 500);
}

TEST_F(Combat, BuffsAddAndMultiplyForTheirTime) {
    Soldier& soldier = striker(1);
    soldier.setTarget(&victim(1));
    soldier.setBuffValueAttackTemp(20);
    soldier.setBuffTimeAttackTemp(1);
    // The factor applies to the basic 100 and the fixed bonus is added afterwards: 100 * 1.5 + 20
    // = 170, where the other order would give 180. The later 1.2 changes nothing although it would
    // last longer.
    soldier.resetBuffValueAttackTempPercent(1.5f, 2);
    soldier.resetBuffValueAttackTempPercent(1.2f, 9);
    EXPECT_EQ(soldier.getDamageNum(), 170) << "the weaker bonus is ignored";
    // The fixed bonus lasted one second and is gone; the factor has 0.9 seconds left.
    soldier.update(1.1f);
    soldier.setTarget(&victim(1));
    EXPECT_EQ(soldier.getDamageNum(), 150);
    // A factor below one replaces a bonus, but a bonus does not replace it.
    soldier.resetBuffValueAttackTempPercent(0.5f, 2);
    soldier.resetBuffValueAttackTempPercent(1.5f, 9);
    EXPECT_EQ(soldier.getDamageNum(), 50) << "a cheer lifts no curse";
}

TEST_F(Combat, SomeArmsTakeLess) {
    const struct {
        // The reduction belongs to the pair: 3 does 65 to 1 but the full 100 to its own kind.
        int striker, victim, taken;
    } cases[] = {{3, 1, 65}, {1, 1, 100}, {3, 3, 100}, {1, 15, 70}, {1, 13, 100}};
    for (const auto& [own, other, taken] : cases) {
        Soldier& soldier = victim(other);
        soldier.suffer(-100, &striker(own), false);
        EXPECT_EQ(soldier.hpMax() - soldier.hp(), taken) << own << " strikes " << other;
    }
}

TEST_F(Combat, SquadsShareDamageAndHealing) {
    Squad& riders = *squad(OWNER_PLAYER, 9, middle, general(100, 1000));
    const auto& soldiers = riders.soldiers();
    soldiers[0]->setHp(20);
    soldiers[1]->setHp(50);
    // Damage runs through the soldiers in order: the first loses his 20 and falls, the second
    // takes the other 10.
    riders.changeHP(-30, nullptr, false);
    EXPECT_TRUE(soldiers[0]->dying());
    EXPECT_EQ(soldiers[1]->hp(), 40);
    riders.hero()->setHp(100);
    // Half of the healing goes to the hero, 100 + 60 = 160, and half is split among the six
    // soldiers, 10 for each. The four unhurt ones have no use for theirs, and the fallen one keeps
    // his 10 without rising.
    riders.changeHP(120, nullptr, false);
    EXPECT_EQ(soldiers[1]->hp(), 50);
    EXPECT_EQ(riders.hero()->hp(), 160);
    riders.changeHP(-100000, nullptr, false);
    EXPECT_TRUE(riders.isDying());
    // Only health that was really there counts, not the 100000 of the blow: 30 at first, then 50
    // of the second soldier, 4000 of the unhurt, 160 of the hero and 10 of the fallen.
    EXPECT_EQ(player.getTotalDamage(), 30 + 50 + 4 * 1000 + 160 + 10)
        << "with what the fallen one was healed by";
}

TEST_F(Combat, TheHealedRiseAmongTheirOwn) {
    Squad& troop = *squad(OWNER_PLAYER, 1, middle);
    Soldier& fallen = *troop.soldiers()[4];
    fallen.setBuffTimePoison(9);
    fallen.setBuffValuePoison(-10);
    fallen.changeHP(-5000, nullptr, false);
    run(1);
    EXPECT_FALSE(fallen.visible());
    EXPECT_EQ(fallen.hp(), 0) << "poison does nothing to the dead";
    // A fallen soldier rises at full health and not before: 999 of 1000 leaves him down, one more
    // point brings him back into sight.
    fallen.changeHP(999, nullptr, false);
    EXPECT_TRUE(fallen.dying());
    fallen.changeHP(1, nullptr, false);
    EXPECT_FALSE(fallen.dying());
    EXPECT_TRUE(fallen.visible());
}

TEST_F(Combat, GeneralsStrikeSeveralAtOnce) {
    Squad& enemies = *squad(OWNER_ENEMY, 1, middle);
    Squad& lone = *squad(OWNER_PLAYER, 0, middle + Vec2{20, 0}, general(100, 1000));
    lone.hero()->setTarget(enemies.soldiers()[0]);
    lone.hero()->attack(*enemies.soldiers()[0]);
    int struck = 0;
    for (const auto& soldier : enemies.soldiers()) {
        struck += soldier->hp() < 1000;
        // The division is a whole one: 102 / 3 is 34, so a struck soldier is left with 966.
        EXPECT_TRUE(soldier->hp() == 1000 || soldier->hp() == 1000 - 102 / 3);
    }
    EXPECT_EQ(struck, 3);
}

TEST_F(Combat, TheFrozenStandStillAndMachinesFeelNoPoison) {
    Soldier& soldier = striker(1);
    soldier.setBuffTimeFreeze(1);
    soldier.setBuffTimePoison(1);
    soldier.setBuffValuePoison(-10);
    // The freeze still has 0.1 seconds to go, so the second of poison must be untouched.
    soldier.update(0.9f);
    EXPECT_EQ(soldier.getBuffTimePoison(), 1) << "poison waits for the thaw";
    soldier.update1Second();
    EXPECT_EQ(soldier.hp(), 990);
    Soldier& ram = striker(15);
    ram.setBuffTimePoison(5);
    // Machines and generals refuse the effect when it is set, so the time stays at zero and
    // nothing has to run out.
    EXPECT_EQ(ram.getBuffTimePoison(), 0);
    Soldier& leader = *squad(OWNER_PLAYER, 0, middle, general(1, 1))->hero();
    leader.setBuffTimeFreeze(5);
    EXPECT_EQ(leader.getBuffTimeFreeze(), 0);
}

TEST_F(Combat, SquadsWalkRoundWallsAndFightWhomTheySee) {
    std::vector<std::string> wall(rows, std::string(columns, '.'));
    // Column 30 is closed from the fifth row down, which leaves the four rows at the top as the
    // way round.
    for (int row = 4; row < rows; ++row) wall[row][30] = '#';
    ASSERT_TRUE(open(openEnd, wall));
    battle->startFight();
    // Held by reference count, because the last wait ends with one of them dead and both are
    // asked.
    const engine::Ref<Squad> own = squad(OWNER_PLAYER, 9, {200, 40}),
                             other = squad(OWNER_ENEMY, 1, {280, 40});
    run(3);
    EXPECT_FALSE(own->getTarget()) << "it sees nobody through the wall";
    ASSERT_TRUE(battle->order({own}, {300, 200}));
    EXPECT_TRUE(run(60, [&] { return own->isFight(); }));
    EXPECT_GT(own->getPosition().x, 240);
    EXPECT_TRUE(run(120, [&] { return own->dead() || other->dead(); }));
}

TEST_F(Combat, NobodyIsSlowedIntoWalkingBack) {
    Squad& own = *squad(OWNER_PLAYER, 1, middle);
    ASSERT_TRUE(battle->order({&own}, middle + Vec2{150, 0}));
    run(1);
    const float reached = own.getPosition().x;
    // The slowdown may bring the squad to a halt but not below zero speed, so x must stay exactly
    // the same until the two seconds are over.
    own.setBuffValutSpeedTemp(-100);
    own.setBuffTimeSpeedTemp(2);
    run(1.5f);
    EXPECT_EQ(own.getPosition().x, reached);
    run(3);
    EXPECT_GT(own.getPosition().x, reached);
}

TEST_F(Combat, AChargeEndsWithItsTarget) {
    constexpr float start = 60, way = 200;
    // Measures the march over the first half of the ordered way, so that the arrival plays no
    // part. The start is read after the charge, wherever that ended. The rider is killed at the
    // end and given time to vanish, so the two measurements do not meet, whichever of them is
    // evaluated first.
    const auto secondsToMarch = [&](bool charged) {
        Squad& rider = *squad(OWNER_PLAYER, 9, {start, 40});
        if (charged) {
            Squad& other = *squad(OWNER_ENEMY, 1, {start + 100, 40});
            battle->order({&rider}, other.getPosition());
            run(5, [&] { return rider.getTarget() != nullptr; });
            run(0.3f);
            other.changeHP(-9000, nullptr, false);
        }
        const float from = rider.getPosition().x;
        battle->order({&rider}, {from + way, 40});
        int steps = 0;
        // The condition is asked once a step, so it also serves as the counter of steps.
        run(60, [&] { return ++steps, rider.getPosition().x >= from + way / 2; });
        rider.changeHP(-9000, nullptr, false);
        run(3);
        return static_cast<float>(steps) * Battle::stepTime;
    };
    EXPECT_NEAR(secondsToMarch(true), secondsToMarch(false), 0.5f);
}

TEST_F(Combat, AnOrderWaitsForTheEndOfTheFight) {
    const Vec2 home = {100, 40};
    Squad& own = *squad(OWNER_PLAYER, 1, middle);
    Squad& other = *squad(OWNER_ENEMY, 1, middle + Vec2{40, 0});
    ASSERT_TRUE(run(5, [&] { return own.isFight(); }));
    EXPECT_FALSE(own.remembersOrder());
    // The order is refused for now but remembered, and carried out without a second call once the
    // enemy is dead.
    EXPECT_FALSE(battle->order({&own}, home)) << "it does not obey yet";
    EXPECT_TRUE(own.isFight() && own.remembersOrder());
    other.changeHP(-9000, nullptr, false);
    EXPECT_TRUE(run(60, [&] { return battle->paths().positionEqual(own.getPosition(), home); }));
}

TEST_F(Combat, NobodyStrikesWhoHasComeOver) {
    // The huge health keeps him alive through the first blows, and his attack of 1 hardly hurts
    // the other side.
    Squad& deserter = *squad(OWNER_ENEMY, 0, middle, general(1, 100000));
    Squad& comrade = *squad(OWNER_PLAYER, 1, middle + Vec2{40, 0});
    ASSERT_TRUE(run(10, [&] { return deserter.getHp() < 100000; }));
    deserter.setOwner(OWNER_PLAYER);
    const int hp = deserter.getHp(), ours = comrade.getHp();
    run(10);
    // More health than before is allowed, a loss is not.
    EXPECT_GE(deserter.getHp(), hp);
    EXPECT_EQ(comrade.getHp(), ours);

    Squad& traitor = *squad(OWNER_ENEMY, 0, {400, 128}, general(1, 1000));
    traitor.cityEnter(city(eastId));
    // Changing sides also has to take him out of the garrison.
    traitor.setOwner(OWNER_PLAYER);
    EXPECT_TRUE(city(eastId).garrison().empty()) << "he would repair it for the enemy";
}

TEST_F(Combat, HelpNeverHarmsTheStrongest) {
    constexpr int most = 2000000000;
    Squad& boss = *squad(OWNER_ENEMY, 0, middle, general(1, most));
    boss.hero()->setHp(most - 100000000);
    // 1900000000 + 600000000 is more than the 2147483647 an int can hold, so a plain sum would
    // turn negative and kill him. The healing has to stop at his maximum.
    boss.changeHP(600000000, nullptr, false);
    EXPECT_EQ(boss.getHp(), most);
    boss.changeHP(-most, nullptr, false);
    EXPECT_TRUE(boss.isDying());
}

TEST_F(Combat, WhoCannotFightIsLeftAlone) {
    Squad& guest = *squad(OWNER_ENEMY, 1, {180, 128});
    // The flag works both ways: he neither attacks nor is attacked, although the two stand only 40
    // apart.
    guest.setBattleFlag(false);
    Squad& own = *squad(OWNER_PLAYER, 1, {220, 128});
    run(5);
    EXPECT_FALSE(own.isFight() || guest.isFight());
    guest.setBattleFlag(true);
    run(5);
    EXPECT_TRUE(own.isFight() && guest.isFight());
    // In the middle of a fight, too: he goes where he is sent.
    const int hp = guest.getHp();
    guest.setBattleFlag(false);
    guest.setAimPoint({40, 40}, true);
    EXPECT_TRUE(run(30, [&] { return battle->paths().positionEqual(guest.getGamePosition(), {40, 40}); }));
    EXPECT_EQ(guest.getHp(), hp);
}

TEST_F(Combat, MoraleFollowsNumbers) {
    // Five points for each squad by which one side outnumbers the other, the troop itself
    // included: 2 against 1 gives 5, 1 against 3 gives -10.
    const struct { int friends, foes, change; } cases[] = {{1, 1, 0}, {2, 1, 5}, {1, 3, -10}};
    for (const auto& one : cases) {
        fight(openEnd);
        Squad& troop = *squad(OWNER_PLAYER, 1, middle);
        for (int i = 1; i < one.friends; ++i) squad(OWNER_PLAYER, 1, middle);
        for (int i = 0; i < one.foes; ++i) squad(OWNER_ENEMY, 1, middle + Vec2{60, 0});
        const int before = troop.morale();
        // Where no change is expected the wait runs its full three seconds and reports false,
        // hence the second condition.
        EXPECT_TRUE(run(3, [&] { return troop.morale() != before; }) || one.change == 0);
        EXPECT_EQ(troop.morale() - before, one.change) << one.friends << " against " << one.foes;
    }
}

TEST_F(Combat, JavelinsPoisonMoreTheMoreAreThrown) {
    constexpr int dose = -30, untilPoisoned = 100;
    for (const int throwers : {1, 2, 4}) {
        const auto& squad = this->squad(OWNER_PLAYER, 7, middle)->soldiers();
        Soldier& prey = victim(1);
        // The dose depends on how many of the squad aim at the prey, though only the first one
        // attacks here. One thrower gives 0, two give -30 and four give -90.
        for (int i = 0; i < throwers; ++i) squad[static_cast<size_t>(i)]->setTarget(&prey);
        for (int i = 0; i < untilPoisoned; ++i) {
            squad[0]->attack(prey);
            // Healed after each hit, so that the prey outlives a hundred of them.
            prey.changeHP(prey.hpMax(), nullptr, false);
        }
        EXPECT_EQ(prey.getBuffValuePoison(), (throwers - 1) * dose);
    }
}

TEST_F(Combat, MoraleComesBackAfterTheFight) {
    Squad& troop = *squad(OWNER_PLAYER, 1, middle);
    troop.setMorale(150);
    EXPECT_EQ(troop.morale(), 100);
    EXPECT_EQ(troop.moraleBadge(), MORALE_FULL);
    troop.setMorale(-3);
    EXPECT_EQ(troop.morale(), 0);
    EXPECT_EQ(troop.moraleBadge(), MORALE_BROKEN);
    // From 0 the morale is back at its resting 50 after two seconds without an enemy.
    run(2.1f);
    EXPECT_EQ(troop.morale(), 50);
}

}  // namespace
