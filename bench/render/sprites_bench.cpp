// What the scene tree and the renderer cost on top of the graphics library itself: the same moving quads,
// once as sprites and once as bare draw calls.

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <vector>

#include "engine/app/window.h"
#include "engine/render/sprite.h"

namespace {

using namespace engine;

constexpr int textureCount = 20, runLength = 100;
constexpr float side = 4;
constexpr Size frameSize{1024, 768};
const Rect frameArea({}, frameSize);

Vec2 place(int index, int frame) {
    return {static_cast<float>((index * 37 + frame) % 1020), static_cast<float>((index * 91 + frame) % 764)};
}

std::vector<Ref<Texture>> makeTextures() {
    Image image;
    image.width = image.height = static_cast<int>(side);
    image.rgba.assign(4 * 4 * 4, 200);
    std::vector<Ref<Texture>> made;
    for (int i = 0; i < textureCount; ++i) made.emplace_back(Texture::create(image));
    return made;
}

void sprites(benchmark::State& state) {
    const std::vector<Ref<Texture>> textures = makeTextures();
    const Ref<Node> scene = Node::create();
    std::vector<Sprite*> moving;
    for (int i = 0; i < textureCount * runLength; ++i) {
        moving.push_back(Sprite::createWith(textures[static_cast<size_t>(i / runLength)]));
        moving.back()->setAnchor({});  // else some are cut by the edges, which costs the driver more
        scene->addChild(moving.back());
    }
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        for (size_t i = 0; i < moving.size(); ++i) moving[i]->setPosition(place(static_cast<int>(i), frame));
        renderer().beginFrame(frameArea, frameArea);
        scene->visit(renderer(), {});
        renderer().endFrame();
        glFinish();
    }
    if (renderer().drawCalls() != textureCount) state.SkipWithError("sprites of one texture were not joined");
    releaseFrameObjects();
}

void bareDrawCalls(benchmark::State& state) {
    const std::vector<Ref<Texture>> textures = makeTextures();
    // Begins as the renderer does, which leaves its buffers, indices and standard shader in use.
    renderer().beginFrame(frameArea, frameArea);
    const Quad quad{};
    renderer().draw({textures[0], nullptr, {}}, &quad, 1);
    renderer().endFrame();
    std::vector<Quad> quads(runLength);
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        glClear(GL_COLOR_BUFFER_BIT);
        for (int run = 0; run < textureCount; ++run) {
            for (int i = 0; i < runLength; ++i) {
                const Vec2 at = place(run * runLength + i, frame);
                quads[static_cast<size_t>(i)] = {{{at.x, at.y, {}, 0, 1},
                                                  {at.x + side, at.y, {}, 1, 1},
                                                  {at.x, at.y + side, {}, 0, 0},
                                                  {at.x + side, at.y + side, {}, 1, 0}}};
            }
            glBindTexture(GL_TEXTURE_2D, textures[static_cast<size_t>(run)]->handle());
            glBufferData(GL_ARRAY_BUFFER, sizeof(Quad) * runLength, quads.data(), GL_STREAM_DRAW);
            glDrawElements(GL_TRIANGLES, runLength * 6, GL_UNSIGNED_SHORT, nullptr);
        }
        glFinish();
    }
    releaseFrameObjects();
}

BENCHMARK(bareDrawCalls)->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCHMARK(sprites)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace

int main(int count, char** arguments) {
    // The software driver frees and takes the same memory every frame; given back to the system each time,
    // its page faults would drown what is measured. In the game loaded pictures have long raised this
    // threshold.
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    const auto window = Window::open("bench", frameSize, WindowMode::headless);
    if (!window) return 1;
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
