/*
 * Stores the .json tables on the device, then unpacks the archives that the resource list names
 * under group, hero and map. The order matters, because the list is read from one of the tables
 * just stored.
 */
#include "tests/support/sample_content.h"

#include <json/value.h>

#include <filesystem>

#include "Classes/config/download_tag.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/stored_group.h"
#include "engine/io/archive.h"
#include "engine/io/files.h"

namespace {

const std::string content = CONTENT, downloads = content + "/download/plix/mirv/encoderesuniversal_en/";

}  // namespace

SampleContent::SampleContent() {
    engine::files().setSearchDirectories({content + "/assets", "content"});
    for (const auto& entry : std::filesystem::directory_iterator(content + "/tables"))
        if (entry.path().extension() == ".json")
            storeTable(entry.path().stem(), readRows(engine::files().readText(entry.path())));
    JsonConfig::instance()->mkResDir();
    for (const auto& [id, resource] : JsonConfig::instance()->getResConfig()) {
        // "group/a.zip" gives "group". Without a slash the whole path is compared, and matches
        // only if it is exactly one of the three names.
        const std::string folder = resource.path.substr(0, resource.path.find('/'));
        if (folder != "group" && folder != "hero" && folder != "map") continue;
        DOWNLOAD_TAG download{};
        download.kind = Download::resource;
        download.id = id;
        QXResMgr::storedGroup(download).unpack(engine::Archive(downloads + resource.path));
    }
}
