/*
 * Only the rectangle is kept here, and draw reads it each time, so a new one shows at the next
 * drawing.
 */
#pragma once
// Dims the screen but for a rectangle.

#include "engine/scene/layer.h"

class QXLayerHollow : public engine::Layer {
  public:
    static QXLayerHollow* create(engine::ColourA colour, const engine::Rect& hollow);
    void setHollowRect(const engine::Rect& hollow) { hollow_ = hollow; }
    void draw(engine::Renderer& renderer, const engine::Affine& world) override;

  private:
    engine::Rect hollow_;
};
