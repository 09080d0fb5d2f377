// Plays every script as a person would, those of online/ with an account, which takes the real shell.
// Compares what it photographs with the pictures that are stored under the name SCRIPT-SHOT.png. They are
// small on purpose: a stain shows, a moved pixel does not. STORE_PICTURES=1 in the environment stores them
// anew, but none of the others, in which something moves by itself; a new one begins as an empty file. A
// script's line "# as NAME" chooses a prepared player; "# prints TEXT" asks for that line in what the play
// reports, "# prints TEXT ..." for one that goes on.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sys/wait.h>

#include <clocale>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <sstream>

#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "engine/render/texture.h"

namespace fs = std::filesystem;

namespace {

constexpr int shrink = 8;
// Of 255, for one small pixel and for the whole picture.
constexpr int mostAtOnePoint = 60;
constexpr double mostOnAverage = 2.5;
// A clock runs on while a server is asked: its last digits touch a few small pixels.
constexpr int pixelsOfAClock = 4;

std::vector<fs::path> scripts(const std::string& beginning = {}) {
    std::vector<fs::path> paths;
    for (const char* folder : {FOLDERS})
        for (const auto& entry : fs::directory_iterator(std::string(HERE "/") + folder))
            if (entry.path().stem().string().rfind(beginning, 0) == 0) paths.push_back(entry.path());
    std::sort(paths.begin(), paths.end());
    return paths;
}

// What follows the mark in the script's lines that begin with it.
std::vector<std::string> remarks(const fs::path& script, const std::string& mark) {
    std::vector<std::string> found;
    std::ifstream text(script);
    for (std::string line; std::getline(text, line);)
        if (line.rfind(mark, 0) == 0) found.push_back(line.substr(mark.size()));
    return found;
}

// The lines that the command prints, shown as well, and how it ended.
int run(const std::vector<std::string>& command, std::vector<std::string>& lines) {
    std::ostringstream forShell;
    for (const std::string& word : command) forShell << std::quoted(word) << ' ';
    FILE* program = popen((forShell.str() + "2>&1").c_str(), "r");
    char line[4096];
    while (fgets(line, sizeof line, program)) {
        std::cout << line;
        lines.emplace_back(line);
    }
    const int status = pclose(program);
    constexpr int signalled = 128;  // the shell's way to say so
    return WIFSIGNALED(status) ? signalled + WTERMSIG(status) : WEXITSTATUS(status);
}

// Players have a decimal comma, too. Written as localedef does it, since the machine may have no such locale.
// Without Java nobody takes it on, and the sanitizers would find that the C library leaks where it is.
void writeLocale([[maybe_unused]] const std::string& folder) {
#ifndef __SANITIZE_ADDRESS__
    constexpr char numbers[] =
        "\x14\x11\x03\x20\6\0\0\0\x20\0\0\0\x22\0\0\0\x24\0\0\0\x28\0\0\0\x2c\0\0\0\x30\0\0\0"
        ",\0.\0\3\3\0\0,\0\0\0.\0\0\0UTF-8";
    engine::files().makeDirectories(folder + "comma");
    engine::files().write(folder + "comma/LC_NUMERIC", numbers, sizeof numbers);
    setenv("LOCPATH", folder.c_str(), true);
    const locale_t locale = newlocale(LC_NUMERIC_MASK, "comma", nullptr);
    ASSERT_TRUE(locale);
    freelocale(locale);
#endif
}

// Everything that is reported. Where the script kills the game, the next start goes on, on the same device.
std::vector<std::string> play(const fs::path& script, const std::string& shots) {
    constexpr char killed[] = "\nkill\n";
    constexpr int byKill = 128 + SIGKILL;
    const engine::TemporaryDirectory device;
    const std::string part = device.path() + "part.txt";
    writeLocale(device.path());
    // What a killed game leaves in its temporary folder goes with the device.
    std::vector<std::string> command = {"env",
                                        "--unset=LC_ALL",
                                        "LC_CTYPE=C.UTF-8",
                                        "LC_NUMERIC=comma",
                                        "XDG_DATA_HOME=" + device.path(),
                                        "TMPDIR=" + device.path(),
                                        PLAYER,
                                        "--script",
                                        part,
                                        "--shots",
                                        shots};
    for (const std::string& account : remarks(script, "# as "))
        command.insert(command.end(), {"--account", account});

    std::vector<std::string> lines;
    std::string rest = engine::files().readText(script);
    for (size_t end = 0; end != std::string::npos;) {
        end = rest.find(killed);
        std::ofstream(part) << rest.substr(0, end) << (end == std::string::npos ? "" : killed);
        if (run(command, lines) != (end == std::string::npos ? 0 : byKill)) {
            ADD_FAILURE() << "see above";
            break;
        }
        if (end != std::string::npos) rest.erase(0, end + std::strlen(killed));
    }
    return lines;
}

void expectPrinted(const fs::path& script, const std::vector<std::string>& lines) {
    const std::string more = " ...";
    for (const std::string& text : remarks(script, "# prints ")) {
        const size_t end = text.size() < more.size() ? std::string::npos : text.rfind(more);
        const bool isWhole = end == std::string::npos || end + more.size() != text.size();
        const std::string wanted = isWhole ? text + '\n' : text.substr(0, end) + ' ';
        EXPECT_TRUE(std::any_of(lines.begin(), lines.end(),
                                [&](const std::string& line) { return line.rfind(wanted, 0) == 0; }))
            << "not printed: " << text;
    }
}

engine::Image load(const std::string& path) { return engine::decodeImage(engine::files().read(path), path); }

engine::Image smaller(const engine::Image& image) {
    engine::Image result;
    result.width = image.width / shrink;
    result.height = image.height / shrink;
    for (int y = 0; y < result.height; ++y) {
        for (int x = 0; x < result.width * 4; ++x) {
            int sum = 0;
            for (int i = 0; i < shrink * shrink; ++i) {
                const int column = x / 4 * shrink + i % shrink, row = y * shrink + i / shrink;
                sum += image.rgba[static_cast<size_t>(row * image.width + column) * 4 + x % 4];
            }
            result.rgba.push_back(static_cast<uint8_t>(sum / (shrink * shrink)));
        }
    }
    return result;
}

void expectAlike(const engine::Image& seen, const engine::Image& stored, const std::string& name) {
    ASSERT_EQ(seen.rgba.size(), stored.rgba.size()) << name;
    int stains = 0;
    double sum = 0;
    for (size_t pixel = 0; pixel < seen.rgba.size(); pixel += 4) {
        int most = 0;
        for (size_t i = pixel; i < pixel + 4; ++i) {
            const int difference = std::abs(seen.rgba[i] - stored.rgba[i]);
            most = std::max(most, difference);
            sum += difference;
        }
        if (most > mostAtOnePoint) ++stains;
    }
    EXPECT_LE(stains, pixelsOfAClock) << name;
    EXPECT_LE(sum / static_cast<double>(seen.rgba.size()), mostOnAverage) << name;
}

class Play : public testing::TestWithParam<fs::path> {};

TEST_P(Play, ToTheEnd) {
    const std::string name = GetParam().stem(), shots = SHOTS + name;
    fs::remove_all(shots);
    expectPrinted(GetParam(), play(GetParam(), shots));
    if (HasFailure() || !fs::exists(shots)) return;

    const bool store = std::getenv("STORE_PICTURES") != nullptr;
    std::error_code noShots;
    for (const auto& entry : fs::directory_iterator(shots, noShots)) {
        const std::string picture = HERE "/pictures/" + name + "-" + entry.path().filename().string();
        const engine::Image seen = smaller(load(entry.path()));
        if (!fs::exists(picture)) continue;
        if (store) engine::writePng(picture, seen);
        expectAlike(seen, load(picture), entry.path());
    }
}

std::string nameOf(const testing::TestParamInfo<fs::path>& script) { return script.param.stem(); }

INSTANTIATE_TEST_SUITE_P(Scripts, Play, testing::ValuesIn(scripts()), nameOf);

// Pages that are full have buttons which others never see.
class RichPlay : public Play {};

TEST_P(RichPlay, ToTheEnd) {
    const engine::TemporaryDirectory folder;
    const fs::path script = folder.path() + "rich.txt";
    std::ofstream(script) << "server rich 101\n" << engine::files().readText(GetParam());
    play(script, folder.path());
}

GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(RichPlay);
INSTANTIATE_TEST_SUITE_P(Scripts, RichPlay, testing::ValuesIn(scripts("buttons_")), nameOf);

}  // namespace
