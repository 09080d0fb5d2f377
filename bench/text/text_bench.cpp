// Measuring and wrapping a long mixed text, beside the least that any such measuring must do: reading the
// characters and adding up one number for each.

#include <benchmark/benchmark.h>

#include "engine/base/utf8.h"
#include "engine/text/lines.h"

namespace {

constexpr size_t characters = 10000;
constexpr float size = 20, width = 400;

const std::string& sample() {
    static const std::string text = [] {
        const std::string piece =
            "The general 张飞 holds the bridge alone. 曹操的大军停在桥前，没有人敢上前一步。";
        std::string all;
        while (engine::utf8::count(all) < characters) all += piece;
        return std::string(engine::utf8::first(all, characters));
    }();
    return text;
}

void floorReadAndAdd(benchmark::State& state) {
    const std::vector<float> advances(0x10000, 0.5f);
    for (auto _ : state) {
        float sum = 0;
        for (size_t at = 0; at < sample().size();) sum += advances[engine::utf8::next(sample(), at) & 0xFFFF];
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(floorReadAndAdd);

void measureAndWrap(benchmark::State& state) {
    engine::Font& font = engine::Font::named("serif");
    for (auto _ : state) benchmark::DoNotOptimize(engine::breakLines(sample(), font, size, width));
}
BENCHMARK(measureAndWrap);

}  // namespace
