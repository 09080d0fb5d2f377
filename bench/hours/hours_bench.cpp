// What stays behind when somebody plays for hours. "nodes" are those that scripts made and that still live,
// "MB" is all that the game holds: after the tenth visit or round, and at the end. Neither may grow: the
// nodes not at all, the memory by less than a tenth from the fiftieth round on.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "Classes/app/screens.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/app/screens.h"
#include "engine/base/memory.h"
#include "engine/base/tally.h"
#include "tests/support/owner.h"

namespace {

constexpr int level = 45, framesOfAVisit = 15;

double megabytes() { return static_cast<double>(engine::heldMemory() >> 10) / 1024; }

struct Visitor : Owner {
    Visitor() : Owner(level) {
        addScreens();
        ownMany(30);
        standInLine({1, 2, 3, 4, 5});
    }
    static void visit(const std::string& screen, const engine::ScreenArguments& arguments) {
        engine::openScreen(screen, arguments);
        for (int i = 0; i < framesOfAVisit; ++i) {
            frames(1, true);
            glFinish();  // else what textures had stays
        }
    }
};

// By its number.
void visitPage(benchmark::State& state) {
    Visitor player;
    int visits = 0;
    for (auto _ : state) {
        Visitor::visit("LuaScene", {state.range(0)});
        if (++visits != 10) continue;
        state.counters["nodes10"] = static_cast<double>(engine::Tally::objects);
        state.counters["MB10"] = megabytes();
    }
    state.counters["nodes"] = static_cast<double>(engine::Tally::objects);
    state.counters["MB"] = megabytes();
}

const std::pair<const char*, engine::ScreenArguments> screens[] = {
    {"MainLayerScene", {}},
    {"QXArenaScene", {}},
    {"QXWorldBossScene", {}},
    {"WjwScene", {6}},
    {"SettingScene", {}},
    {"QXMissionPanel", {}},
    {"QXMailPanle", {}},
    {"QXDailyMissionPanel", {}},
    {"QXCardChooseLayer", {}},
    {"QXArenaRTPKScene", {}},
    {"GuildScene", {}},
    {"GuildScene", {2}},
    {"FubenLayer", {}},
    {"QXWorldWarScene", {1}},
    {"JiangHunScene", {}},
    {"EquipScene", {}},
    {"QXSkillLayer", {}},
    {"QXSoulPanel", {}},
    {"QXChapterLayer", {1}},
    {"QXArenaPointsScene", {}},
    {"QXArenaLadderScene", {}},
    {"LuaScene", {1}},
    {"LuaScene", {5}},
    {"IllustratedHandbookScene", {}},
    {"CardHomeChooseScene", {}},
    {"CaiKaChooseScene", {}},
    {"BsStrengScene", {}},
    {"FriendScene", {}},
    {"AddFriendScene", {}},
    {"QXWorldScene", {}},
    {"QXDailyActivityLayer", {}},
    {"QXHelpLayer", {}},
    {"Melee", {}},
};

void goRound(benchmark::State& state) {
    Visitor player;
    int rounds = 0;
    for (auto _ : state) {
        for (const auto& [name, arguments] : screens) Visitor::visit(name, arguments);
        if (++rounds == 10) state.counters["MB10"] = megabytes();
        if (rounds == 50) state.counters["MB50"] = megabytes();
    }
    state.counters["MB"] = megabytes();
}

BENCHMARK(visitPage)->Arg(1)->Arg(5)->Arg(24)->Arg(51)->Arg(100004)->Arg(100005)->Iterations(1000)->Unit(
    benchmark::kMillisecond);
BENCHMARK(goRound)->Iterations(150)->Unit(benchmark::kMillisecond);

}  // namespace
