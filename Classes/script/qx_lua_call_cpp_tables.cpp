// Tables, texts and what is known of the player.

#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/paths.h"
#include "Classes/util/text.h"
#include "engine/io/files.h"

namespace {

// A table's name becomes a path, and is kept also where there is no table.
const Json::Value& readTable(const std::string& name) {
    // The name comes from a script, so it is checked before a path is made of it. Asking for the
    // file first keeps names without a table from reaching JsonConfig, which would hold on to
    // them.
    const bool there =
        engine::isSafeRelativePath(name) && engine::files().exists(QXResMgr::getJsonConfigPath(name));
    // The null value is a static of JsonCpp, so the reference stays valid. Callers needn't tell a
    // missing table from an empty one.
    return there ? JsonConfig::instance()->readJsonConfig(name, true) : Json::Value::nullSingleton();
}

const Json::Value& rowOf(const std::string& table, int row) { return tableRow(readTable(table), row); }

// The general that a rank of the points arena earns.
int prizeCard(int rank, int row) {
    // Ranks outside 0 to 99 are read as rank 1: 7 looks in column "bonus7", 100 in "bonus1".
    const int known = rank >= 0 && rank <= 99 ? rank : 1;
    const std::string column = "bonus" + std::to_string(known);
    const auto prizes = readGroups(cellText(rowOf("rank_bonus", row), column.c_str()));
    // The first number of the first group is the card; 0 means that the cell holds no prize.
    return prizes.empty() ? 0 : prizes[0][0];
}

}  // namespace

int QXLuaCallCpp::getConfigRows(const std::string& table) {
    const Json::Value& rows = readTable(table);
    // Counts only tables that are arrays. A missing table, or one with an object at the top, has 0
    // rows.
    return rows.isArray() ? static_cast<int>(rows.size()) : 0;
}
int QXLuaCallCpp::getConfigAsInt(const std::string& table, int row, const std::string& column) {
    // This getter and the two below share one path: readTable() finds the table, rowOf() the row,
    // and the cell function converts the column's value.
    return cellNumber(rowOf(table, row), column.c_str());
}
bool QXLuaCallCpp::getConfigAsBool(const std::string& table, int row, const std::string& column) {
    return cellTruth(rowOf(table, row), column.c_str());
}
std::string QXLuaCallCpp::getConfigAsString(const std::string& table, int row, const std::string& column) {
    return cellText(rowOf(table, row), column.c_str());
}

std::string QXLuaCallCpp::readConfig(const std::string& table) {
    if (!engine::isSafeRelativePath(table)) return {};
    // Reads the file itself, past JsonConfig and its parsed copy. The text is built from both ends
    // of the buffer, so zero bytes in it don't cut it short.
    const engine::Bytes stored = engine::files().read(QXResMgr::getJsonConfigPath(table));
    return {stored.begin(), stored.end()};
}

std::string QXLuaCallCpp::txtForKey(const std::string& key) { return gameText(key); }
std::string QXLuaCallCpp::getLangConfig(int row) { return getConfigAsString("lang_txt", row, "txt"); }

// Both cards come from the rank's column in "rank_bonus": the first from row 0, the second from
// row 2.
int QXLuaCallCpp::getArenaPointCard1ID(int rank) { return prizeCard(rank, 0); }
int QXLuaCallCpp::getArenaPointCard2ID(int rank) { return prizeCard(rank, 2); }

ModelMgr* QXLuaCallCpp::luaGetModelMgr() { return ModelMgr::instance(); }
// setRunActiveId() reads the player's level through this, too.
int QXLuaCallCpp::getUserInfoByKey(int id) { return attribute(id); }
std::string QXLuaCallCpp::getCurUserName() { return ModelMgr::instance()->getUserInfo()->actorname(); }
int QXLuaCallCpp::getCurUserId() { return savedLogin().nroleid(); }
std::string QXLuaCallCpp::getInviteCode() { return ModelMgr::instance()->getInviteCode(); }
std::string QXLuaCallCpp::getDownloadUrl() {
    return ModelMgr::instance()->getServerConfigModel()->supdateaddress();
}
bool QXLuaCallCpp::isLimitOpen(int feature, bool tellsWhy) {
    return ModelMgr::instance()->getLimitModelMgr()->checkLimit(feature, tellsWhy);
}

int QXLuaCallCpp::getByteValue(int value, int index) {
    // An int has four bytes here, so indexes 0 to 3 are passed on and others give 0. For words the
    // range is 0 to 1.
    return index >= 0 && index < 4 ? ModelMgr::getByteValue(value, index) : 0;
}
int QXLuaCallCpp::getWordValue(int value, int index) {
    return index >= 0 && index < 2 ? ModelMgr::getWordValue(value, index) : 0;
}

int QXLuaCallCpp::getQianDaoRewardIndex(int mask) {
    // Stops at the first clear bit: a mask of 22 has bits 1, 2 and 4 set, so bit 3 ends the row
    // and the result is 2. Bit 0 is not looked at. With bits 1 to 31 all set the result is 0, the
    // same as for no days.
    for (int bit = 1; bit < 32; ++bit)
        if (!getBitOperFlag(mask, bit)) return bit - 1;
    return 0;
}

int QXLuaCallCpp::getSystemInfo() { return GameGlobal::instance()->getSystemInfo(); }
std::string QXLuaCallCpp::getQXResoucePath(int package, int kind) {
    return QXResouce_GetResoucePath(package, static_cast<QXResLoadType>(kind));
}
std::string QXLuaCallCpp::l2cGetPathFromFile(const std::string& path) { return getPathFromFile(path); }
