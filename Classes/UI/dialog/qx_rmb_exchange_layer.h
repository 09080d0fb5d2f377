#pragma once
// Where the player buys coins and energy.

#include "engine/scene/layer.h"

enum RMBEXCHANGETYPE { EXCHANGE_RMB = 0, EXCHANGE_MONEY = 4 };

class QXRMBExchangeLayer : public engine::Layer {
  public:
    static QXRMBExchangeLayer* create(RMBEXCHANGETYPE) { return engine::make<QXRMBExchangeLayer>(); }
    bool init() { return true; }
    // The panel for premium currency, or the tip that it is not open yet.
    static void rmbExchangeLayer(engine::Node* /*parent*/) {}
};
