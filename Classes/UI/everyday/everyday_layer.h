#pragma once
// Where a player grows stronger, and help for whoever wonders how.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/platform/qx_web_view.h"

class Tabs;

class QXEveryDayLayer : public engine::Layer {
  public:
    static QXEveryDayLayer* create() { return engine::make<QXEveryDayLayer>(); }
    bool init() override;
};

// Pages of the web, chosen at the left. The device lays them over the game.
class QXHelpLayer : public engine::Layer {
  public:
    static QXHelpLayer* create() { return engine::make<QXHelpLayer>(); }
    bool init() override;
    void onEntered() override;
    void onLeave() override;

    void setSelect(int page);

  private:
    Tabs* tabs_ = nullptr;
    engine::Ref<QXWebView> web_;
};

// Pages of the web that the content lists, over whatever screen is up.
class QXWalkThroughLayer : public QXBlockTouchLayer {
  public:
    // Null while the content lists none.
    static QXWalkThroughLayer* create() { return engine::make<QXWalkThroughLayer>(); }
    bool init() override;
    void onEntered() override;
    void onLeave() override;

    void setSelect(int page);

  private:
    Tabs* tabs_ = nullptr;
    engine::Ref<QXWebView> web_;
};
