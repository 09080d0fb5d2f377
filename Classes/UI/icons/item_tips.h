#pragma once
// What an item is: a small panel over everything, which the next touch closes.

#include "Classes/UI/components/qx_block_touch_layer.h"

class ItemTips : public QXBlockTouchLayer {
  public:
    struct Item {
        std::string title, text, picture;
    };
    static ItemTips* create(const Item& item);
    using QXBlockTouchLayer::init;
    bool init(const Item& item);
};
