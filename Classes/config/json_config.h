#pragma once
// The game's tables: rows of named cells, downloaded from the servers. Readers never fail: what is absent
// reads as null, 0 or empty text.

#include <json/value.h>

#include <map>
#include <string>

#include "Classes/util/singleton.h"

class JsonConfig : public Singleton<JsonConfig> {
  public:
    // Stays valid as long as the service and sees later reads. A table that could not be read is tried
    // again also from the cache.
    const Json::Value& readJsonConfig(const std::string& name, bool useCache);

  private:
    std::map<std::string, Json::Value> tables_;
};

const Json::Value& tableRow(const Json::Value& table, int index);
int cellNumber(const Json::Value& row, const char* column);
std::string cellText(const Json::Value& row, const char* column);
