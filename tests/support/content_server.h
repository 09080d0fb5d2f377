#pragma once
// A file server with a small set of tables and groups, whose answers can be made to fail.

#include <json/value.h>

#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "tests/io/http_server.h"

class ContentServer {
  public:
    ContentServer();

    // As the game is told it: without "http://".
    std::string host() const { return server_.url("").substr(std::string("http://").size()); }

    // Each rises the version of what it changes.
    void setTable(const std::string& name, const std::string& json);
    // From now on its list lacks the table.
    void dropTable(const std::string& name);
    void setGroup(unsigned id, const std::string& path, const std::map<std::string, std::string>& files);
    // The files asked for since the last call, in order, without folders.
    std::vector<std::string> takeRequests();

    // What it offers, by path from "/".
    const std::map<std::string, std::string>& files() const { return files_; }

    // In place of the answer to a file of this name.
    using Fault = std::function<std::optional<HttpServer::Reply>(const std::string& file)>;
    void setFault(Fault fault);

  private:
    struct Group {
        std::string path;
        int version = 0;
    };
    HttpServer::Reply answer(const std::string& request);
    void publish();

    std::mutex guard_;
    std::map<std::string, std::string> tables_;
    std::map<std::string, int> versions_;
    std::map<unsigned, Group> groups_;
    std::map<std::string, std::string> files_;
    std::vector<std::string> requests_;
    Fault fault_;
    HttpServer server_;  // last: it asks for the others
};

// An archive with these entries.
std::string zipOf(const std::map<std::string, std::string>& files);
