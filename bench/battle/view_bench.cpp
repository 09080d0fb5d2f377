// The largest battle must be drawn 30 times a second by the processor alone.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "Classes/UI/workbench/workbench.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/model/game_global.h"
#include "engine/app/director.h"
#include "engine/app/window.h"
#include "engine/render/renderer.h"
#include "tests/support/sample_content.h"

namespace {

constexpr float frame = 1.0f / 30;

void drawnBattle(benchmark::State& state) {
    const auto window = engine::Window::open("bench", {1024, 768}, engine::WindowMode::headless);
    const SampleContent content;
    engine::director().setDesign({1024, 768}, engine::ResolutionPolicy::showAll);
    GameGlobal::initShader();
    workbench::openMelee(12);
    constexpr int untilAllFight = 300;
    // 300 steps of a thirtieth are ten seconds of battle that pass before the timing starts.
    for (int i = 0; i < untilAllFight; ++i) engine::director().mainLoop(frame);
    size_t figures = 0;
    for (const auto& squad : GameGlobal::instance()->gLayer->battle().squads())
        figures += squad->soldiers().size() + (squad->hero() ? 1 : 0);
    for (auto _ : state) {
        engine::director().mainLoop(frame);
        // Waits until the frame is really drawn; otherwise part of its cost would fall outside the
        // measured time.
        glFinish();
    }
    state.counters["figures"] = static_cast<double>(figures);
    state.counters["draw_calls"] = engine::renderer().drawCalls();
    // The library multiplies the 1 by the iterations and divides by the measured time: 300 frames
    // in 6 seconds give 50.
    state.counters["frames_per_second"] =
        benchmark::Counter(1, benchmark::Counter::kIsIterationInvariantRate);
    // Runs while the window and the content still stand; both go with the scope.
    engine::director().shutDown();
}
// With a fixed count every machine times the same ten seconds of the fight; a count chosen by
// speed would reach further into it on a faster one.
BENCHMARK(drawnBattle)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Iterations(300);

}  // namespace
