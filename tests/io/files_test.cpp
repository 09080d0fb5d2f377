/*
 * Tests the file store, the check for safe relative paths and the property list reader. FilesTest
 * gives each test a fresh folder and a Files of its own, so search directories set in one test do
 * not reach another. The remaining tests need no folder and work on literal texts.
 */
#include "engine/io/files.h"

#include <gmock/gmock.h>

#include "engine/io/plist.h"
#include "engine/io/temporary_directory.h"

namespace engine {
namespace {

using testing::ElementsAre;

class FilesTest : public testing::Test {
  protected:
    engine::TemporaryDirectory home;
    Files store;
};

TEST_F(FilesTest, EarlierSearchDirectoryWinsAndNewFilesAreSeenAtOnce) {
    // One path ends with a slash and the other does not; both must work as search directories.
    const std::string shipped = home / "shipped/", updates = home / "updates";
    ASSERT_TRUE(store.makeDirectories(shipped + "ui"));
    ASSERT_TRUE(store.makeDirectories(updates + "/ui"));
    store.setSearchDirectories({shipped});
    // The true puts the directory before the others: updates, though added later, wins over
    // shipped.
    store.addSearchDirectory(updates, true);

    EXPECT_FALSE(store.exists("ui/a.txt"));
    // A name that is found nowhere comes back unchanged.
    EXPECT_EQ(store.fullPath("ui/a.txt"), "ui/a.txt");
    ASSERT_TRUE(store.write(shipped + "ui/a.txt", "old"));
    EXPECT_EQ(store.readText("ui/a.txt"), "old");
    ASSERT_TRUE(store.write(updates + "/ui/a.txt", "new"));
    EXPECT_EQ(store.readText("ui/a.txt"), "new");
    EXPECT_TRUE(store.remove(updates + "/ui/a.txt"));
    // With the update removed, the shipped file shows through again, so lookups must not rely on
    // what was found before.
    EXPECT_EQ(store.readText("ui/a.txt"), "old");
    EXPECT_FALSE(store.exists("ui")) << "a folder is no file";
}

TEST_F(FilesTest, WritingReplacesTheWholeFileAndLeavesNothingElse) {
    const std::string path = home / "save";
    ASSERT_TRUE(store.write(path, "a long first text"));
    // Shorter than the first text, so leftovers would show. The length is given because the zero
    // would otherwise end the string after one character.
    ASSERT_TRUE(store.write(path, std::string("a\0b", 3)));
    EXPECT_THAT(store.read(path), ElementsAre('a', 0, 'b'));
    // Writing does not create missing folders.
    EXPECT_FALSE(store.write(home / "absent/save", "text"));
    size_t entries = 0;
    for ([[maybe_unused]] const auto& entry : std::filesystem::directory_iterator(home.path())) ++entries;
    // Only the save itself may remain, with no helper file beside it.
    EXPECT_EQ(entries, 1u);
}

TEST_F(FilesTest, OwnsOnlyWhatLiesInItsDirectories) {
    const std::string inside = home / "game/", secret = home / "secret";
    ASSERT_TRUE(store.makeDirectories(inside));
    ASSERT_TRUE(store.write(secret, "x"));
    std::filesystem::create_symlink(secret, inside + "link");
    store.setWritableDirectory(inside);
    // A path need not exist yet to be owned.
    EXPECT_TRUE(store.owns(inside + "new/file"));
    // Outside the folder, climbing out of it, and a link inside that leads out: the last shows
    // that links are followed before judging.
    for (const std::string& path : {secret, inside + "../secret", inside + "link"})
        EXPECT_FALSE(store.owns(path)) << path;
}

TEST(SafePath, RefusesWhatLeavesTheDirectory) {
    // Dots within a longer name, as in ..b or c.., are not a step upwards.
    for (const char* path : {"a", "a/b.txt", "a/..b/c..", "./a", "a//b"})
        EXPECT_TRUE(isSafeRelativePath(path)) << path;
    // Even a/.. is refused, though it leads no further than the directory itself. Backslashes and
    // drive letters are refused on every platform.
    for (const char* path : {"", "/etc/a", "..", "../a", "a/../../b", "a/..", "a\\..\\b", "c:a"})
        EXPECT_FALSE(isSafeRelativePath(path)) << path;
    EXPECT_FALSE(isSafeRelativePath(std::string("a\0b", 3)));
}

TEST(Plist, ReadsNestedValuesAndToleratesWhatIsMissing) {
    const Value sheet = parsePlist(R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0"><dict>
  <key>frames</key><dict><key>a&amp;b.png</key><dict>
    <key>frame</key><string>{{2,-3.5}, {40,50}}</string><key>rotated</key><true/></dict></dict>
  <key>life</key><real>+1.25</real>
  <key>many</key><integer>99999999999</integer>
  <key>names</key><array><string> 张<!-- general -->飞 </string><integer>7</integer></array>
</dict></plist>)",
                                   "sheet");
    const Value& frame = sheet["frames"]["a&b.png"];
    EXPECT_EQ(frame["frame"].rect(), Rect(2, -3.5f, 40, 50));
    // Read as a point, a rectangle gives its first pair.
    EXPECT_EQ(frame["frame"].point(), (Vec2{2, -3.5f}));
    EXPECT_TRUE(frame["rotated"].truth());
    EXPECT_FLOAT_EQ(sheet["life"].number(), 1.25f);
    // Too large for an int, so it stops at the largest one.
    EXPECT_EQ(sheet["many"].integer(), 2147483647);
    // The comment inside the string vanishes, its two halves are joined, and the outer spaces
    // stay.
    EXPECT_EQ(sheet["names"].at(0).text(), " 张飞 ");
    EXPECT_EQ(sheet["names"].at(1).integer(), 7);
    EXPECT_FALSE(sheet["names"].at(2));
    // Looking into something missing gives another empty value, so chains need no checks between.
    EXPECT_EQ(sheet["absent"]["deeper"].at(5).integer(), 0);
}

TEST(Plist, BrokenTextGivesNothing) {
    // Unfinished, foreign or without a value: <plist/> is well-formed XML but holds nothing.
    for (const char* xml : {"", "<plist><dict>", "<html/>", "<plist/>"})
        EXPECT_FALSE(parsePlist(xml, "broken")) << xml;
    EXPECT_FALSE(readPlist("no/such.plist"));
}

}  // namespace
}  // namespace engine
