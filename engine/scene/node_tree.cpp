// The tree of nodes: children in drawing order, and who is on stage.

#include <algorithm>
#include <tuple>

#include "engine/base/log.h"
#include "engine/base/scheduler.h"
#include "engine/scene/node.h"

namespace engine {

namespace {

// One counter serves all nodes, so no two arrivals are alike and a later one is always higher.
// sortChildren() relies on this to settle equal z.
uint64_t nextArrival() {
    static uint64_t last = 0;
    return ++last;
}

// Far beyond any screen. Each level is a call within a call when the tree is drawn.
constexpr int mostLevels = 1000;

}  // namespace

void Node::addChild(Node* child, int z, int tag) {
    // Counts the longest path through the new child: its own levels and one for each node from
    // here to the root. A child of 3 levels under a node that has one parent gives 3 + 2 = 5. The
    // walk stops early at the child itself, so a non-null `outer` means that the addition would
    // close a ring.
    int levels = child ? child->levels_ : 0;
    const Node* outer = this;
    for (; outer && outer != child; outer = outer->parent_) ++levels;
    if (!child || child->parent_ || outer || levels > mostLevels) {
        log("addChild: no child, one that still has a parent, one that this node is in, or one too deep");
        return;
    }
    child->z_ = z;
    child->tag_ = tag;
    child->arrival_ = nextArrival();
    child->parent_ = this;
    child->loose_ = false;
    levels = child->levels_;
    // Raises the bound upwards until an ancestor already has room. A child of 2 levels makes a
    // node of 1 into 3, and its parent of 3 into 4; a parent of 5 would end the walk. Removal
    // doesn't lower it, so it is a bound and not the exact depth.
    for (Node* node = this; node && node->levels_ <= levels; node = node->parent_) node->levels_ = ++levels;
    // In a sorted list the last child has the highest z, so one comparison is enough. An equal z
    // needs no sorting, as the newcomer has the latest arrival.
    if (!children_.empty() && children_.back()->z_ > z) childrenUnsorted_ = true;
    children_.push_back(child);
    if (running_) enterChild(child);
}

void Node::enterChild(Node* child) {
    // onEnter() may take the child off again; this reference keeps it alive for the checks that
    // follow.
    const Ref<Node> held = child;
    child->onEnter();
    // While this node itself is still entering, the news comes to all its children together.
    if (entered_ && child->running_ && !child->entered_) child->onEntered();
}

// The child leaves the stage and is cleaned up while it still has its parent, so its callbacks can
// look upwards. Its place is searched for only afterwards, because they may have changed the list.
void Node::removeChild(Node* child, bool cleanUp) {
    if (!child || child->parent_ != this) return;
    const Ref<Node> held = child;
    if (child->running_) {
        child->onLeaving();
        child->onLeave();
    }
    if (cleanUp) child->cleanUp();
    // Mostly one that came late, or the last one of all that go.
    const auto place = std::find(children_.rbegin(), children_.rend(), held);
    if (place == children_.rend()) return;  // taken out by its own callback
    child->parent_ = nullptr;
    // A reverse iterator's base() is one past its element, so the next one's base() is the element
    // itself. Erasing keeps the others in order.
    children_.erase(std::next(place).base());
}

void Node::removeChildByTag(int tag, bool cleanUp) { removeChild(childByTag(tag), cleanUp); }

void Node::removeAllChildren(bool cleanUp) {
    // A copy, since each removal changes the list. Children that callbacks add meanwhile are not
    // in it and stay.
    const std::vector<Ref<Node>> present = children_;
    for (auto child = present.rbegin(); child != present.rend(); ++child) removeChild(*child, cleanUp);
}

void Node::removeFromParent(bool cleanUp) {
    if (parent_) parent_->removeChild(this, cleanUp);
}

// Has to be called before the removal, while parent_ still tells who should hold on to the part.
void Node::stayWithParent() {
    if (!parent_ || loose_) return;
    parent_->partsTakenOff_.push_back(this);
    parent_->beKeeper();
}

void Node::setUserObject(Object* object) {
    userObject_ = object;
    if (dynamic_cast<Node*>(object)) beKeeper();
}

std::unordered_set<Node*>& Node::allKeepers() {
    // Never deleted, so nodes destroyed while the program ends can still reach it.
    static std::unordered_set<Node*>& all = *new std::unordered_set<Node*>;
    return all;
}

void Node::beKeeper() {
    if (!std::exchange(isKeeper_, true)) allKeepers().insert(this);
}

void Node::eachKept(const Kept& tell) {
    for (const Ref<Node>& part : partsTakenOff_) tell(part, false);  // the widget still points at it
    auto* const node = dynamic_cast<Node*>(userObject_.get());
    // Only a user object that is a node is told of, and it is let go when the answer is true. The
    // answer for parts is ignored.
    if (node && tell(node, false)) userObject_ = nullptr;
}

// Searches direct children only and gives the first in drawing order. noTag is compared like any
// other tag, so it finds the first untagged child.
Node* Node::childByTag(int tag) const {
    for (const Ref<Node>& child : children()) {
        if (child->tag_ == tag) return child;
    }
    return nullptr;
}

const std::vector<Ref<Node>>& Node::children() const {
    sortChildren();
    return children_;
}

// Sorting waits until children() is next asked for, so many changes cost one sort. Setting the
// same z again keeps the place among equals.
void Node::setZ(int z) {
    if (z == z_) return;
    z_ = z;
    if (!parent_) return;
    arrival_ = nextArrival();  // last on its new level, as if it had been added now
    parent_->childrenUnsorted_ = true;
}

void Node::sortChildren() const {
    if (!childrenUnsorted_) return;
    // std::sort may swap equals, hence the arrival as second key. Children of (z, arrival) (0, 4),
    // (0, 2) and (-1, 9) end up as 9, 2, 4.
    std::sort(children_.begin(), children_.end(), [](const Ref<Node>& a, const Ref<Node>& b) {
        return std::tie(a->z_, a->arrival_) < std::tie(b->z_, b->arrival_);
    });
    childrenUnsorted_ = false;
}

void Node::onEnter() {
    // Set before the children enter, so that a child added by a callback enters at once through
    // addChild(). The loop goes over a copy and skips those that have left or are already running.
    running_ = true;
    entered_ = false;
    applyPause();
    const std::vector<Ref<Node>> present = children();
    for (const Ref<Node>& child : present) {
        if (child->parent_ == this && !child->running_) child->onEnter();
    }
}

void Node::onEntered() {
    entered_ = true;
    const std::vector<Ref<Node>> present = children();
    for (const Ref<Node>& child : present) {
        if (child->parent_ == this && child->running_ && !child->entered_) child->onEntered();
    }
}

void Node::onLeaving() {
    const std::vector<Ref<Node>> present = children();
    for (const Ref<Node>& child : present) {
        if (child->parent_ == this && child->running_) child->onLeaving();
    }
}

void Node::onLeave() {
    running_ = false;
    entered_ = false;
    applyPause();
    const std::vector<Ref<Node>> present = children();
    for (const Ref<Node>& child : present) {
        if (child->parent_ == this && child->running_) child->onLeave();
    }
}

// Goes through the whole subtree, on stage or not, and leaves the children attached.
void Node::cleanUp() {
    stopAllActions();
    unscheduleAll();
    const std::vector<Ref<Node>> present = children_;
    for (const Ref<Node>& child : present) child->cleanUp();
}

// Being off stage and being paused are kept apart: a paused node that leaves and enters again is
// still paused.
void Node::applyPause() { scheduler().setPaused(this, !running_ || paused_); }

void Node::scheduleUpdate(int priority) {
    scheduler().scheduleUpdate(this, priority);
    applyPause();
}

void Node::unscheduleUpdate() { scheduler().unscheduleUpdate(this); }

void Node::schedule(std::string_view key, float interval, std::function<void(float)> callback) {
    scheduler().schedule(this, key, interval, std::move(callback));
    applyPause();
}

void Node::scheduleOnce(std::string_view key, float delay, std::function<void(float)> callback) {
    scheduler().scheduleOnce(this, key, delay, std::move(callback));
    applyPause();
}

void Node::unschedule(std::string_view key) { scheduler().unschedule(this, key); }

void Node::unscheduleAll() { scheduler().unscheduleAll(this); }

}  // namespace engine
