// Lists of 200 missions and 200 letters that roll by, and the servers' notices. Each frame must leave most of
// its 33 ms to the rest of the game, drawing included.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>
#include <json/json.h>

#include <chrono>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/mail/mail_panel.h"
#include "Classes/UI/mission/mission_panel.h"
#include "Classes/UI/notices/broadcast_layer.h"
#include "Classes/battle/view/loading_scene.h"
#include "Classes/battle/way_in.h"
#include "Classes/model/chapters.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/Message.pb.h"
#include "Classes/proto/mail.pb.h"
#include "engine/app/director.h"
#include "tests/support/owner.h"

namespace {

constexpr int level = 45, rows = 200;

void writeMissions() {
    Json::Value table(Json::arrayValue);
    for (int id = 1; id <= rows; ++id) {
        Json::Value row;
        row["id"] = id;
        row["type"] = MISSION_MAIN;
        row["name"] = row["target"] = "Win the stage Burnt Village";
        row["money_get"] = id;
        row["item_get"] = "{3001,2}";
        row["turn"] = "{2,4}";
        table.append(row);
    }
    models().getMissionMgr()->init(table);
    // Only ids are handed over here, so the rows that they name have to be in the table by now.
    for (int id = 1; id <= rows; ++id) models().getMissionMgr()->onAddNewMission(id);
}

void writeLetters() {
    GetMailRes list;
    list.set_rescode(1);
    for (int id = 1; id <= rows; ++id) {
        Mail& mail = *list.add_mail();
        mail.set_id(id);
        mail.set_title("The chancellery");
        mail.set_content(
            "Two lines of thanks and good wishes, which take some care to be set in rows that fit.");
        mail.set_cash(id);
        mail.mutable_items()->set_itemmodelid(3001);
    }
    models().getMailMgr()->onGetMailRes(list);
}

// Takes the first ListView among the direct children, null if there is none. The caller uses the
// result at once, so a screen measured with roll must hold its list directly.
template <class Screen>
ListView* listOn(Screen* screen) {
    for (const auto& child : screen->children())
        if (auto* list = dynamic_cast<ListView*>(child.get())) return list;
    return nullptr;
}

// GL may merely queue the drawing. Waiting for it here puts the whole cost of a frame into that
// frame's own time.
void drawFrame() {
    Owner::frames(1, true);
    glFinish();
}

// From one end to the other, a quarter of a row a frame.
template <class Screen>
void roll(benchmark::State& state, void (*write)()) {
    Owner owner(level);
    // The data is written before the screen is created, and both before the timed loop, so
    // building the list is not measured.
    write();
    Screen* screen = Screen::create();
    Owner::show(screen);
    ListView* list = listOn(screen);
    float y = list->minOffset().y;
    for (auto _ : state) {
        // Starts again at the lower end once the next step would pass 0: from -100 the offsets are
        // -65, -30 and then -100 again, since -30 + 35 is above 0.
        y = y + 35 > 0 ? list->minOffset().y : y + 35;
        list->setOffset({0, y});
        drawFrame();
    }
}

void rollMissions(benchmark::State& state) { roll<QXMissionPanel>(state, writeMissions); }
void rollLetters(benchmark::State& state) { roll<QXMailPanle>(state, writeLetters); }

void announce() {
    CMessage message;
    message.set_type(0);
    message.set_content("Han Bo has taken the Tiger Gate.");
    for (int i = 0; i < rows; ++i) models().getBroadcastMgr()->addMsg(&message);
}

void rollNotices(benchmark::State& state) {
    Owner owner(level);
    announce();
    Owner::show(BroadcastLayer::create(BroadcastLayer::Location::mainCity));
    // Nothing is moved by hand here, unlike in roll: whatever the layer does, it does by the
    // passing of frames.
    for (auto _ : state) drawFrame();
}

// A battle is prepared beside the game: no frame may keep the lines from moving on.
void rollNoticesWhileABattleLoads(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    Owner owner(level);
    // getPoint in the loop asks these chapters, so they are set up first, once and outside the
    // timing.
    ModelMgr::instance()->getChapters()->init();
    announce();
    // Kept over all iterations, so that a single slow frame in one of them shows in the result,
    // which a mean would hide.
    double longest = 0;
    for (auto _ : state) {
        engine::director().replaceScene(engine::Scene::create());  // the battle before forgets its stage
        drawFrame();
        BattleChoice battle;
        battle.stage = ModelMgr::instance()->getChapters()->getPoint(1);
        // LoadingScene::create takes no argument, so the battle has to be chosen before it.
        chooseBattle(battle);
        LoadingScene* loading = LoadingScene::create();
        loading->addChild(BroadcastLayer::create(BroadcastLayer::Location::mainCity), 1000);
        engine::director().replaceScene(loading);
        // The loop below ends at once unless the loading scene is the running one, so a frame is
        // drawn between the change and the first look. This frame is not part of the longest.
        drawFrame();
        while (engine::director().runningScene() == loading) {
            const auto begun = Clock::now();
            drawFrame();
            // The frame that ends the loading is left out: by then another scene runs, and longest
            // is to tell only of frames during which the loading still goes on.
            if (engine::director().runningScene() != loading) break;
            longest =
                std::max(longest, std::chrono::duration<double, std::milli>(Clock::now() - begun).count());
        }
    }
    state.counters["longest_frame_ms"] = longest;
}

// Real time, because a battle is prepared beside the game and waiting for it counts too. The other
// three measure the processor time of the whole process, which takes in threads that help to draw.
BENCHMARK(rollNoticesWhileABattleLoads)->Iterations(3)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(rollMissions)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(rollLetters)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(rollNotices)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
