// Runs benchmarks of screens, with a window that nobody sees.

#include <benchmark/benchmark.h>

#include "engine/app/director.h"
#include "engine/app/window.h"

int main(int count, char** arguments) {
    constexpr engine::Size frame{1024, 768};
    const auto window = engine::Window::open("bench", frame, engine::WindowMode::headless);
    if (!window) return 1;
    engine::director().view().setFrameSize(frame);
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
