#pragma once
// How the design area lies on the screen: frame pixels, design points, and the policy that joins them.

#include "engine/base/geometry.h"

namespace engine {

enum class ResolutionPolicy {
    cropToFill = 1,  // the design area fills the frame, what hangs over is cut
    showAll = 2      // everything is seen, with borders
};

class View {
  public:
    void setFrameSize(Size pixels);
    Size frameSize() const { return frame_; }
    void setDesign(Size design, ResolutionPolicy policy);
    Size designSize() const { return design_; }
    ResolutionPolicy policy() const { return policy_; }

    // Pixels for one design point.
    float scale() const { return scale_; }
    // The design area in frame pixels from the lower left; larger than the frame when cropped.
    Rect viewport() const { return viewport_; }
    // Frame pixels from the top left to design points from the top left.
    Vec2 toRawDesign(Vec2 pixel) const;
    // Design points from the lower left to frame pixels from the top left.
    Vec2 toPixel(Vec2 design) const;

  private:
    void arrange();
    Size frame_{1024, 768}, design_{1024, 768};
    ResolutionPolicy policy_ = ResolutionPolicy::showAll;
    float scale_ = 1;
    Rect viewport_{0, 0, 1024, 768};
};

}  // namespace engine
