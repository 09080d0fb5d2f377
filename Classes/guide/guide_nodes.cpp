/*
 * Turns one step of the guide into a node that shows it and judges the player's touches. create
 * picks the class by the step's kind, and init works out the areas on the screen before it calls
 * build, which adds the talk, the mask and the pointing hand. From then on touches are compared
 * with those areas: a wrong one makes the first area flash, a right one may be shifted to the aim.
 * Touches and waiting times that can end a step are reported to the guide manager by the trigger's
 * name.
 */
#include "Classes/guide/guide_nodes.h"

#include "Classes/guide/guide_bubble.h"
#include "Classes/guide/guide_overlay.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "engine/action/actions.h"
#include "engine/anim/animation.h"
#include "engine/app/director.h"
#include "engine/input/touch.h"
#include "engine/render/clip.h"
#include "engine/render/nine_slice.h"
#include "engine/render/shapes.h"

using engine::Rect;
using engine::Vec2;

namespace {

std::string fingerFile(const char* name) {
    return QX2GuideManager::getResPath() + "anim/shouzhi/" + name + ".sam";
}

float cutBelow(const QX2GuideData& step) {
    return step.isInBattle ? static_cast<float>(GameGlobal::instance()->getScreenFixBottomHeight(false)) : 0;
}

// An area's origin is an offset from its anchor: x = -100 from a right corner on a window 640 wide
// gives 540. In battle the upper and lower anchors move inwards by what the device cuts off, so a
// window 1136 high with 60 cut above has its top at 1076.
Rect onScreen(const QX2GuideData& step, const QX2GuideData::Area& area) {
    const engine::Size window = engine::director().windowSize();
    const float bottom = cutBelow(step);
    const float top =
        window.height -
        (step.isInBattle ? static_cast<float>(GameGlobal::instance()->getScreenFixTopHeight(false)) : 0);
    const auto from = [&](float x, float y) { return Rect(area.rect.origin + Vec2{x, y}, area.rect.size); };
    switch (area.anchor) {
        case fromCentre:
            return from(window.width / 2, window.height / 2);
        case fromBottomLeft:
            return from(0, bottom);
        case fromBottomRight:
            return from(window.width, bottom);
        case fromTopRight:
            return from(window.width, top);
        case fromTopLeft:
            return from(0, top);
        case atSkillButton:
        case atWinInfoButton:
        case atMenuButton:
            // These buttons have no fixed place; in battle the manager knows it. Elsewhere the
            // area is taken as it stands.
            return step.isInBattle ? guideManager().getButtonPos(static_cast<GuideAnchor>(area.anchor))
                                   : area.rect;
        default:
            return area.rect;
    }
}

// Who draws a box around something cuts it at the edges.
Rect core(const Rect& area) {
    constexpr float edge = 12;
    // At most half the size is cut, so small areas shrink to nothing instead of turning negative:
    // a width of 100 becomes 76, one of 20 becomes 0.
    const Vec2 cut = {std::min(edge, area.size.width / 2), std::min(edge, area.size.height / 2)};
    return {area.origin + cut, {area.size.width - 2 * cut.x, area.size.height - 2 * cut.y}};
}

// Also when the upper edge of the inner one stands out: players draw their boxes around the feet.
bool containsAlmost(const Rect& outer, const Rect& inner) {
    // y grows upwards. An outer box from 0 to 50 holds an inner one from 10 to 90, because just
    // the inner one's lower edge must lie below the outer's top. Edges that coincide do not count
    // as contained.
    return outer.right() > inner.right() && outer.top() > inner.bottom() && outer.left() < inner.left() &&
           outer.bottom() < inner.bottom();
}

void leadTo(engine::Touch* touch, Vec2 aim) {
    // Areas count y from the lower edge, moveTo from the upper one: an aim at 100 in a window 1136
    // high becomes 1036.
    touch->moveTo({aim.x, engine::director().windowSize().height - aim.y});
}

// Whatever the step does, somebody may say something.
class QX2GuideTalkNode : public QX2GuideNode {
  public:
    // For a plain talk the place of the touch does not matter: it is reported and taken wherever
    // it lands.
    FingerUse fingerDown(engine::Touch*) override {
        guideManager().trigged("touch_screen");
        return FingerUse::taken;
    }
    bool takesFingerUp(engine::Touch*) override { return true; }

  protected:
    // Must stay below the z of the bubble, which is 2.
    static constexpr int fingerZ = 1;

    // The touch did nothing: where it belongs lights up.
    void pointOut() {
        constexpr engine::ColourA gold{255, 208, 44, 150};
        constexpr float blink = 0.25f;
        constexpr int lightTag = 1;
        // A light that still blinks is replaced, so quick wrong touches, or two questions about
        // one lifted finger, do not pile up lights.
        removeChildByTag(lightTag);
        engine::ColourLayer* light = engine::ColourLayer::create(gold, area(0).size);
        light->setPosition(area(0).origin);
        // Fades out, jumps back to full strength and fades out again: two flashes in half a
        // second, after which the light removes itself.
        light->runAction(engine::sequence({engine::fadeTo(blink, 0), engine::fadeTo(0, gold.a),
                                           engine::fadeTo(blink, 0), engine::removeSelf()}));
        addChild(light, 0, lightTag);
    }
    // Both the game and the layer ask about the finger lifted.
    bool refuse() {
        pointOut();
        return true;
    }

    void build() override {
        const QX2GuideTalkData* talk = guideManager().getGuideTalkData(step().talk);
        if (!talk) return;
        // The hint to tap is shown just where a touch is what the step waits for.
        const bool awaitsTap = step().kind == GuideKind::talk && step().trigger == "touch_screen";
        if (!talk->isOpening) return addGuideBubble(this, *talk, cutBelow(step()), awaitsTap);
        // The opening talk is shown by the layer's owner as a dialogue, not as a bubble. The owner
        // may be gone by now, and then nothing is shown.
        if (const auto owner = layer().owner().hold()) owner->doStartDialog(*talk);
    }

    // A lesson that waited for the first clash lets the player watch the fight from there on.
    bool armiesHaveMet() const {
        // Looks through the steps before this one in the same main step: at substep 4 these are 1
        // to 3. Numbers without data are passed over.
        for (int earlier = 1; earlier < step().subStep; ++earlier) {
            const QX2GuideData* other = guideManager().getGuideData(step().mainStep, earlier);
            if (other && other->trigger == "in_battle") return true;
        }
        return false;
    }

    // Dark, but for the first `holes` areas.
    void addMask(size_t holes) {
        constexpr engine::ColourA night{16, 9, 2, 150}, dusk{16, 9, 2, 55};
        constexpr float edge = 0.05f;
        Node* shape = Node::create();
        for (size_t i = 0; i < holes; ++i) {
            engine::NineSlice* hole =
                engine::NineSlice::create(QX2GuideManager::getResPath() + "guide2/guide_frame.png");
            // Without the picture this area stays dark, but the other holes and the mask are still
            // made.
            if (!hole) continue;
            hole->setAnchor({0, 0});
            hole->setContentSize(area(i).size);
            hole->setPosition(area(i).origin);
            shape->addChild(hole);
        }
        engine::MaskNode* mask = engine::MaskNode::create(shape);
        // Inverted, so that the frames cut holes into the dark layer instead of being the part of
        // it that shows.
        mask->setInverted(true);
        mask->setAlphaThreshold(edge);
        mask->addChild(engine::ColourLayer::create(armiesHaveMet() ? dusk : night));
        addChild(mask);
    }

    // Null when the animation is missing.
    engine::Animation* addFinger(const char* file, const char* section, Vec2 at) {
        engine::Animation* finger = engine::Animation::create(fingerFile(file));
        if (!finger) return nullptr;
        finger->setPosition(at);
        finger->setRepeating(true);
        finger->playSection(section);
        addChild(finger, fingerZ);
        return finger;
    }
};

// Anywhere in the first area counts as its middle, from the first touch on: what lies there may be smaller,
// or take a long way for a drag.
class QX2GuideClickRect : public QX2GuideTalkNode {
  public:
    FingerUse fingerDown(engine::Touch* touch) override {
        guideManager().trigged("touch_screen");
        // The order counts: arrive first moves the touch to the middle of the area, and startHere
        // then makes that its beginning.
        inside_ = arrive(touch);
        inside_ ? touch->startHere() : pointOut();
        return inside_ ? FingerUse::followed : FingerUse::taken;
    }
    void fingerMoved(engine::Touch* touch) override { arrive(touch); }
    bool takesFingerUp(engine::Touch* touch) override {
        // A touch that began outside is kept from the game even if it is lifted inside.
        if (!inside_) return true;
        if (arrive(touch)) return false;
        // Begun inside but lifted outside: the layer takes the touch over, so that the game does
        // not carry out a tap the lesson did not ask for, and the area flashes.
        engine::touches().takeOver(&layer(), touch);
        return refuse();
    }

  protected:
    void build() override {
        QX2GuideTalkNode::build();
        addMask(areas().size());
        constexpr Vec2 beside = {20, -20};
        engine::Animation* finger = addFinger("finger", "finger", area(0).centre() + beside);
        if (!finger) return;
        const engine::Size size = finger->contentSize();
        const Rect box(finger->position() - Vec2{size.width / 2, size.height / 2}, size);
        // The hand is mirrored to the other side when it sticks out of the window and has room
        // there. With a window 640 wide and a hand 100 wide at x = 610, its box runs from 560 to
        // 660; mirrored it stands at 570 and ends at 620. A hand whose left edge lies within its
        // own width of the window's edge stays.
        if (box.left() <= size.width || containsAlmost(Rect({}, engine::director().windowSize()), box))
            return;
        finger->setFlipX(true);
        finger->setPosition(area(0).centre() + Vec2{-beside.x, beside.y});
    }

  private:
    bool arrive(engine::Touch* touch) const {
        if (!area(0).contains(touch->location())) return false;
        leadTo(touch, area(0).centre());
        return true;
    }

    bool inside_ = false;
};

// From the first area to the second.
class QX2GuideDragRect : public QX2GuideTalkNode {
  public:
    // The touch is not shifted at its start, unlike in a tap; the drag begins where the finger
    // really is.
    FingerUse fingerDown(engine::Touch* touch) override {
        if (area(0).contains(touch->location())) return FingerUse::followed;
        pointOut();
        return FingerUse::taken;
    }
    void fingerMoved(engine::Touch* touch) override { arrive(touch); }
    // Lifted in the second area the touch is moved to the aim and passed on. Lifted anywhere else,
    // the first area flashes to show where to begin again.
    bool takesFingerUp(engine::Touch* touch) override { return !arrive(touch) && refuse(); }

  protected:
    // The step must have two areas, the start and the aim; both are read here.
    void build() override {
        QX2GuideTalkNode::build();
        addMask(areas().size());
        constexpr float rest = 0.8f, speed = 150;
        const Vec2 from = area(0).centre(), to = area(1).centre();
        engine::Animation* finger = addFinger("anim_finger", "drag", from);
        if (!finger) return;
        finger->setAnchor({0.5f, 0.6f});
        finger->runAction(engine::repeatForever(
            engine::sequence({engine::place(from), engine::delay(rest),
                              engine::moveTo((to - from).length() / speed, to), engine::delay(rest)})));
    }

  private:
    // Fingers hide what is under them: the aim lies a little lower.
    bool arrive(engine::Touch* touch) const {
        // An aim of 40 below the middle: for a centre at (100, 200) the touch is led to (100,
        // 160).
        constexpr Vec2 lower = {0, -40};
        if (!area(1).contains(touch->location())) return false;
        leadTo(touch, area(1).centre() + lower);
        return true;
    }
};

// A box drawn around the first area.
class QX2GuideContainRect : public QX2GuideTalkNode {
  public:
    FingerUse fingerDown(engine::Touch* touch) override {
        // The demonstration stops while the player draws, and starts again when he lifts the
        // finger.
        setPlaying(false);
        start_ = touch->location();
        // A box cannot begin on the thing it should enclose, so such a touch is taken. The core is
        // used, so a start close to the area's edge still counts as outside.
        return core(area(0)).contains(start_) ? FingerUse::taken : FingerUse::followed;
    }
    bool takesFingerUp(engine::Touch* touch) override {
        setPlaying(true);
        const Vec2 end = touch->location();
        // With the smaller coordinates as origin and absolute sizes, the box may be drawn from any
        // of its corners.
        const Rect drawn(std::min(start_.x, end.x), std::min(start_.y, end.y), std::abs(end.x - start_.x),
                         std::abs(end.y - start_.y));
        return !containsAlmost(drawn, core(area(0))) && refuse();
    }

    void draw(engine::Renderer& renderer, const engine::Affine& world) override {
        constexpr engine::Pen outline{{0, 255, 255, 255}, 4};
        // Without the hand's animation there is no corner to draw to. While it plays, the box
        // spans from the upper left start to the hand, which moves right and down, so its width
        // and height do not turn negative.
        if (!playing_ || !hand_) return;
        const Vec2 corner = from(), at = hand_->position();
        engine::Shapes(renderer, world).rect({corner.x, at.y, at.x - corner.x, corner.y - at.y}, outline);
    }

  protected:
    void build() override {
        QX2GuideTalkNode::build();
        addMask(1);
        ring_ = addFinger("anim_finger", "drag02", from());
        hand_ = addFinger("anim_finger", "drag03", from());
        setPlaying(true);
    }

  private:
    static constexpr float around = 40;
    // Start and end lie 40 outside the area at opposite corners, so the box shown is one that
    // takesFingerUp would accept.
    Vec2 from() const { return {area(0).left() - around, area(0).top() + around}; }
    Vec2 to() const { return {area(0).right() + around, area(0).bottom() - around}; }

    void setPlaying(bool playing) {
        constexpr float speed = 100;
        playing_ = playing;
        for (engine::Animation* finger : {ring_, hand_}) {
            if (!finger) continue;
            // Stopped before it starts anew: otherwise a second call with true would leave two
            // movements pulling at the same hand.
            finger->stopAllActions();
            finger->setVisible(playing);
            if (!playing) continue;
            // Both hands get the same path and time, which keeps them together; at a speed of 100,
            // a way of 250 takes 2.5 seconds.
            finger->runAction(engine::repeatForever(engine::sequence(
                {engine::place(from()), engine::moveTo((to() - from()).length() / speed, to())})));
        }
    }

    engine::Animation *ring_ = nullptr, *hand_ = nullptr;
    Vec2 start_;
    bool playing_ = false;
};

// The node comes from a plain new and has no owner until create hands it to autorelease. Kinds not
// listed get the base class, without talk, mask or hand.
QX2GuideNode* createNode(GuideKind kind) {
    switch (kind) {
        case GuideKind::talk:
            return new QX2GuideTalkNode;
        case GuideKind::tap:
            return new QX2GuideClickRect;
        case GuideKind::drag:
            return new QX2GuideDragRect;
        case GuideKind::box:
            return new QX2GuideContainRect;
        default:
            return new QX2GuideNode;
    }
}

}  // namespace

QX2GuideNode* QX2GuideNode::create(const QX2GuideData& step, GuideOverlay& layer) {
    QX2GuideNode* node = createNode(step.kind);
    // Who calls create must add the node to a parent or hold it, or the autorelease frees it.
    node->autorelease();
    node->init(step, layer);
    return node;
}

bool QX2GuideNode::init(const QX2GuideData& step, GuideOverlay& layer) {
    step_ = step;
    layer_ = &layer;
    // Step, layer and areas must be set before build, which reads all three.
    for (const QX2GuideData::Area& area : step.areas) areas_.push_back(onScreen(step, area));
    build();
    // No timer for 0. The trigger is copied, so the name stays valid if the end of the step
    // removes this node and step_ with it.
    if (step.secondsToWait > 0)
        scheduleOnce("wait", step.secondsToWait,
                     [this](float) { guideManager().trigged(std::string(step_.trigger)); });
    return true;
}
