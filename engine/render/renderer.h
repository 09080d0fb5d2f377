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

// For pictures whose colours are already multiplied by their alpha.
inline constexpr Blend premultipliedBlend{BlendFactor::one, BlendFactor::oneMinusSourceAlpha};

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

    // The frame's pixels are shown larger or smaller in this part of the window, and nothing around it.
    void placeFrame(Size frame, const Rect& inWindow);

    // `design` is the visible rectangle in design points; `viewport` the frame's pixels that it fills.
    void beginFrame(const Rect& design, const Rect& viewport);
    // Another part of the same frame, over what is there.
    void beginPass(const Rect& design, const Rect& viewport);
    void endFrame();

    // Positions are in design points, already transformed.
    void draw(const Material& material, const Quad* quads, size_t count);
    void draw(const Material& material, Primitive primitive, const Vertex* vertices, size_t count,
              float lineWidth = 1);
    // A whole picture with its lower left corner at a point, for nodes that draw without children. `world` is
    // what the node's draw() was given.
    void draw(const Texture* picture, Vec2 at, const Affine& world, ColourA tint = {255, 255, 255, 255});
    // Sends what is collected; needed only before touching GL directly.
    void flush();

    // Clipping in design points; a nested rectangle is cut to the outer one. Put back with popClip().
    void pushClip(const Rect& rect);
    void popClip();
    bool isClipping() const { return !target().clips.empty(); }
    Rect clip() const { return isClipping() ? target().clips.back() : Rect(); }

    // Clipping to shapes, at most eight deep. What is drawn up to showMasked() makes the mask, where its
    // alpha is above the threshold; what follows up to endMask() shows inside it only, or outside it only.
    // The window has no stencil for this, as software graphics then draw everything else many times as fast:
    // what is masked there is drawn on a picture of its own first.
    void beginMask(float alphaThreshold);
    void showMasked(bool inverted);
    void endMask();

    // Everything until popTarget() goes into the texture, whose size in points is `size`.
    void pushTarget(Texture* target, Size size);
    void popTarget();
    void clear(ColourA colour);

    // Draw calls since beginFrame.
    int drawCalls() const { return drawCalls_; }

  private:
    struct Mask {
        float alphaThreshold;
        bool drawing = true, inverted = false;
    };
    struct Target {
        Rect design, viewport;
        unsigned framebuffer = 0, stencil = 0;
        bool isForMasks = false;
        std::vector<Rect> clips;
        std::vector<Mask> masks;
    };
    const Target& target() const { return targets_.back(); }
    Target& target() { return targets_.back(); }
    void pushTarget(const Texture* texture, const Rect& design);
    void pushTargetForMasks();
    void popTargetForMasks();
    void enterWindow();
    void prepare();
    void applyTarget();
    void applyClip();
    void applyMasks();
    void useMaterial(const Material& material, bool tinted);
    void useShader(const Shader& shader);

    Size frame_;  // none: the window's pixels are the frame's
    Rect frameInWindow_;
    std::vector<Quad> batch_;
    Material material_;
    std::vector<Target> targets_;  // the window, then what is drawn into at present
    const Shader* shaderInUse_ = nullptr;
    float alphaThreshold_ = -1;  // that of the mask being drawn; negative: none
    int drawCalls_ = 0;
    unsigned vertexBuffer_ = 0, indexBuffer_ = 0;
    Ref<Texture> white_, masked_;
    Ref<Shader> textured_, untinted_, alphaTest_;
};

Renderer& renderer();

}  // namespace engine
