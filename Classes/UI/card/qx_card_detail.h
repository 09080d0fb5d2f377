#pragma once
// A general seen closely, with his story. A tap closes it.

#include "Classes/UI/components/qx_block_touch_layer.h"

class CardModel;

class QXCardDetail : public QXBlockTouchLayer {
  public:
    static QXCardDetail* create(CardModel* card);
    using QXBlockTouchLayer::init;
    bool init(CardModel* card);
};
