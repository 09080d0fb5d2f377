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

// Pages of the web, chosen by tabs. The device lays them over the game, as long as the layer is up.
class WebPagesLayer : public QXBlockTouchLayer {
  public:
    void onEntered() override;
    void onLeave() override;

    void setSelect(int page);

  protected:
    virtual void showPage(QXWebView& web, int page) = 0;

    Tabs* tabs_ = nullptr;

  private:
    engine::Ref<QXWebView> web_ = QXWebView::create();
};

class QXHelpLayer : public WebPagesLayer {
  public:
    static QXHelpLayer* create() { return engine::make<QXHelpLayer>(); }
    bool init() override;

  private:
    void showPage(QXWebView& web, int page) override;
};

// What the content lists, over whatever screen is up.
class QXWalkThroughLayer : public WebPagesLayer {
  public:
    // Null while the content lists nothing.
    static QXWalkThroughLayer* create() { return engine::make<QXWalkThroughLayer>(); }
    bool init() override;

  private:
    void showPage(QXWebView& web, int page) override;
};
