/*
 * Turns quads and loose vertices into OpenGL ES calls. Quads gather in batch_ while their material
 * stays the same, and flush() sends them; code that changes the target, clip or mask flushes
 * first, so that waiting quads are drawn under the state they were given for. targets_ is a stack
 * with the window at the bottom, and its entries hold their own clips and masks, which
 * applyTarget() puts back into GL after a push or pop. A pass has to be begun before drawing, as
 * that creates the buffers and shaders.
 */
#include "engine/render/renderer.h"

#include <GLES2/gl2.h>

#include <cstddef>
#include <cstring>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/render/shader.h"
#include "engine/render/texture.h"

namespace engine {
namespace {

constexpr size_t maxBatch = 8192;  // quads; their corners are counted in 16 bits
constexpr size_t maxMasks = 8;     // bits of the stencil

// Indexed by the value of a BlendFactor, so the order has to follow the enum.
constexpr GLenum blendFactors[] = {
    GL_ZERO,      GL_ONE,
    GL_SRC_COLOR, GL_ONE_MINUS_SRC_COLOR,
    GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA,
    GL_DST_ALPHA, GL_ONE_MINUS_DST_ALPHA,
    GL_DST_COLOR, GL_ONE_MINUS_DST_COLOR,
};

// Indexed by the value of a Primitive; draw() also relies on the line kinds coming last.
constexpr GLenum primitives[] = {GL_TRIANGLES, GL_TRIANGLE_STRIP, GL_TRIANGLE_FAN,
                                 GL_LINES,     GL_LINE_STRIP,     GL_LINE_LOOP};

// Two triangles per quad that share a diagonal: the second quad gives 4, 5, 6 and 6, 5, 7. The
// highest index is 8192 * 4 - 1 = 32767, which fits in 16 bits.
std::vector<uint16_t> quadIndices() {
    std::vector<uint16_t> indices;
    indices.reserve(maxBatch * 6);
    for (size_t first = 0; first < maxBatch * 4; first += 4) {
        for (const size_t corner : {0, 1, 2, 2, 1, 3})
            indices.push_back(static_cast<uint16_t>(first + corner));
    }
    return indices;
}

// Stands in for a missing texture: multiplying by white leaves the vertex colour as it is, so
// plain shapes can use the textured shader.
Texture* whitePixel() {
    Image pixel;
    pixel.width = pixel.height = 1;
    pixel.rgba.assign(4, 255);
    return Texture::create(pixel);
}

void applyBlend(Blend blend) {
    const GLenum source = blendFactors[static_cast<size_t>(blend.source)];
    const GLenum destination = blendFactors[static_cast<size_t>(blend.destination)];
    // Ordinary blending would square the alpha and leave holes in canvases that are shown afterwards.
    const GLenum sourceForAlpha = blend == Blend() ? GL_ONE : source;
    // Half-transparent over opaque gives an alpha of 1 * 0.5 + 1 * 0.5 = 1 this way; with the
    // source's alpha as factor it would be 0.75.
    glBlendFuncSeparate(source, destination, sourceForAlpha, destination);
}

// Ands the colours of a quad's corners together, so a single channel below 255 leaves a zero bit.
// One tinted quad is enough to send the whole batch through the tinting shader.
bool isTinted(const std::vector<Quad>& quads) {
    return std::any_of(quads.begin(), quads.end(), [](const Quad& quad) {
        uint32_t common = ~0u;  // of all corners at once: white is all ones
        for (const Vertex& corner : quad.corners) {
            uint32_t colour = 0;
            std::memcpy(&colour, &corner.colour, sizeof colour);
            common &= colour;
        }
        return common != ~0u;
    });
}

const void* offset(size_t bytes) { return reinterpret_cast<const void*>(bytes); }

constexpr float secondsBeforeTimeWraps = 3600;  // shaders count in low precision

}  // namespace

// One target from the start, as target() takes the last entry and must not meet an empty vector.
Renderer::Renderer() : targets_(1) { batch_.reserve(maxBatch); }

Renderer::~Renderer() = default;

// The singleton may be asked for before there is a window.
void Renderer::prepare() {
    // A buffer name is never 0 once generated, so this lets applyTarget() call here each time at
    // little cost.
    if (vertexBuffer_) return;
    glGenBuffers(1, &vertexBuffer_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    for (GLuint attribute = 0; attribute < 3; ++attribute) glEnableVertexAttribArray(attribute);
    // The pointers refer to the buffer bound at this moment, so it has to be bound first. Numbers
    // 0 to 2 match those given to the attributes in link(); colour bytes are normalised, 255
    // arriving as 1.0.
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(offsetof(Vertex, x)));
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), offset(offsetof(Vertex, colour)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(offsetof(Vertex, u)));

    const std::vector<uint16_t> indices = quadIndices();
    glGenBuffers(1, &indexBuffer_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]),
                 indices.data(), GL_STATIC_DRAW);

    glEnable(GL_BLEND);
    white_ = whitePixel();
    textured_ = shaders().find(texturedShader);
    untinted_ = shaders().find(untintedShader);
    alphaTest_ = Shader::createAlphaTest();
}

// Starts again with the window as sole target, without clips or masks. The flush comes first
// because quads still waiting belong to the old target.
void Renderer::beginPass(const Rect& design, const Rect& viewport) {
    flush();
    targets_.assign(1, Target());
    target().design = design;
    target().viewport = viewport;
    if (frame_.width > 0) enterWindow();
    applyTarget();
}

void Renderer::placeFrame(Size frame, const Rect& inWindow) {
    frame_ = frame;
    frameInWindow_ = inWindow;
}

// Moves the viewport from frame pixels to window pixels and clips to the frame. With a design 400
// wide from 0, in a viewport 800 wide from 100, and a frame of 1000, a pixel is 0.5 points and the
// clip runs from -50 for 500 points. The clip has to be computed before the viewport is
// overwritten.
void Renderer::enterWindow() {
    const Rect& design = target().design;
    Rect& pixels = target().viewport;
    const float x = design.size.width / pixels.size.width, y = design.size.height / pixels.size.height;
    target().clips = {{design.left() - pixels.left() * x, design.bottom() - pixels.bottom() * y,
                       frame_.width * x, frame_.height * y}};
    // One scale, taken from the widths, serves both directions, so the frame is expected to keep
    // its proportions in the window.
    const float scale = frameInWindow_.size.width / frame_.width;
    pixels = {frameInWindow_.left() + pixels.left() * scale,
              frameInWindow_.bottom() + pixels.bottom() * scale, pixels.size.width * scale,
              pixels.size.height * scale};
}

void Renderer::beginFrame(const Rect& design, const Rect& viewport) {
    beginPass(design, viewport);
    // glClear() obeys the scissor, so it is off for the clearing and put back by applyClip().
    glDisable(GL_SCISSOR_TEST);  // the window's borders, too
    clear({0, 0, 0, 255});
    applyClip();
    // Reset after beginPass(), whose flush may still count a call for earlier quads.
    drawCalls_ = 0;
}

void Renderer::endFrame() { flush(); }

void Renderer::draw(const Material& material, const Quad* quads, size_t count) {
    // The flush must precede the assignment, since flush() draws with material_.
    if (!(material == material_)) {
        flush();
        material_ = material;
    }
    if (count == 1 && batch_.size() < maxBatch) return batch_.push_back(*quads);  // most sprites
    // Splits what exceeds the batch: 10000 quads on an empty batch send 8192 and leave 1808
    // waiting.
    while (count > 0) {
        if (batch_.size() == maxBatch) flush();
        const size_t part = std::min(count, maxBatch - batch_.size());
        batch_.insert(batch_.end(), quads, quads + part);
        quads += part;
        count -= part;
    }
}

void Renderer::draw(const Material& material, Primitive primitive, const Vertex* vertices, size_t count,
                    float lineWidth) {
    if (count == 0) return;
    // Keeps the drawing order, and empties the batch before the shared vertex buffer is filled
    // with other data.
    flush();
    useMaterial(material, true);
    if (primitive >= Primitive::lines) {
        // The width is given in design points, GL wants pixels.
        glLineWidth(std::max(1.0f, lineWidth * target().viewport.size.width / target().design.size.width));
    }
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * sizeof(Vertex)), vertices, GL_STREAM_DRAW);
    glDrawArrays(primitives[static_cast<size_t>(primitive)], 0, static_cast<GLsizei>(count));
    ++drawCalls_;
}

void Renderer::draw(const Texture* picture, Vec2 at, const Affine& world, ColourA tint) {
    if (!picture) return;
    const Size size = picture->size();
    Quad quad;
    for (int i = 0; i < 4; ++i) {
        // Corners 0 to 3 follow the order of Quad. The picture's first row is its top, hence v = 1
        // - up: corner 2, the upper left, gets v = 0.
        const float right = i % 2 ? 1.0f : 0.0f, up = i < 2 ? 0.0f : 1.0f;
        const Vec2 corner = world.apply(at + Vec2{right * size.width, up * size.height});
        quad.corners[i] = {corner.x, corner.y, tint, right, 1 - up};
    }
    draw({picture, nullptr, picture->premultiplied() ? premultipliedBlend : Blend()}, &quad, 1);
}

void Renderer::flush() {
    if (batch_.empty()) return;
    useMaterial(material_, isTinted(batch_));
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(batch_.size() * sizeof(Quad)), batch_.data(),
                 GL_STREAM_DRAW);
    // The null pointer is an offset of 0 into the bound index buffer, whose first six indices per
    // quad suffice for a batch of any size.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch_.size() * 6), GL_UNSIGNED_SHORT, nullptr);
    ++drawCalls_;
    batch_.clear();
}

void Renderer::useMaterial(const Material& material, bool tinted) {
    const Texture* texture = material.texture ? material.texture : white_.get();
    glBindTexture(GL_TEXTURE_2D, texture->handle());
    const Shader* standard = (tinted ? textured_ : untinted_).get();
    const Shader* wanted = material.shader ? material.shader : standard;
    // An opaque, untinted picture with ordinary blending replaces what is below it, so it can be
    // copied without reading the destination.
    const bool covers = wanted == untinted_ && texture->opaque() && material.blend == Blend();
    applyBlend(covers ? Blend{BlendFactor::one, BlendFactor::zero} : material.blend);
    // While a mask is being drawn the alpha test replaces even the material's own shader, as
    // discarded pixels must not reach the stencil.
    useShader(alphaThreshold_ < 0 ? *wanted : *alphaTest_);
}

void Renderer::useShader(const Shader& shader) {
    // Uniforms are set only when the shader changes. Whatever alters the visible rectangle or the
    // threshold must therefore reset shaderInUse_, as applyMasks() does.
    if (shaderInUse_ == &shader) return;
    shaderInUse_ = &shader;
    const Rect& seen = target().design;
    const float x = 2 / seen.size.width, y = 2 / seen.size.height;
    // Wrapped as an integer, before precision is lost: 3725000 ms become 125 s.
    const auto milliseconds = clock().milliseconds() % static_cast<int64_t>(secondsBeforeTimeWraps * 1000);
    // Column by column, mapping the visible rectangle to -1 to 1. For left = 100 and width = 400,
    // x is 0.005 and the shift -1.5, so 100 lands on -1 and 500 on 1.
    shader.use({{x, 0, 0, 0, 0, y, 0, 0, 0, 0, 1, 0, -1 - x * seen.left(), -1 - y * seen.bottom(), 0, 1},
                static_cast<float>(milliseconds) / 1000,
                alphaThreshold_});
}

void Renderer::clear(ColourA colour) {
    flush();
    glClearColor(colour.r / 255.0f, colour.g / 255.0f, colour.b / 255.0f, colour.a / 255.0f);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::pushClip(const Rect& rect) {
    flush();
    // Stored already cut to the outer clip, so popClip() only has to drop the last entry.
    target().clips.push_back(isClipping() ? clip().intersection(rect) : rect);
    applyClip();
}

void Renderer::popClip() {
    flush();
    target().clips.pop_back();
    applyClip();
}

void Renderer::applyClip() {
    if (!isClipping()) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    const Rect &rect = clip(), &seen = target().design, &pixels = target().viewport;
    const float scaleX = pixels.size.width / seen.size.width, scaleY = pixels.size.height / seen.size.height;
    const auto column = [&](float x) {
        return static_cast<GLint>(std::lround(pixels.left() + (x - seen.left()) * scaleX));
    };
    const auto row = [&](float y) {
        return static_cast<GLint>(std::lround(pixels.bottom() + (y - seen.bottom()) * scaleY));
    };
    // Edges are rounded, not sizes, so neighbouring clips meet without gap or overlap: at 1.5
    // pixels a point, 0 to 1 and 1 to 2 become pixels 0 to 2 and 2 to 3. A negative size would be
    // a GL error, hence the lower bound of 0.
    const GLint left = column(rect.left()), bottom = row(rect.bottom());
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, std::max(0, column(rect.right()) - left), std::max(0, row(rect.top()) - bottom));
}

void Renderer::beginMask(float alphaThreshold) {
    flush();
    // Only the window itself lacks a stencil; pushed targets bring their own, so nested masks stay
    // on the same picture.
    if (targets_.size() == 1) pushTargetForMasks();
    target().masks.push_back({alphaThreshold});
    applyMasks();
    glClearStencil(0);
    glClear(GL_STENCIL_BUFFER_BIT);  // only the new mask's own bit can be written now
}

void Renderer::showMasked(bool inverted) {
    flush();
    target().masks.back().drawing = false;
    target().masks.back().inverted = inverted;
    applyMasks();
}

void Renderer::endMask() {
    // What was drawn inside the mask has to go out before its bit is no longer tested.
    flush();
    target().masks.pop_back();
    applyMasks();
    if (target().isForMasks && target().masks.empty()) popTargetForMasks();
}

// The picture has as many pixels as the viewport and is reused until that size changes. It starts
// without clips; those of the window apply when the picture is drawn back.
void Renderer::pushTargetForMasks() {
    const Rect design = target().design;
    const auto width = static_cast<int>(target().viewport.size.width),
               height = static_cast<int>(target().viewport.size.height);
    const Size pixels{static_cast<float>(width), static_cast<float>(height)};
    if (!masked_ || !(masked_->size() == pixels)) masked_ = Texture::createTarget(width, height);
    pushTarget(masked_, design);
    target().isForMasks = true;
    clear({0, 0, 0, 0});
}

void Renderer::popTargetForMasks() {
    popTarget();
    const Rect& all = target().design;
    // Unlike a loaded picture, a drawn one has its bottom row first, so v is 0 at the bottom. The
    // quad may wait in the batch, since beginMask() flushes before masked_ is replaced or cleared.
    const Quad quad{{{all.left(), all.bottom(), {}, 0, 0},
                     {all.right(), all.bottom(), {}, 1, 0},
                     {all.left(), all.top(), {}, 0, 1},
                     {all.right(), all.top(), {}, 1, 1}}};
    draw({masked_, nullptr, premultipliedBlend}, &quad, 1);
}

// Each mask has its bit in the stencil: masks that are ready are tested, the innermost unready one is
// written.
void Renderer::applyMasks() {
    GLuint tested = 0, wanted = 0, written = 0;
    alphaThreshold_ = -1;
    const std::vector<Mask>& masks = target().masks;
    for (size_t i = 0; i < std::min(masks.size(), maxMasks); ++i) {
        const GLuint bit = 1u << i;
        if (masks[i].drawing) {
            written = bit;
            alphaThreshold_ = masks[i].alphaThreshold;
        } else {
            tested |= bit;
            if (!masks[i].inverted) wanted |= bit;
        }
    }
    // A mask in the making leaves its trace in the stencil alone.
    const GLboolean visible = written == 0;
    glColorMask(visible, visible, visible, visible);
    (masks.empty() ? glDisable : glEnable)(GL_STENCIL_TEST);
    // The reference serves both the comparison, which sees just the tested bits, and GL_REPLACE,
    // which writes just the written one. With mask 0 ready, mask 1 ready and inverted and mask 2
    // being drawn, tested is 3, wanted 1 and written 4: pixels inside mask 0 and outside mask 1
    // get bit 4.
    glStencilFunc(tested ? GL_EQUAL : GL_ALWAYS, static_cast<GLint>(wanted | written), tested);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    glStencilMask(written);
    // Makes useShader() send the uniforms again, with the present threshold and target.
    shaderInUse_ = nullptr;
}

void Renderer::pushTarget(Texture* texture, Size size) { pushTarget(texture, Rect({}, size)); }

void Renderer::pushTarget(const Texture* texture, const Rect& design) {
    flush();
    const Size pixels = texture->size();
    Target next;
    next.design = design;
    next.viewport = {{}, pixels};
    glGenFramebuffers(1, &next.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, next.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->handle(), 0);
    glGenRenderbuffers(1, &next.stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, next.stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, static_cast<GLsizei>(pixels.width),
                          static_cast<GLsizei>(pixels.height));
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, next.stencil);
    // The target is pushed even so, which keeps popTarget() paired with it.
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        log("renderer: cannot draw into a texture of this size");
    }
    targets_.push_back(std::move(next));
    applyTarget();
}

void Renderer::popTarget() {
    // Must happen while the framebuffer still exists. The texture outlives it and keeps the
    // pixels.
    flush();
    glDeleteFramebuffers(1, &target().framebuffer);
    glDeleteRenderbuffers(1, &target().stencil);
    targets_.pop_back();
    applyTarget();
}

void Renderer::applyTarget() {
    prepare();
    const Rect& pixels = target().viewport;
    glBindFramebuffer(GL_FRAMEBUFFER, target().framebuffer);
    glViewport(static_cast<GLint>(pixels.left()), static_cast<GLint>(pixels.bottom()),
               static_cast<GLsizei>(pixels.size.width), static_cast<GLsizei>(pixels.size.height));
    // Scissor, colour mask and stencil state are shared by all framebuffers, so they are set anew
    // for this target.
    applyClip();
    applyMasks();
}

// Never destroyed, so code that runs at program exit can still call it.
Renderer& renderer() {
    static Renderer& shared = *new Renderer;
    return shared;
}

}  // namespace engine
