/*
 * Shows a squad as one SoldierView for each figure and an icon that tells owner, hit points,
 * selection, status and morale. The figures and the icon must exist before the first follow, which
 * moves the figures and then sets the icon from the squad's state. This node itself stands where
 * the icon belongs, while figures and speech hang on the field and have to be moved and removed on
 * their own. The icon's place is the squad's or its garrison's, plus a sideways shift that aside_
 * carries from one follow to the next.
 */
#include "Classes/battle/view/squad_view.h"

#include <algorithm>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/battle/rules/battle.h"
#include "Classes/battle/view/badges.h"
#include "Classes/battle/view/building_view.h"
#include "Classes/battle/view/pop_ups.h"
#include "Classes/battle/view/soldier_view.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/render/progress_bar.h"
#include "engine/text/label.h"

using namespace engine;
using Config = QXSoldierDataConfig;

namespace {

// A picture that is missing becomes an empty sprite, so callers can position and add the result
// without a null test.
Sprite* spriteOrNothing(const std::string& path) {
    Sprite* sprite = Sprite::create(path);
    return sprite ? sprite : Sprite::createEmpty();
}

std::string inFolder(const char* name) {
    constexpr int icons = 120;
    return QXResouce_GetResoucePath(icons) + name;
}

// How good the general is, told by the icon's frame.
const char* frameOf(const Squad& squad) {
    // Null means no frame, and addIcon then adds none. Only the player's own squads with a card
    // can have one.
    if (squad.getOwner() != OWNER_PLAYER || !squad.card()) return nullptr;
    switch (squad.card()->getStarLevel()) {
        case 1:
        case 2:
        case 3:
            return nullptr;
        case 4:
            return "pinzhi_01.png";
        case 5:
            return "pinzhi_02.png";
        default:
            return "pinzhi_03.png";
    }
}

}  // namespace

SquadView::SquadView() = default;
SquadView::~SquadView() = default;

void SquadView::removeFigures() {
    // The figures leave the field but stay in figures_, so viewOf still finds them.
    for (const auto& figure : figures_) figure->removeFromParent();
}

bool SquadView::init(Squad& squad, Node* field) {
    squad_ = &squad;
    field_ = field;
    for (const auto& soldier : squad_->soldiers()) addFigure(*soldier);
    if (squad_->hero()) addFigure(*squad_->hero());
    addIcon();
    follow(0);
    return true;
}

void SquadView::addFigure(Soldier& soldier) {
    figures_.emplace_back(SoldierView::create(soldier));
    field_->addChild(figures_.back());
}

void SquadView::addIcon() {
    // The grey icon lies underneath. The coloured one in hp_ covers it as far as hit points are
    // left, so the grey shows what is lost.
    icon_ = spriteOrNothing(
        Config::getCIconFile(squad_->type(), squad_->battle().side(squad_->getOwner()), Config::grey));
    icon_->setPosition(squad_->iconOffset());
    icon_->setScale(0.75f);
    addChild(icon_);
    const Vec2 middle = {icon_->contentSize().width / 2, icon_->contentSize().height / 2};
    // Starts with an empty sprite, since colourIcon puts in the real one.
    hp_ = ProgressBar::create(Sprite::createEmpty());
    hp_->setKind(ProgressKind::bar);
    hp_->setMidpoint({});
    // The bar changes in height only, and with its midpoint at the lower edge it empties from the
    // top down.
    hp_->setChangeRate({0, 1});
    hp_->setPosition(middle);
    icon_->addChild(hp_);

    const auto add = [&](Node* part, Vec2 at) {
        part->setPosition(at);
        icon_->addChild(part, 1);
    };
    // rim_ must be made before colourIcon, which sets its texture as well as the sprite of hp_.
    add(rim_ = Sprite::createEmpty(), middle);
    colourIcon();
    if (const char* frame = frameOf(*squad_)) add(spriteOrNothing(inFolder(frame)), middle);
    ring_ = spriteOrNothing(inFolder("soldier_selected.png"));
    add(ring_, middle);
    add(status_ = StatusIcon::create(), {0, middle.y});
    status_->setScale(0.75f);
    add(morale_ = SQSprite::create(), {0, middle.y * 2});
}

void SquadView::colourIcon() {
    // Remembers whose colours are shown, so that follow repaints only when the squad changes
    // hands.
    shownOwner_ = squad_->getOwner();
    // Only an ally's lone general is yellow. An ally's other squads are green like the player's.
    const bool alone = squad_->type() == SOLDIER_HERO;
    const Config::IconColor colour = shownOwner_ == OWNER_ENEMY           ? Config::red
                                     : shownOwner_ == OWNER_ALLY && alone ? Config::yellow
                                                                          : Config::green;
    hp_->setSprite(
        spriteOrNothing(Config::getCIconFile(squad_->type(), squad_->battle().side(shownOwner_), colour)));
    const char* rim = colour == Config::red      ? "rim_red.png"
                      : colour == Config::yellow ? "rim_yellow.png"
                                                 : "rim_green.png";
    rim_->setTexture(textures().load(inFolder(rim)));
}

void SquadView::follow(float seconds) {
    for (const auto& figure : figures_) figure->follow(seconds);
    untilHere_ -= seconds;
    icon_->setVisible(!squad_->isDying() && untilHere_ <= 0);
    // The figures have been followed by now, so the fallen go on fading although the icon is
    // already hidden.
    if (squad_->isDying()) return;
    constexpr float slide = 6;  // of the way in a second
    // Each step covers a part of the remaining way: at 1/60 second a tenth of it. The limit of 1
    // keeps a step longer than 1/6 second from overshooting.
    aside_ = aside_ + (besideOthers() - aside_) * std::min(slide * seconds, 1.0f);
    const Vec2 at = place() + aside_;
    stand(at, iconsZ);
    if (shownOwner_ != squad_->getOwner()) colourIcon();
    hp_->setPercentage(static_cast<float>(squad_->hpPercent()));
    ring_->setVisible(squad_->isSelected());
    status_->setState(squad_->status());
    morale_->setState(squad_->moraleBadge());
    // The bubble hangs on the field, not on this node, so it has to be carried along here.
    if (speech_) speech_->setPosition(at + squad_->iconOffset() + Vec2{0, 24});
}

// In a city the icons stand side by side over its roof.
Vec2 SquadView::place() const {
    if (!squad_->isInCity() || !squad_->garrison()) return squad_->getPosition();
    // The garrison place is meant for the icon, which sits at iconOffset within this node. Taking
    // the offset off here makes the two cancel out.
    return BuildingView::placeInGarrison(*squad_->garrison(), *squad_) - squad_->iconOffset();
}

// Squads that were sent together stand on one point: their icons fan out over it.
Vec2 SquadView::besideOthers() const {
    constexpr float together = 24, wide = 44, widest = 200;
    if (squad_->isInCity()) return {};
    int count = 0, before = 0;
    bool passed = false;
    for (const auto& other : squad_->battle().squads()) {
        // Set before the squad itself is counted, so `before` holds only those ahead of it in the
        // battle's list. That order gives squads on one point different places.
        passed |= other == squad_;
        if (other->isDying() || other->isInCity() ||
            distanceSquared(other->getPosition(), squad_->getPosition()) > together * together)
            continue;
        ++count;
        before += !passed;
    }
    if (count < 2) return {};
    const float apart = std::min(wide, widest / static_cast<float>(count));
    // The row is centred on the point. Three squads stand 44 apart, at -44, 0 and 44. Eight would
    // be too wide, so they stand 200 / 8 = 25 apart, from -87.5 to 87.5.
    return {apart * (static_cast<float>(before) - static_cast<float>(count - 1) / 2), 0};
}

void SquadView::showChange(int hitPoints) {
    constexpr float rise = 60, shown = 1.4f;
    // A loss brings its own minus from to_string, so only the plus is added: 30 gives "+30", -30
    // gives "-30".
    Label* words = Label::create((hitPoints > 0 ? "+" : "") + std::to_string(hitPoints), 24);
    words->setColour(hitPoints > 0 ? look::green : look::red);
    // Hung on the field, so the words do not move along with the squad.
    riseAndFade(field_, words, place() + squad_->iconOffset() + Vec2{0, 20}, rise, shown);
}

void SquadView::jumpOutOfChest() {
    constexpr float lidOpens = 1, jump = 0.9f;
    // Hides the icon for 1.9 seconds, until the jump is over; follow counts this down.
    untilHere_ = lidOpens + jump;
    for (const auto& figure : figures_) figure->jumpOut(lidOpens, jump);
}

SoldierView* SquadView::viewOf(const Soldier& soldier) const {
    const auto found = std::find_if(figures_.begin(), figures_.end(),
                                    [&](const auto& figure) { return figure->soldier() == &soldier; });
    // Null for a soldier who has no figure in this squad.
    return found == figures_.end() ? nullptr : found->get();
}

void SquadView::speak(const std::string& text, float seconds) {
    // A squad has one bubble at a time, so a new speech replaces the one before.
    if (speech_) speech_->removeFromParent();
    speech_ = speechBubble(text, seconds);
    speech_->setPosition(place() + squad_->iconOffset() + Vec2{0, 24});
    field_->addChild(speech_, wordsZ);
}

Rect SquadView::getIconRectInWorldSpace(bool enlarge) const {
    const Rect box = icon_->worldBox();
    if (!enlarge || !squad_->isSelected()) return box;
    // Grows the box by its own size on each side: 50 wide from 100 becomes 150 wide from 50. The
    // corner stops at 0 while the size stays threefold, so a box from 20 reaches from 0 to 150.
    return {std::max(box.left() - box.size.width, 0.0f), std::max(box.bottom() - box.size.height, 0.0f),
            box.size.width * 3, box.size.height * 3};
}
