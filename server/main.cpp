// stand_in_servers: the account, gate, chat and file servers for local play and tests.
#include <csignal>
#include <cstdio>
#include <exception>
#include <map>

#include "server/servers.h"

namespace {

// For the signal handler, which gets nothing but the signal's number. It is set before the
// handlers are installed, so stop doesn't meet a null pointer.
stand_in::StandInServers* running = nullptr;

void stop(int) { running->quit(); }

int usage() {
    std::fputs(
        "usage: stand_in_servers [--settings FILE] [--players FILE] [--tables DIR] [--files DIR]"
        " [--memory FILE]\n",
        stderr);
    return 2;
}

}  // namespace

// The try spans the whole body, so an exception while reading settings or starting servers ends
// with a message and 1, while wrong arguments give 2.
int main(int count, char** arguments) try {
    std::string settings = "content/settings.json";
    stand_in::ServerFolders folders;
    const std::map<std::string, std::string*> options = {{"--settings", &settings},
                                                         {"--players", &folders.players},
                                                         {"--tables", &folders.tables},
                                                         {"--files", &folders.files},
                                                         {"--memory", &folders.memory}};
    // Options come as pairs of name and value. An unknown name or a missing value ends in usage,
    // and of repeated options the last one counts.
    for (int i = 1; i < count; i += 2) {
        const auto option = options.find(arguments[i]);
        if (option == options.end() || i + 1 == count) return usage();
        *option->second = arguments[i + 1];
    }

    stand_in::StandInServers servers(readDeployment(settings), folders);
    running = &servers;
    // A closing terminal hangs up.
    for (const int end : {SIGINT, SIGTERM, SIGHUP, SIGQUIT}) std::signal(end, stop);
    const Ports& ports = servers.ports();
    std::printf("ready account=%d lookup=%d gate=%d chat=%d file=%d control=%d\n", ports.account,
                ports.chatLookup, ports.gate, ports.chat, ports.file, ports.control);
    // Output to a pipe is buffered, so without this a program waiting for the line might not see
    // it while the servers run.
    std::fflush(stdout);
    servers.run();
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "stand_in_servers: %s\n", error.what());
    return 1;
}
