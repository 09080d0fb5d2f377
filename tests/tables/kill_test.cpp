#include <gtest/gtest.h>
#include <sys/wait.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <iostream>

#include "engine/io/files.h"
#include "tests/io/temporary_directory.h"
#include "tests/tables/content_server.h"

namespace {

namespace fs = std::filesystem;
using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

class Kill : public testing::Test {
  protected:
    Kill() {
        std::map<std::string, std::string> pictures;
        for (int i = 0; i < 100; ++i) pictures["/" + std::to_string(i) + ".png"] = std::string(3000, 'a');
        for (unsigned id = 22000; id <= 22007; ++id) {
            std::map<std::string, std::string> files;
            const std::string name = "g" + std::to_string(id);
            for (const auto& [picture, content] : pictures) files[name + picture] = content + name;
            server.setGroup(id, "group/" + name + ".zip", files);
        }
    }

    pid_t startGame(const std::string& directory) const {
        const std::string host = server.host();
        const pid_t game = fork();
        if (game == 0) {
            execl(FIRST_START, FIRST_START, directory.c_str(), host.c_str(), nullptr);
            _exit(127);
        }
        return game;
    }
    static int end(pid_t game) {
        int status = 0;
        waitpid(game, &status, 0);
        return status;
    }
    void awaitFirstRequest() {
        while (server.takeRequests().empty()) std::this_thread::sleep_for(milliseconds(1));
    }

    // Everything downloaded, by path; what was being written when the game ended does not count.
    static std::map<std::string, std::string> content(const std::string& directory) {
        std::map<std::string, std::string> files;
        for (const auto& entry : fs::recursive_directory_iterator(directory + "res")) {
            const std::string path = entry.path();
            if (entry.is_regular_file() && path.find(".part") == std::string::npos)
                files[path.substr(directory.size())] = engine::files().readText(path);
        }
        return files;
    }

    ContentServer server;
};

TEST_F(Kill, AtAnyMomentLeavesWhatTheNextStartCompletes) {
    const TemporaryDirectory whole;
    const pid_t first = startGame(whole.path());
    awaitFirstRequest();
    const auto begun = Clock::now();
    ASSERT_EQ(end(first), 0);
    const auto duration = Clock::now() - begun;
    const auto expected = content(whole.path());

    constexpr int moments = 30;
    for (int i = 0; i < moments; ++i) {
        const TemporaryDirectory device;
        const auto moment = duration * i / moments;
        server.takeRequests();
        const pid_t game = startGame(device.path());
        awaitFirstRequest();
        std::this_thread::sleep_for(moment);
        kill(game, SIGKILL);
        end(game);
        const size_t left = content(device.path()).size();
        ASSERT_EQ(end(startGame(device.path())), 0);
        std::cout << "killed after " << std::chrono::duration_cast<milliseconds>(moment).count()
                  << " ms with " << left << " of " << expected.size() << " files\n";
        EXPECT_EQ(content(device.path()), expected);
    }
}

}  // namespace
