// The talk with 200 lines, while 50 more arrive a second: less than half of one core at 30 frames a second,
// drawing included, is 16 ms a frame.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include "Classes/UI/chat/chat_layer.h"
#include "engine/app/director.h"
#include "tests/support/owner.h"

namespace {

void say(int number) {
    ChatMessage line;
    line.set_type(CHAT_TYPE_GLOBAL_SERVER);
    line.set_name("Zhou Yu");
    line.set_viplevel(number % 10);
    line.set_context("大家好！Who guards the northern pass tonight? #" + std::to_string(number));
    QXChatNet::instance()->onRcvChatMsg(line);
}

// LP_NUM_THREADS=0 in the environment keeps the drawing to one thread.
void followTheTalk(benchmark::State& state) {
    constexpr int perThreeFrames = 5;
    const Owner player(45);
    int said = 0;
    while (said < 200) say(said++);
    engine::director().replaceScene(engine::Scene::createWith(QXChatLayer::create()));
    Owner::frames(1, true);
    int frame = 0;
    for (auto _ : state) {
        for (int until = ++frame * perThreeFrames / 3 + 200; said < until;) say(said++);
        Owner::frames(1, true);
        glFinish();
    }
}
BENCHMARK(followTheTalk)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
