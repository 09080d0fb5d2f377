/*
 * Lays out a choice between two portraits, a name field and three buttons, and sends the chosen
 * head and name off as a new role. Taps arrive in iconBtnEvent for the portraits and in
 * touchUpInsideAction for the buttons. The name travels from the field through confirmName, which
 * asks the player first, to createRole, which checks it and sends the request. front_ links the
 * parts: it settles which head is sent and which files a random name is drawn from.
 */
#include "Classes/UI/login/role_layer.h"

#include <algorithm>

#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/login/server_info_layer.h"
#include "Classes/config/qx_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_db.h"
#include "Classes/model/server_list.h"
#include "Classes/net/account_req.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/text.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/base/utf8.h"
#include "engine/io/files.h"

namespace {

// Indexed by front_: the first portrait sends head 1, the second head 3.
constexpr int heads[] = {1, 3};
constexpr engine::Colour dark{20, 22, 40};

// Where the portraits stand and how they change places, from the middle of the screen.
struct Place {
    // An offset from the middle of the window, as are the control points. Those shape the curve
    // that ends here, so they fit only a portrait coming from the other place.
    engine::Vec2 at;
    int opacity;
    engine::Vec2 control1, control2;  // of the way there
};
constexpr Place front{{-90, 0}, 255, {-9, 235}, {-231, 103}};
constexpr Place back{{219, 121}, 127, {57, -152}, {249, -4}};
constexpr int firstPortraitTag = 1000, abovePortraits = 1000;
constexpr float portraitScale = 1.3f, swapSeconds = 1;

enum ProgressStep { shown = 6, confirmed = 7 };

// How far new players come before they give up.
void reportProgress(ProgressStep step) {
    if (QXConfig::instance()->getGuide2Open()) QXNet::instance()->sendClientLogRecordReq(0, step);
}

// Portrait and shadow run the same curve in the same time, so they stay on top of each other. Only
// the portrait fades: the shadow must stay solid to hide what is behind a pale portrait.
void moveTo(engine::Node* portrait, engine::Node* shadow, const Place& place) {
    const engine::Vec2 centre = engine::windowCentre();
    for (engine::Node* node : {portrait, shadow})
        node->runAction(engine::bezierTo(
            swapSeconds, {centre + place.control1, centre + place.control2, centre + place.at}));
    portrait->runAction(engine::fadeTo(swapSeconds, place.opacity));
}

// One name per line. A carriage return left in would become part of the name, which checkIllegal
// then refuses, and an empty line, such as the one after a last line break, could be drawn as a
// name. The result may be empty.
std::vector<std::string> readNames(const std::string& file) {
    std::string text = engine::files().readText("txt/" + file);
    StringReplace(text, "\r", "");
    std::vector<std::string> lines;
    strsplit(text, "\n", lines);
    lines.erase(std::remove(lines.begin(), lines.end(), ""), lines.end());
    return lines;
}

// The list must not be empty, or the remainder would divide by zero. The result refers into the
// list and lasts no longer than it.
const std::string& drawName(const std::vector<std::string>& names) {
    return names[static_cast<size_t>(GameGlobal::instance()->rand()) % names.size()];
}

}  // namespace

bool RoleLayer::init() {
    GameGlobal::instance()->setInCreateRole(true);
    // Needed before addControls, which looks this server up for its caption. A negative saved id
    // becomes 0, which createRole refuses as no server chosen.
    serverId_ = std::max(0, savedLogin().nserverid());
    addBackground(this);
    content_ = engine::Node::create();
    addChild(content_, 1);
    addPortraits();
    addControls();
    reportProgress(shown);
    return true;
}

void RoleLayer::addControls() {
    constexpr PartAt pictures[] = {{"ui/login/create/chuangjianjuese_title.png", {512, 739}},
                                   {"ui/login/create/chuangjianjuese_banner-bg.png", {512, 63}}};
    constexpr PartAt buttons[] = {{"ui/login/create/suiji.png", {432, 50}, randomName},
                                  {"ui/login/create/start.png", {852, 50}, start},
                                  {"ui/login/create/fuwuqi.png", {140, 728}, serverList}};
    engine::Node* controls = engine::Node::create();
    // update gives the portraits a z of 640 less their height on the screen, so 1000 keeps title
    // and buttons above them during a swap too.
    content_->addChild(controls, abovePortraits);
    addPictures(controls, pictures);
    addButtons(controls, buttons, [this](int button) { touchUpInsideAction(button); });
    addNameField(controls);
    // Null when no listed server has the id; the button then stays without a caption.
    const ServerInfo* server = findServer(serverId_);
    engine::Node* serverButton = controls->childByTag(serverList);
    addText(serverButton, server ? server->name() : "",
            engine::Rect({}, serverButton->contentSize()).centre());
}

void RoleLayer::addPortraits() {
    constexpr float iconDistance = 457;
    const engine::Vec2 centre = engine::windowCentre();
    for (int i = 0; i < 2; ++i) {
        const std::string number = std::to_string(i) + ".png";
        const std::string portrait = "ui/login/create/role_" + number,
                          icon = "ui/login/create/icon_" + number;
        const Place& place = i == front_ ? front : back;
        // The shadow is added before its portrait so that it lies underneath from the start;
        // update, which sets the order later, runs only once the screen is entered.
        shadows_[i] = addPicture(content_, {portrait.c_str(), centre + place.at});
        shadows_[i]->setColour(dark);
        shadows_[i]->setScale(portraitScale);
        portraits_[i] = addButton(content_, {portrait.c_str(), centre + place.at, firstPortraitTag + i},
                                  [this, i] { iconBtnEvent(i); });
        portraits_[i]->setScale(portraitScale);
        portraits_[i]->setOpacity(place.opacity);
        portraits_[i]->setHighlightEnable(false);
        // The icons at the left and right edges do the same as a tap on the portrait, which may be
        // half hidden.
        addButton(content_, {icon.c_str(), centre + engine::Vec2{i == 0 ? -iconDistance : iconDistance, 0}},
                  [this, i] { iconBtnEvent(i); });
    }
}

void RoleLayer::addNameField(engine::Node* controls) {
    constexpr engine::Size size{236, 32};
    engine::Sprite* frame = addPicture(controls, {"ui/login/create/blank01.png", {612, 50}});
    name_ = NameField::create(gameText("UI_LOGIN_REG_INPUT"), size);
    name_->setContainer(content_);
    name_->setAnchor({0.5f, 0.5f});
    name_->setPosition(engine::Rect({}, frame->contentSize()).centre());
    frame->addChild(name_);
}

void RoleLayer::onEnter() {
    AccountScreen::onEnter();
    // Without this update would not run, and the portraits would pass each other in the wrong
    // order.
    scheduleUpdate();
}

// The lower one stands in front.
void RoleLayer::update(float) {
    constexpr float highest = 640;
    for (int i = 0; i < 2; ++i) {
        // With the middle of the window at height 384, the front portrait gets 640 - 384 = 256 and
        // its shadow 255, while the back one, 121 higher, gets 135 and 134. So the front shadow
        // covers the back portrait as well.
        const int z = static_cast<int>(highest - portraits_[i]->position().y);
        portraits_[i]->setZ(z);
        shadows_[i]->setZ(z - 1);
    }
}

// Taps on the front portrait or during a swap do nothing; a second swap would start new curves on
// nodes still moving along the first. ready_ comes back when the curves have ended.
void RoleLayer::iconBtnEvent(int portrait) {
    if (portrait == front_ || !ready_) return;
    ready_ = false;
    moveTo(portraits_[front_], shadows_[front_], back);
    moveTo(portraits_[portrait], shadows_[portrait], front);
    scheduleOnce("swapped", swapSeconds, [this](float) { ready_ = true; });
    // Last, because the moves above need the old value, yet without waiting for the swap: a name
    // drawn or confirmed meanwhile already belongs to the new portrait.
    front_ = portrait;
}

void RoleLayer::touchUpInsideAction(int button) {
    switch (button) {
        case randomName:
            return chooseRandomName();
        case start:
            return confirmName();
        case serverList:
            return engine::director().replaceScene(
                engine::Scene::createWith(ServerInfoLayer::create(ServerInfoLayer::R_ROLE)));
    }
}

void RoleLayer::chooseRandomName() {
    GameGlobal* global = GameGlobal::instance();
    // An even or odd draw picks one of two sets of files. With "1" and the first portrait the
    // names come from name11 and name21, with "" and the second portrait from name1 and name3.
    const std::string set = global->rand() % 2 ? "1" : "";
    const auto first = readNames("name1" + set), second = readNames((front_ == 0 ? "name2" : "name3") + set);
    if (first.empty() || second.empty()) return;
    global->setSeed(static_cast<unsigned>(global->getServerTime()));
    // Drawn in a statement of its own: within one sum C++ leaves open which of the two draws comes
    // first.
    const std::string begin = drawName(first);
    name_->setText(begin + drawName(second));
}

void RoleLayer::confirmName() {
    name_->closeKeyboard();
    const std::string name = name_->text();
    // Caught here so that the player is not asked about an empty name; createRole checks again.
    if (name.empty())
        return QXFloatTipsMgr::addFloatText(gameText("TIP_LOGIN_ROLE_EMPTY"), 30, look::golden,
                                            engine::windowCentre());
    const std::string golden = literalText(name, 24, {241, 173, 10}) + markedUp("", 20);
    QXYesNoDialog::ask(this, markedUp(fillText(gameText("USE_THIS_NAME"), {golden}), 20), [this](bool yes) {
        if (!yes) return;
        createRole(heads[front_], name_->text());
        savedLogin().set_nheadid(heads[front_]);
        reportProgress(confirmed);
    });
}

// True for a bad name: "ab_1" fails on the underscore, and letters outside ASCII fail on their
// UTF-8 bytes. An empty name gives false, so callers must check for that themselves.
bool RoleLayer::checkIllegal(const std::string& name) {
    return !std::all_of(name.begin(), name.end(), [](char letter) {
        return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
               (letter >= 'A' && letter <= 'Z');
    });
}

void RoleLayer::createRole(int headId, const std::string& name) {
    const auto tell = [](const char* key) {
        QXFloatTipsMgr::addFloatText(gameText(key), 30, look::golden, engine::windowCentre());
    };
    if (name.empty()) return tell("TIP_LOGIN_ROLE_EMPTY");
    if (serverId_ <= 0) return tell("TIP_SERVER_NO_CHOOSE");
    // A name that fails both tests is reported as a filtered word, not as one with wrong letters.
    if (const bool isRude = QXDb::isFilterWord(name.c_str()); isRude || checkIllegal(name)) {
        QXDialogTips::popTips(gameText(isRude ? "TXT_NO_ILLEGAL" : "ROLE_NAME_LETTERS"));
        return;
    }
    AccountReq::createRole(QXNet::instance()->getAccountId(), savedLogin().ssession(), name, headId,
                           serverId_, {});
}
