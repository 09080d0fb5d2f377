/*
 * Switches container_ between two pages: the greeting, with the login sign and the current server,
 * and the list of servers. A switch empties the container, so pointers to nodes of the old page
 * must not outlive it; the ones that are set tell listsChanged and targetAt which page is on show.
 * Touches on the greeting pass through targetAt and press, and the release decides between
 * entering the game and opening the list. Entering stores the choice and hands over to
 * ConfigLoadingScene.
 */
#include "Classes/UI/login/had_login.h"

#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/login/config_loading_scene.h"
#include "Classes/UI/login/server_widgets.h"
#include "Classes/config/qx_config.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/account_req.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/app/director.h"

namespace {

constexpr char loginPicture[] = "ui/login/hadlogin/fuwuqi_bg.jpg";
constexpr float enterBelowMiddle = 80, serverAboveBottom = 80;
// The current server is easier to hit than it looks.
constexpr float reachBelow = 30, reachAbove = 20;
constexpr float pressedScale = 1.06f;
constexpr engine::Vec2 closeAt{990, 730};

}  // namespace

void HadLogin::show() {
    engine::director().runScene(
        QXTranslationScene::create(newScene<HadLogin>(), engine::Sprite::create(loginPicture), 0));
}

bool HadLogin::initQXScene() {
    addChild(HadLoginLayer::create());
    return true;
}

void HadLogin::onTranslationSceneEnter() { platform().onSceneInit("HadLogin"); }
void HadLogin::onTranslationSceneExit() { platform().popAdapterViewStack(); }

bool HadLoginLayer::init() {
    AccountReq::setACCOUNT_REQ_STEP(false);
    QXConfig::instance()->setGuide2Open(false);
    setTouchEnabled(true);
    addPicture(this, {loginPicture, engine::windowCentre()});
    container_ = engine::Node::create();
    addChild(container_);
    return true;
}

void HadLoginLayer::onEnter() {
    ServerChoiceLayer::onEnter();
    // Asks only for a player with both an account and a role saved. The list page sends its own
    // request when it opens.
    if (savedLogin().naccountid() > 0 && savedLogin().nroleid() > 0) askForServers();
}

void HadLoginLayer::onEntered() {
    ServerChoiceLayer::onEntered();
    showHadLoginLayer();
}

void HadLoginLayer::onLeave() {
    QXConfig::instance()->init();
    ServerChoiceLayer::onLeave();
}

void HadLoginLayer::showHadLoginLayer() {
    list_ = nullptr;
    container_->removeAllChildren();
    // A saved server comes first, even if it is closed: saved 12 gives 12, while saved 0 with 7 as
    // the best gives 7. If no such server is found, the list opens instead of the greeting.
    const ServerInfo* server =
        findServer(savedLogin().nserverid() > 0 ? savedLogin().nserverid() : chooseRecommandServer());
    if (!server) return showServerItemLayer();
    engine::Node* place = engine::Node::create();
    place->setPosition(engine::windowCentre() - engine::Vec2{0, enterBelowMiddle});
    container_->addChild(place);
    auto* layer = playOver<RepeatSuperAnimLayer>(place, "ui/loading/loginAnim/play.sam", "play");
    // The sign to tap is the first child of the animation's layer, not the layer itself. If the
    // animation can't be made, it stays null and targetAt passes over it.
    loginAnim_ = layer ? layer->children().front().get() : nullptr;
    showCurrentServer(*server);
}

void HadLoginLayer::showCurrentServer(const ServerInfo& server) {
    // Only the id is kept, so that later replies and enterGame look the server up afresh.
    serverId_ = server.id();
    // Also called for a server already on show, when a new list has come; the old sign has to go
    // first or two would lie on each other.
    if (currentServer_) currentServer_->removeFromParent();
    currentServer_ = ServerNameItem::create(server, "ui/login/hadlogin/da.png");
    currentServer_->setAnchor({0.5f, 0.5f});
    currentServer_->setPosition({engine::windowCentre().x, serverAboveBottom});
    container_->addChild(currentServer_);
}

int HadLoginLayer::chooseRecommandServer() {
    const ServerInfo* server = findBestServer();
    return server ? server->id() : 0;
}

void HadLoginLayer::showServerItemLayer() {
    // Cleared before the nodes are removed, so that touches and replies find no pointer to the
    // greeting.
    loginAnim_ = nullptr;
    currentServer_ = nullptr;
    list_ = nullptr;
    container_->removeAllChildren();
    addBackground(container_);
    platform().luaaddJuanZhou("shipei/chuangjianjuese_bg_1.jpg", "shipei/chuangjianjuese_bg_2.jpg");
    // Filled from the known list at once; the reply to the request below fills it again through
    // listsChanged.
    fillServerItemLayer();
    askForServers();  // one may have closed since the last list
    addWayBack(container_, {"ui/login/hadlogin/guanbi.png", closeAt}, [this] {
        platform().popAdapterViewStack();
        showHadLoginLayer();
    });
}

void HadLoginLayer::fillServerItemLayer() {
    constexpr float height = 600, bottom = 40;
    Page page{"ui/login/hadlogin/zuijindenglu.png",
              "ui/login/hadlogin/fuwuqiliebiao.png",
              {},
              {engine::director().windowSize().width, height},
              bottom,
              nullptr};
    for (const ServerInfo& server : ModelMgr::instance()->getServers()->servers())
        page.servers.push_back(&server);
    // The previous list is passed in and its successor kept, so a refill can take over from it; on
    // a fresh page it is null.
    list_ = addList(container_, page, list_);
}

void HadLoginLayer::listsChanged() {
    if (list_) return fillServerItemLayer();
    // If the server is no longer in the list, the sign on show is left as it is.
    const ServerInfo* server = findServer(serverId_);
    if (currentServer_ && server) showCurrentServer(*server);
}

engine::Node* HadLoginLayer::targetAt(const engine::Touch* touch) const {
    // The login sign is tried first and wins where the two areas overlap. On the list page both
    // pointers are null, and so is the result.
    if (loginAnim_ && loginAnim_->worldBox().contains(touch->location())) return loginAnim_;
    if (!currentServer_) return nullptr;
    engine::Rect reach = currentServer_->worldBox();
    // Stretches the box at both ends: one from 60 to 100 becomes 30 to 120. The height has to grow
    // by both amounts, because the origin has moved down.
    reach.origin.y -= reachBelow;
    reach.size.height += reachBelow + reachAbove;
    return reach.contains(touch->location()) ? currentServer_ : nullptr;
}

void HadLoginLayer::press(engine::Node* target) {
    // The old target shrinks before the new one swells, so a finger sliding across never leaves
    // two of them large. The pointer is weak, as a change of page may have removed the node
    // meanwhile.
    if (pressed_) pressed_->setScale(1);
    pressed_ = target;
    if (target) target->setScale(pressedScale);
}

std::vector<engine::Node*> HadLoginLayer::tapTargets() const {
    std::vector<engine::Node*> targets;
    for (engine::Node* target : std::initializer_list<engine::Node*>{loginAnim_, currentServer_})
        if (target) targets.push_back(target);
    return targets;
}

bool HadLoginLayer::touchBegan(engine::Touch* touch) {
    press(targetAt(touch));
    // The touch is taken even beside the targets, so that the finger can still slide onto one.
    return true;
}

void HadLoginLayer::touchMoved(engine::Touch* touch) { press(targetAt(touch)); }
void HadLoginLayer::touchCancelled(engine::Touch*) { press(nullptr); }

void HadLoginLayer::touchEnded(engine::Touch* touch) {
    // What counts is where the finger is lifted: sliding off a target before that does nothing.
    // The swelling is undone before the page can change.
    const engine::Node* target = targetAt(touch);
    press(nullptr);
    if (!target) return;
    target == loginAnim_ ? enterGame() : showServerItemLayer();
}

void HadLoginLayer::enterGame() const {
    const ServerInfo* server = findServer(serverId_);
    if (!isOpen(server)) return tellServerDown();
    // Stored before the scene changes, because ConfigLoadingScene looks for the role on the saved
    // server. The role may be null here, for a player who has none on it.
    chooseServer(*server);
    chooseRole(findRoleOn(server->id()));
    engine::director().replaceScene(ConfigLoadingScene::create());
}
