// The hub with five generals, their talk, smoke and clouds. It must stand within a second when everything is
// on the device, and take less than half of one core at 30 frames a second, drawing included: 16 ms a frame.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/model/game_global.h"
#include "engine/app/director.h"
#include "tests/support/owner.h"

namespace {

constexpr int level = 45;

class Hub : public Owner {
  public:
    Hub() : Owner(level) {
        GameGlobal::instance()->gEffectMgr = std::make_shared<QXEffectManager>();
        ownMany(5);
        standInLine({1, 2, 3, 4, 5});
    }
    static void open() {
        engine::director().replaceScene(engine::Scene::createWith(MainLayer::create()));
        frames(1, true);
    }
};

void openHub(benchmark::State& state) {
    Hub hub;
    for (auto _ : state) {
        engine::director().replaceScene(engine::Scene::create());
        Owner::frames(1);
        engine::director().purgeCaches();
        Hub::open();
    }
}

// Processor time of all threads that draw. LP_NUM_THREADS=0 in the environment keeps it to one, and the
// figure steady on a busy machine.
void liveInHub(benchmark::State& state) {
    Hub hub;
    Hub::open();
    for (auto _ : state) {
        Owner::frames(1, true);
        glFinish();
    }
}

BENCHMARK(openHub)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(liveInHub)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
