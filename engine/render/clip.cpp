/*
 * Restricts where children are drawn, by a rectangle or by the pixels of a shape. Both nodes wrap
 * the normal visit() in paired renderer calls, and leave before the first one when hidden. As the
 * mask's shape is not a child, each stage event is passed on to it by hand.
 */
#include "engine/render/clip.h"

namespace engine {

ClipNode* ClipNode::create(Size size) {
    auto* node = make<ClipNode>();
    node->setContentSize(size);
    return node;
}

void ClipNode::visit(Renderer& renderer, const Affine& parent) {
    if (!visible()) return;
    renderer.pushClip((parent * localTransform()).apply(Rect({}, contentSize())));
    Node::visit(renderer, parent);
    renderer.popClip();
}

MaskNode* MaskNode::create(Node* shape) {
    auto* node = make<MaskNode>();
    node->setShape(shape);
    return node;
}

void MaskNode::setShape(Node* shape) {
    // Holds the old shape until its leaving calls are done, even if this was the last reference.
    const Ref<Node> old = std::exchange(shape_, Ref<Node>(shape));
    if (!running()) return;
    if (old) {
        old->onLeaving();
        old->onLeave();
    }
    if (shape) {
        shape->onEnter();
        shape->onEntered();
    }
}

void MaskNode::onEnter() {
    Node::onEnter();
    if (shape_) shape_->onEnter();
}

void MaskNode::onEntered() {
    Node::onEntered();
    if (shape_) shape_->onEntered();
}

void MaskNode::onLeaving() {
    Node::onLeaving();
    if (shape_) shape_->onLeaving();
}

void MaskNode::onLeave() {
    Node::onLeave();
    if (shape_) shape_->onLeave();
}

void MaskNode::cleanUp() {
    Node::cleanUp();
    if (shape_) shape_->cleanUp();
}

void MaskNode::visit(Renderer& renderer, const Affine& parent) {
    if (!visible()) return;
    if (!shape_) {
        Node::visit(renderer, parent);
        return;
    }
    // The order matters: the shape is drawn into the mask, showMasked() switches to using it, and
    // then the children follow.
    renderer.beginMask(alphaThreshold_);
    shape_->visit(renderer, parent * localTransform());
    renderer.showMasked(inverted_);
    Node::visit(renderer, parent);
    renderer.endMask();
}

std::optional<Rect> MaskNode::clipBox() const {
    // Inverted, the children show outside the shape, so its box would not bound them.
    const bool told = shape_ && !inverted_ && shape_->contentSize().width > 0;
    return told ? std::optional(worldTransform().apply(shape_->boundingBox())) : std::nullopt;
}

}  // namespace engine
