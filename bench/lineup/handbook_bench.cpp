// The handbook with 200 generals, thrown up and down without a rest. It must scroll at 30 frames a second,
// drawing included, also while the generals' pictures arrive and are unpacked beside it.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/handbook/illustrated_handbook.h"
#include "Classes/config/download_tag.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/stored_group.h"
#include "engine/base/notices.h"
#include "engine/base/worker.h"
#include "engine/io/files.h"
#include "tests/support/owner.h"

namespace {

constexpr int generals = 200, drawn = 30, framesForPicture = 3;
constexpr unsigned firstArt = 1001;

// The thirty of the game again and again.
void writeManyGenerals() {
    const Json::Value known = JsonConfig::instance()->readJsonConfig("card", true);
    Json::Value all(Json::arrayValue);
    for (int i = 0; i < generals + 2; ++i) {
        all.append(known[i % drawn]);
        // The copied row still has the id of its model, so each gets its own: i = 31 repeats the
        // second general under the id 32.
        all[i]["id"] = i + 1;
    }
    JsonConfig::writeJsonConfig(all.toStyledString(), "card");
    // The instance has already read "card" above and must learn that the table is another one now.
    JsonConfig::instance()->tableChanged("card");
}

StoredGroup artGroup(int general) {
    DOWNLOAD_TAG download;
    download.kind = Download::resource;
    // Generals count from 0 here: 0 has the art 1001, 29 the art 1030. The archives' names count
    // from 1.
    download.id = firstArt + static_cast<unsigned>(general);
    return QXResMgr::storedGroup(download);
}

void forgetPictures() {
    for (int general = 0; general < drawn; ++general) {
        const StoredGroup group = artGroup(general);
        engine::files().remove(group.mark + std::to_string(group.version));
    }
}

void bringPicture(int general) {
    const std::string archive =
        CONTENT "/download/plix/mirv/encoderesuniversal_en/pic/card/" + std::to_string(general + 1) + ".zip";
    // Group and path are captured by value, since this function may have returned before they are
    // used. The second function comes after the first and posts the art's id, not the general's
    // number.
    engine::worker().run(
        [group = artGroup(general), archive] { return group.keep(engine::files().read(archive)); },
        [general](bool) {
            engine::notices().post("NOTIFY_DOWNLOAD_OK", firstArt + static_cast<unsigned>(general));
        });
}

void scrollHandbook(benchmark::State& state) {
    constexpr float speed = 40;
    const bool arriving = state.range(0) != 0;
    Owner owner(45);
    writeManyGenerals();
    // Must come before the handbook is created, so that it starts without the pictures.
    if (arriving) forgetPictures();
    auto* handbook = IllustratedHandbookView::create(false);
    Owner::show(handbook);
    Owner::frames(1, true);  // shaders are built when a process first draws
    engine::ScrollView* list = handbook->list();
    float way = speed;
    int frame = 0;
    double longest = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        // Every third frame brings one: frames 0, 3 and so on up to 87 bring the generals 0 to 29.
        // The other 212 frames of the 300 only scroll.
        if (arriving && frame % framesForPicture == 0 && frame / framesForPicture < drawn)
            bringPicture(frame / framesForPicture);
        ++frame;
        const engine::Vec2 next = list->offset() + engine::Vec2{0, way};
        // Past an end inRange gives back the end itself: the list stops there for this frame and
        // runs the other way from the next.
        if (list->inRange(next).y != next.y) way = -way;
        list->setOffset(list->inRange(next));
        Owner::frames(1, true);
        glFinish();
        // Covers the start of a picture's arrival, the scrolling and the finished drawing. The
        // library reports a mean, in which one frame that stutters would be lost.
        longest = std::max(
            longest,
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    state.counters["longest_ms"] = longest;
}

// The count is fixed so that all pictures are sent for within the run, which takes 88 frames.
BENCHMARK(scrollHandbook)
    ->ArgName("pictures_arrive")
    ->Arg(0)
    ->Arg(1)
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
