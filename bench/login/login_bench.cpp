// Taking in everything that a rich player owns, from the payloads to the models, beside parsing the payloads
// alone. A frame of the game has 33 ms.

#include <benchmark/benchmark.h>

#include "Classes/app/services.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/Container.pb.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"

namespace {

// Both totals must be multiples of goodsAPage, since pageOf() fills each page to the full: with
// 520 goods the eleventh page would run on to 550.
constexpr int cards = 1000, goodsOfAKind = 500, goodsAPage = 50;

struct Kind {
    ContainerType type;
    const char* table;
    int firstModel, models, count;
    std::vector<int> properties;  // of each one, after its model
};
const Kind kinds[] = {
    {CONTAINER_EQUIP, "equip", EQUIP_START_ID, 20, goodsOfAKind, {3, 4, 5, 6, 7, 8, 9}},
    {CONTAINER_ITEM, "item", ITEM_START_ID, 70, goodsOfAKind, {3, 4}},
    {CONTAINER_GEM, "gem", GEM_START_ID, 14, goodsOfAKind, {3, 4}},
    {CONTAINER_CHIP, "card_chip", CHIP_START_ID, 30, goodsOfAKind, {3, 4}},
    {CONTAINER_CARD, "card", CARD_START_ID, 30, cards, {3, 4, 5, 6, 7}},
};

// Runs the game's services in a directory of their own.
class Game {
  public:
    // A configuration file is made from the table of each kind before a payload is taken in,
    // because takeInEverything() expects the cards to have names.
    Game() {
        engine::files().setWritableDirectory(directory_.path());
        engine::files().setSearchDirectories({"content/files", "content"});
        engine::files().makeDirectories(QXResMgr::getJsonConfigPath());
        for (const Kind& kind : kinds)
            JsonConfig::writeJsonConfig(
                engine::files().readText("content/tables/" + std::string(kind.table) + ".json"), kind.table);
    }
    // The body of a destructor runs before the members are destroyed, so the services end while
    // their directory still exists.
    ~Game() { QXGameExit(); }

  private:
    engine::TemporaryDirectory directory_;
};

void addProperty(GoodsInfo& goods, int id, int value) {
    SinglePropInfo& property = *goods.add_proparr();
    property.set_npropid(id);
    property.set_npropvalue(value);
}

// Database ids start at 1, one above the running number. Models repeat in turn: with 30 card
// models, cards 0 and 30 share the first. The size is that of the whole container, not of this
// page.
GoodsContainer pageOf(const Kind& kind, int first) {
    GoodsContainer page;
    page.set_size(kind.count);
    page.set_ncontainertype(kind.type);
    for (int i = first; i < first + goodsAPage; ++i) {
        GoodsInfo& goods = *page.add_goodsarr();
        goods.set_dbid(i + 1);
        addProperty(goods, 1, kind.firstModel + i % kind.models);
        for (const int id : kind.properties) addProperty(goods, id, i + 1);
    }
    // True for the page that reaches the count: of 500 goods the one from 450 on, as 450 + 50 is
    // 500.
    page.set_isend(first + goodsAPage >= kind.count);
    return page;
}

// Ten pages for each of the four kinds of goods and twenty of cards, 60 frames in all, in the
// order of `kinds`.
std::vector<Frame> everything() {
    std::vector<Frame> frames;
    for (const Kind& kind : kinds)
        for (int first = 0; first < kind.count; first += goodsAPage)
            frames.push_back({MessageId::GoodsContainer, 0, writeBody(pageOf(kind, first))});
    return frames;
}

void parsePayloads(benchmark::State& state) {
    const std::vector<Frame> frames = everything();
    for (auto _ : state)
        for (const Frame& frame : frames) benchmark::DoNotOptimize(readBody<GoodsContainer>(frame.payload));
}

void takeInEverything(benchmark::State& state) {
    const Game game;
    const std::vector<Frame> frames = everything();
    const ReplyHandler* handler = findReplyHandler(MessageId::GoodsContainer);
    for (auto _ : state) {
        for (const Frame& frame : frames) handler->apply(frame);
        state.PauseTiming();
        const auto& owned = ModelMgr::instance()->getMapCardModel();
        // The size is compared first, so begin() is not read from an empty map.
        if (owned.size() != cards || owned.begin()->second->getCardName().empty())
            state.SkipWithError("cards are missing, or their table");
        // Done with the clock stopped, and needed so that the next pass again starts without
        // models instead of meeting the goods of the last one.
        ModelMgr::instance()->clear();
        state.ResumeTiming();
    }
}

}  // namespace

BENCHMARK(parsePayloads)->Unit(benchmark::kMillisecond);
BENCHMARK(takeInEverything)->Unit(benchmark::kMillisecond);
