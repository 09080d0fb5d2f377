/*
 * Draws one general of a replay and keeps no fight state of its own beyond a short tint after a
 * blow. The owner calls follow() each frame to copy position, order and picture from the entity,
 * and flinch() when he is struck. Once the entity is no longer visible, the view fades out where
 * it stands.
 */
#include "Classes/UI/replay/general_view.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/battle/replay/fight_replay.h"
#include "engine/render/shapes.h"

namespace {

constexpr engine::Rect life = {-26, -9, 52, 6};
constexpr Vec2 crownAt[] = {{-37, -6}, {37, -6}};  // away from the enemy
constexpr engine::ColourA dark = {12, 8, 10, 200}, lifeOf[] = {{96, 220, 96, 255}, {236, 72, 52, 255}};

}  // namespace

// The general must be set before follow(0), which places the figure at once so that the first
// frame does not show it at the origin. If no figure can be made, the ground and the life bar
// still appear.
bool GeneralView::init(QXPVPEntity& general) {
    general_ = &general;
    const bool champion = general.isAvatar();
    const char* ground = general.getPVPOwner() == PVP_ATTACKER ? "ui/pvp/jiao_0.png" : "ui/pvp/jiao_1.png";
    addPicture(this, {ground, {0, 4}, noTag, -1});
    if ((figure_ = GeneralFigure::create(general.figure()))) {
        figure_->setScale(general.zoom());
        addChild(figure_);
    }
    if (champion) addPicture(this, {"ui/pvp/zhujiang.png", crownAt[general.getPVPOwner()]});
    follow(0);
    return true;
}

// Copies the general's state into the view. The lower he stands on the field, the higher his
// drawing order, so he covers those behind him.
void GeneralView::follow(float seconds) {
    constexpr int inTheLight = 2000;
    constexpr engine::Colour hurt = {255, 110, 90};
    if (!general_->visible()) return layDown(seconds);
    const Vec2 at = general_->getPosition();
    setPosition(at);
    setZ(general_->inSpotlight() ? inTheLight : static_cast<int>(FightReplay::field.height - at.y));
    if (!figure_) return;
    pain_ -= seconds;
    figure_->setColour(pain_ > 0 ? hurt : engine::Colour{});
    figure_->follow(general_->picture(), general_->facesLeft());
}

// Each new blow starts the 0.15 seconds of tint afresh; follow() counts them down.
void GeneralView::flinch() { pain_ = 0.15f; }

// The fight is done with him, the eye is not.
void GeneralView::layDown(float seconds) {
    // Full opacity fades in about 0.6 seconds: a frame of 0.03 seconds takes 0.03 / 0.6 * 255 =
    // 12.75, cut to 12.
    constexpr float fading = 0.6f;
    const int left = opacity() - static_cast<int>(seconds / fading * 255);
    setOpacityOfAll(this, std::max(left, 0));
    setVisible(left > 0);
}

void GeneralView::draw(engine::Renderer& renderer, const engine::Affine& world) {
    // The second test also keeps the division below from a maximum of zero.
    if (general_->dying() || general_->getHPMax() <= 0) return;
    const float part = static_cast<float>(general_->getHP()) / static_cast<float>(general_->getHPMax());
    engine::Shapes shapes(renderer, world);
    shapes.fillRect(life, dark);
    // The bar lies one unit inside its dark frame, 50 wide at full life and 25 at half.
    shapes.fillRect({life.left() + 1, life.bottom() + 1, (life.size.width - 2) * part, life.size.height - 2},
                    lifeOf[general_->getPVPOwner()]);
}
