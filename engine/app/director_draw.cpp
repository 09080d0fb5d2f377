/*
 * Draws the running scene, then the overlay above it, within one frame of the renderer.
 */
#include "engine/app/director.h"

namespace engine {

void Director::drawFrame() {
    renderer().beginFrame(Rect({}, view_.designSize()), view_.viewport());
    if (running_) running_->visit(renderer(), {});
    if (overlay_) overlay_->visit(renderer(), {});
    renderer().endFrame();
}

}  // namespace engine
