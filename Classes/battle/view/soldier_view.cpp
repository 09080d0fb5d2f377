/*
 * Draws one Soldier by reading his state at each follow: place, scale, picture and spells. Those
 * who are no heroes get a sprite with frames from the shared QXAnimCache, while a hero gets a
 * GeneralFigure, made only after his picture has started. The later steps work on whichever of the
 * two is there. Once he is dying and the rules no longer show him, follow leaves the rest to
 * lieDown, which fades him out.
 */
#include "Classes/battle/view/soldier_view.h"

#include <algorithm>

#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/battle/rules/squad.h"
#include "Classes/battle/view/qx_anim_cache.h"
#include "Classes/config/qx_res_mgr.h"

using namespace engine;

namespace {

constexpr Vec2 feet = {0.5f, 0};
constexpr float fading = 0.8f;  // of those who have fallen

// Gives an empty path when the squad has no card or the card's id is not above 0.
std::string figureOf(const Soldier& general) {
    const CardModel* card = general.squad().card();
    const int id = card ? card->getCardAnimID() : 0;
    return id > 0 ? QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(id)) : std::string();
}

void playOnce(Node* parent, Action* action) {
    Sprite* sprite = Sprite::createEmpty();
    sprite->setAnchor(feet);
    // The cast is unchecked, so the cache has to hand over a timed action here. The sprite removes
    // itself at the end, and nobody keeps a pointer to it.
    sprite->runAction(sequence({static_cast<TimedAction*>(action), removeSelf()}));
    parent->addChild(sprite, 1);
}

}  // namespace

bool SoldierView::init(Soldier& soldier) {
    soldier_ = &soldier;
    if (!soldier_->isHero()) {
        sprite_ = Sprite::createEmpty();
        sprite_->setAnchor(feet);
        addChild(sprite_);
    }
    follow(0);
    return true;
}

void SoldierView::follow(float seconds) {
    stand(soldier_->getPosition());
    setScale(soldier_->scale());
    // This has to come before setVisible, which would hide him at once. lieDown decides by itself
    // how long he is still seen.
    if (soldier_->dying() && !soldier_->visible()) return lieDown(seconds);
    setVisible(soldier_->visible());
    if (!soldier_->visible()) return;
    // His pictures may come late.
    if (!sprite_ && !figure_ && soldier_->picture().starts() > 0) {
        // If create gives null, figure_ stays null and the next follow tries again.
        figure_ = GeneralFigure::create(figureOf(*soldier_));
        if (figure_) addChild(figure_);
    }
    if (sprite_) showFrame();
    if (figure_) figure_->follow(soldier_->picture(), soldier_->facing() == DIR_LEFT_DOWN);
    const bool frozen = soldier_->getBuffTimeFreeze() > 0;
    Node* picture = sprite_ ? static_cast<Node*>(sprite_) : figure_;
    if (picture) {
        picture->setColour(frozen ? Colour{100, 100, 250} : Colour{});
        // Brings back full opacity after lieDown, should the rules show him again.
        picture->setOpacity(255);
    }
    overlay(freeze_, frozen, [](int size) { return QXAnimCache::instance()->getFreezeAnims(size); });
    overlay(poison_, soldier_->getBuffTimePoison() > 0,
            [](int size) { return QXAnimCache::instance()->getPoisonAnim(size); });
}

void SoldierView::showFrame() {
    const SoldierDir dir = soldier_->facing();
    const bool up = dir == DIR_LEFT_UP || dir == DIR_RIGHT_UP;
    const SectionClock& clock = soldier_->picture();
    const QXAnim::Frames& frames = QXAnimCache::instance()->getdirAnims(
        up ? ANIM_UP : ANIM_DOWN, static_cast<SoldierAnimState>(clock.section()), soldier_->getSoldierID(),
        soldier_->squad().getOwner());
    if (frames.empty()) return;
    // The elapsed share picks the frame: of 8 frames, half the time gives number 4. At the very
    // end the share is 1 and would give 8, so it is cut to the last, 7. A clock without length
    // shows the first frame.
    const float part = clock.length() > 0 ? clock.elapsed() / clock.length() : 0;
    const size_t last = frames.size() - 1;
    SpriteFrame* frame =
        frames[std::min(static_cast<size_t>(part * static_cast<float>(frames.size())), last)];
    if (sprite_->frame() != frame) sprite_->setFrame(frame);
    // Whoever comes is drawn facing right, whoever goes away facing left.
    const bool mirrored = dir == DIR_RIGHT_UP || dir == DIR_LEFT_DOWN;
    if (sprite_->flipX() != mirrored) sprite_->setFlipX(mirrored);
}

// The fight is done with him, the eye is not.
void SoldierView::lieDown(float seconds) {
    Node* picture = sprite_ ? static_cast<Node*>(sprite_) : figure_;
    if (!picture) return;
    // A null animation will do here, because overlay calls it only when something is to be shown.
    overlay(freeze_, false, nullptr);
    overlay(poison_, false, nullptr);
    // The picture's own opacity keeps the progress, so no timer is needed. A step of 0.04 seconds
    // takes 12 of 255, as the fraction is dropped.
    const int left = picture->opacity() - static_cast<int>(seconds / fading * 255);
    picture->setOpacity(std::max(left, 0));
    setVisible(left > 0);
}

void SoldierView::overlay(Ref<Sprite>& sprite, bool shown, Action* (*animation)(int size)) {
    // The reference itself tells whether the spell is on show. This runs with every follow, and
    // without the test the animation would begin anew each time.
    if (shown == static_cast<bool>(sprite)) return;
    if (!shown) {
        sprite->removeFromParent();
        sprite = nullptr;
        return;
    }
    sprite = Sprite::createEmpty();
    sprite->setAnchor(feet);
    sprite->runAction(animation(soldier_->size()));
    addChild(sprite, 1);
}

void SoldierView::showDeadEffect(int kind) {
    constexpr Vec2 chest = {0, 60};
    const std::string file = sharedFile(effectsGroup, "effect/anim_dead/anim_dead.sam");
    // Kinds count from 0 and the sections of the file from "1", so kind 0 plays section "1".
    if (Node* effect = playOver<QXSuperAnimLayer>(this, file, std::to_string(kind + 1)))
        effect->setPosition(chest);
}

void SoldierView::jumpOut(float wait, float seconds) {
    constexpr float height = 120, tiny = 0.2f;
    // Only a general whose figure exists jumps; sprites stay as they are.
    if (!figure_) return;
    figure_->setVisible(false);
    figure_->setScale(tiny);
    // He stays hidden during the wait, then grows from a fifth to full size while he leaps. The
    // jump has no offset, so he lands where he started.
    figure_->runAction(
        sequence({delay(wait), show(), together({scaleTo(seconds, 1), jumpBy(seconds, {}, height, 1)})}));
}

void SoldierView::playMoraleAnim() { playOnce(this, QXAnimCache::instance()->getMoraleAnim()); }
void SoldierView::playAvatarAnim() { playOnce(this, QXAnimCache::instance()->getAvatarAnim()); }
