#pragma once
// How big a part of a control is, and how it is brought to another size.

#include "engine/render/nine_slice.h"

namespace engine {

// With its scale, in the parent's points.
inline Size shownSize(const Node* node) {
    const Size size = node->contentSize();
    return {size.width * node->scaleX(), size.height * node->scaleY()};
}

// A picture made for it keeps its corners, others are scaled.
inline void stretch(Node* node, Size size) {
    if (dynamic_cast<NineSlice*>(node)) {
        node->setContentSize(size);
        return;
    }
    const Size own = node->contentSize();
    if (own.width > 0 && own.height > 0) node->setScale(size.width / own.width, size.height / own.height);
}

}  // namespace engine
