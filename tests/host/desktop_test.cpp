// Whole games, each in a process of its own, that share one home.

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"

namespace {

class SavedGame : public testing::Test {
  protected:
    // The first line is the number of its process.
    FILE* start(const std::string& script) {
        // The count gives each script a file of its own, since an earlier game may still be
        // running with its script. The stream is a temporary, closed before the game starts.
        const std::string file = home / ("script" + std::to_string(++started_));
        std::ofstream(file) << script;
        // exec puts the game in the shell's place under the same process number, so the number
        // echoed first is the one to signal.
        const std::string command = "echo $$; XDG_DATA_HOME='" + home.path() +
                                    "' exec '" BIN "/play_without_java' --script '" + file + "' 2>&1";
        return popen(command.c_str(), "r");
    }
    // Stops right after `end`, which is part of the result, or at the end of the output.
    static std::string readUpTo(FILE* game, const std::string& end) {
        std::string text;
        for (int letter; text.find(end) == std::string::npos && (letter = std::fgetc(game)) != EOF;)
            text += static_cast<char>(letter);
        return text;
    }
    // Gives the exit status.
    int finish(FILE* game) {
        // The text is one that does not occur, so this reads to the end of the output; closing the
        // pipe earlier could break a game that still writes. A game ended by a signal gives -1.
        said = readUpTo(game, "nothing that a game says");
        const int status = pclose(game);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
    std::string world(const std::string& folder) const {
        return engine::files().readText(home / (folder + "/player/servers.txt"));
    }

    const engine::TemporaryDirectory home;
    std::string said;

  private:
    int started_ = 0;
};

TEST_F(SavedGame, IsPlayedByOneGameAtATime) {
    ASSERT_EQ(finish(start("server later 1\n")), 0) << said;
    FILE* first = start("server log\nwait 1000000\n");
    // Waits until the first game has printed this, and stoi takes the number from the first line,
    // stopping at the line break.
    const pid_t process = std::stoi(readUpTo(first, "server log"));
    // A stopped process is alive but cannot answer, so the second game must be refused without its
    // help, and must leave the 1000 ms of the very first game unchanged.
    kill(process, SIGSTOP);

    EXPECT_EQ(finish(start("server later 2\n")), 1);
    EXPECT_THAT(said, testing::HasSubstr("is being played already"));
    EXPECT_THAT(world("lumbrasky-scripts"), testing::HasSubstr("ahead: 1000\n"));

    kill(process, SIGKILL);
    finish(first);
    // The killed game had no chance to tidy up, and still the next one must start.
    EXPECT_EQ(finish(start("wait 0.1\n")), 0) << said;
}

TEST_F(SavedGame, OfTheWindowIsLeftAloneByScripts) {
    namespace fs = std::filesystem;
    const fs::path window = home / "lumbrasky/player";
    fs::create_directories(window);
    fs::copy_file("server/players.txt", window / "servers.txt");
    const std::string before = world("lumbrasky");

    ASSERT_EQ(finish(start("server later 86400\nwait 1\n")), 0) << said;
    EXPECT_TRUE(world("lumbrasky") == before);
    // One entry means that the script's game added nothing beside the copied servers.txt.
    EXPECT_EQ(std::distance(fs::directory_iterator(window), {}), 1) << "nor is it the script's device";
    EXPECT_THAT(world("lumbrasky-scripts"), testing::HasSubstr("ahead: 86400000\n"));
}

}  // namespace
