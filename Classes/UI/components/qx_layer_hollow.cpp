/*
 * Fills the space between the layer's edges and the hollow with a single strip, so nothing is
 * drawn inside the rectangle.
 */
#include "Classes/UI/components/qx_layer_hollow.h"

#include "engine/render/shapes.h"

QXLayerHollow* QXLayerHollow::create(engine::ColourA colour, const engine::Rect& hollow) {
    auto* layer = engine::make<QXLayerHollow>();
    layer->setColour(colour.opaque());
    layer->setOpacity(colour.a);
    layer->setHollowRect(hollow);
    return layer;
}

// A strip around the rectangle, corner by corner, that ends where it began.
void QXLayerHollow::draw(engine::Renderer& renderer, const engine::Affine& world) {
    const auto [width, height] = contentSize();
    const engine::Rect& in = hollow_;
    // Inner and outer corners alternate, and the ten points make eight triangles, two for each
    // side. The rectangle is in the layer's own coordinates and should lie within it, or the
    // triangles overlap.
    engine::Shapes(renderer, world)
        .fillStrip({in.origin,
                    {0, 0},
                    {in.right(), in.bottom()},
                    {width, 0},
                    {in.right(), in.top()},
                    {width, height},
                    {in.left(), in.top()},
                    {0, height},
                    in.origin,
                    {0, 0}},
                   tint(), blend());
}
