#pragma once
// Collects quads in drawing order and sends those that share texture, shader and blend in one call.

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/object.h"

namespace engine {

class Shader;
class Texture;

enum class BlendFactor : uint8_t {
    zero,
    one,
    sourceColour,
    oneMinusSourceColour,
    sourceAlpha,
    oneMinusSourceAlpha,
    destinationAlpha,
    oneMinusDestinationAlpha,
    destinationColour,
    oneMinusDestinationColour
};

struct Blend {
    BlendFactor source = BlendFactor::sourceAlpha;
    BlendFactor destination = BlendFactor::oneMinusSourceAlpha;
    friend bool operator==(Blend a, Blend b) {
        return a.source == b.source && a.destination == b.destination;
    }
};

struct Vertex {
    float x, y;
    ColourA colour;
    float u, v;
};

// Lower left, lower right, upper left, upper right.
struct Quad {
    Vertex corners[4];
};

// How to draw; null texture: plain colour, null shader: the standard one for that case.
struct Material {
    const Texture* texture = nullptr;
    Shader* shader = nullptr;
    Blend blend;
    friend bool operator==(const Material& a, const Material& b) {
        return a.texture == b.texture && a.shader == b.shader && a.blend == b.blend;
    }
};

enum class Primitive { triangles, triangleStrip, triangleFan, lines, lineStrip, lineLoop };

class Renderer {
  public:
    Renderer();
    ~Renderer();

    // `design` is the visible rectangle in design points; `viewport` the pixels that it fills.
    void beginFrame(const Rect& design, const Rect& viewport, Size framePixels);
    void endFrame();

    // Positions are in design points, already transformed.
    void draw(const Material& material, const Quad* quads, size_t count);
    void draw(const Material& material, Primitive primitive, const Vertex* vertices, size_t count,
              float lineWidth = 1);
    // Sends what is collected; needed only before touching GL directly.
    void flush();

    // Clipping in design points; a nested rectangle is cut to the outer one. Put back with popClip().
    void pushClip(const Rect& rect);
    void popClip();
    bool isClipping() const { return !clips_.empty(); }
    Rect clip() const { return clips_.empty() ? Rect() : clips_.back(); }

    // Everything until popTarget() goes into the texture, whose size in points is `size`.
    void pushTarget(Texture* target, Size size);
    void popTarget();

    // Draw calls since beginFrame.
    int drawCalls() const { return drawCalls_; }

  private:
    struct Target {
        Rect design, viewport;
        Size pixels;
        unsigned framebuffer = 0;
        std::vector<Rect> outerClips;
    };
    void applyClip();
    void applyTarget(const Target& target);
    void useMaterial(const Material& material);

    std::vector<Quad> batch_;
    Material material_;
    std::vector<Rect> clips_;
    std::vector<Target> targets_;
    int drawCalls_ = 0;
    unsigned vertexBuffer_ = 0, indexBuffer_ = 0;
};

Renderer& renderer();

}  // namespace engine
