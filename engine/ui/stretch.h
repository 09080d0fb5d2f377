#pragma once
// Brings any picture to a size: one made for it keeps its corners, others are scaled.

#include "engine/render/nine_slice.h"

namespace engine {

inline void stretch(Node* node, Size size) {
    if (dynamic_cast<NineSlice*>(node)) {
        node->setContentSize(size);
        return;
    }
    const Size own = node->contentSize();
    if (own.width > 0 && own.height > 0) node->setScale(size.width / own.width, size.height / own.height);
}

}  // namespace engine
