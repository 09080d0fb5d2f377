/*
 * Builds the rows for a server about to be entered, a server in the list and a role. Each init
 * first sets up its background or button, because the positions of the rest are worked out from
 * its size. Names with their state icon come from addServerName, and a role's lines from addLine.
 */
#include "Classes/UI/login/server_widgets.h"

#include "Classes/UI/components/qx_icon_text_box.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/model/server_list.h"
#include "Classes/proto/Account.pb.h"

namespace {

// Of 255, so a closed server shows at a little over half strength.
constexpr int closedOpacity = 140;

void addServerName(engine::Node* parent, const ServerInfo& server, engine::Vec2 at, engine::Vec2 textOffset) {
    QXIconTextBox* name = QXIconTextBox::create(engine::Sprite::create(serverIcon(&server)), server.name());
    // Without a box the row stays, just without a name.
    if (!name) return;
    name->setPosition(at);
    name->setTextBoxPos(textOffset);
    if (!isOpen(&server)) setOpacityOfAll(name, closedOpacity);
    parent->addChild(name);
}

void addLine(engine::Node* parent, const char* key, const std::string& value, engine::Vec2 at) {
    // Longer text is shrunk: a role's lines begin at 144 and so end by 414.
    constexpr float room = 270;
    shrinkToFit(addLeftText(parent, gameText(key) + ": " + value, at, {}), room);
}

}  // namespace

ServerNameItem* ServerNameItem::create(const ServerInfo& server, const std::string& background) {
    return engine::make<ServerNameItem>(server, background);
}

bool ServerNameItem::init(const ServerInfo& server, const std::string& background) {
    // Put at the origin for now: its size gives the item's size, and only from that follows the
    // middle it moves to.
    engine::Sprite* plate = addPicture(this, {background.c_str(), {}});
    setContentSize(plate->contentSize());
    const engine::Vec2 centre = engine::Rect({}, contentSize()).centre();
    plate->setPosition(centre);
    addServerName(this, server, centre + engine::Vec2{-100, 20}, {-16, -6});
    addMarkup(this, "<f c=255,247,0 s=25 />" + gameText("UI_HADLOGIN_DJXQ"), centre + engine::Vec2{86, 14},
              255);
    return true;
}

ServerItem* ServerItem::create(const ServerInfo& server) { return engine::make<ServerItem>(server); }

bool ServerItem::init(const ServerInfo& server) {
    if (!QXButton::init("ui/login/server/blank01.png", nullptr)) return false;
    // 20 above the middle, while the text offset shifts the name against its icon.
    addServerName(this, server, {90, contentSize().height / 2 + 20}, {-16, -6});
    return true;
}

UserInfoItem* UserInfoItem::create(const RoleInfo& role) { return engine::make<UserInfoItem>(role); }

bool UserInfoItem::init(const RoleInfo& role) {
    if (!QXButton::init("ui/login/server/juesexinxi_bg.png", nullptr)) return false;
    constexpr float headX = 76, textX = 144, lineHeight = 36;
    const float middle = contentSize().height / 2;
    // A role without a head id, which reads as 0, is shown with head 1.
    RoleHead* head = RoleHead::createWithHeadId(role.headiconid() ? role.headiconid() : 1);
    head->setServerId(role.servergroupid());
    head->setPosition({headX, middle});
    addChild(head, 0, 1);
    // Null if the role's server is not in the list. The role is still shown, with an empty server
    // name, and serverIcon gets the null.
    const ServerInfo* server = findServer(role.servergroupid());
    addLine(this, "UI_LOGIN_SERVER_00", server ? server->name() : "", {textX, middle + lineHeight});
    addLine(this, "UI_LOGIN_SERVER_01", role.rolename(), {textX, middle});
    addLine(this, "UI_LOGIN_SERVER_02", std::to_string(role.rolelevel()), {textX, middle - lineHeight});
    const std::string icon = serverIcon(server);
    addPicture(this, {icon.c_str(), {contentSize().width - 36, middle + lineHeight}});
    return true;
}
