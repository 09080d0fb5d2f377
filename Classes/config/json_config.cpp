#include "Classes/config/json_config.h"

#include <json/reader.h>

#include <memory>

#include "Classes/config/shared_settings.h"
#include "engine/base/log.h"
#include "engine/io/files.h"

namespace {

Json::Value readTable(const std::string& name) {
    std::string text =
        engine::files().readText(engine::files().writableDirectory() + "res/oo/config/" + name);
    for (char& byte : text) byte = static_cast<char>(byte ^ sharedSettings().tableMask);
    Json::Value table;
    std::string errors;
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    if (text.empty() || reader->parse(text.data(), text.data() + text.size(), &table, &errors)) return table;
    engine::log("table " + name + ": " + errors);
    return Json::Value();
}

}  // namespace

const Json::Value& JsonConfig::readJsonConfig(const std::string& name, bool useCache) {
    Json::Value& table = tables_[name];
    if (!useCache || table.isNull()) table = readTable(name);
    return table;
}

const Json::Value& tableRow(const Json::Value& table, int index) {
    const bool there = table.isArray() && index >= 0 && static_cast<Json::ArrayIndex>(index) < table.size();
    return there ? table[index] : Json::Value::nullSingleton();
}

int cellNumber(const Json::Value& row, const char* column) {
    if (!row.isObject() || !row[column].isInt()) return 0;
    return row[column].asInt();
}

std::string cellText(const Json::Value& row, const char* column) {
    if (!row.isObject() || !row[column].isString()) return {};
    return row[column].asString();
}
