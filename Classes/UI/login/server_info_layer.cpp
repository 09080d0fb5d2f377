#include "Classes/UI/login/server_info_layer.h"

#include "Classes/UI/components/plain_page.h"
#include "Classes/net/qx_net.h"

ServerInfoLayer* ServerInfoLayer::create(R_RETURN_TYPE back) { return engine::make<ServerInfoLayer>(back); }

bool ServerInfoLayer::init(R_RETURN_TYPE) {
    addPlainPage(this, {"ui/login/hadlogin/fuwuqi_bg.jpg", "Servers", "Log in again",
                        [] { QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN); }});
    return true;
}
