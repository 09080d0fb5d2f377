/*
 * Repeats a round of download and check until the tables load. downloadJson starts a round, update
 * notices the global load flag and calls checkConfig, and a failed check plans the next round
 * after a pause. After a good check allResOK asks for the resource groups and waits until no
 * request is left; enter then goes to the gate or to the making of a role. Both flags are false
 * while a round runs, and configOK_ keeps update from checking good tables again.
 */
#include "Classes/UI/login/config_loading_scene.h"

#include <algorithm>

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/login/role_layer.h"
#include "Classes/config/download_tag.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/game_global.h"
#include "Classes/model/server_list.h"
#include "Classes/net/account_req.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/worker.h"
#include "engine/io/http.h"
#include "engine/text/label.h"

namespace {

constexpr int aboveOverlay = 1;

constexpr struct {
    const char* text;
    engine::Vec2 position;
} notes[] = {{"ver:1.2.0", {20, 30}}, {"res:22641", {20, 10}}};

bool isShared(unsigned id) { return id >= campaignGroup && id <= commonGroup; }

}  // namespace

void ConfigLoadingScene::onEnter() {
    Scene::onEnter();
    GameGlobal::instance()->setLoadOK(false);
    engine::notices().observe<std::string>(this, "NOTIFY_DOWNLOAD_FAIL", [](const std::string& url) {
        if (url.find("version.zip") != std::string::npos) GameGlobal::instance()->setVersionOK(false);
    });
    engine::notices().observe(this, "NOTIFY_DOWNLOAD_OK", [this](const auto&) {
        // While a table is missing, a finished download doesn't renew the patience here, as the
        // retries for that table finish downloads too.
        if (missing_.empty()) patience_.reset();
    });
    engine::notices().observe(this, "NOTIFY_SERVER_CONFIG", [this](const auto&) { downloadJson(); });
}

void ConfigLoadingScene::onEntered() {
    Scene::onEntered();
    // The overlay is needed by allResOK and the label from addNotes by update, so both are made
    // before the updates and the download start.
    overlay_ = LoadingUI::create(LoadingUIType::tables);
    addChild(overlay_);
    addNotes();
    scheduleUpdate();
    downloadJson();
}

void ConfigLoadingScene::onLeave() {
    engine::notices().ignoreAll(this);
    Scene::onLeave();
}

void ConfigLoadingScene::addNotes() {
    const engine::Size window = engine::director().windowSize();
    for (const auto& note : notes) {
        engine::Label* label = engine::Label::create(note.text);
        label->setAnchor({0, 0});
        label->setPosition(note.position);
        addChild(label, aboveOverlay);
    }
    awaited_ = engine::Label::create("");
    awaited_->setPosition({window.width * 0.9f, 20});
    addChild(awaited_, aboveOverlay);
}

void ConfigLoadingScene::update(float seconds) {
    updateTips();
    if (!configOK_ && GameGlobal::instance()->getLoadOK()) checkConfig();
    watchProgress(seconds);
}

// Until the gate is called; from then on the connection has a limit of its own.
void ConfigLoadingScene::watchProgress(float seconds) {
    if (QXNet::instance()->isWaitTheMsg(QXNet::e_wait_conn)) return;
    if (engine::worker().pending()) return;  // unpacking takes as long as it takes
    // Only silence counts: the bytes received so far are reported before the limit is tested.
    patience_.reached(engine::http().progress().received);
    if (!patience_.isOver(seconds)) return;
    const auto& waiting = GameGlobal::instance()->g_loadRequests;
    // True for an empty list as well, so with no request open the player is told to check the
    // network. A single file that doesn't fit is enough for the message about the full device.
    const bool fit = std::all_of(waiting.begin(), waiting.end(), [](const auto& d) { return d->fits(); });
    QXNetCallBack::gotoServerDownLayer(fit ? "UI_CHECK_NET" : "TIP_DEVICE_FULL");
}

// The reply that the login waits for, for those who are asked why it takes so long.
void ConfigLoadingScene::updateTips() {
    // Room for eight hexadecimal digits and the closing zero, as much as a 32-bit number needs;
    // 4098 shows as 1002. With nothing awaited the text stays empty and clears the label.
    char text[9] = "";
    if (const auto awaited = QXNet::instance()->getWaitTheMsg())
        std::snprintf(text, sizeof text, "%x", static_cast<unsigned>(*awaited));
    awaited_->setText(text);
}

void ConfigLoadingScene::downloadJson() {
    configOK_ = false;
    // Has to go down before the download starts, or the next update would check the tables on the
    // strength of the previous round.
    GameGlobal::instance()->setLoadOK(false);
    QXResMgr::instance()->goonDownloadJson();
}

void ConfigLoadingScene::checkConfig() {
    GameGlobal* global = GameGlobal::instance();
    JsonConfig::instance()->mkResDir();
    JsonConfig::instance()->writeVersionJsonConfig();  // so that only what is missing is fetched again
    global->g_levelConfig = std::make_shared<QXLevelConfig>(global->g_chapter_id, global->g_point_id);
    configOK_ = global->g_levelConfig->loadData(false);
    global->setVersionOK(configOK_);
    missing_ = QXLevelConfig::missingTable();
    if (configOK_) return allResOK();
    engine::log("config->loadData == false");
    QXDialogTips::popTips(missing_ + " download Fail");
    // Without this, update would call checkConfig again in the next frame instead of waiting for
    // the planned retry.
    global->setLoadOK(false);
    scheduleOnce("again", pause_.next(), [this](float) { downloadJson(); });
}

// Requests the other groups from the net first and then the shared range, both ends included.
// isShared keeps the first loop from asking for a shared group as well.
void ConfigLoadingScene::preloadRes() {
    QXResMgr* manager = QXResMgr::instance();
    for (const auto& [id, resource] : JsonConfig::instance()->getResConfig())
        if (resource.isnet && !isShared(id)) manager->getZipGroupPath(id);
    for (unsigned id = campaignGroup; id <= commonGroup; ++id) manager->getZipGroupPath(id);
}

void ConfigLoadingScene::allResOK() {
    preloadRes();
    if (QXLuaCallCpp::getLoadRequestSize() > 0) {
        overlay_->waitFor(LoadingUIType::firstDownload);
        // The overlay calls back into this same method, which asks for the groups again and goes
        // on only when no request is left.
        return overlay_->setDelegate([this] { allResOK(); });
    }
    enter();
}

void ConfigLoadingScene::enter() {
    // Asks again after growing pauses until the roles are known; only then does a missing role
    // really mean that the player has none on this server.
    if (!areRolesKnown()) {  // the player might be led to make a second one
        AccountReq::getRoleInfo(QXNet::instance()->getAccountId(), savedLogin().ssession());
        return scheduleOnce("roles", pause_.next(), [this](float) { enter(); });
    }
    const RoleInfo* role = findRoleOn(savedLogin().nserverid());
    // Also called with null, when there is no role here; the role screen follows in that case.
    chooseRole(role);
    if (role) return QXNet::instance()->setGateStatusImp();
    engine::director().replaceScene(engine::Scene::createWith(RoleLayer::create()));
}
