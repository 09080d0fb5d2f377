/*
 * Tests reading and unpacking zip archives, sound and damaged. ZipWriter makes the archives in a
 * temporary folder; some tests then alter bytes in memory and hand them to Archive under a made-up
 * name. A bad archive must test false, or its entry must come back as nothing, instead of yielding
 * wrong content.
 */
#include "engine/io/archive.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include "engine/io/temporary_directory.h"
#include "tests/io/zip_writer.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Keeps a missing entry apart from an empty one, which gives an empty text.
std::string textOf(const std::optional<Bytes>& content) {
    return content ? std::string(content->begin(), content->end()) : "(nothing)";
}

class ArchiveTest : public testing::Test {
  protected:
    // The bytes of an archive with one entry, for tests that damage it.
    Bytes oneEntry(const std::string& name, const std::string& content) {
        // The writer is a temporary that ends with this statement; closing writes the directory,
        // so the file is complete when it is read.
        ZipWriter(home / "one.zip").add(name, content);
        return files().read(home / "one.zip");
    }
    // Replaces a little-endian number at a distance from the start of the entry's line in the directory.
    static void patchDirectory(Bytes& zip, size_t offset, uint32_t value) {
        // The mark that opens an entry's line in the directory. The first one found is patched, so
        // the archive must have an entry. The value 200 << 20 is written as the bytes 00 00 80 0C.
        const uint8_t mark[] = {'P', 'K', 1, 2};
        const auto line = std::search(zip.begin(), zip.end(), std::begin(mark), std::end(mark));
        for (size_t i = 0; i < 4; ++i) line[offset + i] = static_cast<uint8_t>(value >> (8 * i));
    }
    engine::TemporaryDirectory home;
};

TEST_F(ArchiveTest, ReadsEntriesByNameFromFileAndMemory) {
    {
        ZipWriter zip(home / "a.zip");
        zip.add("version", "[1]");
        zip.add("empty", "");
        zip.add("ui/张飞.txt", std::string(100000, 'x'));
    }
    Archive file(home / "a.zip"), memory(files().read(home / "a.zip"), "a");
    for (Archive* archive : {&file, &memory}) {
        EXPECT_THAT(archive->names(), ElementsAre("version", "empty", "ui/张飞.txt"));
        EXPECT_EQ(textOf(archive->read("ui/张飞.txt")), std::string(100000, 'x'));
        EXPECT_EQ(textOf(archive->read("version")), "[1]");
        EXPECT_EQ(textOf(archive->read("empty")), "");
        EXPECT_FALSE(archive->read("absent"));
    }
}

TEST_F(ArchiveTest, UnpacksEverythingButWhatLeavesTheFolder) {
    {
        ZipWriter zip(home / "a.zip");
        zip.add("../climbed", "bad");
        zip.add("ui/../../climbed", "bad");
        zip.add(home / "absolute", "bad");
        zip.add("link", "/etc/passwd", S_IFLNK | 0777);
        zip.add("ui/", "");
        zip.add("deep/er/a.txt", "good");
    }
    // Refused entries are skipped and do not make the whole extraction fail. The checks below use
    // symlink_status, so that a link itself would be noticed, not what it points to.
    EXPECT_TRUE(Archive(home / "a.zip").extractAll(home / "out"));
    EXPECT_EQ(files().readText(home / "out/deep/er/a.txt"), "good");
    EXPECT_TRUE(std::filesystem::is_directory(home / "out/ui"));
    for (const char* path : {"climbed", "absolute", "out/link"})
        EXPECT_FALSE(std::filesystem::exists(std::filesystem::symlink_status(home / path))) << path;
}

TEST_F(ArchiveTest, DamagedArchivesGiveNothing) {
    EXPECT_FALSE(Archive(home / "absent.zip"));
    EXPECT_FALSE(Archive(Bytes{}, "empty"));
    EXPECT_FALSE(Archive(Bytes(1000, 'P'), "noise"));

    const Bytes whole = oneEntry("a", std::string(1000, 'a') + std::string(1000, 'b'));
    // The directory stands at the end of a zip, so the first half has none.
    EXPECT_FALSE(Archive(Bytes(whole.begin(), whole.begin() + whole.size() / 2), "cut"));

    Bytes flipped = whole;
    // The local header takes 30 bytes and the name one, so the packed data starts at byte 31.
    flipped[35] ^= 0xff;  // inside the packed data
    Archive damaged(flipped, "flipped");
    EXPECT_FALSE(damaged.read("a"));
    EXPECT_FALSE(damaged.extractAll(home / "out"));

    constexpr size_t checksum = 16, checksumBeforeData = 14;
    Bytes altered = whole;  // unpacks well, but to something else than was packed
    // The checksum is cleared both here and in the local header, so the two copies agree and only
    // the unpacked content can betray the change.
    patchDirectory(altered, checksum, 0);
    std::fill_n(altered.begin() + checksumBeforeData, 4, 0);
    EXPECT_FALSE(Archive(altered, "altered").read("a"));
}

TEST_F(ArchiveTest, DoesNotBelieveSizes) {
    constexpr size_t unpackedSize = 24;
    Bytes zip = oneEntry("a", "short");
    // Claims 200 MiB for five characters.
    patchDirectory(zip, unpackedSize, 200u << 20);
    EXPECT_FALSE(Archive(zip, "liar").read("a"));
    patchDirectory(zip, unpackedSize, 0xfffffff0u);
    EXPECT_FALSE(Archive(zip, "bomb").extractAll(home / "out"));

    // What is small when packed, and grows a hundredfold once it is taken apart.
    Archive endless(oneEntry("a", std::string(longestText + 1, ',')), "endless");
    EXPECT_FALSE(endless.read("a"));
    EXPECT_TRUE(endless.extractAll(home / "out"));
    EXPECT_EQ(files().readText(home / "out/a"), "");
}

}  // namespace
}  // namespace engine
