#pragma once
// A general's picture as large as the screen, lying on its side. It is fetched when it is first looked at. A
// tap closes it, also while it is on its way.

#include "Classes/UI/components/qx_block_touch_layer.h"

class CardModel;

class QXBigCardLayer : public QXBlockTouchLayer {
  public:
    static QXBigCardLayer* create(int cardModelId) { return engine::make<QXBigCardLayer>(cardModelId); }
    using QXBlockTouchLayer::init;
    bool init(int cardModelId);
    void onEnter() override;

  private:
    void showBg();
    engine::Ref<CardModel> card_;
    engine::Node* shown_ = nullptr;  // the picture, or that it is on its way
    bool complete_ = false;
};
