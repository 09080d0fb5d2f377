#include "server/servers.h"

#include <fstream>
#include <iterator>

#include "server/address_list.h"
#include "server/net/http.h"

namespace stand_in {

namespace {

std::string address(std::uint16_t port) { return "127.0.0.1@" + std::to_string(port); }

// Takes lines from the scripted player and answers each with one line.
class ControlTalk : public Talk {
  public:
    ControlTalk(Connection& connection, StandInServers& servers)
        : connection_(connection), servers_(servers) {}

    void hear(std::string_view bytes) override {
        waiting_.append(bytes);
        servers_.catchUp(connection_);
        for (std::size_t end; (end = waiting_.find('\n')) != std::string::npos; waiting_.erase(0, end + 1)) {
            const std::string answer = servers_.control(waiting_.substr(0, end));
            connection_.send(answer + '\n');
            // Any web page can have a browser send lines here, but only behind those of its request.
            if (answer.rfind(kNoCommand, 0) == 0) return connection_.closeWhenSent();
        }
    }

  private:
    Connection& connection_;
    StandInServers& servers_;
    std::string waiting_;
};

// The tables that the game downloads, by path. They stay as the servers' own ones do, or whoever logs in
// after others have been built would read prices that nobody takes.
MadeFiles tablesIn(const std::string& folder) {
    MadeFiles tables;
    std::error_code failed;
    for (std::filesystem::recursive_directory_iterator file(folder, failed), end; !failed && file != end;
         file.increment(failed)) {
        if (file->path().parent_path().filename() != "json") continue;
        std::ifstream stream(file->path(), std::ios::binary);
        const std::string text{std::istreambuf_iterator<char>(stream), {}};
        tables['/' + file->path().lexically_relative(folder).string()] = [text] { return text; };
    }
    return tables;
}

}  // namespace

StandInServers::StandInServers(const Deployment& deployment, const ServerFolders& folders)
    : memory_(folders.memory),
      world_(memory_, folders.players, folders.tables),
      town_{world_, deployment.wire, {}, {}, {}, {}, {}},
      ports_(deployment.ports) {
    listen("account", &Ports::account, ServerKind::Account);
    listen("lookup", &Ports::chatLookup, ServerKind::ChatLookup);
    openGates();
    listen("chat", &Ports::chat, ServerKind::Chat);
    const std::string channel = deployment.channel;
    MadeFiles made = tablesIn(folders.files);
    made["/plix/mirv/server_config.zip"] = [=] { return packAddressList(channel, ports_); };
    made["/index.php/Account/BindMobile"] = [] { return "{\"data\": 1}"; };
    ports_.file = loop_.listen("file", ports_.file, serveFiles(folders.files, made));
    ports_.control = loop_.listen("control", ports_.control, [this](Connection& connection) {
        return std::make_unique<ControlTalk>(connection, *this);
    });
    town_.chatAddress = address(ports_.chat);
}

// Each game server has one of its own. The settings know the first; the others lie below it, so that whoever
// waits for one finds it again after a restart.
void StandInServers::openGates() {
    std::uint16_t next = ports_.gate;
    for (const auto& [server, state] : town_.serverStates) {
        const std::uint16_t port = loop_.listen("gate", next, [this, id = server](Connection& connection) {
            return std::make_unique<Session>(ServerKind::Gate, town_, connection, id);
        });
        if (town_.gates.empty()) ports_.gate = port;
        town_.gates[server] = address(port);
        if (next) --next;
    }
}

void StandInServers::run() {
    const auto save = [this] {
        if (!memory_.empty()) world_.save(memory_);
    };
    loop_.run(save);
    save();
}

void StandInServers::listen(const char* name, std::uint16_t Ports::*port, ServerKind kind) {
    ports_.*port = loop_.listen(name, ports_.*port, [this, kind](Connection& connection) {
        return std::make_unique<Session>(kind, town_, connection);
    });
}

}  // namespace stand_in
