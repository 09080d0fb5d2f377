/*
 * Reads the JSON tables, spreads rows with ranges, fills in scripts and gives tables and resources
 * version numbers. The order of calls matters: resourcesOf needs the text as read, because line
 * numbers come from offsets into it. numberResources then replaces that text with the form to be
 * served, and versionList fingerprints the result.
 */
#include "content/tool/tables.h"

#include <algorithm>
#include <filesystem>
#include <sstream>
#include <stdexcept>

#include "content/tool/range.h"
#include "content/tool/troops.h"

namespace {

constexpr char kResourceTable[] = "resmanagement", kStageTable[] = "chapter";

// Versions are positive numbers of 31 bits.
Json::Int versionOf(uint64_t recipe) {
    // Folds the upper half into the lower, keeps 31 bits and sets the lowest so that the result
    // can't be 0: a recipe of 0 gives version 1, and one of 6 gives 7.
    return static_cast<Json::Int>((recipe ^ recipe >> 32) & 0x7fffffff) | 1;
}

// The offset counts bytes in the text the value was parsed from, so `text` must be that very text.
// Copies of a value keep their offset, so rows spread from one range all lead back to its line.
std::string lineOf(const std::string& text, const Json::Value& value) {
    return std::to_string(1 + std::count(text.begin(), text.begin() + value.getOffsetStart(), '\n'));
}

// A text that is nothing but a range becomes a number.
void replaceRange(Json::Value& cell, int step) {
    const std::string text = cell.asString();
    const Range range = rangeIn(text);
    if (range.size == 0) return;
    // At step 1, "[1-3]" becomes the number 2, while "boss_[1-3]" becomes the text "boss_2". Only
    // the second keeps leading zeros.
    if (range.length == text.size()) {
        cell = std::stoi(range.first) + step;
    } else {
        cell = atStep(text, range, step);
    }
}

// The ranges of one row count together.
void appendRows(Json::Value& rows, const Json::Value& row) {
    // The longest range sets the number of rows, and cells without a range repeat in each. A row
    // that has no range is taken over once.
    int count = 1;
    for (const Json::Value& cell : row)
        if (cell.isString()) count = std::max(count, rangeIn(cell.asString()).size);
    for (int step = 0; step < count; ++step) {
        Json::Value one = row;
        for (Json::Value& cell : one)
            if (cell.isString()) replaceRange(cell, step);
        rows.append(one);
    }
}

// Cells that name scripts hold their texts: scripts are easier to write in files of their own. What follows
// the names follows the texts.
void readScripts(Json::Value& row, const std::filesystem::path& folder) {
    for (Json::Value& cell : row) {
        if (!cell.isString()) continue;
        std::string rest = cell.asString(), text;
        // Takes names only while the first word contains ".lua". "a.lua b.lua 3" loses "a.lua "
        // and then "b.lua ", and the cell becomes both texts followed by "3". Four characters
        // belong to the ending, the fifth is the space.
        for (size_t end; end = rest.find(".lua"), end != std::string::npos && end < rest.find(' ');) {
            text += readFile((folder / rest.substr(0, end + 4)).string());
            rest.erase(0, end + 5);
        }
        if (!text.empty()) cell = text + rest;
    }
}

Table readTable(const std::filesystem::path& path) {
    Table table{path.stem().string(), path.string(), readFile(path.string()), {}};
    Json::CharReaderBuilder builder;
    std::string errors;
    std::istringstream in(table.text);
    if (!Json::parseFromStream(builder, in, &table.rows, &errors))
        throw std::runtime_error(table.file + ": " + errors);
    Json::Value rows(Json::arrayValue);
    // Ranges come first: a range in a script's name picks a file for each row, and brackets inside
    // the scripts' own code are left alone. Troops come last, as they are found by running the
    // script just read.
    for (const Json::Value& row : table.rows) appendRows(rows, row);
    for (Json::Value& row : rows) {
        readScripts(row, path.parent_path());
        if (table.name == kStageTable) keepOnlySentTroops(row);
    }
    table.rows = rows;
    return table;
}

std::string plainText(const Json::Value& value) {
    Json::StreamWriterBuilder writer;
    // One line, no comments, and other alphabets written as they are. Table versions are
    // fingerprints of this output, so another setting here changes them.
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
    // versionList numbers the tables by position, so the order must not depend on the directory.
    std::sort(tables.begin(), tables.end(), [](const Table& a, const Table& b) { return a.name < b.name; });
    return tables;
}

std::map<std::string, Resource> resourcesOf(const std::vector<Table>& tables) {
    std::map<std::string, Resource> resources;
    for (const Table& table : tables) {
        if (table.name != kResourceTable) continue;
        for (const Json::Value& row : table.rows) {
            const std::string path = row["path"].asString();
            // If a path stands in several rows, the last one counts.
            resources[path] = {row["isnet"].asBool(), table.file + ":" + lineOf(table.text, row)};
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
        // The list hasn't grown yet, so ids start at 1.
        entry["id"] = static_cast<int>(list.size()) + 1;
        entry["path"] = table.name;
        entry["version"] = versionOf(fingerprint(table.text));
        list.append(entry);
    }
    return plainText(list);
}
