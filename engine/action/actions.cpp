/*
 * Builds the movements and effects that run on a node, out of a few private action classes. Change
 * carries most of them: it reads a value when it starts and sets a state for each progress. The
 * classes that hold other actions turn their own progress or time into that of the held ones,
 * starting and stopping them as they go. The functions at the end give out actions owned by the
 * frame, so these must be run or held before it is over.
 */
#include "engine/action/actions.h"

#include <cmath>

namespace engine {
namespace {

float mix(float from, float to, float part) { return from + (to - from) * part; }
Vec2 mix(Vec2 from, Vec2 to, float part) { return {mix(from.x, to.x, part), mix(from.y, to.y, part)}; }

template <class T>
T* owned(T* action) {
    action->autorelease();
    return action;
}

// Most movements are three things: what is read from the target at the start, how a state between start and
// end is set, and the same movement back where there is one.
template <class Start>
class Change : public TimedAction {
  public:
    using Read = std::function<Start(const Node&)>;
    using Set = std::function<void(Node&, const Start&, float part)>;
    using Reverse = std::function<TimedAction*()>;

    Change(float seconds, Read read, Set set, Reverse reverse)
        : TimedAction(seconds), read_(std::move(read)), set_(std::move(set)), reverse_(std::move(reverse)) {}
    // The start value is read now, not when the action is made, so a moveTo after a moveBy in a
    // sequence sets out from where the moveBy ended.
    void start(Node* target) override {
        TimedAction::start(target);
        start_ = read_(*target);
    }
    void progress(float part) override { set_(*target(), start_, part); }
    Action* copy() const override { return owned(new Change(duration(), read_, set_, reverse_)); }
    TimedAction* reversed() const override { return reverse_ ? reverse_() : nullptr; }

  private:
    Read read_;
    Set set_;
    Reverse reverse_;
    Start start_{};
};

Vec2 readPosition(const Node& node) { return node.position(); }
Vec2 readScale(const Node& node) { return {node.scaleX(), node.scaleY()}; }
Vec2 readRotation(const Node& node) { return {node.rotationX(), node.rotationY()}; }
int readOpacity(const Node& node) { return node.opacity(); }
Colour readColour(const Node& node) { return node.colour(); }

template <class Start, class Read, class Set>
TimedAction* change(float seconds, Read read, Set set, std::function<TimedAction*()> reverse = nullptr) {
    return owned(new Change<Start>(seconds, read, set, std::move(reverse)));
}

// Acts on each progress() call. With no duration, its first step calls progress(1) and it is done;
// whatever holds it must also call progress only once a run.
class Instant : public TimedAction {
  public:
    explicit Instant(std::function<void(Node*)> act) : act_(std::move(act)) {}
    void progress(float) override {
        // The callback may end this action and its node.
        const std::function<void(Node*)> act = act_;
        act(target());
    }
    Action* copy() const override { return owned(new Instant(act_)); }
    // The way back does the same act again: show() reversed still shows.
    TimedAction* reversed() const override { return owned(new Instant(act_)); }

  private:
    std::function<void(Node*)> act_;
};

TimedAction* instant(std::function<void(Node*)> act) { return owned(new Instant(std::move(act))); }

using Parts = std::vector<Ref<TimedAction>>;

Parts copyOf(const Parts& parts) {
    Parts copies;
    for (const auto& part : parts) copies.emplace_back(static_cast<TimedAction*>(part->copy()));
    return copies;
}

float total(const Parts& steps) {
    float seconds = 0;
    for (const auto& step : steps) seconds += step->duration();
    return seconds;
}

float longest(const Parts& parts) {
    float seconds = 0;
    for (const auto& part : parts) seconds = std::max(seconds, part->duration());
    return seconds;
}

float partOf(const TimedAction& action, float seconds) {
    return action.duration() > 0 ? std::clamp(seconds / action.duration(), 0.0f, 1.0f) : 1.0f;
}

class Sequence : public TimedAction {
  public:
    // The base is set up before steps_, so total() still sees the list that is moved afterwards.
    explicit Sequence(Parts steps) : TimedAction(total(steps)), steps_(std::move(steps)) {
        for (const auto& step : steps_) contain(*step);
    }
    void start(Node* target) override {
        TimedAction::start(target);
        current_ = 0;
        currentBegin_ = 0;
        currentStarted_ = false;
    }
    void stop() override {
        // currentStarted_ is false between steps and after the last, so current_ is a valid place
        // here.
        if (currentStarted_) steps_[current_]->stop();
        TimedAction::stop();
    }
    // Turns progress into seconds and finishes as many steps as fit into them. With steps of 1 and
    // 2 seconds, 0.5 means 1.5 seconds: the first gets progress 1 and is stopped, the second
    // starts and gets 0.5 / 2 = 0.25. Steps of no duration pass within the same call.
    void progress(float part) override {
        const float now = part * duration();
        while (target() && current_ < steps_.size()) {
            TimedAction& step = *steps_[current_];
            if (!currentStarted_) {
                currentStarted_ = true;
                step.start(target());
            }
            // Full progress ends the step whatever the sum of durations says, as rounding may
            // leave now just short of it.
            const bool over = part >= 1 || now >= currentBegin_ + step.duration();
            step.progress(over ? 1.0f : partOf(step, now - currentBegin_));
            // A callback in the step may have stopped the sequence, which has then stopped the
            // step as well.
            if (!over || !target()) return;
            step.stop();
            currentBegin_ += step.duration();
            currentStarted_ = false;
            ++current_;
        }
    }
    Action* copy() const override { return owned(new Sequence(copyOf(steps_))); }
    TimedAction* reversed() const override {
        Parts back;
        // Last step first, each turned round. One step without a way back leaves the whole without
        // one.
        for (auto step = steps_.rbegin(); step != steps_.rend(); ++step) {
            TimedAction* reverse = (*step)->reversed();
            if (!reverse) return nullptr;
            back.emplace_back(reverse);
        }
        return owned(new Sequence(std::move(back)));
    }

  private:
    Parts steps_;
    size_t current_ = 0;
    float currentBegin_ = 0;
    bool currentStarted_ = false;
};

class Together : public TimedAction {
  public:
    explicit Together(Parts parts) : TimedAction(longest(parts)), parts_(std::move(parts)) {
        for (const auto& part : parts_) contain(*part);
    }
    void start(Node* target) override {
        TimedAction::start(target);
        finished_.assign(parts_.size(), false);
        for (const auto& part : parts_) part->start(target);
    }
    void stop() override {
        // Parts that finished early are stopped only here, with the rest, so an animate() among
        // them puts back the earlier picture at the end of the whole.
        for (const auto& part : parts_) part->stop();
        TimedAction::stop();
    }
    // With parts of 1 and 2 seconds, 0.75 means 1.5 seconds: the first gets 1, the second 0.75.
    void progress(float part) override {
        const float now = part * duration();
        for (size_t i = 0; i < parts_.size() && target(); ++i) {
            // A finished part has had its 1; another would call an instant action again.
            if (finished_[i]) continue;
            finished_[i] = part >= 1 || now >= parts_[i]->duration();
            parts_[i]->progress(finished_[i] ? 1.0f : partOf(*parts_[i], now));
        }
    }
    Action* copy() const override { return owned(new Together(copyOf(parts_))); }
    TimedAction* reversed() const override {
        Parts back;
        for (const auto& part : parts_) {
            TimedAction* reverse = part->reversed();
            if (!reverse) return nullptr;
            back.emplace_back(reverse);
        }
        return owned(new Together(std::move(back)));
    }

  private:
    Parts parts_;
    std::vector<bool> finished_;
};

class Repeat : public TimedAction {
  public:
    Repeat(TimedAction* action, int times)
        : TimedAction(action->duration() * static_cast<float>(times)), action_(action), times_(times) {
        contain(*action);
    }
    void start(Node* target) override {
        TimedAction::start(target);
        round_ = 0;
        if (times_ > 0) action_->start(target);
    }
    void stop() override {
        action_->stop();
        TimedAction::stop();
    }
    // Rounds end at multiples of the action's duration. For 3 rounds of 0.5 seconds, progress 0.5
    // means 0.75 seconds: round 0 is finished, round 1 starts and gets 0.25 / 0.5 = 0.5.
    void progress(float part) override {
        const float now = part * duration(), round = action_->duration();
        while (target() && round_ < times_) {
            const bool over = part >= 1 || now >= round * static_cast<float>(round_ + 1);
            action_->progress(over ? 1.0f : partOf(*action_, now - round * static_cast<float>(round_)));
            if (!over || !target()) return;
            action_->stop();
            // A new start reads the start value again, so a moveBy of 40 repeated 3 times goes
            // 120.
            if (++round_ < times_) action_->start(target());
        }
    }
    Action* copy() const override {
        return owned(new Repeat(static_cast<TimedAction*>(action_->copy()), times_));
    }

  private:
    Ref<TimedAction> action_;
    int times_, round_ = 0;
};

// Not a TimedAction, having no duration, so sequence() and the like cannot take it; it runs until
// it is stopped.
class RepeatForever : public Action {
  public:
    explicit RepeatForever(TimedAction* action) : action_(action) {}
    void start(Node* target) override {
        Action::start(target);
        action_->start(target);
    }
    void stop() override {
        action_->stop();
        Action::stop();
    }
    void step(float seconds) override {
        action_->step(seconds);
        if (!target() || !action_->done()) return;
        // Read before start() sets the elapsed time back to 0. With a duration of 1 and 1.1
        // elapsed, 0.1 is left for the next round.
        const float over = action_->elapsed() - action_->duration();
        action_->start(target());
        if (action_->duration() <= 0) return;  // once a frame
        // The first step after a start counts no time, so it is taken with 0; otherwise the rest
        // would be lost. What goes beyond one more round is dropped.
        action_->step(0);
        // The rest of the frame belongs to the next round.
        if (target()) action_->step(std::min(over, action_->duration()));
    }
    bool done() const override { return false; }
    Action* copy() const override {
        return owned(new RepeatForever(static_cast<TimedAction*>(action_->copy())));
    }

  private:
    Ref<TimedAction> action_;
};

class Ease : public TimedAction {
  public:
    Ease(TimedAction* action, float power) : TimedAction(action->duration()), action_(action), power_(power) {
        contain(*action);
    }
    void start(Node* target) override {
        TimedAction::start(target);
        action_->start(target);
    }
    void stop() override {
        action_->stop();
        TimedAction::stop();
    }
    // With power 2, half the time gives 0.25 of the way: slow first, fast later. For a power above
    // 0, progress 0 and 1 stay as they are, so start and end are met exactly.
    void progress(float part) override { action_->progress(std::pow(part, power_)); }
    Action* copy() const override {
        return owned(new Ease(static_cast<TimedAction*>(action_->copy()), power_));
    }
    TimedAction* reversed() const override {
        TimedAction* back = action_->reversed();
        return back ? owned(new Ease(back, 1 / power_)) : nullptr;
    }

  private:
    Ref<TimedAction> action_;
    float power_;
};

// Cubic curve from the origin, so the term of the start point falls away and callers add the
// start. At t 0.5 the weights are 0.375, 0.375 and 0.125.
Vec2 bezierPoint(const Bezier& curve, float t) {
    const float u = 1 - t;
    return curve.control1 * (3 * u * u * t) + curve.control2 * (3 * u * t * t) + curve.end * (t * t * t);
}

Parts held(const std::vector<TimedAction*>& actions) { return {actions.begin(), actions.end()}; }

}  // namespace

// Only the time matters. The opacity is read because Change needs something to read, and nothing
// is set.
TimedAction* delay(float seconds) {
    return change<int>(
        seconds, readOpacity, [](Node&, int, float) {}, [=] { return delay(seconds); });
}

// The start is not known until it runs, so there is no way back; a sequence that holds it has none
// either.
TimedAction* moveTo(float seconds, Vec2 position) {
    return change<Vec2>(seconds, readPosition, [=](Node& node, Vec2 from, float part) {
        node.setPosition(mix(from, position, part));
    });
}

// Sets the start plus a share of the offset, not a change since the last step, so uneven steps end
// at the same place. Of two at once on a node, the one stepped later sets the position.
TimedAction* moveBy(float seconds, Vec2 offset) {
    return change<Vec2>(
        seconds, readPosition,
        [=](Node& node, Vec2 from, float part) { node.setPosition(from + offset * part); },
        [=] { return moveBy(seconds, offset * -1); });
}

TimedAction* scaleTo(float seconds, float x, float y) {
    return change<Vec2>(seconds, readScale, [=](Node& node, Vec2 from, float part) {
        node.setScale(mix(from.x, x, part), mix(from.y, y, part));
    });
}

TimedAction* scaleBy(float seconds, float x, float y) {
    return change<Vec2>(
        seconds, readScale,
        [=](Node& node, Vec2 from, float part) {
            node.setScale(mix(from.x, from.x * x, part), mix(from.y, from.y * y, part));
        },
        [=] { return scaleBy(seconds, 1 / x, 1 / y); });
}

// Goes by the plain numbers, not the shorter way round: from 350 to 10 it turns back by 340
// degrees.
TimedAction* rotateTo(float seconds, float degrees) {
    return change<Vec2>(seconds, readRotation, [=](Node& node, Vec2 from, float part) {
        node.setRotation(mix(from.x, degrees, part), mix(from.y, degrees, part));
    });
}

TimedAction* rotateBy(float seconds, float degrees) {
    return change<Vec2>(
        seconds, readRotation,
        [=](Node& node, Vec2 from, float part) {
            node.setRotation(from.x + degrees * part, from.y + degrees * part);
        },
        [=] { return rotateBy(seconds, -degrees); });
}

// Starts at 0 whatever the node's opacity was; fadeTo starts from the present one.
TimedAction* fadeIn(float seconds) {
    return change<int>(
        seconds, readOpacity,
        [](Node& node, int, float part) { node.setOpacity(static_cast<int>(255 * part)); },
        [=] { return fadeOut(seconds); });
}

TimedAction* fadeOut(float seconds) {
    return change<int>(
        seconds, readOpacity,
        [](Node& node, int, float part) { node.setOpacity(static_cast<int>(255 * (1 - part))); },
        [=] { return fadeIn(seconds); });
}

TimedAction* fadeTo(float seconds, int opacity) {
    return change<int>(seconds, readOpacity, [=](Node& node, int from, float part) {
        node.setOpacity(
            static_cast<int>(std::lround(mix(static_cast<float>(from), static_cast<float>(opacity), part))));
    });
}

TimedAction* tintTo(float seconds, Colour colour) {
    return change<Colour>(seconds, readColour, [=](Node& node, Colour from, float part) {
        const auto blend = [part](uint8_t a, uint8_t b) { return static_cast<uint8_t>(mix(a, b, part)); };
        node.setColour({blend(from.r, colour.r), blend(from.g, colour.g), blend(from.b, colour.b)});
    });
}

TimedAction* jumpBy(float seconds, Vec2 offset, float height, int jumps) {
    return change<Vec2>(
        seconds, readPosition,
        [=](Node& node, Vec2 from, float part) {
            // hop is the share of the present jump, and 4 * hop * (1 - hop) is 0 at its ends and 1
            // in the middle. With 2 jumps, progress 0.25 gives hop 0.5, full height; progress 1
            // gives hop 0, so it lands at the offset.
            const float hop = std::fmod(part * static_cast<float>(jumps), 1.0f);
            node.setPosition(from + offset * part + Vec2{0, height * 4 * hop * (1 - hop)});
        },
        [=] { return jumpBy(seconds, offset * -1, height, jumps); });
}

TimedAction* bezierTo(float seconds, Bezier curve) {
    return change<Vec2>(seconds, readPosition, [=](Node& node, Vec2 from, float part) {
        // The points are places like the node's position; bezierPoint wants them counted from the
        // start.
        const Bezier path{curve.control1 - from, curve.control2 - from, curve.end - from};
        node.setPosition(from + bezierPoint(path, part));
    });
}

TimedAction* bezierBy(float seconds, Bezier curve) {
    return change<Vec2>(
        seconds, readPosition,
        [=](Node& node, Vec2 from, float part) { node.setPosition(from + bezierPoint(curve, part)); },
        [=] {
            // Seen from the end, the control points change places and the start lies at -end.
            // Controls (20, 50) and (80, 50) with end (100, 0) become (-20, 50), (-80, 50) and
            // (-100, 0).
            return bezierBy(seconds,
                            {curve.control2 - curve.end, curve.control1 - curve.end, curve.end * -1});
        });
}

TimedAction* tween(float seconds, float from, float to, std::function<void(Node*, float)> set) {
    return change<int>(
        seconds, readOpacity, [=](Node& node, int, float part) { set(&node, mix(from, to, part)); },
        [=] { return tween(seconds, to, from, set); });
}

TimedAction* call(std::function<void()> callback) {
    return instant([callback = std::move(callback)](Node*) { callback(); });
}

TimedAction* callWithNode(std::function<void(Node*)> callback) { return instant(std::move(callback)); }
TimedAction* show() {
    return instant([](Node* node) { node->setVisible(true); });
}
TimedAction* hide() {
    return instant([](Node* node) { node->setVisible(false); });
}
TimedAction* place(Vec2 position) {
    return instant([=](Node* node) { node->setPosition(position); });
}
// The runner holds the node while it steps it, so the node outlives this call.
TimedAction* removeSelf() {
    return instant([](Node* node) { node->removeFromParent(); });
}

TimedAction* sequence(std::vector<TimedAction*> steps) { return owned(new Sequence(held(steps))); }
TimedAction* together(std::vector<TimedAction*> parts) { return owned(new Together(held(parts))); }
// The action itself is held, not a copy, so it must not run elsewhere at the same time.
TimedAction* repeat(TimedAction* action, int times) { return owned(new Repeat(action, times)); }
Action* repeatForever(TimedAction* action) { return owned(new RepeatForever(action)); }
TimedAction* easeIn(TimedAction* action, float rate) { return owned(new Ease(action, rate)); }
TimedAction* easeOut(TimedAction* action, float rate) { return owned(new Ease(action, 1 / rate)); }

}  // namespace engine
