/*
 * Lays out the settings screen: two switches for music and effects above three tiles that open the
 * mail, the news and a contact page. The switches keep no state here; they read and write it
 * through QXVol and are drawn anew after each tap. The screen also listens for messages that have
 * been sent, and when a logout goes out it readies the connection for a new login and shows the
 * partner's login view.
 */
#include "Classes/UI/settings/setting_view.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/profile/player_tabs.h"
#include "Classes/config/json_config.h"
#include "Classes/model/game_global.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/util/qx_vol.h"
#include "engine/app/director.h"

namespace {

constexpr engine::Vec2 captionBelow{0, -78};

// The caption hangs 78 below the picture's centre: a tile at y 250 has its words at 172.
void addTile(engine::Node* parent, const char* picture, engine::Vec2 at, const char* caption,
             std::function<void()> tapped) {
    addButton(parent, {picture, at}, std::move(tapped));
    addText(parent, gameText(caption), at + captionBelow, look::body.sized(22));
}

// Ties a pair of QXVol functions to the two looks of one tile. The look tells the present state,
// not what a tap will do.
struct Switch {
    bool (*isOn)();
    void (*set)(bool on);
    struct Look {
        const char *picture, *caption;
    } off, on;
    float x;
};
constexpr Switch switches[] = {{QXVol::getMusicOn,
                                QXVol::setMusicOn,
                                {"ui/setting/yinyue_off.png", "MUSIC_OFF"},
                                {"ui/setting/yinyue_on.png", "MUSIC_ON"},
                                392},
                               {QXVol::getEffectOn,
                                QXVol::setEffectOn,
                                {"ui/setting/yinxiao_off.png", "SOUND_OFF"},
                                {"ui/setting/yinxiao_on.png", "SOUND_ON"},
                                632}};

}  // namespace

void exitSettingScene() {
    QXNet::instance()->isConnected() ? goHome() : QXNetCallBack::gotoServerDownLayer("UI_CHECK_NET");
}

bool SettingView::init() {
    constexpr float switchesY = 510, waysY = 250;
    GameGlobal::instance()->setScreenDesign();
    addBackdrop(this, "ui/public/bg2");
    addSides(this, "MainCity");
    addCloseButton(this, exitSettingScene);
    addPlayerTabs(this, PlayerTab::settings);
    addPanel(this, {512, switchesY - 20}, {720, 230});
    addPanel(this, {512, waysY - 20}, {720, 230});
    // The switches have a node of their own, so that showSwitches can clear them and leave the
    // other tiles standing.
    switches_ = engine::Node::create();
    switches_->setPosition({0, switchesY});
    addChild(switches_);
    showSwitches();
    addTile(this, "ui/setting/ltjl_icon.png", {292, waysY}, "SETTING_MAIL",
            [] { openOrTell(screens::mail); });
    addTile(this, "ui/setting/billboard_icon.png", {512, waysY}, "SETTING_BILLBOARD",
            [] { openOrTell(screens::news); });
    addTile(this, "ui/setting/lxwm_icon.png", {732, waysY}, "SETTING_CONTACT",
            [this] { addChild(createContactPage(), 1); });
    // This notice tells of a message sent, not answered, so leaving does not wait for the server's
    // reply.
    onNotice<MessageId>(this, "NOTIFY_SOCKET_MSG_SEND_OK", &SettingView::sent);
    return true;
}

// The player has left the game: he may want to come back as somebody else.
void SettingView::sent(const MessageId& id) {
    // The notice comes for other messages as well, and only the logout matters here.
    if (id != MessageId::RoleLogout) return;
    QXNet::instance()->setNetStep(QXNet::WAIT);
    QXNet::instance()->setWebViewLogin(true);
    platform().showPartnerLoginView();
}

// Each tile remembers the state it was drawn with. With music on, a tap calls set(false) and the
// redraw makes a tile whose tap will call set(true). The redraw comes last in the handler because
// it removes the very tile that was tapped.
void SettingView::showSwitches() {
    switches_->removeAllChildren();
    for (const Switch& each : switches) {
        const bool on = each.isOn();
        const Switch::Look& look = on ? each.on : each.off;
        addTile(switches_, look.picture, {each.x, 0}, look.caption, [this, &each, on] {
            each.set(!on);
            showSwitches();
        });
    }
}

// The page is returned without a parent, so the caller has to add it, as the contact tile does at
// order 1.
engine::Node* createContactPage() {
    constexpr engine::Size size{640, 300};
    constexpr float margin = 60;
    // The order here is the order on the page: row 188 stands above row 187.
    constexpr int rows[] = {188, 187};
    std::string text;
    const Json::Value& texts = JsonConfig::instance()->readJsonConfig("lang_txt", true);
    for (const int row : rows) text += cellText(tableRow(texts, row), "txt") + "\n";
    QXBlockTouchLayer* page = QXBlockTouchLayer::create();
    engine::Node* paper = addWindow(page, size, gameText("SETTING_CONTACT"), PanelKind::parchment);
    // Lines wrap at 640 - 2 * 60 = 520, and the text's centre is 20 below the middle to leave room
    // for the title.
    addText(paper, text, {size.width / 2, size.height / 2 - 20},
            look::paper.sized(22).wrapped(size.width - 2 * margin));
    return page;
}
