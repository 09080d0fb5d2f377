/*
 * Keeps both ends of an aim in step: whoever is targeted lists each one aiming at him once.
 */
#include "Classes/battle/rules/target_node.h"

#include <algorithm>

void TargetNode::setTarget(TargetNode* target) {
    if (target == target_) return;
    if (target) target->listeners_.push_back(this);
    if (target_) {
        auto& others = target_->listeners_;
        others.erase(std::find(others.begin(), others.end(), this));
    }
    target_ = target;
}

void TargetNode::clearTargetAndListeners() {
    setTarget(nullptr);
    // Clears target_ directly, since setTarget would erase from the very list being walked.
    for (TargetNode* listener : listeners_) listener->target_ = nullptr;
    listeners_.clear();
}
