#pragma once
// The game's tables: rows of named cells, downloaded from the servers and kept masked. Readers never fail:
// what is absent reads as null, 0, false or empty text.

#include <json/value.h>

#include <map>
#include <string>

#include "Classes/util/singleton.h"

// Where a group of pictures, an animation, a map or a sound is found, and how new it is.
struct Resource {
    unsigned id = 0;
    int type = 0;  // which file stands for the whole group
    std::string path;
    unsigned version = 0;
    bool isnet = false;  // downloaded, not shipped
};

class JsonConfig : public Singleton<JsonConfig> {
  public:
    // Stays valid as long as the service and sees later reads. A table that could not be read is tried
    // again also from the cache.
    const Json::Value& readJsonConfig(const std::string& name, bool useCache);
    // From the file, leaving the cache alone.
    static Json::Value readJson(const std::string& name);
    static bool writeJsonConfig(const std::string& text, const std::string& name);
    // Whoever read the table before sees the new one.
    void tableChanged(const std::string& name);

    // What the server offers, from the version check until all of it has been accepted.
    void setVersion(const Json::Value& list) { version_ = list; }
    // From now on the device has these versions.
    void writeVersionJsonConfig();
    static void forgetVersions();
    // What the device has, by the tables' ids. Takes a while; for any thread.
    struct Stored {
        int version;
        bool whole;  // a file may have been cut short when the device lost its power
    };
    static std::map<int, Stored> storedTables();

    // Reads the table of resources.
    void mkResDir();
    const std::map<unsigned, Resource>& getResConfig() const { return resources_; }

  private:
    std::map<std::string, Json::Value> tables_;
    std::map<unsigned, Resource> resources_;
    Json::Value version_;
};

// Null, with a log line that names `origin`, when it is no JSON.
Json::Value parseJson(const std::string& text, const std::string& origin);

const Json::Value& tableRow(const Json::Value& table, int index);
int cellNumber(const Json::Value& row, const char* column);
bool cellTruth(const Json::Value& row, const char* column);
std::string cellText(const Json::Value& row, const char* column);
