/*
 * Kills a real game process at thirty moments of its first download and checks that the next start
 * completes the device. An undisturbed run comes first and supplies both the length of the
 * download and the files to expect. The game that is killed is a separate program, while the start
 * that repairs its folder runs in the test's own process; both use the same server.
 */
#include <sys/wait.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <iostream>

#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "tests/tables/entering.h"

namespace {

namespace fs = std::filesystem;
using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

class Kill : public Entering {
  protected:
    // Eight groups of 30 small files give a kill many places to fall between two writes.
    Kill() {
        for (unsigned id = 22000; id <= 22007; ++id) {
            const std::string name = "g" + std::to_string(id);
            std::map<std::string, std::string> files;
            for (int i = 0; i < 30; ++i) files[name + "/" + std::to_string(i) + ".png"] = name;
            server.setGroup(id, "group/" + name + ".zip", files);
        }
        server.setFault([](const std::string&) {
            std::this_thread::sleep_for(milliseconds(5));  // no fault: a longer download to cut
            return std::nullopt;
        });
    }

    // The host is fetched before the fork, so that the child has nothing to do but start the
    // program. If that fails, _exit ends the child without running the test's own exit handlers.
    pid_t startGame(const std::string& directory) const {
        const std::string host = server.host();
        const pid_t game = fork();
        if (game == 0) {
            execl(FIRST_START, FIRST_START, directory.c_str(), host.c_str(), nullptr);
            _exit(127);
        }
        return game;
    }
    void awaitFirstRequest() {
        while (server.takeRequests().empty()) std::this_thread::sleep_for(milliseconds(1));
    }
    // From the first request to the last.
    Clock::duration downloadTime(pid_t game) {
        // Time counts from the first request, which leaves out how long the program takes to
        // start. waitpid returns 0 while the game runs, and its first other answer also clears the
        // ended process away.
        awaitFirstRequest();
        const auto begun = Clock::now();
        auto last = begun;
        while (waitpid(game, nullptr, WNOHANG) == 0) {
            if (!server.takeRequests().empty()) last = Clock::now();
            std::this_thread::sleep_for(milliseconds(1));
        }
        return last - begun;
    }

    // Everything downloaded, by path; what was being written when the game ended does not count.
    static std::map<std::string, std::string> content(const std::string& directory) {
        // Paths are kept without the directory, so that the contents of two temporary devices can
        // be compared.
        std::map<std::string, std::string> files;
        for (const auto& entry : fs::recursive_directory_iterator(directory + "res")) {
            const std::string path = entry.path();
            if (entry.is_regular_file() && path.find(".part") == std::string::npos)
                files[path.substr(directory.size())] = engine::files().readText(path);
        }
        return files;
    }
};

TEST_F(Kill, AtAnyMomentLeavesWhatTheNextStartCompletes) {
    const engine::TemporaryDirectory whole;
    const auto duration = downloadTime(startGame(whole.path()));
    const auto expected = content(whole.path());

    constexpr int moments = 30;
    for (int i = 0; i < moments; ++i) {
        const engine::TemporaryDirectory device;
        // With a download of 300 ms the kills fall at 0, 10, 20 and so on up to 290 ms.
        const auto moment = duration * i / moments;
        // Requests left from the round before would end the wait for the first one at once.
        server.takeRequests();
        const pid_t game = startGame(device.path());
        awaitFirstRequest();
        std::this_thread::sleep_for(moment);
        kill(game, SIGKILL);
        // The process must be gone before its files are counted and the next start writes to them.
        waitpid(game, nullptr, 0);
        const size_t left = content(device.path()).size();
        engine::files().setWritableDirectory(device.path());
        ASSERT_TRUE(start());
        std::cout << "killed after " << std::chrono::duration_cast<milliseconds>(moment).count()
                  << " ms with " << left << " of " << expected.size() << " files\n";
        EXPECT_EQ(content(device.path()), expected);
    }
}

}  // namespace
