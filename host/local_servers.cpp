/*
 * Runs the server program as a child process for one game, or connects to servers that another
 * game runs. The constructor writes a settings.json whose ports are all 0 and forks; the first
 * call of settingsDirectory() then waits for the line in which the servers name their real ports,
 * writes the file anew with them and connects to the control port. tell() needs that connection,
 * so settingsDirectory() has to come first, except after join(), which connects at once.
 */
#include "host/local_servers.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <json/json.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <map>
#include <sstream>

namespace {

// As the servers call them, and as the settings do.
const std::map<std::string, std::string> portNames = {{"account", "account"}, {"lookup", "chat_lookup"},
                                                      {"gate", "gate"},       {"chat", "chat"},
                                                      {"file", "file"},       {"control", "control"}};

Json::Value readSettings(const std::string& path = SOURCES "/content/settings.json") {
    std::ifstream file(path);
    Json::Value settings;
    file >> settings;
    return settings;
}

// Reads byte by byte, so nothing after the line break is taken from the pipe or socket. At its end
// or on an error it gives what came so far, which may be empty.
std::string readLine(int from) {
    std::string line;
    for (char letter; read(from, &letter, 1) == 1 && letter != '\n';) line += letter;
    return line;
}

int connectTo(int port) {
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return socket;
    ::close(socket);
    return -1;
}

}  // namespace

LocalServers::LocalServers(const std::string& memory) {
    Json::Value settings = readSettings();
    for (const auto& name : portNames) settings["ports"][name.second] = 0;
    std::ofstream(directory_.path() + "settings.json") << settings;

    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe to the servers of local play");
    output_ = ends[0];
    start(ends[1], memory);
    ::close(ends[1]);
}

std::unique_ptr<LocalServers> LocalServers::join(const std::string& settingsDirectory) {
    std::unique_ptr<LocalServers> servers(new LocalServers);
    servers->settings_ = settingsDirectory;
    servers->control_ =
        connectTo(readSettings(settingsDirectory + "settings.json")["ports"]["control"].asInt());
    if (servers->control_ < 0) throw std::runtime_error("no servers there: " + settingsDirectory);
    return servers;
}

void LocalServers::start(int output, const std::string& memory) {
    const std::string settings = settings_ + "settings.json";
    const char* const words[] = {SERVERS,
                                 "--settings",
                                 settings.c_str(),
                                 "--players",
                                 SOURCES "/server/players.txt",
                                 "--tables",
                                 BUILD "/content/tables",
                                 "--files",
                                 BUILD "/content/download",
                                 "--memory",
                                 memory.c_str(),
                                 nullptr};
    // A failed fork leaves -1 here. Once the constructor has closed its own writing end no writer
    // is left, so the wait for the ready line ends empty and writeSettings() throws.
    process_ = fork();
    if (process_ != 0) return;
    prctl(PR_SET_PDEATHSIG, SIGTERM);  // also when the game is killed
    dup2(output, STDOUT_FILENO);
    execv(SERVERS, const_cast<char* const*>(words));
    // Reached only when execv fails. Unlike exit(), this doesn't run the game's exit handlers in
    // the copy.
    _exit(127);
}

LocalServers::~LocalServers() {
    if (control_ >= 0) ::close(control_);
    if (output_ >= 0) ::close(output_);
    // 0 means joined servers, which belong to another game, and -1 a failed fork. kill() would
    // take 0 as the whole process group and -1 as every process it may signal.
    if (process_ <= 0) return;
    kill(process_, SIGTERM);
    waitpid(process_, nullptr, 0);
}

const std::string& LocalServers::settingsDirectory() {
    if (control_ < 0) writeSettings(readLine(output_));
    return settings_;
}

// The servers say "ready account=10038 gate=9909 ...".
void LocalServers::writeSettings(const std::string& ready) {
    Json::Value settings = readSettings();
    std::istringstream words(ready);
    for (std::string word; words >> word;) {
        const size_t equals = word.find('=');
        const auto name = portNames.find(word.substr(0, equals));
        // "lookup=10040" sets the port chat_lookup to 10040. The word "ready" has no '=', so it is
        // looked up whole, isn't found and is passed over.
        if (name != portNames.end()) settings["ports"][name->second] = std::stoi(word.substr(equals + 1));
    }
    settings["host"] = "127.0.0.1:" + settings["ports"]["file"].asString();
    std::ofstream(directory_.path() + "settings.json") << settings;
    // An empty line means that the servers ended before they were ready.
    control_ = ready.empty() ? -1 : connectTo(settings["ports"]["control"].asInt());
    if (control_ < 0) throw std::runtime_error("the servers of local play did not start");
}

std::string LocalServers::tell(const std::string& words) {
    const std::string line = words + "\n";
    if (send(control_, line.data(), line.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(line.size()))
        throw std::runtime_error("the servers of local play are gone");
    const std::string answer = readLine(control_);
    if (answer.rfind("error: ", 0) == 0) throw std::runtime_error(answer);
    return answer + "\n";
}
