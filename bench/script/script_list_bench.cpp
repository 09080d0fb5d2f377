// A fast scroll through a list of 300 rows that a script fills, as the pages of activities do. A frame,
// drawing included, must take less than 33 ms, of which the game's other work wants its part.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "Classes/app/screens.h"
#include "engine/app/director.h"
#include "engine/script/script_engine.h"
#include "tests/support/owner.h"

namespace {

// Only scroll and rowsShown are global, because the benchmark calls them by name. Each scroll adds
// 60 to the offset; once that passes 0 it jumps back to 500 - 300 * 92 = -27100, so the list lasts
// for any number of frames. The handler empties and refills a spare cell when it gets one, and
// `asked` counts the rows requested.
constexpr char list[] = R"(
    local rows, height, window, asked = 300, 92, 500, 0
    local handler = LuaEventHandler:create(function(event, _, index, spare)
        if event == "cellSize" then return size(800, height) end
        if event == "numberOfCells" then return rows end
        if event ~= "cellAtIndex" then return end
        asked = asked + 1
        local cell = spare or TableCell:create()
        cell:removeAllChildren()
        local panel, icon = NineSlice:create "ui/public/text_bg_0.png", Sprite:create "ui/public/back.png"
        panel:setContentSize(size(780, height - 8))
        panel:setPosition(390, height / 2)
        icon:setPosition(56, height / 2)
        cell:addChild(panel)
        cell:addChild(icon)
        for line = 1, 3 do
            local label = Label:create("Row " .. index .. ", line " .. line, 20)
            label:setPosition(200 * line, height / 2)
            cell:addChild(label)
        end
        return cell
    end)
    local view = LuaTableView:createWithHandler(handler, size(800, window))
    view:setScrollBar(NineSlice:create "ui/public/text_bg_1.png")
    director():replaceScene(Scene:createWith(view))
    function scroll()
        local offset = view:offset().y + 60
        view:setOffset(vec2(0, offset > 0 and window - rows * height or offset))
    end
    function rowsShown() return asked end)";

// The script must run before the loop, as it defines the function called there. The first frame
// stays outside the timing.
void scrollScriptList(benchmark::State& state) {
    Owner player(1);
    addScreens();
    engine::scripts().runText(list);
    Owner::frames(1, true);
    for (auto _ : state) {
        engine::scripts().call("scroll");
        Owner::frames(1, true);
        glFinish();
    }
    // Guards against timing a list that stands still. At 60 units a frame and 92 a row, about 0.65
    // new rows come up per frame, so a moving list clears the bound of one row in two frames.
    if (engine::scripts().call("rowsShown")->number() < static_cast<double>(state.iterations()) / 2)
        state.SkipWithError("the list did not scroll");
}
// Process time also counts the work of other threads, such as those among which a software driver
// may share out the drawing.
BENCHMARK(scrollScriptList)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
