// A page that keeps 900 panels off the scene and shows ten new rows a frame. All of them and their functions
// know each other: what it costs to tell those that are still needed from those that are not.

#include <benchmark/benchmark.h>

#include "Classes/app/screens.h"
#include "engine/script/script_engine.h"
#include "tests/support/owner.h"

namespace {

constexpr char page[] = R"(
    local top, panels = Node:create(), {}
    director():replaceScene(Scene:createWith(top))
    local function connected()
        local row, button = Node:create(), ControlButton:create(Node:create())
        row:addChild(button)
        button.row = row
        button:on(ControlEvent.upInside, function() return row, panels end)
        return row
    end
    for i = 1, 900 do panels[i] = connected() end
    function renew()
        top:removeAllChildren()
        for _ = 1, 10 do top:addChild(connected()) end
    end)";

void renewRows(benchmark::State& state) {
    Owner player(1);
    addScreens();
    engine::scripts().runText(page);
    Owner::frames(1);
    for (auto _ : state) {
        if (!engine::scripts().call("renew").succeeded()) return state.SkipWithError("the page was stopped");
        Owner::frames(1);
    }
}
BENCHMARK(renewRows)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
