/*
 * Writes small tables to the device and reads them back, to fix how JsonConfig stores, caches and
 * rejects them and which paths QXResMgr derives from them. Writing changes only the stored file; a
 * table already read stays in memory until tableChanged is called.
 */
#include "Classes/config/json_config.h"
#include "Classes/config/qx_crypto.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/io/files.h"
#include "tests/support/device.h"

namespace {

class Tables : public Device {
  protected:
    // The folder has to exist before a test writes a table into it.
    Tables() { engine::files().makeDirectories(QXResMgr::getJsonConfigPath()); }
    static const Json::Value& read(const std::string& name) {
        return JsonConfig::instance()->readJsonConfig(name, true);
    }
};

TEST_F(Tables, AreMaskedOnTheDevice) {
    const std::string text = R"([{"name": "Zhao"}])";
    JsonConfig::writeJsonConfig(text, "card");
    const std::string stored = engine::files().readText(QXResMgr::getJsonConfigPath("card"));
    EXPECT_EQ(stored.find("name"), std::string::npos);
    // The same function that masks a text also gives it back.
    EXPECT_EQ(QXCrypto::cryptAES256(stored), text);
    EXPECT_EQ(cellText(tableRow(read("card"), 0), "name"), "Zhao");
}

TEST_F(Tables, ReadAsNullWhenTheyAreNoJson) {
    // Both are refused for their size: 5000 nested arrays, and one array of 1,048,577 numbers that
    // is otherwise well formed.
    const std::string tooDeep(5000, '[');
    std::string tooMany = "[0";
    for (int i = 0; i < 1 << 20; ++i) tooMany += ",0";
    for (const std::string& text : {std::string(), std::string("[{"), tooDeep, tooMany + ']'}) {
        JsonConfig::writeJsonConfig(text, "card");
        EXPECT_TRUE(JsonConfig::readJson("card").isNull()) << text.substr(0, 10);
    }
    // The length of 8 keeps the zero byte and "rest" in the string. Reading ends at the zero, so
    // the table is [1].
    JsonConfig::writeJsonConfig(std::string("[1]\0rest", 8), "card");
    EXPECT_EQ(JsonConfig::readJson("card").size(), 1u);
}

TEST_F(Tables, AreReadAgainWhenMissingOrChanged) {
    // A missing table is not remembered as missing: the next read finds the new file. The
    // reference stays good throughout, and tableChanged refills the same value, so the last check
    // needs no new read.
    const Json::Value& table = read("card");
    EXPECT_TRUE(table.isNull());
    JsonConfig::writeJsonConfig("[1]", "card");
    EXPECT_EQ(read("card").size(), 1u);
    JsonConfig::writeJsonConfig("[1, 2]", "card");
    EXPECT_EQ(read("card").size(), 1u);
    JsonConfig::instance()->tableChanged("card");
    EXPECT_EQ(table.size(), 2u);
}

TEST_F(Tables, TellTheResources) {
    // The first entry for an id wins, and a path that leads outside is dropped. One resource is
    // left, and 6 gets the default icon.
    JsonConfig::writeJsonConfig(R"([{"id": 5, "path": "ui/a.png", "type": 1},
                                    {"id": 5, "path": "ui/b.png"},
                                    {"id": 6, "path": "../../outside.png"}])",
                                "resmanagement");
    JsonConfig::instance()->mkResDir();
    EXPECT_EQ(QXResMgr::instance()->getZipGroupPath(5), "ui/a.png");
    EXPECT_EQ(JsonConfig::instance()->getResConfig().size(), 1u);
    EXPECT_EQ(QXResMgr::instance()->getZipGroupPath(6), "Icon.png");
}

TEST_F(Tables, GoodsHavePicturesByNumber) {
    // Most paths take the id less a fixed amount: 8059 - 5000 = 3059, 6040 - 4000 = 2040, 7057 -
    // 3000 = 4057. 8002 falls back to the default icon, and 7051 has a name outside that pattern.
    constexpr struct {
        unsigned id;
        const char* path;
    } goods[] = {{8001, "item/i_3001.png"},  {8002, "Icon.png"},       {8059, "item/i_3059.png"},
                 {6040, "equip/i_2040.png"}, {7051, "gem/i_lm01.png"}, {7057, "gem/i_4057.png"}};
    for (const auto& [id, path] : goods) EXPECT_EQ(QXResMgr::instance()->getItemPath(id), path);
    EXPECT_EQ(QXResouce_GetResoucePath(105), "ui/arena/");
    EXPECT_EQ(QXResouce_GetResoucePath(999), "");
}

}  // namespace
