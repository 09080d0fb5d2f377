#include "Classes/config/json_config.h"

#include <json/reader.h>

#include <algorithm>
#include <memory>

#include "Classes/config/qx_crypto.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/shared_settings.h"
#include "engine/base/log.h"
#include "engine/io/files.h"

namespace {

constexpr char resourceTable[] = "resmanagement", versionTable[] = "version";

unsigned cellUnsigned(const Json::Value& row, const char* column) {
    return row.isObject() && row[column].isUInt() ? row[column].asUInt() : 0;
}

Resource readResource(const Json::Value& row) {
    return {cellUnsigned(row, "id"), cellNumber(row, "type"), cellText(row, "path"),
            cellUnsigned(row, "version"), cellTruth(row, "isnet")};
}

}  // namespace

std::string QXCrypto::cryptAES256(std::string bytes) {
    const char mask = static_cast<char>(sharedSettings().tableMask);
    for (char& byte : bytes) byte = static_cast<char>(byte ^ mask);
    return bytes;
}

Json::Value parseJson(const std::string& text, const std::string& origin) {
    constexpr auto mostValues = 1 << 20;  // of a hundred bytes each, however short they are written
    const auto beginsValue = [](char letter) { return letter == ',' || letter == '[' || letter == '{'; };
    if (std::count_if(text.begin(), text.end(), beginsValue) > mostValues) {
        engine::log(origin + ": too many values");
        return Json::Value();
    }
    Json::Value value;
    std::string errors;
    try {
        const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
        if (reader->parse(text.data(), text.data() + text.size(), &value, &errors)) return value;
    } catch (const Json::Exception& error) {  // nested too deep
        errors = error.what();
    }
    engine::log(origin + ": " + errors);
    return Json::Value();
}

Json::Value JsonConfig::readJson(const std::string& name) {
    const std::string path = QXResMgr::getJsonConfigPath(name);
    const engine::Bytes stored = engine::files().read(path);
    const std::string text = QXCrypto::cryptAES256({stored.begin(), stored.end()});
    if (text.empty()) return Json::Value();
    return parseJson(text.substr(0, text.find('\0')), path);
}

const Json::Value& JsonConfig::readJsonConfig(const std::string& name, bool useCache) {
    Json::Value& table = tables_[name];
    if (!useCache || table.isNull()) table = readJson(name);
    return table;
}

bool JsonConfig::writeJsonConfig(const std::string& text, const std::string& name) {
    return engine::files().writeLasting(QXResMgr::getJsonConfigPath(name), QXCrypto::cryptAES256(text));
}

void JsonConfig::tableChanged(const std::string& name) {
    if (tables_.count(name)) readJsonConfig(name, false);
}

void JsonConfig::writeVersionJsonConfig() {
    if (version_.isNull()) return;
    writeJsonConfig(version_.toStyledString(), versionTable);
    version_ = Json::Value();
}

void JsonConfig::forgetVersions() { engine::files().remove(QXResMgr::getJsonConfigPath(versionTable)); }

std::map<int, JsonConfig::Stored> JsonConfig::storedTables() {
    std::map<int, Stored> tables;
    for (const Json::Value& entry : readJson(versionTable)) {
        const std::string name = cellText(entry, "path");
        const bool whole = engine::isSafeRelativePath(name) && !readJson(name).isNull();
        tables.emplace(cellNumber(entry, "id"), Stored{cellNumber(entry, "version"), whole});
    }
    return tables;
}

void JsonConfig::mkResDir() {
    resources_.clear();
    for (const Json::Value& row : readJsonConfig(resourceTable, true)) {
        const Resource resource = readResource(row);
        if (engine::isSafeRelativePath(resource.path))
            resources_.emplace(resource.id, resource);  // the first row of an id counts
        else
            engine::log("resource refused: " + resource.path);
    }
}

const Json::Value& tableRow(const Json::Value& table, int index) {
    const bool there = table.isArray() && index >= 0 && static_cast<Json::ArrayIndex>(index) < table.size();
    return there ? table[index] : Json::Value::nullSingleton();
}

int cellNumber(const Json::Value& row, const char* column) {
    if (!row.isObject()) return 0;
    const Json::Value& cell = row[column];
    return (cell.isNumeric() || cell.isBool()) && cell.isConvertibleTo(Json::intValue) ? cell.asInt() : 0;
}

// Some tables write it as 1 and 0.
bool cellTruth(const Json::Value& row, const char* column) {
    if (!row.isObject()) return false;
    const Json::Value& cell = row[column];
    return (cell.isNumeric() || cell.isBool()) && cell.asBool();
}

std::string cellText(const Json::Value& row, const char* column) {
    if (!row.isObject() || !row[column].isString()) return {};
    return row[column].asString();
}
