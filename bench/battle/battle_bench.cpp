// A step of a large battle must take less than a hundredth of the time that it shows, and a search must cost
// little more than touching the cells it visits.

#include <benchmark/benchmark.h>

#include "engine/map/tile_map.h"
#include "tests/support/field.h"

namespace {

class Melee : public Field {
  public:
    // Three sides with ten squads each, every kind of soldier, all at once in the middle of the field.
    Melee() {
        fight(
            "Chapter7.losetable = {PlayerStrongholdNum = -1}; Chapter7.wintable = {PlayerStrongholdNum = 9}");
        constexpr int soldiers[] = {1, 5, 9, 13, 17, 3, 7, 11, 15, 19};
        for (int i = 0; i < 30; ++i) {
            const auto owner = static_cast<OWNER>(i % 3);
            const Vec2 place = {owner == OWNER_ENEMY ? 290.0f : 210.0f, static_cast<float>(20 + i * 7)};
            const engine::Ref<CardModel> leader = general(100, 100000000);
            squad(owner, owner == OWNER_ALLY ? 0 : soldiers[i / 3], place, leader);
        }
        for (const auto& one : battle->squads())
            for (const auto& soldier : one->soldiers()) {
                soldier->setHpMax(100000000);
                soldier->setHp(100000000);
            }
        run(20);
    }
    void TestBody() override {}
    void step() { battle->step(); }
    int fighting() const {
        const auto& all = battle->squads();
        return static_cast<int>(
            std::count_if(all.begin(), all.end(), [](const auto& one) { return one->isFight(); }));
    }
    int figures() const {
        size_t count = 0;
        for (const auto& one : battle->squads()) count += one->soldiers().size() + (one->hero() ? 1 : 0);
        return static_cast<int>(count);
    }
};

void largestBattle(benchmark::State& state) {
    Melee melee;
    for (auto _ : state) melee.step();
    state.counters["fighting"] = melee.fighting();
    state.counters["figures"] = melee.figures();
    state.counters["times_faster"] =
        benchmark::Counter(Battle::tick, benchmark::Counter::kIsIterationInvariantRate);
}
BENCHMARK(largestBattle)->Unit(benchmark::kMicrosecond);

// Thirty squads sent into land behind walls must cost no frame.
class Walled : public Field {
  public:
    Walled() {
        std::vector<std::string> ground(rows, std::string(columns, '.'));
        for (int row = 0; row < rows; ++row) ground[row][30] = '#';
        open("Chapter7.losetable = {PlayerStrongholdNum = -1}; Chapter7.wintable = {PlayerStrongholdNum = 9}",
             ground);
        battle->startFight();
        for (int i = 0; i < 30; ++i)
            all.push_back(squad(OWNER_PLAYER, 1, {100, static_cast<float>(20 + i * 7)}));
    }
    void TestBody() override {}
    bool send() { return battle->order(all, {400, 40}); }

  private:
    std::vector<Squad*> all;
};

void orderIntoWalledLand(benchmark::State& state) {
    Walled field;
    for (auto _ : state)
        if (field.send()) state.SkipWithError("somebody found a way");
    state.counters["part_of_frame"] = benchmark::Counter(
        Battle::tick, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}
BENCHMARK(orderIntoWalledLand)->Unit(benchmark::kMicrosecond);

constexpr int side = 256;  // cells of the largest map

// From corner to corner, over open ground or round a wall that leaves one door at the wrong end.
void findPath(benchmark::State& state) {
    std::vector<uint32_t> tiles(side * side, 1);
    for (int row = 0; row < side - 1 && state.range(0); ++row) tiles[row * side + side - 8] = 0;
    QXPathFind paths;
    const engine::TileLayer ground("path", side, side, tiles);
    paths.initMapByTMXLayer(&ground, side, side, {QXPathFind::cellSize, QXPathFind::cellSize});
    constexpr float last = side * QXPathFind::cellSize - 1;
    paths.setStartPointInMap({0, last});
    paths.setAimPointInMap({last, last});
    for (auto _ : state) benchmark::DoNotOptimize(paths.findPath());
}
BENCHMARK(findPath)->ArgName("wall")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// What a search of every cell cannot do without: looking at the eight around each.
void touchCells(benchmark::State& state) {
    std::vector<PATH_NODE> nodes(side * side);
    for (auto _ : state) {
        for (int cell = side + 1; cell < side * (side - 1) - 1; ++cell)
            for (const int next : {-side - 1, -side, -side + 1, -1, 1, side - 1, side, side + 1})
                nodes[cell].G += nodes[cell + next].H;
        benchmark::DoNotOptimize(nodes.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(touchCells)->Unit(benchmark::kMicrosecond);

}  // namespace
