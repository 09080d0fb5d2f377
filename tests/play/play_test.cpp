// Plays every script of scripts/ as a person would, and compares what it photographs with the pictures that
// are stored under the name SCRIPT-SHOT.png. They are small on purpose: a stain shows, a moved pixel does not.
// STORE_PICTURES=1 in the environment stores them anew.

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/io/files.h"
#include "engine/render/texture.h"

namespace fs = std::filesystem;

namespace {

constexpr int shrink = 8;
// Of 255, for one small pixel and for the whole picture.
constexpr int mostAtOnePoint = 60;
constexpr double mostOnAverage = 2.5;

std::vector<std::string> scripts() {
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(HERE "/scripts")) names.push_back(entry.path().stem());
    std::sort(names.begin(), names.end());
    return names;
}

engine::Image load(const std::string& path) {
    return engine::decodeImage(engine::files().read(path), path);
}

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
    int most = 0;
    double sum = 0;
    for (size_t i = 0; i < seen.rgba.size(); ++i) {
        const int difference = std::abs(seen.rgba[i] - stored.rgba[i]);
        most = std::max(most, difference);
        sum += difference;
    }
    EXPECT_LE(most, mostAtOnePoint) << name;
    EXPECT_LE(sum / static_cast<double>(seen.rgba.size()), mostOnAverage) << name;
}

class Play : public testing::TestWithParam<std::string> {};

TEST_P(Play, ToTheEnd) {
    const std::string name = GetParam(), shots = testing::TempDir() + "shots-" + name;
    fs::remove_all(shots);
    const std::string command =
        PLAYER " --fresh --script " HERE "/scripts/" + name + ".txt --shots " + shots + " 2>&1";
    ASSERT_EQ(std::system(command.c_str()), 0);

    const bool store = std::getenv("STORE_PICTURES") != nullptr;
    std::error_code noShots;
    for (const auto& entry : fs::directory_iterator(shots, noShots)) {
        const std::string picture = HERE "/pictures/" + name + "-" + entry.path().filename().string();
        const engine::Image seen = smaller(load(entry.path()));
        if (store) engine::writePng(picture, seen);
        if (fs::exists(picture)) expectAlike(seen, load(picture), entry.path());
    }
}

INSTANTIATE_TEST_SUITE_P(Scripts, Play, testing::ValuesIn(scripts()),
                         [](const auto& script) { return script.param; });

}  // namespace
