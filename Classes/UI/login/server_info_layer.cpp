#include "Classes/UI/login/server_info_layer.h"

#include "engine/app/director.h"
#include "engine/text/label.h"

ServerInfoLayer* ServerInfoLayer::create(R_RETURN_TYPE back) { return engine::make<ServerInfoLayer>(back); }

bool ServerInfoLayer::init(R_RETURN_TYPE) {
    constexpr float titleSize = 40;
    const engine::Size window = engine::director().windowSize();
    engine::Label* title = engine::Label::create("Servers", titleSize);
    title->setAnchor({0.5f, 0.5f});
    title->setPosition({window.width / 2, window.height / 2});
    addChild(title);
    return true;
}
