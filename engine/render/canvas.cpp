/*
 * Draws into a texture by making it the renderer's target from begin() to end(), which must come
 * in pairs.
 */
#include "engine/render/canvas.h"

#include "engine/render/renderer.h"

namespace engine {

Canvas* Canvas::create(Size size) { return make<Canvas>(size); }

bool Canvas::init(Size size) {
    // Rounded up to whole pixels, so 10.2 by 5 becomes 11 by 5.
    size_ = {std::ceil(size.width), std::ceil(size.height)};
    texture_ = Texture::createTarget(static_cast<int>(size_.width), static_cast<int>(size_.height));
    return texture_ != nullptr;
}

void Canvas::begin() { renderer().pushTarget(texture_, size_); }

void Canvas::clear(ColourA colour) { renderer().clear(colour); }

void Canvas::end() { renderer().popTarget(); }

}  // namespace engine
