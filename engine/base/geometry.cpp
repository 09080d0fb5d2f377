/*
 * Inverts a transform and finds the upright box around a transformed rectangle.
 */
#include "engine/base/geometry.h"

namespace engine {

Affine Affine::inverse() const {
    const float determinant = a * d - b * c;
    if (determinant == 0) return {};
    const float k = 1 / determinant;
    // The last two entries undo the translation: with a = d = 2 and tx = 6, k is 0.25 and the new
    // tx is -3.
    return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
}

Rect Affine::apply(const Rect& rect) const {
    const Vec2 corners[] = {apply(Vec2{rect.left(), rect.bottom()}), apply(Vec2{rect.right(), rect.bottom()}),
                            apply(Vec2{rect.left(), rect.top()}), apply(Vec2{rect.right(), rect.top()})};
    // A rotation or mirroring can make another corner the lowest, so all four are compared.
    Vec2 low = corners[0], high = corners[0];
    for (const Vec2 corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low, Size{high.x - low.x, high.y - low.y}};
}

}  // namespace engine
