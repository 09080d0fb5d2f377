#pragma once
// Brings the game's content to the device and tells where it lies there. Whoever needs a resource group asks
// for its path: while that is empty the group is on its way, and "NOTIFY_DOWNLOAD_OK" will follow.

#include <functional>
#include <set>
#include <string>

#include "Classes/config/download_tag.h"
#include "Classes/config/json_config.h"
#include "Classes/util/singleton.h"
#include "engine/base/object.h"

class ResResp;
struct StoredGroup;

class QXResMgr : public Singleton<QXResMgr> {
  public:
    QXResMgr();
    ~QXResMgr() override;

    // Asks the server for its versions, and then for every table that is newer there.
    void goonDownloadJson();
    void checkVersion(const Json::Value& list, const std::map<int, JsonConfig::Stored>& stored);
    // One download of an address at a time.
    void toDownload(const std::string& url, Download kind, unsigned id, unsigned version);

    // Of a file that lies beside the content; empty while the server is not known.
    static std::string addressOf(const std::string& file);

    // The file that stands for the whole group; its neighbours are the others.
    std::string getZipGroupPath(unsigned id);
    // A path in the group's folder; the relative path alone while the group is missing.
    std::string getLuaOrCppGroupPath(unsigned id, const std::string& relative);
    // The picture with a general's name; empty while it is on its way, under the general's number.
    std::string getCardNamePath(unsigned modelId);
    // A general's picture in full size, by the resource of his card's art.
    std::string getBigCardPath(unsigned artId);
    // The picture of something that can be won.
    std::string getItemPath(unsigned id);
    std::string LuaGetZipGroupPath(unsigned id) { return getItemPath(id); }

    static std::string getJsonConfigPath(const std::string& table = {});
    // Of a resource; empty and 0 for an unknown one.
    static unsigned getVersion(unsigned id);
    static std::string getVerPath(unsigned id);
    static std::string getNetWorkCachePath(unsigned id);
    std::string getNetWorkPath(unsigned id) const;
    static std::string getPath(unsigned id);

    // Called with the id of each resource that has arrived, 0 for tables.
    static void registerNetResDownOKCallBack(engine::Object* target, std::function<void(unsigned)> handler);
    static void removeNetResDownOKCallBack(engine::Object* target);

    static StoredGroup storedGroup(const DOWNLOAD_TAG& download);
    void shippedIsBroken(unsigned id);

  private:
    std::string pathOf(const Resource& resource);
    std::string shippedPath(const Resource& resource);

    std::string cdnServer_, jsonServer_;
    std::set<unsigned> broken_;  // shipped groups; unpacking them again would not help
    engine::Ref<ResResp> answers_;
};

// Folders that the game knows by number, with load type `network` the whole group of that number.
enum class QXResLoadType { local = 0, network = 2 };
std::string QXResouce_GetResoucePath(int smallPackage, QXResLoadType type = QXResLoadType::local);

// The archives that many screens draw from, as "resmanagement" numbers them.
enum SharedGroup : unsigned {
    campaignGroup = 22000,
    talkGroup,
    battleGroup,
    effectsGroup,
    troopsGroup,
    cardsGroup,
    fieldGroup,
    commonGroup,
};
inline std::string sharedFile(SharedGroup group, const std::string& path) {
    return QXResMgr::instance()->getLuaOrCppGroupPath(group, path);
}
