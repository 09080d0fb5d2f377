/*
 * Two layers read the battle afresh in each draw, so orders need no notice to appear here. Both
 * take the ways from forEachWay, which keeps the dots on the ground and the flags above in
 * agreement. What the player points at is pushed in instead: showSquadPath and showSkillPosition
 * share type_ and point_, and the later call decides whether draw adds curves from the chosen
 * squads.
 */
#include "Classes/battle/view/overlays.h"

#include <algorithm>

#include "Classes/battle/view/qx_anim.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/render/shapes.h"

using namespace engine;

namespace {

std::string fieldPicture(const std::string& name) { return sharedFile(fieldGroup, name); }

// The way that was just asked for, else the one that it walks. Each with where it ends.
template <class Visit>
void forEachWay(const Battle& battle, Visit visit) {
    for (const auto& squad : battle.squads()) {
        if (squad->getOwner() != OWNER_PLAYER || squad->isDying()) continue;
        // A preview ends at its back, a route at its front, as it is kept with the goal first. A
        // squad that has a target shows no route. The last case has no way to give, so it gets a
        // flag but no dots.
        if (!squad->preview().empty())
            visit(squad->preview(), squad->preview().back());
        else if (!squad->getTarget() && !squad->route().empty())
            visit(squad->route(), squad->route().front());
        else if (squad->remembersOrder())
            visit({}, squad->aimPoint());
    }
}

}  // namespace

bool GroundNode::init(const Battle& battle) {
    battle_ = &battle;
    dot_ = textures().load(fieldPicture("pathpoint.png"));
    return true;
}

void GroundNode::draw(Renderer& renderer, const Affine& world) {
    constexpr Vec2 middleOfCell = {4, 4};
    if (!dot_) return;
    const Vec2 half = {dot_->size().width / 2, dot_->size().height / 2};
    forEachWay(*battle_, [&](const std::vector<Vec2>& way, Vec2) {
        // Centres the dot in its cell: a dot 10 wide for a point at x 80 is drawn from 80 + 4 - 5
        // = 79.
        for (const Vec2 point : way) renderer.draw(dot_, point + middleOfCell - half, world);
    });
}

bool SkyNode::init(const Battle& battle) {
    battle_ = &battle;
    flag_ = textures().load(fieldPicture("qizi.png"));
    // An empty sprite stands in for a missing picture, so that showSquadPath can use ring_ without
    // asking.
    if (!(ring_ = Sprite::create(fieldPicture("ring_green.png")))) ring_ = Sprite::createEmpty();
    ring_->setVisible(false);
    addChild(ring_);
    fight_ = addMark("fight", "fight_", 14);
    garden_ = addMark("garden", "garden_", 5);
    return true;
}

Sprite* SkyNode::addMark(const char* folder, const char* prefix, int frames) {
    Sprite* mark = Sprite::createEmpty();
    mark->setVisible(false);
    // The animation runs on while hidden; showSquadPath merely switches the visibility.
    mark->runAction(
        repeatForever(QXAnim::png2AnimWithFileAndSpeed(fieldPicture(folder), prefix, frames, 0.1f, false)));
    addChild(mark);
    return mark;
}

void SkyNode::showSquadPath(Vec2 point, SKYTYPE type) {
    constexpr Vec2 above = {0, 80};
    type_ = type;
    point_ = point;
    ring_->setVisible(type != SKY_NONE);
    ring_->setPosition(point);
    fight_->setVisible(type == SKY_ENEMY);
    garden_->setVisible(type == SKY_OWN_BUILDING);
    fight_->setPosition(point + above);
    garden_->setPosition(point + above);
}

void SkyNode::showSkillPosition(Vec2 point, SKYTYPE type, Sprite* area) {
    constexpr Colour dark = {50, 50, 50};
    type_ = type;
    point_ = point;
    // The reference keeps the lent sprite alive while it is shown, and SKY_NONE gives it up.
    skill_ = type == SKY_NONE ? nullptr : area;
    if (!skill_) return;
    skill_->setPosition(point);
    skill_->setColour(type == SKY_SKILL ? Colour{} : dark);
}

void SkyNode::draw(Renderer& renderer, const Affine& world) {
    constexpr Vec2 inTheGround = {-1, 4};
    Shapes shapes(renderer, world);
    if (selection_) shapes.rect(*selection_, {{51, 204, 0, 153}, 2});
    forEachWay(*battle_, [&](const std::vector<Vec2>&, Vec2 end) {
        if (flag_) renderer.draw(flag_, end + inTheGround - Vec2{flag_->size().width / 2, 0}, world);
    });
    // Relies on the order of SKYTYPE: SKY_NONE lies below this range and the skill types above it,
    // so aiming a skill draws no curves.
    if (type_ >= SKY_BLOCKED && type_ <= SKY_OWN_BUILDING)
        for (const auto& squad : battle_->squads()) {
            if (squad->getOwner() != OWNER_PLAYER || !squad->isSelected()) continue;
            const Vec2 from = squad->getPosition() + squad->iconOffset();
            // The curve's control point lies midway and 150 above the higher end: from (100, 200)
            // to (300, 260) it is (200, 410).
            const Vec2 over = {(from.x + point_.x) / 2, std::max(from.y, point_.y) + 150};
            shapes.bezier(from, over, point_, {{102, 230, 0, 204}, 5});
        }
    // It is not a child of this node, so nothing else here would draw it.
    if (skill_) skill_->visit(renderer, world);
}
