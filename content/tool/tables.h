// Configuration tables as the file server offers them, and what they say about other files.
#pragma once

#include <json/json.h>

#include <map>
#include <string>
#include <vector>

#include "content/tool/source.h"

struct Table {
    std::string name;
    std::string file;
    std::string text;
    Json::Value rows;
};

std::vector<Table> readTables(const std::string& folder);

// Paths of the resource table; true: downloaded, false: shipped.
struct Resource {
    bool download = false;
    std::string where;
};
std::map<std::string, Resource> resourcesOf(const std::vector<Table>& tables);

// Numbers the rows of the resource table by content, so that players fetch what changed.
void numberResources(std::vector<Table>& tables, const std::map<std::string, uint64_t>& recipes);
// The list of tables with their versions.
std::string versionList(const std::vector<Table>& tables);
