#include "Classes/config/qx_res_mgr.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/config/res_resp.h"
#include "Classes/config/stored_group.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/paths.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

namespace {

constexpr char contentFolder[] = "/plix/mirv/encoderesuniversal_en/";
constexpr char unknownPicture[] = "Icon.png";
constexpr unsigned fallbackId = 0;  // shown in place of a file that was here and is gone

// Which file of a group callers are given. Shipped pictures are known by their mark.
const char* mainFileOf(const Resource& resource) {
    switch (resource.type) {
        case 1:
            return resource.isnet ? ".png" : ".ok";
        case 4:
        case 5:
            return ".sam";
        case 6:
            return ".dat1";
        case 8:
            return ".tmx";
        default:
            return ".ok";
    }
}

std::string writable(const char* folder) { return engine::files().writableDirectory() + folder; }

const Resource* find(unsigned id) {
    const auto& resources = JsonConfig::instance()->getResConfig();
    const auto found = resources.find(id);
    return found == resources.end() ? nullptr : &found->second;
}

StoredGroup groupOf(const Resource& resource) {
    return {writable("res/oo/") + resource.path, writable("res/ver/") + resource.path, resource.version,
            mainFileOf(resource)};
}

std::string largeVariant(const std::string& path) { return path.substr(0, path.rfind('.')) + "_big.zip"; }

// The pictures with the generals' names lie beside the folder of the cards.
std::string namePicture(const std::string& cardPath, unsigned modelId) {
    const size_t cards = cardPath.rfind("/card/");
    const std::string folder = cards == std::string::npos ? "" : cardPath.substr(0, cards + 1);
    return folder + "cardname/b_" + std::to_string(modelId) + ".png";
}

StoredGroup largeGroup(const Resource& art) {
    StoredGroup group = groupOf(art);
    group.file = largeVariant(group.file);
    group.mark = largeVariant(group.mark);
    group.mainFile = ".ok";  // the art itself may be a sheet
    return group;
}

// Its version is the card's, unless the picture is listed as a resource too: two versions of one file would
// drive each other out again and again.
StoredGroup nameGroup(const Resource& card, unsigned modelId) {
    StoredGroup group = groupOf(card);
    group.file = namePicture(group.file, modelId);
    group.mark = namePicture(group.mark, modelId);
    const std::string path = namePicture(card.path, modelId);
    for (const auto& [id, resource] : JsonConfig::instance()->getResConfig())
        if (resource.path == path) group.version = resource.version;
    return group;
}

const Resource* resourceOfCard(unsigned modelId) {
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("card", true))
        if (cellNumber(row, "id") == static_cast<int>(modelId))
            return find(static_cast<unsigned>(cellNumber(row, "card_res_id")));
    return nullptr;
}

// The login waits for every download, and one that no server can bring would keep the player out. Whoever
// shows a general asks for his pictures again; what another server should have brought, the login itself.
void forgetOldDownloads(const std::string& server) {
    auto& queue = GameGlobal::instance()->g_loadRequests;
    const auto isOld = [&](const auto& download) {
        const Download kind = download->kind;
        return kind == Download::bigCard || kind == Download::cardName ||
               (kind != Download::shipped && download->url.compare(0, server.size(), server) != 0);
    };
    queue.erase(std::remove_if(queue.begin(), queue.end(), isOld), queue.end());
}

}  // namespace

QXResMgr::QXResMgr() : answers_(engine::Ref<ResResp>::adopt(new ResResp)) {}
QXResMgr::~QXResMgr() = default;

std::string QXResMgr::getJsonConfigPath(const std::string& table) {
    return writable("res/oo/config/") + table;
}

unsigned QXResMgr::getVersion(unsigned id) { return find(id) ? find(id)->version : 0; }
std::string QXResMgr::getVerPath(unsigned id) { return find(id) ? groupOf(*find(id)).mark : ""; }
std::string QXResMgr::getNetWorkCachePath(unsigned id) { return find(id) ? groupOf(*find(id)).file : ""; }
std::string QXResMgr::getNetWorkPath(unsigned id) const {
    return find(id) ? cdnServer_ + find(id)->path : "";
}

std::string QXResMgr::getPath(unsigned id) {
    const Resource* resource = find(id);
    if (!resource) return {};
    return resource->isnet ? groupOf(*resource).file : resource->path;
}

std::string QXResMgr::addressOf(const std::string& file) {
    const std::string& host = ModelMgr::instance()->getServerConfigModel()->sresaddress();
    return host.empty() ? "" : "http://" + host + contentFolder + file;
}

void QXResMgr::goonDownloadJson() {
    engine::files().makeDirectories(getJsonConfigPath());
    cdnServer_ = addressOf("");
    forgetOldDownloads(cdnServer_);
    jsonServer_ = cdnServer_ + "json/";
    toDownload(jsonServer_ + "version.zip", Download::versionList, 0,
               static_cast<unsigned>(engine::clock().seconds()));
}

void QXResMgr::checkVersion(const Json::Value& list, const std::map<int, JsonConfig::Stored>& stored) {
    if (list.empty()) return;
    const auto findCurrent = [&](const Json::Value& entry) {
        const auto found = stored.find(cellNumber(entry, "id"));
        const bool current = found != stored.end() && found->second.version == cellNumber(entry, "version");
        return current ? &found->second : nullptr;
    };
    // A new version of the first entry means that everything is new.
    const bool all = !findCurrent(list[0]);
    const unsigned now = static_cast<unsigned>(engine::clock().seconds());
    for (const Json::Value& entry : list) {
        const std::string table = cellText(entry, "path");
        const JsonConfig::Stored* current = findCurrent(entry);
        if (table == "version" || (!all && current && current->whole)) continue;
        if (engine::isSafeRelativePath(table))
            toDownload(jsonServer_ + table + ".zip", Download::table, 0, now);
        else
            engine::log("table refused: " + table);
    }
    JsonConfig::instance()->setVersion(list);
}

void QXResMgr::toDownload(const std::string& url, Download kind, unsigned id, unsigned version) {
    for (const auto& download : GameGlobal::instance()->g_loadRequests)
        if (download->url == url) return;
    auto download = std::make_shared<DOWNLOAD_TAG>();
    download->kind = kind;
    download->url = url;
    download->id = id;
    download->version = version;
    answers_->add(download);
}

StoredGroup QXResMgr::storedGroup(const DOWNLOAD_TAG& download) {
    if (download.kind == Download::cardName) {
        const Resource* card = resourceOfCard(download.id);
        return card ? nameGroup(*card, download.id) : StoredGroup();
    }
    const Resource* resource = find(download.id);
    if (!resource) return {};
    return download.kind == Download::bigCard ? largeGroup(*resource) : groupOf(*resource);
}

std::string QXResMgr::getCardNamePath(unsigned modelId) {
    const Resource* card = resourceOfCard(modelId);
    if (!card) return {};
    if (!card->isnet) return namePicture(card->path, modelId);
    const StoredGroup group = nameGroup(*card, modelId);
    if (group.isCurrent()) return group.mainPath();
    toDownload(cdnServer_ + namePicture(card->path, modelId), Download::cardName, modelId, group.version);
    return {};
}

std::string QXResMgr::getBigCardPath(unsigned artId) {
    const Resource* art = find(artId);
    if (!art) return {};
    const StoredGroup group = largeGroup(*art);
    if (group.isCurrent()) {
        const std::string path = group.mainPath();
        return path.substr(0, path.rfind('.')) + mainFileOf(*art);
    }
    toDownload(cdnServer_ + largeVariant(art->path), Download::bigCard, artId, art->version);
    return {};
}

std::string QXResMgr::getZipGroupPath(unsigned id) {
    const Resource* resource = find(id);
    if (resource) return resource->isnet ? pathOf(*resource) : shippedPath(*resource);
    popTip("resId" + std::to_string(id) + " empty");
    return unknownPicture;
}

std::string QXResMgr::pathOf(const Resource& resource) {
    const StoredGroup group = groupOf(resource);
    if (group.isCurrent()) return group.mainPath();
    toDownload(cdnServer_ + resource.path, Download::resource, resource.id, resource.version);
    const bool lost = group.isMarked() && !group.isArchive();
    return lost ? getPath(fallbackId) : "";
}

std::string QXResMgr::shippedPath(const Resource& resource) {
    const StoredGroup group = groupOf(resource);
    if (!group.isArchive()) return resource.path;
    if (group.isCurrent()) return group.mainPath();
    if (!broken_.count(resource.id))
        toDownload(resource.path, Download::shipped, resource.id, resource.version);
    return {};
}

void QXResMgr::shippedIsBroken(unsigned id) {
    broken_.insert(id);
    popTip(getPath(id) + " Fail", TipKind::message);
}

std::string QXResMgr::getLuaOrCppGroupPath(unsigned id, const std::string& relative) {
    return getPathFromFile(getZipGroupPath(id)) + relative;
}

void QXResMgr::registerNetResDownOKCallBack(engine::Object* target, std::function<void(unsigned)> handler) {
    engine::notices().observe<unsigned>(target, "NOTIFY_DOWNLOAD_OK", std::move(handler));
}

void QXResMgr::removeNetResDownOKCallBack(engine::Object* target) {
    engine::notices().ignore(target, "NOTIFY_DOWNLOAD_OK");
}
