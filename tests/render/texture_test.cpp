/*
 * Writes pictures, sheets and shaders to a temporary folder and loads them through the shared
 * caches, checking what is decoded, what is refused and how long it stays. The fixture makes its
 * folder the search directory, so tests use bare names, and it empties the caches at the end.
 * Lifetimes are watched through weak references: the frame's own references are released first, so
 * that what remains is held by the test or by a cache. The loading test steps the game until work
 * done beside it has arrived.
 */
#include "engine/render/texture.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <jpeglib.h>

#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "engine/render/loading.h"
#include "engine/render/shader.h"
#include "engine/render/sprite.h"
#include "tests/io/game_thread.h"
#include "tests/support/offscreen.h"

namespace engine {
namespace {

using testing::HasSubstr;

Bytes jpegOf(const Image& image) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors;
    // The error handler has to be set before the compressor is created, since creating it can
    // already report errors. It must also outlive the compressor, which keeps the pointer.
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* buffer = nullptr;
    unsigned long size = 0;
    // The library allocates the buffer itself and may replace it as it grows. Pointer and size are
    // final only after jpeg_finish_compress, and the buffer is ours to free.
    jpeg_mem_dest(&jpeg, &buffer, &size);
    jpeg.image_width = static_cast<JDIMENSION>(image.width);
    jpeg.image_height = static_cast<JDIMENSION>(image.height);
    jpeg.input_components = 4;
    jpeg.in_color_space = JCS_EXT_RGBA;
    // Chooses defaults by the input colour space, so that has to be set before. The alpha of the
    // input is not stored.
    jpeg_set_defaults(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    while (jpeg.next_scanline < jpeg.image_height) {
        // The library only reads the row but takes a pointer that is not const. Writing it moves
        // next_scanline on, which ends the loop.
        auto* row = const_cast<uint8_t*>(&image.rgba[size_t{jpeg.next_scanline} * jpeg.image_width * 4]);
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    Bytes bytes(buffer, buffer + size);
    std::free(buffer);
    return bytes;
}

class Pictures : public testing::Test {
  protected:
    Pictures() { files().setSearchDirectories({folder.path()}); }
    // The caches are shared by the whole program and several tests use the name made.png, so
    // without this a test could be given the picture of the one before. The body runs before the
    // folder is removed.
    ~Pictures() override {
        frames().clear();
        textures().clear();
        files().setSearchDirectories({});
    }
    void write(const std::string& name, const Bytes& bytes) {
        files().write(folder / name, bytes.data(), bytes.size());
    }
    // Also leaves made.png in the folder, and many tests call this for that file alone and ignore
    // the bytes.
    Bytes png(ColourA colour = {10, 20, 30, 40}) {
        writePng(folder / "made.png", test::plainImage(40, 30, colour));
        return files().read("made.png");
    }
    engine::TemporaryDirectory folder;
};

TEST_F(Pictures, AreToldByContentNotByName) {
    // The names mislead on purpose: PNG data without its extension, and JPEG data that is called
    // PNG.
    write("head.dat0", png());
    write("head.png", jpegOf(test::plainImage(40, 30, {200, 100, 50, 255})));
    const Image fromPng = decodeImage(files().read("head.dat0"), "head.dat0");
    // PNG is lossless, so the bytes must match exactly, with the colours not multiplied by the
    // alpha of 40. JPEG is not, hence the tolerance below.
    EXPECT_EQ(fromPng.rgba, test::plainImage(40, 30, {10, 20, 30, 40}).rgba);
    const Image fromJpeg = decodeImage(files().read("head.png"), "head.png");
    ASSERT_EQ(fromJpeg.rgba.size(), 40u * 30 * 4);
    EXPECT_NEAR(fromJpeg.rgba[0], 200, 3);
    EXPECT_EQ(fromJpeg.rgba[3], 255);
    EXPECT_EQ(textures().pictureSize("head.dat0"), (Size{40, 30}));
    EXPECT_EQ(textures().pictureSize("head.png"), (Size{40, 30}));
}

TEST_F(Pictures, AreNullWithALogLineWhenBroken) {
    const Bytes whole = png(), photo = jpegOf(test::plainImage(64, 64, {1, 2, 3, 255}));
    const auto half = [](const Bytes& bytes) {
        return Bytes(bytes.begin(), bytes.begin() + bytes.size() / 2);
    };
    Bytes huge = whole;
    // The signature takes 8 bytes and the chunk's length and type another 8, so the width starts
    // at byte 16. It becomes more than two thousand million, which must not lead to an attempt to
    // allocate that picture.
    huge[16] = 0x7f;  // the width's highest byte; its checksum is wrong then, too
    const std::pair<const char*, Bytes> broken[] = {
        {"cut.png", half(whole)},
        {"cut.jpg", half(photo)},
        {"header.jpg", Bytes(photo.begin(), photo.begin() + 20)},
        {"text.png", Bytes(100, 'a')},
        {"huge.png", huge},
        {"start.png", Bytes(whole.begin(), whole.begin() + 10)},
    };
    for (const auto& [name, bytes] : broken) {
        write(name, bytes);
        // Emptied for each file, so the line found afterwards belongs to this one and not to the
        // file before.
        clearRecentLog();
        EXPECT_EQ(Sprite::create(name), nullptr) << name;
        // Stops here if nothing was logged, because back() of an empty log is undefined.
        ASSERT_FALSE(recentLog().empty()) << name;
        EXPECT_THAT(recentLog().back(), HasSubstr(name));
    }
    EXPECT_EQ(Sprite::create("absent.png"), nullptr);
    EXPECT_EQ(textures().pictureSize("absent.png"), Size());
}

TEST_F(Pictures, AreSharedUntilNobodyUsesThem) {
    png();
    // Held by a reference, since the release of the frame's objects below would otherwise destroy
    // the sprite.
    Ref<Sprite> sprite = Sprite::create("made.png");
    EXPECT_EQ(textures().load("made.png"), sprite->texture());
    // The kind is part of what a texture is found by, so one file can be loaded in two forms side
    // by side.
    EXPECT_NE(textures().load("made.png", TextureKind::alphaOnly), sprite->texture());
    // Loading leaves references that last until the end of the frame. While they exist the texture
    // counts as used and the last check would fail.
    releaseFrameObjects();
    Weak<Texture> texture = sprite->texture();
    textures().dropUnused();
    EXPECT_EQ(textures().load("made.png"), texture.get());
    // The sprite was the last user. The cache's own reference does not count, so the next
    // dropUnused destroys the texture and the weak reference becomes empty.
    sprite = nullptr;
    textures().dropUnused();
    EXPECT_FALSE(texture);
}

// The first frame has all the optional entries, the second none. As the first lies on its side,
// its 10 by 20 takes up 20 by 10 in the sheet, and the second starts right beside it at 20.
constexpr char sheetText[] = R"(<?xml version="1.0"?><plist version="1.0"><dict>
<key>frames</key><dict>
  <key>walk01.png</key><dict><key>frame</key><string>{{0,0},{10,20}}</string>
    <key>offset</key><string>{2,-1}</string><key>rotated</key><true/><key>sourceSize</key><string>{16,24}</string></dict>
  <key>walk02.png</key><dict><key>frame</key><string>{{20,0},{10,20}}</string></dict></dict>
<key>metadata</key><dict><key>textureFileName</key><string>made.png</string></dict>
</dict></plist>)";

TEST_F(Pictures, ComeFromSheetsByFrameName) {
    png();
    files().write(folder / "walk.plist", sheetText);
    ASSERT_TRUE(frames().loadSheet("walk.plist"));
    const SpriteFrame* frame = frames().find("walk01.png");
    ASSERT_TRUE(frame);
    // The rectangle keeps the size of the upright frame, although it is turned in the sheet.
    EXPECT_EQ(frame->rect(), Rect(0, 0, 10, 20));
    EXPECT_TRUE(frame->rotated());
    EXPECT_EQ(frame->offset(), (Vec2{2, -1}));
    EXPECT_EQ(frame->originalSize(), (Size{16, 24}));

    // Known by another name the frame outlives its sheet, and a sprite keeps it without any name.
    frames().add("art/walk.png", frames().find("walk02.png"));
    frames().dropSheet("walk.plist");
    EXPECT_EQ(frames().find("walk02.png"), nullptr);
    Ref<Sprite> sprite = Sprite::createFromFrame("art/walk.png");
    ASSERT_TRUE(sprite);
    frames().drop("art/walk.png");
    EXPECT_EQ(Sprite::createFromFrame("art/walk.png"), nullptr);
    // The sprite remembers the name it was made from, even though the cache no longer knows it.
    EXPECT_EQ(sprite->shownPicture(), "art/walk.png");
    EXPECT_EQ(sprite->contentSize(), (Size{10, 20}));
}

TEST_F(Pictures, SheetsAreReadAgainAfterTheirFramesWereDropped) {
    png();
    files().write(folder / "walk.plist", sheetText);
    frames().loadSheet("walk.plist");
    // Without this the frames just read would still be held until the end of the frame, and
    // dropUnused would keep them.
    releaseFrameObjects();
    frames().dropUnused();
    EXPECT_EQ(frames().find("walk01.png"), nullptr);
    frames().loadSheet("walk.plist");
    EXPECT_TRUE(frames().find("walk01.png"));
    // Only one frame is missing now. The sheet has to be read again for that as well, so it is not
    // enough to remember that it was once loaded.
    frames().drop("walk01.png");
    frames().loadSheet("walk.plist");
    EXPECT_TRUE(frames().find("walk01.png"));
}

TEST_F(Pictures, AreGivenBackWhenTheGamePurges) {
    png();
    files().write(folder / "walk.plist", sheetText);
    frames().loadSheet("walk.plist");
    const Ref<Sprite> shown = Sprite::createFromFrame("walk01.png");
    // Weak, so that watching the two textures does not keep them. The sheet is in use by the
    // sprite, the mask by nobody.
    const Weak<Texture> sheet = shown->texture(), mask = textures().load("made.png", TextureKind::alphaOnly);
    releaseFrameObjects();
    director().purgeCaches();
    EXPECT_TRUE(sheet);
    EXPECT_FALSE(mask);
    EXPECT_FALSE(frames().find("walk02.png"));
    // Takes the last user away from the sheet's texture. It goes with the next purge.
    shown->setTexture(nullptr);
    director().purgeCaches();
    EXPECT_FALSE(sheet);
}

TEST_F(Pictures, AreDecodedBesideTheGame) {
    png();
    write("broken.png", Bytes(100, 'a'));
    files().write(folder / "walk.plist", sheetText);
    files().write(folder / "broken.plist", "<plist><dict>");
    const auto owner = Ref<Object>::adopt(new Object);
    auto leaver = Ref<Object>::adopt(new Object);
    int calls = 0;
    const auto ready = [&] { ++calls; };
    // The three lists are pictures, pictures loaded for their alpha alone, and sheets. Broken
    // entries are left out and must not keep the others from arriving or the callback from being
    // called.
    loadAhead(owner, {{"broken.png", "made.png"}, {"made.png"}, {"walk.plist", "broken.plist"}}, ready);
    loadAhead(leaver, {{"made.png"}, {}, {}}, [] { ADD_FAILURE() << "its owner is gone"; });
    // The owner goes while its list is still being loaded, so its callback must never run.
    leaver = nullptr;
    EXPECT_TRUE(Pending::any());
    // Nothing has arrived yet, as results are taken in by the steps below and not within the call.
    EXPECT_FALSE(textures().find("made.png"));
    EXPECT_TRUE(stepUntil([&] {
        // Checked before the purge: once the callback has run the list no longer holds its
        // textures, and a purge would take them before they are looked up.
        if (calls > 0) return true;
        releaseFrameObjects();
        director().purgeCaches();  // takes nothing of a list that is under way
        return false;
    }));
    EXPECT_TRUE(textures().find("made.png"));
    EXPECT_TRUE(textures().find("made.png", TextureKind::alphaOnly));
    EXPECT_FALSE(textures().find("broken.png"));
    EXPECT_TRUE(frames().find("walk02.png"));

    // An empty list still reports that it is ready. The total of 2 also shows that the first
    // callback came just once.
    loadAhead(owner, {}, ready);
    // Waits until nothing is pending, since the callback refers to local variables that end with
    // this test.
    EXPECT_TRUE(stepUntil([] { return !Pending::any(); }));
    EXPECT_EQ(calls, 2);
}

TEST_F(Pictures, BrokenSheetsAreRefused) {
    files().write(folder / "empty.plist", "<plist><dict></dict></plist>");
    files().write(folder / "broken.plist", "<plist><dict>");
    // A good sheet whose picture is missing: this test never calls png(), so made.png is not in
    // its folder.
    files().write(folder / "pictureless.plist", sheetText);
    for (const char* name : {"empty.plist", "broken.plist", "pictureless.plist", "absent.plist"}) {
        EXPECT_FALSE(frames().loadSheet(name)) << name;
    }
}

TEST_F(Pictures, AreDrawnByShadersFromFiles) {
    // The shader has to use the attribute and uniform names by which the engine passes its
    // position, texture coordinates, matrix and picture.
    files().write(
        folder / "plain.vsh",
        "attribute vec4 a_position; attribute vec2 a_texCoord; uniform mat4 u_mvp; varying mediump vec2 at;"
        "void main() { gl_Position = u_mvp * a_position; at = a_texCoord; }");
    files().write(folder / "swap.fsh",
                  "varying mediump vec2 at; uniform sampler2D u_texture;"
                  "void main() { gl_FragColor = texture2D(u_texture, at).gbra; }");
    files().write(folder / "broken.fsh", "void main() { nonsense }");
    EXPECT_EQ(Shader::createFromFiles("plain.vsh", "broken.fsh"), nullptr);
    EXPECT_EQ(Shader::createFromFiles("plain.vsh", "absent.fsh"), nullptr);

    shaders().add("Swap", Shader::createFromFiles("plain.vsh", "swap.fsh"));
    ASSERT_TRUE(shaders().find("Swap"));
    Sprite* sprite = Sprite::createWith(test::plainTexture(20, 20, {red, 255}));
    sprite->setAnchor({0, 0});
    sprite->setShader(shaders().find("Swap"));
    EXPECT_EQ(test::draw(sprite).at(5, 5), blue);
    // An unknown name finds null, and null puts the sprite back to ordinary drawing.
    sprite->setShader(shaders().find("Unknown"));
    EXPECT_EQ(test::draw(sprite).at(5, 5), red);
}

}  // namespace
}  // namespace engine
