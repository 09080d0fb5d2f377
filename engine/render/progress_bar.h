#pragma once
// Shows a share of a sprite: along its sides, or as a clock hand sweeps over it. Colour, opacity and shader
// are the sprite's.

#include "engine/render/sprite.h"

namespace engine {

enum class ProgressKind { bar, radial };

class ProgressBar : public Node {
  public:
    // Null without a sprite, so that a missing picture needs one check.
    static ProgressBar* create(Sprite* sprite);

    ProgressBar();
    bool init(Sprite* sprite);

    void setPercentage(float percentage) { percentage_ = std::clamp(percentage, 0.0f, 100.0f); }
    float percentage() const { return percentage_; }
    void setKind(ProgressKind kind) { kind_ = kind; }
    ProgressKind kind() const { return kind_; }
    // Where a bar grows from, and what the radial kind turns around: 0 to 1 from the lower left.
    void setMidpoint(Vec2 midpoint) { midpoint_ = midpoint; }
    Vec2 midpoint() const { return midpoint_; }
    // How much of the width and the height depends on the percentage: (1, 0) grows sideways only.
    void setChangeRate(Vec2 rate) { changeRate_ = rate; }
    Vec2 changeRate() const { return changeRate_; }
    // The usual bar.
    void fillFromLeft() {
        kind_ = ProgressKind::bar;
        midpoint_ = {0, 0.5f};
        changeRate_ = {1, 0};
    }
    // The radial kind goes counter-clockwise.
    void setReversed(bool reversed) { reversed_ = reversed; }
    void setSprite(Sprite* sprite);
    Sprite* sprite() const { return sprite_; }

    void setColour(Colour colour) override;
    void setOpacity(int opacity) override;
    void setShader(Shader* shader) override;
    void draw(Renderer& renderer, const Affine& world) override;
    std::string shownPicture() const override { return sprite_->shownPicture(); }
    void eachKept(const Kept& tell) override;

  private:
    std::vector<Vec2> shownOutline() const;
    Ref<Sprite> sprite_;
    ProgressKind kind_ = ProgressKind::radial;
    float percentage_ = 0;
    Vec2 midpoint_{0.5f, 0.5f}, changeRate_{1, 1};
    bool reversed_ = false;
};

}  // namespace engine
