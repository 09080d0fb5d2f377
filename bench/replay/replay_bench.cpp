// Twenty generals who fight must leave a machine without graphics hardware at 30 frames a second: 33 ms a
// frame. Undrawn, a fight is reckoned at least a thousand times faster than it is watched.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "Classes/UI/replay/qx_pvp_layer.h"
#include "engine/app/director.h"
#include "tests/support/owner.h"

namespace {

constexpr int level = 45, generalsOfASide = 10;

// Gives the same record at each call, with a fixed seed and sides of equal strength. Models run on
// from side to side: 1 to 10 for the attackers, who are actor 1 and the recorded winner, and 11 to
// 20 for the defenders, who are actor 2.
PVPReplay longFight() {
    PVPReplay record;
    record.set_seed(7);
    record.set_winnerid(1);
    int actor = 0;
    for (CombatStatistics* side : {record.mutable_attkcombat(), record.mutable_defcombat()}) {
        side->set_actorid(++actor);
        side->set_titlebonus(1);
        for (int model = 1; model <= generalsOfASide; ++model) {
            General& general = *side->add_generals();
            general.set_model(model + generalsOfASide * (actor - 1));
            general.set_hp(20000);
            general.set_dmg(900);
        }
    }
    return record;
}

// Frames pass unmeasured until the layer has a fight and that fight has reached its fighting
// state, so whatever comes before is left out of the figures.
void watch(benchmark::State& state) {
    const Owner owner(level);
    QXPVPLayer* layer = QXPVPLayer::create(longFight(), FIGHT_BACK_HUB);
    engine::director().replaceScene(engine::Scene::createWith(layer));
    while (!layer->fight() || layer->fight()->state() != FightReplay::fighting) Owner::frames(1, true);
    for (auto _ : state) {
        Owner::frames(1, true);
        glFinish();
    }
}

void reckon(benchmark::State& state) {
    const Owner owner(level);
    const PVPReplay record = longFight();
    float seconds = 0;
    for (auto _ : state) {
        FightReplay fight(record);
        fight.startRun();
        while (!fight.isOver()) fight.step();
        seconds += fight.seconds();
    }
    // The fights' own seconds, summed over the passes and divided by the CPU time spent: 60
    // seconds of fighting reckoned in 0.03 would show as 2000.
    state.counters["times faster"] = benchmark::Counter(seconds, benchmark::Counter::kIsRate);
}

BENCHMARK(watch)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(300);
BENCHMARK(reckon)->Unit(benchmark::kMillisecond);

}  // namespace
