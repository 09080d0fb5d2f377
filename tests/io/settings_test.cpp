/*
 * Tests that settings survive in their file: one store writes and flushes, another reads the same
 * path.
 */
#include "engine/io/settings.h"

#include <gtest/gtest.h>

#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"

namespace engine {
namespace {

TEST(SettingsTest, KeepsWhatWasFlushedAndReadsTheRestAsNothing) {
    engine::TemporaryDirectory home;
    // Holds an equals sign, a backslash followed by n, a real line break and a trailing space, and
    // serves as both key and value, so escaping must keep them apart.
    const std::string path = home / "settings.txt", odd = "a=b\\n\n\\ 张飞 ";
    Settings store(path);
    EXPECT_FALSE(store.truth("music_on"));
    EXPECT_EQ(store.integer("step"), 0);
    EXPECT_EQ(store.text("name"), "");
    store.setTruth("music_on", true);
    store.setInteger("step", -12);
    store.setText(odd, odd);
    EXPECT_FALSE(files().exists(path));
    EXPECT_TRUE(store.flush());
    // Set after the flush, so the later store still reads -12.
    store.setInteger("step", 5);

    const Settings later(path);
    EXPECT_TRUE(later.truth("music_on"));
    EXPECT_EQ(later.integer("step"), -12);
    EXPECT_EQ(later.text(odd), odd);
}

TEST(SettingsTest, ADamagedLineCostsOnlyItself) {
    engine::TemporaryDirectory home;
    // The last line ends in an unfinished escape and still gives 4.
    files().write(home / "settings.txt", "noise\n=\nstep=3\nlast=4\\");
    const Settings store(home / "settings.txt");
    EXPECT_EQ(store.integer("step"), 3);
    EXPECT_EQ(store.integer("last"), 4);
}

}  // namespace
}  // namespace engine
