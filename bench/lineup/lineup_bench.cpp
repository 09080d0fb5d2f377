// The line-up of a player with 300 generals. It must open within half a second, and drag and roll at 30
// frames a second, drawing included: 33 ms a frame. Beside it the same with ten generals.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "engine/app/director.h"
#include "tests/support/owner.h"

namespace {

constexpr int level = 45, few = 10, many = 300;
constexpr engine::Vec2 onStrip{800, 120}, onColumn{700, 500};

void drawnFrame() {
    Owner::frames(1, true);
    glFinish();
}

void openLineUp(benchmark::State& state) {
    Owner owner(level);
    owner.ownMany(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        engine::director().replaceScene(engine::Scene::create());
        Owner::frames(1);
        engine::director().purgeCaches();
        owner.openLineUp();
        drawnFrame();
    }
}

void carryCard(benchmark::State& state) {
    Owner owner(level);
    owner.ownMany(static_cast<int>(state.range(0)));
    owner.openLineUp();
    drawnFrame();
    owner.press(onStrip);
    owner.move(onStrip + engine::Vec2{0, 60});
    float way = 0;
    for (auto _ : state) {
        owner.move(onColumn + engine::Vec2{way, 0});
        way = way > 100 ? -100 : way + 7;
        drawnFrame();
    }
    owner.lift();
}

// Thrown again whenever it comes to rest.
void rollStrip(benchmark::State& state) {
    Owner owner(level);
    owner.ownMany(static_cast<int>(state.range(0)));
    owner.openLineUp();
    drawnFrame();
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % 40 == 0) {
            const float way = frame / 40 % 2 ? -50.0f : 50.0f;
            owner.press(onStrip);
            for (int i = 1; i <= 3; ++i) owner.move(onStrip + engine::Vec2{way * static_cast<float>(i), 0});
            owner.lift();
        }
        drawnFrame();
    }
}

BENCHMARK(openLineUp)->Arg(few)->Arg(many)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(carryCard)->Arg(few)->Arg(many)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(rollStrip)->Arg(few)->Arg(many)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
