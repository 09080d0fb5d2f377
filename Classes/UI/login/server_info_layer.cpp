/*
 * Shows the player's roles and the remaining servers above a fire, with a way back that depends on
 * how the screen was opened. init places the fixed parts, and onEnter asks for the servers. There
 * is no list until a reply reaches listsChanged, which builds a new one and swaps it for that in
 * list_.
 */
#include "Classes/UI/login/server_info_layer.h"

#include "Classes/UI/components/qx_particle.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/account_req.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "engine/render/nine_slice.h"

namespace {

constexpr engine::Size barSize{1200, 40};
// At one and two thirds of the bar's 1200.
constexpr float firstTextX = 400, secondTextX = 800;

}  // namespace

bool ServerInfoLayer::init(R_RETURN_TYPE back) {
    back_ = back;
    AccountReq::setACCOUNT_REQ_STEP(false);
    const engine::Size window = engine::director().windowSize();
    const engine::Vec2 centre = engine::Rect({}, window).centre();
    addBackground(this);
    constexpr float fireHeight = 0.3f, bowlBelowFire = 52;
    // The bowl hangs from the fire's position: in a window 768 high the fire is at 230.4 and the
    // bowl at 178.4.
    const engine::Vec2 fireplace{centre.x, window.height * fireHeight};
    addPicture(this, {"ui/login/server/huopen.png", fireplace - engine::Vec2{0, bowlBelowFire}});
    if (QXParticle* fire = QXParticle::create("particle/fire/particle_fire1.plist")) {
        fire->setPosition(fireplace);
        addChild(fire);
    }
    addPicture(this, {"ui/login/server/fuwuqixuanze_title.png", {centre.x, window.height - 28}});
    addWayBack(this, {"ui/login/server/back.png", {50, window.height - 46}}, [this] { goBack(); });
    return true;
}

void ServerInfoLayer::onEnter() {
    ServerChoiceLayer::onEnter();
    engine::notices().observe(this, "QXINGAME", [](const engine::Payload&) {
        // Set before goHome, so that the flag already holds when the home screen is opened.
        GameGlobal::instance()->setInGame(true);
        goHome();
    });
    QXNet::instance()->clearWaitMsg();
    askForServers();
}

// Servers with a role of the player's are reached through it.
void ServerInfoLayer::listsChanged() {
    // Of a window 768 high the list takes 652.8, from 50 up to 702.8, which leaves the strip with
    // the title free.
    constexpr float share = 0.85f, bottom = 50;
    const engine::Size window = engine::director().windowSize();
    Page page{"ui/login/server/juese.png",
              "ui/login/server/qita.png",
              {},
              {window.width, window.height * share},
              bottom,
              createBar()};
    // The page only points into the model's list, so it must be used before that list changes;
    // addList uses it at once and keeps just the ids for taps.
    for (const ServerInfo& server : ModelMgr::instance()->getServers()->servers())
        if (!findRoleOn(server.id())) page.servers.push_back(&server);
    list_ = addList(this, page, list_);
}

engine::Node* ServerInfoLayer::createBar() const {
    const ServerInfo* server = findServer(savedLogin().nserverid());
    // The saved server may not be in the list; addList then leaves the bar out.
    if (!server) return nullptr;
    engine::NineSlice* bar = engine::NineSlice::create("ui/public/text_bg_1.png");
    bar->setContentSize(barSize);
    // A newcomer has not played anywhere yet.
    const bool played = findRoleOn(server->id());
    // Alone, the text stands in the middle at 600; with the second one beside it, at 400.
    addText(bar, fillText(gameText("UI_SERVER_LOGIN_CUR"), {server->name()}),
            {played ? firstTextX : barSize.width / 2, barSize.height / 2});
    if (played)
        addText(bar, fillText(gameText("UI_SERVER_LOGIN_LAST"), {server->name()}),
                {secondTextX, barSize.height / 2});
    return bar;
}

void ServerInfoLayer::goBack() {
    // Back to role making goes through _changeServer, so that a role still playing is logged out
    // first.
    back_ == R_LANDING ? QXNetCallBack::gotoServerDownLayer() : _changeServer(0);
}
