/*
 * Loads sample content into the game's own stores: first the tables, then the archives that the
 * table resmanagement lists. The tables must come first, because that list is read back through
 * JsonConfig.
 */
#include "tests/battle_view/sample_content.h"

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
    engine::files().setSearchDirectories({content + "/assets"});
    JsonConfig::instance()->mkResDir();
    for (const auto& entry : std::filesystem::directory_iterator(content + "/tables"))
        if (entry.path().extension() == ".json")
            storeTable(entry.path().stem(), readRows(engine::files().readText(entry.path())));
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("resmanagement", true)) {
        const std::string path = cellText(row, "path");
        // rfind from position 0 asks whether the path begins so: "map/a.zip" does, "old/map/a.zip"
        // doesn't. Archives of other kinds are left packed.
        const bool shown = path.rfind("group/", 0) == 0 || path.rfind("hero/", 0) == 0 || path.rfind("map/", 0) == 0;
        DOWNLOAD_TAG download{};
        download.kind = Download::resource;
        download.id = static_cast<unsigned>(cellNumber(row, "id"));
        if (shown) QXResMgr::storedGroup(download).unpack(engine::Archive(downloads + path));
    }
}
