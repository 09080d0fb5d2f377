#include "Classes/platform/partner_helper.h"

#include <algorithm>

#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/platform/host.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

namespace java = engine::java;

namespace {

constexpr java::HostClass host{"com/quorvel/lumbrasky/PartnerHelper", "sharedPartnerHelper"};
constexpr char unknown[] = "404";
constexpr int unknownPlatform = 404;

// Four characters for three bytes, the last of them padding where bytes are missing.
void encodeGroup(const std::string& bytes, size_t at, std::string& text) {
    constexpr char letters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    const size_t present = std::min<size_t>(3, bytes.size() - at);
    unsigned group = 0;
    for (size_t i = 0; i < 3; ++i)
        group = group << 8 | (i < present ? static_cast<uint8_t>(bytes[at + i]) : 0u);
    for (size_t i = 0; i < 4; ++i) text += i <= present ? letters[group >> (18 - 6 * i) & 63] : '=';
}

}  // namespace

std::string encodeToken(const std::string& token) {
    constexpr size_t bytesInLine = 54;
    std::string text;
    for (size_t at = 0; at < token.size(); at += 3) {
        encodeGroup(token, at, text);
        if ((at + 3) % bytesInLine == 0) text += '\n';
    }
    return text + '\n';
}

PartnerHelper* PartnerHelper::sharedInstance() {
    static PartnerHelper* const helper = new PartnerHelper;
    return helper;
}

bool PartnerHelper::init() {
    engine::notices().ignoreAll(this);  // each way into the game begins here
    engine::notices().observe(this, "NOTIFICATION_LOGIN_OK", [this](const auto&) { onGetToken(); });
    engine::notices().observe(this, "NOTIFICATION_LOGOUT_OK", [this](const auto&) { onLogOut(); });
    return true;
}

void PartnerHelper::onGetToken() {
    TokenAvailable_ = true;
    if (const auto token = java::callText(host, "getToken", "()Ljava/lang/String;")) Token_ = *token;
    requestCheckToken();
}

void PartnerHelper::onLogOut() {
    engine::log("partner logout");
    if (!TokenAvailable_) showLoginView();
}

void PartnerHelper::requestCheckToken() {
    UserModel* user = ModelMgr::instance()->getUserModel();
    user->getClientUserModel()->set_nplatform(getPlatformId());
    user->getClientUserModel()->set_stoken(encodeToken(Token_));
    user->saveInfo();
    QXNet* net = QXNet::instance();
    if (net->isConnected() && net->getNetStep() == QXNet::WANTED) net->logoutGate();
    net->setReconnType(QXNet::LOGIN_AGAIN);
}

void PartnerHelper::showLoginView() { askHost(host, "showLoginView", "()V"); }
void PartnerHelper::showUserCenter() { askHost(host, "showUserCenter", "()V"); }
void PartnerHelper::showBBS() { askHost(host, "showBBS", "()V"); }
void PartnerHelper::showToolBar(bool shown) { askHost(host, "showFloatButton", "(Z)V", {shown}); }

void PartnerHelper::trackEvent(const std::string& category, const std::string& name) {
    askHost(host, "trackEvent", "(Ljava/lang/String;Ljava/lang/String;)V", {category, name});
}

std::string PartnerHelper::getChanelName() const { return askHostText(host, "getChanelName", unknown); }
std::string PartnerHelper::getAppId() const { return askHostText(host, "getAppId", unknown); }
std::string PartnerHelper::getUni() const { return askHostText(host, "getUserId", unknown); }
int PartnerHelper::getPlatformId() const { return askHostInt(host, "getPlatformId", "()I", unknownPlatform); }
