#pragma once
// A notice that fills the screen, with a way back to the servers when these have gone.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/platform/qx_web_view.h"

class SystemNoticeLayer : public QXBlockTouchLayer {
  public:
    enum class Kind { plain, serverDown, networkFailure };
    // The first scene of all shows the news, once the servers' addresses are known.
    static SystemNoticeLayer* create(Kind kind, bool first) {
        return engine::make<SystemNoticeLayer>(kind, first);
    }
    using QXBlockTouchLayer::init;
    bool init(Kind kind, bool first);
    void onEntered() override;
    void onLeave() override;

  private:
    void showNews();
    void leave();

    Kind kind_ = Kind::plain;
    engine::Ref<QXWebView> web_;  // while it shows the news
};
