#include "engine/app/view.h"

#include <algorithm>

namespace engine {

void View::setFrameSize(Size pixels) {
    frame_ = pixels;
    arrange();
}

void View::setDesign(Size design, ResolutionPolicy policy) {
    design_ = design;
    policy_ = policy;
    arrange();
}

void View::arrange() {
    if (design_.width <= 0 || design_.height <= 0) return;
    const float x = frame_.width / design_.width, y = frame_.height / design_.height;
    scale_ = policy_ == ResolutionPolicy::cropToFill ? std::max(x, y) : std::min(x, y);
    const Size filled{design_.width * scale_, design_.height * scale_};
    viewport_ = {Vec2{(frame_.width - filled.width) / 2, (frame_.height - filled.height) / 2}, filled};
}

Vec2 View::toRawDesign(Vec2 pixel) const {
    // Borders are alike above and below, so the distance to the viewport is the same from either edge.
    return {(pixel.x - viewport_.left()) / scale_, (pixel.y - viewport_.bottom()) / scale_};
}

Vec2 View::toPixel(Vec2 design) const {
    return {viewport_.left() + design.x * scale_, frame_.height - (viewport_.bottom() + design.y * scale_)};
}

}  // namespace engine
