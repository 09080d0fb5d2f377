// The generals' house with 1,000 generals: every list opens at once and rolls at 30 frames a second.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/house/cai_ka_choose_view.h"
#include "Classes/UI/house/card_home_choose_view.h"
#include "Classes/UI/house/wjw_cl_cards.h"
#include "engine/app/director.h"
#include "tests/support/owner.h"

namespace {

constexpr int inTheHouse = 1000;
// The values matter: DenseRange(teachers, parts) hands 0, 1 and 2 to the benchmarks, which cast
// them back to a Screen. A further screen belongs between these two ends.
enum Screen { teachers, sale, parts };

// Shows the wanted screen and returns its card picker, so that both benchmarks can treat the three
// alike. What is left after the two tests is teachers, whose WjwCLCards needs a WuJiangWu to be
// made from and to be opened in as a page.
CardPicker* open(Screen screen) {
    if (screen == sale) {
        auto* choice = CardHomeChooseView::create();
        Owner::show(choice);
        return choice->cards();
    }
    if (screen == parts) {
        auto* choice = CaiKaChooseView::create();
        Owner::show(choice);
        return choice->cards();
    }
    auto* house = WuJiangWu::create(1);
    Owner::show(house);
    auto* choice = WjwCLCards::create(*house);
    house->openPage(choice);
    return choice->cards();
}

void openList(benchmark::State& state) {
    Owner owner(45);
    owner.ownMany(inTheHouse);
    for (auto _ : state) {
        open(static_cast<Screen>(state.range(0)));
        Owner::frames(1, true);
        // Waits until the graphics library has carried out its commands, so that the drawing falls
        // within the measured time.
        glFinish();
    }
}

// With everybody ticked who can be ticked at once.
void rollList(benchmark::State& state) {
    constexpr float speed = 3000;
    Owner owner(45);
    owner.ownMany(inTheHouse);
    CardPicker* cards = open(static_cast<Screen>(state.range(0)));
    cards->tickAll();
    cards->strip()->list_Select(cards->strip()->getCellNum() - 1, speed);
    for (auto _ : state) {
        Owner::frames(1, true);
        glFinish();
    }
}

BENCHMARK(openList)->DenseRange(teachers, parts)->Iterations(5)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(rollList)
    ->DenseRange(teachers, parts)
    ->Iterations(200)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
