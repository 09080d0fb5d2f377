#include "content/tool/tables.h"

#include <algorithm>
#include <filesystem>
#include <sstream>
#include <stdexcept>

namespace {

constexpr char kResourceTable[] = "resmanagement";

// Versions are positive numbers of 31 bits.
Json::Int versionOf(uint64_t recipe) {
    return static_cast<Json::Int>((recipe ^ recipe >> 32) & 0x7fffffff) | 1;
}

std::string lineOf(const std::string& text, const std::string& part) {
    const auto at = text.find('"' + part + '"');
    return std::to_string(1 +
                          std::count(text.begin(), text.begin() + (at == std::string::npos ? 0 : at), '\n'));
}

Table readTable(const std::filesystem::path& path) {
    Table table{path.stem().string(), path.string(), readFile(path.string()), {}};
    Json::CharReaderBuilder builder;
    std::string errors;
    std::istringstream in(table.text);
    if (!Json::parseFromStream(builder, in, &table.rows, &errors))
        throw std::runtime_error(table.file + ": " + errors);
    return table;
}

std::string plainText(const Json::Value& value) {
    Json::StreamWriterBuilder writer;
    writer["indentation"] = "";
    writer["emitUTF8"] = true;
    writer["commentStyle"] = "None";
    return Json::writeString(writer, value);
}

}  // namespace

std::vector<Table> readTables(const std::string& folder) {
    std::vector<Table> tables;
    if (!std::filesystem::exists(folder)) return tables;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".json") tables.push_back(readTable(entry.path()));
    std::sort(tables.begin(), tables.end(), [](const Table& a, const Table& b) { return a.name < b.name; });
    return tables;
}

std::map<std::string, Resource> resourcesOf(const std::vector<Table>& tables) {
    std::map<std::string, Resource> resources;
    for (const Table& table : tables) {
        if (table.name != kResourceTable) continue;
        for (const Json::Value& row : table.rows) {
            const std::string path = row["path"].asString();
            resources[path] = {row["isnet"].asBool(), table.file + ":" + lineOf(table.text, path)};
        }
    }
    return resources;
}

void numberResources(std::vector<Table>& tables, const std::map<std::string, uint64_t>& recipes) {
    for (Table& table : tables) {
        if (table.name == kResourceTable)
            for (Json::Value& row : table.rows)
                row["version"] = versionOf(recipes.at(row["path"].asString()));
        // The client reads downloads without comments.
        table.text = plainText(table.rows);
    }
}

std::string versionList(const std::vector<Table>& tables) {
    Json::Value list(Json::arrayValue);
    for (const Table& table : tables) {
        Json::Value entry;
        entry["id"] = static_cast<int>(list.size()) + 1;
        entry["path"] = table.name;
        entry["version"] = versionOf(fingerprint(table.text));
        list.append(entry);
    }
    return plainText(list);
}
