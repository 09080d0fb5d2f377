// A frame of a fast scroll through a list of 300 rows that a script fills, all but the drawing.

#include <benchmark/benchmark.h>

#include "Classes/app/screens.h"
#include "engine/app/director.h"
#include "engine/script/script_engine.h"

namespace {

// From an offset of -40 a scroll leads to 20, which is above 0, so the list jumps back to 500 -
// 300 * 92 = -27100 and the passes never run out of rows.
constexpr char list[] = R"(
    local handler = LuaEventHandler:create(function(event, table, index, spare)
        if event == "cellSize" then return size(800, 92) end
        if event == "numberOfCells" then return 300 end
        if event ~= "cellAtIndex" then return end
        local cell = spare or TableCell:create()
        cell:removeAllChildren()
        for line = 1, 3 do
            local label = Label:create("Row " .. index .. ", line " .. line, 20)
            label:setPosition(200 * line, 46)
            cell:addChild(label)
        end
        return cell
    end)
    local view = LuaTableView:createWithHandler(handler, size(800, 500))
    director():replaceScene(Scene:createWith(view))
    function scroll()
        local offset = view:offset().y + 60
        view:setOffset(vec2(0, offset > 0 and 500 - 300 * 92 or offset))
    end)";

// The library may call this function several times to settle the number of passes, so each call
// builds its own scene and shuts the director down afterwards.
void scrollScriptList(benchmark::State& state) {
    addScreens();
    engine::scripts().runText(list);
    engine::director().advance(0);
    for (auto _ : state) {
        engine::scripts().call("scroll");
        // The loop does not advance the director, so it releases the objects of each pass itself;
        // otherwise they could pile up from pass to pass.
        engine::releaseFrameObjects();
    }
    engine::director().shutDown();
}
BENCHMARK(scrollScriptList)->Unit(benchmark::kMicrosecond);

}  // namespace
