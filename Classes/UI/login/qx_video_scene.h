#pragma once
// The launch picture. After a moment, or when the shell's opening film is over, it asks for the servers'
// addresses, with which the login begins.

#include "Classes/UI/components/qx_scene.h"

class ServerConfigUrlResp;

class QXVideoScene : public QXScene {
  public:
    void onEntered() override;
};

class QXVideoLayer : public engine::Layer {
  public:
    static QXVideoLayer* create() { return engine::make<QXVideoLayer>(); }
    QXVideoLayer();
    ~QXVideoLayer() override;

    void onEntered() override;
    void onLeave() override;

  private:
    void getUrl();
    bool addLaunchImage();
    void offerLogin();

    engine::Ref<ServerConfigUrlResp> addresses_;
};
