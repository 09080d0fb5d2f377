// Laying out a text of 2,000 characters in several colours and sizes, beside measuring the same characters
// without any layout.

#include <benchmark/benchmark.h>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/qx_markup_text_box.h"
#include "engine/base/utf8.h"

namespace {

constexpr size_t characters = 2000;
constexpr float width = 400;

const std::string& sample() {
    static const std::string text = [] {
        const std::string piece =
            "<f c=red s=24 />张飞<f c=255,255,255 s=20 /> holds the bridge alone. <f c=golden u=1 "
            "/>曹操的大军"
            "<f s=20 />停在桥前，没有人敢上前一步。";
        std::string all;
        while (engine::utf8::count(all) < characters) all += piece;
        return all;
    }();
    return text;
}

void floorMeasure(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(engine::measureText(sample(), "serif", 20));
}
BENCHMARK(floorMeasure);

void layOutMarkup(benchmark::State& state) {
    const engine::Ref<QXMarkupTextBox> box = QXMarkupTextBox::create(width, {});
    for (auto _ : state) {
        box->setText(sample());
        engine::releaseFrameObjects();
    }
}
BENCHMARK(layOutMarkup);

// A frame of a fast scroll through a chat of 200 messages, all but the drawing.
void scrollChat(benchmark::State& state) {
    const std::string line = sample().substr(0, sample().find("停"));
    const engine::Ref<ListView> list = ListView::create({600, 600}, 200, 60, [&](engine::Node* row, size_t) {
        row->addChild(QXRichTextLabel::create(500, line));
    });
    const float end = list->minOffset().y;
    for (auto _ : state) {
        const float next = list->offset().y + 60;
        list->setOffset({0, next > 0 ? end : next});
        engine::releaseFrameObjects();
    }
}
BENCHMARK(scrollChat);

}  // namespace
