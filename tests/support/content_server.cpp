/*
 * Offers tables and groups from memory over HTTP, so that a test can change them and see what the
 * game asks for. Each change to a table or group ends in publish(), which packs the tables and
 * their list of versions again, and answer() finds the result by its path. Tests and the server's
 * callback share this state, so the methods here take guard_ before they touch it.
 */
#include "tests/support/content_server.h"

#include <utility>

#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "tests/io/zip_writer.h"

namespace {

constexpr char root[] = "/plix/mirv/encoderesuniversal_en/";

constexpr const char* emptyTables[] = {
    "mission",      "vip_config",        "world_boss",       "wins_bonus",      "guild",
    "guild_title",  "guild_exp_get",     "guild_banquet",    "active",          "card_point_shop",
    "card_chip",    "gem_find_rmb",      "six_star_upgrade", "chapter",         "soldier",
    "battle_build", "lang_txt",          "soldier_descript", "chapter_ai_hero", "chapter_enemy_level",
    "week_sign",    "world_boss_config", "client_config",    "day_sign",        "active_point_bonus"};

}  // namespace

std::string zipOf(const std::map<std::string, std::string>& files) {
    const engine::TemporaryDirectory directory;
    {
        // The block ends the writer's life before the archive is read back.
        ZipWriter zip(directory / "a.zip");
        for (const auto& [name, content] : files) zip.add(name, content);
    }
    return engine::files().readText(directory / "a.zip");
}

ContentServer::ContentServer() : server_([this](const std::string& request) { return answer(request); }) {
    // The server exists already and may call answer(); the lock makes it wait until the first
    // publish() is done.
    const std::lock_guard<std::mutex> lock(guard_);
    for (const char* name : emptyTables) tables_[name] = "[]";
    tables_["mission"] = R"([{"id": 1}])";  // without any the game complains
    for (const auto& table : tables_) versions_[table.first] = 1;
    for (unsigned id = 22000; id <= 22007; ++id) {
        const std::string name = "g" + std::to_string(id);
        groups_[id] = {"group/" + name + ".zip", 1};
        files_[root + groups_[id].path] = zipOf({{name + "/a.txt", "first " + name}});
    }
    publish();
}

void ContentServer::setTable(const std::string& name, const std::string& json) {
    const std::lock_guard<std::mutex> lock(guard_);
    tables_[name] = json;
    ++versions_[name];
    publish();
}

void ContentServer::dropTable(const std::string& name) {
    // The version stays in versions_, so other tables keep their ids and a later setTable() counts
    // on from it. The archive stays in files_ too and can still be fetched.
    const std::lock_guard<std::mutex> lock(guard_);
    tables_.erase(name);
    publish();
}

void ContentServer::setGroup(unsigned id, const std::string& path,
                             const std::map<std::string, std::string>& files) {
    // Packed before the lock, so that requests need not wait for it.
    const std::string archive = zipOf(files);
    const std::lock_guard<std::mutex> lock(guard_);
    groups_[id].path = path;
    ++groups_[id].version;
    files_[root + path] = archive;
    publish();
}

// The list of resources is a table too.
void ContentServer::publish() {
    Json::Value resources(Json::arrayValue), list(Json::arrayValue);
    for (const auto& [id, group] : groups_) {
        Json::Value& row = resources.append({});
        row["id"] = id;
        row["path"] = group.path;
        row["version"] = group.version;
        row["isnet"] = true;
    }
    const std::string text = resources.toStyledString();
    // Comes before the loop, which then packs this table and its version with the rest. The
    // version rises only if the text differs from the one before.
    if (std::exchange(tables_["resmanagement"], text) != text) ++versions_["resmanagement"];
    for (const auto& [name, json] : tables_) {
        Json::Value& entry = list.append({});
        // The place of the name in versions_, which is sorted: among a, b and c the last gets 2,
        // even after b is dropped.
        entry["id"] = static_cast<int>(std::distance(versions_.begin(), versions_.find(name)));
        entry["path"] = name;
        entry["version"] = versions_[name];
        files_[root + ("json/" + name) + ".zip"] = zipOf({{name, json}});
    }
    files_[std::string(root) + "json/version.zip"] = zipOf({{"version", list.toStyledString()}});
}

std::vector<std::string> ContentServer::takeRequests() {
    const std::lock_guard<std::mutex> lock(guard_);
    return std::exchange(requests_, {});
}

void ContentServer::setFault(Fault fault) {
    const std::lock_guard<std::mutex> lock(guard_);
    fault_ = std::move(fault);
}

HttpServer::Reply ContentServer::answer(const std::string& request) {
    const size_t begin = request.find('/');
    if (begin == std::string::npos) return {};  // the game ended before it could ask
    // From "GET /a/b.zip?x HTTP/1.1" this takes "/a/b.zip", and the next line "b.zip".
    const std::string path = request.substr(begin, request.find_first_of("? ", begin) - begin);
    const std::string file = path.substr(path.rfind('/') + 1);
    const std::lock_guard<std::mutex> lock(guard_);
    // Noted before any fault applies, so failed requests count as well.
    requests_.push_back(file);
    // Called with guard_ held: a fault must not call setTable() or others that lock. If it returns
    // nothing, the usual answer follows.
    if (fault_)
        if (auto reply = fault_(file)) return *reply;
    const auto found = files_.find(path);
    if (found != files_.end()) return HttpServer::ok(found->second);
    return {"HTTP/1.1 404 Not Found\r\nConnection: close\r\nContent-Length: 0\r\n\r\n"};
}
