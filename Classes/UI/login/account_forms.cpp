/*
 * Builds the account forms and the server page out of shared helpers, and leads from one to
 * another by replacing the running scene. addForm lays out the paper, both fields and the buttons
 * for the two account forms. The server page keeps no data of its own: a row looks up its role or
 * server by index in the models when it is filled, and listsChanged takes the row counts from the
 * same models.
 */
#include "Classes/UI/login/account_forms.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_particle.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/login/role_layer.h"
#include "Classes/UI/login/server_widgets.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/Account.pb.h"
#include "engine/app/director.h"

namespace {

constexpr engine::Size paperSize{620, 480}, fieldSize{460, 60};
constexpr float middle = paperSize.width / 2;

// Takes no arguments, so that an instance such as openPlain<RoleLayer> can itself be handed over
// as the callback of a button.
template <class Screen>
void openPlain() {
    engine::director().replaceScene(engine::Scene::createWith(Screen::create()));
}

void addLink(engine::Node* paper, const char* key, engine::Vec2 at, std::function<void()> tapped) {
    QXButton* link = addButton(paper, {"ui/public/text_bg_1.png", at}, std::move(tapped));
    // The text is a child of the button, so its place is the middle of a box that starts at zero,
    // not a point of the paper.
    addText(link, gameText(key), engine::Rect({}, link->contentSize()).centre(), look::body);
}

}  // namespace

void AccountForm::addForm(const char* title, std::function<void()> confirmed, std::function<void()> closed) {
    constexpr engine::Vec2 titleAt{middle, 438}, confirmAt{middle, 50}, closeAt{931, 700};
    constexpr float accountY = 336, passwordY = 232;
    addBackground(this);
    // The panel has to exist before addField, which puts everything on paper_. Only the cross is
    // placed on the screen itself, hence its larger coordinates.
    paper_ = addPanel(this, engine::windowCentre(), paperSize, PanelKind::parchment);
    addText(paper_, gameText(title), titleAt, look::paperHeading.sized(look::title.size));
    addField("LOGIN_INPUT", accountY);
    addField("LOGIN_MUST_INPUT", passwordY)->setSecure(true);
    addButton(paper_, {"ui/public/queren.png", confirmAt}, std::move(confirmed));
    addWayBack(this, {"ui/public/guan.png", closeAt}, std::move(closed));
}

QXCursorTextFieldTTF* AccountForm::addField(const char* caption, float y) {
    constexpr float letters = 30, edge = 16, above = 46;
    // The caption starts at the left edge of the field: 310 - 230 = 80. The text inside has 460 -
    // 2 * 16 = 428 to itself.
    addLeftText(paper_, gameText(caption), {middle - fieldSize.width / 2, y + above}, look::paper);
    addPanel(paper_, {middle, y}, fieldSize);
    auto* field = QXCursorTextFieldTTF::create({}, {fieldSize.width - 2 * edge, fieldSize.height}, letters);
    field->setContainer(paper_);
    field->setAnchor({0.5f, 0.5f});
    field->setPosition({middle, y});
    paper_->addChild(field);
    return field;
}

// The partner knows the account: confirming logs in with it from the start.
bool LoginScene::init() {
    constexpr float linksY = 146, beside = 140;
    addForm(
        "LOGIN_TITLE", [] { QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN); }, openPlain<RoleLayer>);
    addLink(paper_, "LOGIN_FORGOT", {middle - beside, linksY}, [] { popTip(gameText("LOGIN_FORGOT_TIP")); });
    addLink(paper_, "LOGIN_REGISTER", {middle + beside, linksY}, openPlain<RegLayer>);
    return true;
}

bool RegLayer::init() {
    constexpr engine::Vec2 hintAt{middle, 146};
    addForm("LOGIN_REGISTER", openPlain<LoginScene>, openPlain<LoginScene>);
    addText(paper_, gameText("LOGIN_REGISTER_TIP"), hintAt, look::paper.wrapped(fieldSize.width));
    return true;
}

bool ChooseServerLayer::init() {
    constexpr PartAt pictures[] = {{"ui/login/server/fuwuqixuanze_title.png", {512, 736}},
                                   {"ui/login/server/huopen.png", {512, 178}},
                                   {"ui/login/server/juese.png", {270, 664}},
                                   {"ui/login/server/qita.png", {754, 664}}};
    constexpr engine::Vec2 fireAt{512, 230}, backAt{50, 722};
    // Static, so that the lambda below can use it without capturing it, even where it is bound to
    // a reference.
    static constexpr engine::Size column{440, 580};
    constexpr float bottom = 50, roleHeight = 168, serverHeight = 66, rolesAt = 50, serversAt = 534;
    addBackground(this);
    addPictures(this, pictures);
    // Without the particle the page simply opens with no fire.
    if (QXParticle* fire = QXParticle::create("particle/fire/particle_fire1.plist")) {
        fire->setPosition(fireAt);
        addChild(fire);
    }
    // Both lists share this wrapper. The fill function has to add its item to the row first,
    // because front() is read right after it; the wrapper then centres that item. It is captured
    // by copy, since rows are still filled after init has returned.
    const auto addList = [this](float x, float height, ListView::FillRow fill) {
        ListView* list = ListView::create(column, 0, height, [fill](engine::Node* row, size_t i) {
            fill(row, i);
            const auto& item = row->children().front();
            item->setAnchor({0.5f, 0.5f});
            item->setPosition(engine::Rect({}, row->contentSize()).centre());
        });
        list->setPosition({x, bottom});
        addChild(list);
        return list;
    };
    roles_ = addList(rolesAt, roleHeight, [this](engine::Node* row, size_t i) {
        const RoleInfo& role = models().getQueryRolesRes()->roles(static_cast<int>(i));
        UserInfoItem* item = UserInfoItem::create(role);
        // The ids are copied into the handler, so a later tap doesn't depend on the reference into
        // the model's list.
        item->onTap([this, server = role.servergroupid(), id = role.roleid()](QXButton*) {
            roleHeadClick(server, id);
        });
        row->addChild(item);
    });
    servers_ = addList(serversAt, serverHeight, [this](engine::Node* row, size_t i) {
        const ServerInfo& server = models().getServers()->servers(static_cast<int>(i));
        ServerItem* item = ServerItem::create(server);
        item->onTap([this, id = server.id()](QXButton*) { serverItemClick(id); });
        row->addChild(item);
    });
    addWayBack(this, {"ui/login/server/back.png", backAt}, openPlain<LoginScene>);
    return true;
}

void ChooseServerLayer::onEnter() {
    ServerChoiceLayer::onEnter();
    // Old waits are cleared before the new request, so that this can't drop a wait belonging to
    // it. The lists show what the models already hold until the reply comes.
    QXNet::instance()->clearWaitMsg();
    listsChanged();
    askForServers();
}

void ChooseServerLayer::listsChanged() {
    roles_->setRows(static_cast<size_t>(models().getQueryRolesRes()->roles_size()));
    servers_->setRows(static_cast<size_t>(models().getServers()->servers_size()));
}
