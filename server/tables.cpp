/*
 * Reads every table once, under its file name without the extension, and then only looks things
 * up. What is not found comes back as a shared null value, which the number readers accept as a
 * row, so that callers can chain lookups without checking between them.
 */
#include "server/tables.h"

#include <json/reader.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace stand_in {

// A folder that cannot be opened gives no entries instead of throwing, and a file that does not
// parse is left out.
Tables::Tables(const std::string& folder) {
    std::error_code noFolder;
    for (const auto& entry : std::filesystem::directory_iterator(folder, noFolder)) {
        std::ifstream file(entry.path());
        Json::Value table;
        std::string errors;
        if (entry.path().extension() == ".json" &&
            Json::parseFromStream(Json::CharReaderBuilder(), file, &table, &errors))
            tables_[entry.path().stem()] = table;
    }
}

const Json::Value& Tables::table(const std::string& name) {
    const auto found = tables_.find(name);
    return found == tables_.end() ? Json::Value::nullSingleton() : found->second;
}

// Takes the first match. An absent cell reads as 0, so a search for 0 also finds rows without the
// column.
const Json::Value& Tables::row(const std::string& name, const std::string& column, int value) {
    const Json::Value& rows = table(name);
    if (rows.isArray())
        for (const Json::Value& row : rows)
            if (number(row, column.c_str()) == value) return row;
    return Json::Value::nullSingleton();
}

// Goes by position, not by an id in the row: 2001 is row 0 of its table, 3005 row 4 of its own.
// Rows must therefore stand in order without gaps.
const Json::Value& Tables::model(int id) {
    struct Range {
        int first, last;
        const char* table;
    };
    constexpr Range kRanges[] = {{1, 1000, "card"},
                                 {2001, 3000, "equip"},
                                 {3001, 4000, "item"},
                                 {4001, 5000, "gem"},
                                 {5001, 6000, "card_chip"}};
    for (const auto& [first, last, name] : kRanges)
        if (id >= first && id <= last) {
            const Json::Value& rows = table(name);
            const auto index = static_cast<Json::ArrayIndex>(id - first);
            if (rows.isArray() && rows.isValidIndex(index)) return rows[index];
        }
    return Json::Value::nullSingleton();
}

const Json::Value& Tables::stage(int id) {
    const Json::Value& campaign = row("chapter", "id", id);
    return campaign.isObject() ? campaign : row("world_war_config", "id", id);
}

int number(const Json::Value& row, const char* column, int otherwise) {
    if (!row.isObject() || !row.isMember(column)) return otherwise;
    const Json::Value& cell = row[column];
    // Text without a leading number gives 0, not the fallback.
    if (cell.isString()) return std::atoi(cell.asCString());
    return cell.isNumeric() ? static_cast<int>(cell.asDouble()) : otherwise;
}

std::vector<int> numbers(const Json::Value& row, const char* column) {
    std::vector<int> found;
    if (!row.isObject() || !row[column].isString()) return found;
    const std::string text = row[column].asString();
    for (const char* at = text.c_str(); *at;) {
        char* end = nullptr;
        const long value = std::strtol(at, &end, 10);
        // No number starts here: go on by one character, or the loop would never end.
        if (end == at) {
            ++at;
            continue;
        }
        found.push_back(static_cast<int>(value));
        at = end;
    }
    return found;
}

}  // namespace stand_in
