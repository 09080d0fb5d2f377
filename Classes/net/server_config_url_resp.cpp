/*
 * Downloads the zipped list of server addresses, picks the entry for this channel and client
 * version, and stores it in the shared ServerConfigModel. A failed transfer or an unusable list
 * leads back to fetch after a pause, so the attempts go on until a list yields a resource address.
 * Only then does toLogin start the login.
 */
#include "Classes/net/server_config_url_resp.h"

#include "Classes/config/client_version.h"
#include "Classes/config/json_config.h"
#include "Classes/config/shared_settings.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/user_model.h"
#include "Classes/net/account_req.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "engine/app/message_box.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/scheduler.h"
#include "engine/io/archive.h"

namespace {

constexpr char listName[] = "server_config";

std::string clientVersion() {
    return std::to_string(clientMainVersion) + '.' + std::to_string(clientSubVersion) + '.' +
           std::to_string(clientDevVersion);
}

// Overwrites all six together, so that the addresses always come from one entry and are never
// mixed from two.
void copyAddresses(const Json::Value& entry, ServerConfigModel& chosen) {
    chosen.set_saccountaddress(cellText(entry, "account_address"));
    chosen.set_spayaddress(cellText(entry, "pay_address"));
    chosen.set_sresaddress(cellText(entry, "res_address"));
    chosen.set_supdateaddress(cellText(entry, "update_address"));
    chosen.set_supdateaddresshd(cellText(entry, "update_address_hd"));
    chosen.set_schatlistaddress(cellText(entry, "chat_list_address"));
}

Json::Value readList(const engine::HttpResponse& response) {
    // An archive that cannot be read gives a null value, which then fails the isArray check like
    // any other bad list.
    const auto content = engine::Archive(response.body, listName).read(listName);
    return content ? parseJson({content->begin(), content->end()}, listName) : Json::Value();
}

}  // namespace

void ServerConfigUrlResp::fetch() {
    // The clock makes the URL differ from one attempt to the next, so that a cache keyed by URL
    // does not answer with an old list.
    const std::string url = "http://" + sharedSettings().host + "/plix/mirv/" + listName +
                            ".zip?vornver=" + std::to_string(engine::clock().seconds());
    engine::HttpRequest* request = engine::HttpRequest::create(url);
    request->target = this;
    request->onAnswer = [this](const engine::HttpResponse& response) { onHttpRequestCompleted(response); };
    engine::http().send(request);
}

void ServerConfigUrlResp::onHttpRequestCompleted(const engine::HttpResponse& response) {
    if (!response.succeeded) return fetchAgain();
    const Json::Value list = readList(response);
    if (!list.isArray()) return unusable("ServerConfig");
    ServerConfigModel& chosen = *ModelMgr::instance()->getServerConfigModel();
    chosen.set_sname(platform().getChanelName());
    chooseServerAddresses(list, chosen.sname(), chosen);
    engine::log("server config:" + chosen.ShortDebugString());
    if (chosen.sresaddress().empty()) return unusable("ServerConfig2");
    toldUnusable_ = false;
    toLogin();
}

void ServerConfigUrlResp::unusable(const char* title) {
    // The box appears for the first bad list only; the flag stays set through further attempts
    // until a usable list clears it.
    if (!std::exchange(toldUnusable_, true)) engine::showMessageBox("Bad Config", title);
    fetchAgain();
}

void ServerConfigUrlResp::fetchAgain() {
    engine::scheduler().scheduleOnce(this, "fetch", pause_.next(), [this](float) { fetch(); });
}

void ServerConfigUrlResp::toLogin() {
    platform().initPartner();
    ModelMgr::instance()->getUserModel()->init();
    AccountReq::dirLoginAccount();
}

// With chosen empty, client "1.4.0" and the list "1.5.0" with an update page, "1.4.0" without one:
// the last entry is copied first, but its page is empty, so the search goes on and "1.5.0"
// replaces all six addresses. Had "1.4.0" a page, the search would have ended there.
void chooseServerAddresses(const Json::Value& list, const std::string& channel, ServerConfigModel& chosen) {
    const std::string ours = clientVersion();
    // The index is unsigned: testing before the decrement lets it reach 0 without wrapping, and
    // skips an empty list.
    for (Json::ArrayIndex i = list.size(); i-- > 0;) {
        const Json::Value& entry = list[i];
        if (cellText(entry, "name") != channel) continue;
        const std::string version = cellText(entry, "version");
        if (version == ours) {
            copyAddresses(entry, chosen);
            if (!chosen.supdateaddress().empty()) return;
        } else if (chosen.supdateaddress().empty() && version > ours &&
                   !cellText(entry, "update_address").empty()) {
            copyAddresses(entry, chosen);
        }
    }
}
