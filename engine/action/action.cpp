/*
 * Runs actions on nodes: a node owns its actions, and one shared runner steps them. runAction
 * lists the node with the runner and starts the action; the runner steps what is on stage and not
 * paused, and stops what is done. Nodes may come and go during a step, so the list is closed up
 * only at its end.
 */
#include "engine/action/action.h"

#include <algorithm>

namespace engine {

void TimedAction::start(Node* target) {
    Action::start(target);
    elapsed_ = 0;
    started_ = false;
}

void TimedAction::step(float seconds) {
    // The first step shows the beginning: what passed before it was not the action's time.
    if (started_) elapsed_ += seconds;
    started_ = true;
    // No duration goes straight to 1; otherwise a late step is cut, so 0.6 of 0.5 seconds gives 1.
    progress(duration_ > 0 ? std::min(1.0f, elapsed_ / duration_) : 1.0f);
}

Action* Node::runAction(Action* action) {
    ActionRunner& runner = actionRunner();
    // An action begun during a step waits for the next one; 0 marks one begun outside.
    action->bornInStep_ = runner.stepping_ ? runner.steps_ : 0;
    actions_.emplace_back(action);
    if (runnerSlot_ < 0) runner.add(this);
    action->start(this);
    return action;
}

Action* Node::actionByTag(int tag) const {
    for (const Ref<Action>& action : actions_) {
        if (action->tag() == tag) return action;
    }
    return nullptr;
}

void Node::stopAction(Action* action) {
    const auto place = std::find(actions_.begin(), actions_.end(), action);
    if (place == actions_.end()) return;
    const Ref<Action> held = action;
    actions_.erase(place);
    held->stop();
}

void Node::stopActionByTag(int tag) { stopAction(actionByTag(tag)); }

void Node::stopAllActions() {
    // Taken out first, so a stop() that changes the node's actions cannot upset this loop.
    std::vector<Ref<Action>> stopped;
    stopped.swap(actions_);
    for (const Ref<Action>& action : stopped) action->stop();
}

void ActionRunner::add(Node* node) {
    node->runnerSlot_ = static_cast<int>(nodes_.size());
    nodes_.push_back(node);
}

void ActionRunner::remove(Node* node) {
    // Emptied, not erased: step() may be walking the list, and the other nodes' slots must still
    // fit.
    nodes_[static_cast<size_t>(node->runnerSlot_)] = nullptr;
    node->runnerSlot_ = -1;
}

void ActionRunner::step(float seconds) {
    ++steps_;
    stepping_ = true;
    const size_t count = nodes_.size();
    for (size_t i = 0; i < count; ++i) {
        if (nodes_[i] && nodes_[i]->running_ && !nodes_[i]->paused_) stepNode(*nodes_[i], seconds);
    }
    stepping_ = false;
    compact();
}

void ActionRunner::stepNode(Node& node, float seconds) {
    const Ref<Node> held = &node;
    // A step may stop any action of the node, so each is looked up again.
    for (size_t i = 0; i < node.actions_.size();) {
        const Ref<Action> action = node.actions_[i];
        if (action->bornInStep_ != steps_) action->step(seconds);
        if (action->target() && action->done()) node.stopAction(action);
        // Goes on only if the action kept its place; after its removal the next one has moved into
        // i.
        if (i < node.actions_.size() && node.actions_[i] == action) ++i;
        if (!node.running_) return;
    }
}

void ActionRunner::compact() {
    size_t kept = 0;
    for (Node* node : nodes_) {
        if (!node) continue;
        if (node->actions_.empty()) {
            node->runnerSlot_ = -1;
            continue;
        }
        node->runnerSlot_ = static_cast<int>(kept);
        nodes_[kept++] = node;
    }
    nodes_.resize(kept);
}

ActionRunner& actionRunner() {
    // Never destroyed: nodes that end after main() still leave it.
    static ActionRunner& shared = *new ActionRunner;
    return shared;
}

}  // namespace engine
