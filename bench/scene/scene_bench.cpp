// A frame with 10,000 running actions and timers must stay under 2 ms.

#include <benchmark/benchmark.h>

#include "engine/action/actions.h"
#include "engine/app/director.h"

namespace engine {
namespace {

constexpr int actors = 5000;  // each with one action and one timer
constexpr float frameSeconds = 1.0f / 30;

void BusyStage(benchmark::State& state) {
    Scene* scene = Scene::create();
    for (int i = 0; i < actors; ++i) {
        Node* actor = Node::create();
        actor->runAction(repeatForever(sequence({moveBy(1, {1, 0}), moveBy(1, {-1, 0})})));
        actor->schedule("tick", 0.5f, [](float) {});
        scene->addChild(actor);
    }
    director().runScene(scene);
    director().advance(frameSeconds);
    for (auto _ : state) director().advance(frameSeconds);
    director().shutDown();
}
BENCHMARK(BusyStage)->Unit(benchmark::kMillisecond);

// The floor: moving as many points by hand.
void BareMovement(benchmark::State& state) {
    std::vector<Ref<Node>> nodes;
    for (int i = 0; i < actors; ++i) nodes.emplace_back(Node::create());
    releaseFrameObjects();
    for (auto _ : state) {
        for (const Ref<Node>& node : nodes) node->setPosition(node->position() + Vec2{frameSeconds, 0});
    }
}
BENCHMARK(BareMovement)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
