/*
 * Plays made-up fight records in the replay layer and checks that each comes to a result, lasts as
 * long as the same fight run without drawing, shows its prizes and leads back to the right scene.
 * duel makes a small record, and watch shows it and runs frames until the result is up. The layer
 * stays in the fixture for the test to question or remove. Waits are written as seconds times 30
 * frames.
 */
#include <gmock/gmock.h>

#include "Classes/UI/components/qx_button.h"
#include "Classes/UI/replay/qx_pvp_layer.h"
#include "Classes/UI/replay/qx_pvp_result_layer.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "tests/town/player.h"

namespace {

using testing::HasSubstr;

PVPReplay duel(int winner) {
    PVPReplay record;
    record.set_winnerid(winner);
    int actor = 0;
    // The attacker becomes actor 1 and the defender actor 2, so duel(1) is won by the attacker and
    // duel(2) by the defender. Both sides are equally strong.
    for (CombatStatistics* side : {record.mutable_attkcombat(), record.mutable_defcombat()}) {
        side->set_actorid(++actor);
        side->set_titlebonus(1);
        General& general = *side->add_generals();
        general.set_model(actor);
        general.set_hp(500);
        general.set_dmg(200);
    }
    return record;
}

class Watching : public testing::Test {
  protected:
    Watching() : player(45) {}

    // The result, as soon as it is up.
    const engine::Node* watch(const PVPReplay& record) {
        // Gives up after 6000 frames and returns null, so a fight without an end fails the test
        // instead of holding it up.
        constexpr int resultTag = 2, patience = 200 * 30;
        layer = Townsman::shows(QXPVPLayer::create(record, FIGHT_BACK_HUB));
        const engine::Node* result = nullptr;
        for (int frame = 0; frame < patience && !result; ++frame) {
            Townsman::frames(1);
            result = layer->childByTag(resultTag);
        }
        return result;
    }

    Townsman player;
    QXPVPLayer* layer = nullptr;
};

TEST_F(Watching, EndsWithTheServersResultWhateverTheRecordHolds) {
    PVPReplay crowd = duel(1);
    // Brings the defence to 301 generals, while the attack still has one.
    for (int i = 0; i < 300; ++i) *crowd.mutable_defcombat()->add_generals() = crowd.defcombat().generals(0);
    for (const PVPReplay& record : {duel(1), duel(2), PVPReplay(), crowd}) {
        EXPECT_TRUE(watch(record));
        layer->removeFromParent();
    }
}

TEST_F(Watching, GoesAsItDoesUndrawnAndCanBeSeenAgain) {
    // Comes to (552, 324).
    constexpr engine::Vec2 again = {512 - 310 + 350, 384 - 240 + 180};
    const engine::Node* result = watch(duel(1));
    ASSERT_TRUE(result);
    const float seconds = layer->fight()->seconds();
    // The same record is stepped with no layer. The times are compared exactly, so drawing must
    // not change the number or the length of the steps.
    FightReplay undrawn(duel(1));
    undrawn.startRun();
    while (undrawn.state() != FightReplay::finished) undrawn.step();
    EXPECT_EQ(undrawn.seconds(), seconds);
    Townsman::frames(3 * 30);
    player.press(again);
    player.lift();
    Townsman::frames(1);
    // The button sets the fight back to its start, and the second showing has to take the same
    // time as the first.
    EXPECT_EQ(layer->fight()->state(), FightReplay::ready);
    while (layer->fight()->state() != FightReplay::finished) Townsman::frames(1);
    EXPECT_EQ(layer->fight()->seconds(), seconds);
}

TEST_F(Watching, GoesBackToTheSceneUnderneathOnce) {
    constexpr engine::Vec2 goOn = {512 - 310 + 530, 384 - 240 + 180};
    addScreens();
    engine::Scene* below = engine::director().runningScene();
    // Held by a reference, so the scene is still there to compare with after the others have come
    // and gone.
    const engine::Ref<engine::Scene> report = engine::Scene::create();
    engine::director().pushScene(report);
    Townsman::frames(1);
    watchFight(PVPReplay(), FIGHT_BACK_UNDERNEATH);
    Townsman::frames(20 * 30);
    EXPECT_NE(engine::director().runningScene(), report);
    // The second tap must not go back once more: that would leave the scene called below running
    // instead of report.
    for (int tap = 0; tap < 2; ++tap) {
        player.press(goOn);
        player.lift();
    }
    Townsman::frames(2);
    EXPECT_EQ(engine::director().runningScene(), report);
    // One step further down is the scene from the beginning, so nothing was left in between.
    engine::director().popScene();
    Townsman::frames(1);
    EXPECT_EQ(engine::director().runningScene(), below);
}

TEST_F(Watching, TellsWhatTheFightBrought) {
    PVPReplay record = duel(1);
    record.set_prizemoney(750);
    EXPECT_THAT(textsOn(watch(record)), HasSubstr("750"));
    layer->removeFromParent();
    // The record still holds its 750. The activity's prize comes from the model, and once the
    // result has shown it, none may be awaited any more.
    models().getActivityPrize()->set_nmoney(321);
    EXPECT_THAT(textsOn(watch(record)), HasSubstr("321"));
    EXPECT_FALSE(QXPVPResultLayer::awaitsActivityPrize());
}

}  // namespace
