/*
 * Plays the named sequences of a layout by writing interpolated values into its nodes. Starting a
 * sequence shows its first moment and schedules a timer on the root; each step then advances the
 * elapsed time, works out the value of each track of that sequence and applies it to the track's
 * node. The index of the running sequence and the elapsed time are the state these methods share.
 */
#include "engine/layout/animations.h"

#include "engine/render/sprite.h"

namespace engine {
namespace {

using namespace layout;
using layout::Value;  // not the one that property lists are made of

constexpr char timer[] = "layout sequence";

float mix(float from, float to, float part) { return from + (to - from) * part; }
uint8_t mix(uint8_t from, uint8_t to, float part) {
    return static_cast<uint8_t>(std::lround(mix(float(from), float(to), part)));
}

// Flags and texts have nothing in between.
Value between(const Value& from, const Value& to, float part) {
    // The getters for the second value throw when its type differs. The decoder reads the keys of
    // a track with one property's type, so both ends match.
    if (const auto* a = std::get_if<float>(&from)) return mix(*a, std::get<float>(to), part);
    if (const auto* a = std::get_if<int>(&from)) {
        return static_cast<int>(std::lround(mix(float(*a), float(std::get<int>(to)), part)));
    }
    if (const auto* a = std::get_if<Vec2>(&from)) return *a + (std::get<Vec2>(to) - *a) * part;
    if (const auto* a = std::get_if<Colour>(&from)) {
        const Colour b = std::get<Colour>(to);
        return Colour{mix(a->r, b.r, part), mix(a->g, b.g, part), mix(a->b, b.b, part)};
    }
    return from;
}

Value valueAt(const std::vector<Key>& keys, float seconds) {
    // Finds the first key later than the given time, so a key exactly at that time already counts
    // as reached. With keys of 0 at 1 second and 10 at 3 seconds, 1.5 seconds gives a part of 0.25
    // and the value 2.5. The divisor below is above zero because the next key is strictly later.
    const auto next = std::upper_bound(keys.begin(), keys.end(), seconds,
                                       [](float at, const Key& key) { return at < key.seconds; });
    if (next == keys.begin()) return next->value;
    const Key& last = *(next - 1);
    if (next == keys.end() || last.curve == Curve::hold) return last.value;
    return between(last.value, next->value, (seconds - last.seconds) / (next->seconds - last.seconds));
}

void setPicture(Node& node, Texture* texture) {
    if (auto* sprite = dynamic_cast<Sprite*>(&node); sprite && texture) sprite->setTexture(texture);
}

void setFrame(Node& node, SpriteFrame* frame) {
    if (auto* sprite = dynamic_cast<Sprite*>(&node); sprite && frame) sprite->setFrame(frame);
}

void apply(Node& node, Property property, const Value& value) {
    switch (property) {
        case Property::position:
            return node.setPosition(std::get<Vec2>(value));
        case Property::scale:
            return node.setScale(std::get<Vec2>(value).x, std::get<Vec2>(value).y);
        case Property::rotation:
            return node.setRotation(std::get<float>(value));
        case Property::visible:
            return node.setVisible(std::get<bool>(value));
        case Property::colour:
            return node.setColour(std::get<Colour>(value));
        case Property::opacity:
            return node.setOpacity(std::get<int>(value));
        case Property::picture:
            return setPicture(node, textures().load(std::get<std::string>(value)));
        case Property::frame:
            return setFrame(node, frames().find(std::get<std::string>(value)));
        default:
            return;
    }
}

}  // namespace

bool LayoutAnimations::run(const std::string& sequence) {
    const auto found = std::find_if(sequences_.begin(), sequences_.end(),
                                    [&](const Sequence& other) { return other.name == sequence; });
    const Ref<Node> root = root_.get();
    if (found == sequences_.end() || !root) return false;
    running_ = static_cast<size_t>(found - sequences_.begin());
    elapsed_ = 0;
    show();
    // The root holds the timer and the timer these animations, also when the root gets another user object.
    root->schedule(timer, 0, [self = Ref<LayoutAnimations>(this)](float seconds) { self->step(seconds); });
    return true;
}

void LayoutAnimations::stop() {
    running_ = none;
    if (const Ref<Node> root = root_.get()) root->unschedule(timer);
}

std::string LayoutAnimations::running() const {
    return running_ == none ? std::string() : sequences_[running_].name;
}

void LayoutAnimations::step(float seconds) {
    if (running_ == none) return;
    // Stopping drops the timer, and the timer may hold the last reference to this object.
    const Ref<LayoutAnimations> self(this);
    const Ref<Node> root = root_.get();
    const Sequence& sequence = sequences_[running_];
    // Cut to the length, so the last values shown are those of the very end, however late the step
    // comes.
    elapsed_ = std::min(elapsed_ + seconds, sequence.seconds);
    show();
    if (elapsed_ < sequence.seconds) return;
    stop();
    // Copied, because the handler may set another one while it runs. It may also start a sequence,
    // which is why the stop comes first.
    const Completed completed = completed_;
    if (completed) completed(this, sequence.name);
}

void LayoutAnimations::show() const {
    for (const NodeTrack& entry : tracks_) {
        const Ref<Node> node = entry.node.get();
        if (!node || entry.track.sequence != running_) continue;
        apply(*node, entry.track.property, valueAt(entry.track.keys, elapsed_));
    }
}

}  // namespace engine
