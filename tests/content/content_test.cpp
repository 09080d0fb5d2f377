/*
 * Builds small content folders in a temporary directory and looks at what comes out. write() puts
 * a source under "in", buildContent turns that folder into "out", and the tests read back the
 * files, the archives and the counts in BuildReport. A build into a folder that was built before
 * uses the record kept there to make only what changed, so the order of writes and builds within a
 * test matters. The last test hands the results to the engine's own readers.
 */
#include "content/tool/build.h"
#include "content/tool/source.h"

#include <gmock/gmock.h>
#include <json/json.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "content/pack/scramble.h"
#include "engine/anim/animation.h"
#include "engine/io/archive.h"
#include "engine/io/temporary_directory.h"
#include "engine/map/tile_map.h"
#include "engine/render/particles.h"
#include "engine/render/shader.h"
#include "engine/render/sprite_frame.h"
#include "engine/text/picture_label.h"
#include "tests/support/offscreen.h"

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

namespace {

// Gives the whole archive as name and content, so a test can also show that nothing else is in it.
std::map<std::string, std::string> entriesOf(const std::string& path) {
    std::map<std::string, std::string> entries;
    engine::Archive archive(path);
    for (const std::string& name : archive.names()) {
        const engine::Bytes bytes = archive.read(name).value();
        entries[name].assign(bytes.begin(), bytes.end());
    }
    return entries;
}

// A small content folder of its own, with the drawings of the real one.
class ContentTest : public testing::Test {
  protected:
    // These sources make four files: the button, two coins from the range [01-02], and lang.xml.
    // The counts in the tests below start from that.
    void SetUp() override {
        write("settings.json", R"({"table_mask": "a7"})");
        write("lists/a.txt", "ui/ok.png 40x20 button red \"OK\"\nui/[01-02].jpg 16x16 icon coin dark\n");
        write("files/txt/lang.xml", "<plist><dict/></plist>\n");
        // The target is made absolute because a relative one would be looked up from the folder of
        // the link. It is found from the working directory, which must therefore be the one that
        // holds content. The writes above have already made the folder "in".
        fs::create_directory_symlink(fs::absolute("content/art"), root_ / "in/art");
    }

    void write(const std::string& name, const std::string& text) {
        const fs::path path = root_ / ("in/" + name);
        fs::create_directories(path.parent_path());
        // The stream is a temporary and closes with this statement, so the text is on disk before
        // a build reads it. An older file of that name is replaced.
        std::ofstream(path) << text;
    }
    BuildReport build(const std::string& out = "out") { return buildContent(in(), path(out), "test"); }
    std::string in() const { return path("in"); }
    std::string path(const std::string& name) const { return root_ / name; }

    // Gives the message of a build that failed and an empty text for one that went through, so a
    // check for part of a message fails if there was no error.
    std::string failure() {
        try {
            build();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    }

  private:
    const engine::TemporaryDirectory root_;
};

TEST_F(ContentTest, GivesTheSameBytesForTheSameSources) {
    write("lists/b.txt",
          "a.fnt 12 font gold\nrun.sheet/[1-3].png 24x24 figure walk\nhit.mp3 0.1 sound hit\n"
          "who.png 32x32 portrait\nfar.jpg 64x48 landscape dusk river city\n");
    build("one");
    build("two");
    int files = 0;
    for (const auto& entry : fs::recursive_directory_iterator(path("one"))) {
        if (!entry.is_regular_file()) continue;
        const std::string name = fs::relative(entry.path(), path("one")).string();
        EXPECT_EQ(readFile(entry.path().string()), readFile(path("two/" + name))) << name;
        ++files;
    }
    // The loop would also pass over an empty folder, so the number is checked too.
    EXPECT_EQ(files, 12);
}

TEST_F(ContentTest, MakesOnlyWhatChanged) {
    // Four files at first, then none, since no source has changed between the two calls.
    EXPECT_EQ(build().written, 4);
    EXPECT_EQ(build().written, 0);
    write("lists/a.txt", "ui/ok.png 40x20 button blue \"OK\"\nui/[01-01].jpg 16x16 icon coin dark\n");
    const BuildReport third = build();
    EXPECT_EQ(third.written, 2);  // the button, and the coin that is now one of one
    // What was kept is lang.xml, whose source is as it was.
    EXPECT_EQ(third.kept, 1);
    // The list no longer names this coin, so the build has to take it away and not merely stop
    // making it.
    EXPECT_FALSE(fs::exists(path("out/assets/ui/02.jpg")));
    // The sources are unchanged here, so the record alone would say that there is nothing to do;
    // the build must notice that the file is gone.
    fs::remove(path("out/assets/ui/ok.png"));
    EXPECT_EQ(build().written, 1);
}

// Else players would see the button that was given up, and keep the picture that nothing makes.
TEST_F(ContentTest, ForgetsABuildThatDidNotEndOnceItsChangeIsTakenBack) {
    build();
    const std::string button = readFile(path("out/assets/ui/ok.png"));
    // The second row fails after the first has made its picture, which leaves new.png behind from
    // a build that didn't end.
    write("lists/b.txt", "new.png 9x9 icon coin\na.png 9x9 icon nothing");
    const std::string list = readFile(in() + "/lists/a.txt");
    write("lists/a.txt", "ui/ok.png 40x20 button blue \"OK\"\nui/[01-02].jpg 16x16 icon coin dark\n");
    ASSERT_THAT(failure(), HasSubstr("no drawing nothing"));
    // Makes sure that the blue button was written before the build failed; otherwise there would
    // be nothing to undo. Comparing with == keeps the bytes of a picture out of the message.
    ASSERT_FALSE(readFile(path("out/assets/ui/ok.png")) == button);
    EXPECT_FALSE(fs::exists(path("out/.made"))) << "the list may come back with the time that it had";

    write("lists/a.txt", list);
    fs::remove(in() + "/lists/b.txt");
    // One file is written: the red button, over the blue one. The others are still right, and
    // new.png is cleared away though no finished build ever listed it.
    EXPECT_EQ(build().written, 1);
    EXPECT_TRUE(readFile(path("out/assets/ui/ok.png")) == button);
    EXPECT_FALSE(fs::exists(path("out/assets/new.png")));
    EXPECT_EQ(build().written, 0);

    // Likewise after one that a full disk stopped in the middle of a line. What is left may name a folder.
    for (const char* cut : {"0 ui/o", "0 ui/x.png assets/ui"}) {
        // The finished record is made to look like that of a build under way, and its last line
        // breaks off. One ending stops within a name; the other has a folder where a file should
        // be, and the build must cope with both.
        fs::rename(path("out/.made"), path("out/.making"));
        std::ofstream(path("out/.making"), std::ios::app) << cut;
        write("lists/b.txt", "a.png 9x9 icon nothing");
        write("lists/a.txt", "ui/ok.png 40x20 button blue \"OK\"\nui/[01-02].jpg 16x16 icon coin dark\n");
        ASSERT_THAT(failure(), HasSubstr("no drawing nothing"));
        write("lists/a.txt", list);
        fs::remove(in() + "/lists/b.txt");
        EXPECT_EQ(build().written, 1);
        EXPECT_TRUE(readFile(path("out/assets/ui/ok.png")) == button);
    }
}

TEST_F(ContentTest, FailsWhereASmallFileFindsNoRoom) {
    const fs::path text = path("out/assets/txt/lang.xml");
    fs::create_directories(text.parent_path());
    // On Linux a write to /dev/full fails as if the disk were full. A text this small fits into a
    // stream's buffer, so the error may not show before the buffer is emptied, and a build that
    // didn't look then would miss it.
    fs::create_symlink("/dev/full", text);
    EXPECT_THAT(failure(), HasSubstr("lang.xml: can't be written"));
    // This removes the link, not the device, so that the next build can put a real file there.
    fs::remove(text);
    build();
    EXPECT_GT(fs::file_size(text), 0u);
}

TEST_F(ContentTest, PacksResourcesWhereTheyAreAskedFor) {
    // What follows the name of the archive is the entry, and it comes out in a folder named after
    // the archive: house.zip holds house/house.png.
    write("lists/b.txt", "hub/house.zip/house.png 16x16 icon house\nhub/far.zip/far.png 16x16 icon tower\n");
    // isnet decides the place: the house goes to the download folder, the far tower into the
    // assets.
    write("tables/resmanagement.json", R"([
  {"id": 1, "type": 1, "path": "hub/house.zip", "isnet": true},
  {"id": 2, "type": 1, "path": "hub/far.zip", "isnet": false}
])");
    // The remark and the blanks must be gone from what is packed, as the exact text below shows.
    write("tables/card.json", "[{\"id\": 1}] // a remark");
    build();
    const std::string server = path("out/download/plix/mirv/encoderesuniversal_en/");
    EXPECT_EQ(entriesOf(server + "hub/house.zip").count("house/house.png"), 1u);
    EXPECT_EQ(entriesOf(path("out/assets/hub/far.zip")).count("far/far.png"), 1u);
    EXPECT_THAT(entriesOf(server + "json/card.zip"), ElementsAre(Pair("card", R"([{"id":1}])")));

    Json::Value versions;
    ASSERT_TRUE(Json::Reader().parse(entriesOf(server + "json/version.zip").at("version"), versions));
    // One row for each of the two tables, card before resmanagement, so the index 1 below is the
    // latter.
    ASSERT_EQ(versions.size(), 2u);
    EXPECT_EQ(versions[1]["path"], "resmanagement");
    const int before = versions[1]["version"].asInt();
    // Only the drawing of the house changes, not a letter of the table. Its version must change
    // all the same, so it has to depend on the archives that the table names.
    write("lists/b.txt", "hub/house.zip/house.png 16x16 icon gate\nhub/far.zip/far.png 16x16 icon tower\n");
    build();
    ASSERT_TRUE(Json::Reader().parse(entriesOf(server + "json/version.zip").at("version"), versions));
    EXPECT_NE(versions[1]["version"].asInt(), before) << "players would keep the old house";
}

// A river from north to south with a ford, and a wall with a gap.
TEST_F(ContentTest, GivesMapsWhoseGroundIsWhatTheyShow) {
    // The river runs from row -9 to 41 on a map of 32 rows, so its ends lie outside and leave no
    // way round. The ford crosses it at column 20, row 24.
    write("maps/a.txt",
          "size 64 32\nriver 6 : 20 -9  20 16  20 41\nford 9 : 12 24  28 24\nwall 2 : 44 -4  44 10\n"
          "wall 2 : 44 22  44 36\ncapital 1 : 8 16  11 18\nland 11 1 : 8 24\narmy 20 : 56 16\n");
    build();
    auto files = entriesOf(path("out/assets/map/a.zip"));
    EXPECT_EQ(files.size(), 4u);
    for (const char* picture : {"a/a_under.jpg", "a/a_up.jpg", "a/a_mask_01.png"})
        EXPECT_GT(files[picture].size(), 100u) << picture;
    // The map is packed under the mask a7 from settings.json, so it goes through scramble with
    // that mask once more before it can be parsed.
    const engine::TileMap* map = engine::TileMap::parse(scramble(files["a/a.tmx"], 0xa7), "a");
    ASSERT_TRUE(map);
    // The river blocks (20, 10) and the ford opens (20, 24). The walls at column 44 end at row 10
    // and begin again at 22, so row 16 is the gap. (0, 16) is closed though nothing is drawn
    // there, as it lies on the edge.
    const struct {
        int column, row;
        bool walkable;
    } cells[] = {{10, 10, true}, {20, 10, false}, {20, 24, true},  {30, 10, true},
                 {44, 6, false}, {44, 16, true},  {44, 28, false}, {0, 16, false}};
    // A tile other than 0 in the layer "path" means that one can walk there.
    for (const auto& [column, row, walkable] : cells)
        EXPECT_EQ(map->layer("path")->tile({column, row}) != 0, walkable) << column << ' ' << row;
    const std::vector<engine::Value>& places = *map->objects("build");
    ASSERT_EQ(places.size(), 3u);
    EXPECT_EQ(places[0]["hero"].text(), "11,18");
    // A cell is 8 points, so row 16 gives 128. Being the middle of 32 rows, it is the same counted
    // from either end.
    EXPECT_EQ(places[0]["y"].integer(), 16 * 8) << "half way up";
    EXPECT_EQ(places[1]["belong"].integer(), 1);
}

TEST_F(ContentTest, WritesRepeatedRowsFromOne) {
    // Each row that begins with hero writes the three indented rows once, with its own words in
    // place of $1 to $3: hero 09 gives card/09.zip, card/09_big.zip and name/09.png.
    write(
        "lists/b.txt",
        "define hero\n    card/$1.zip/$1.dat1 16x16 icon $3\n    card/$1_big.zip/$1_big.dat1 32x32 icon $3\n"
        "    name/$1.png 64x16 text $2\nhero 08 \"Guan Yu\" coin dark\nhero 09 \"Cao Cao\" coin\n");
    // Both ranges run together: 28 goes with 08 and 29 with 09, which makes two rows of this one.
    write("tables/resmanagement.json",
          R"([{"id": "[28-29]", "type": 6, "path": "card/[08-09].zip", "isnet": true}])");
    // A script named in a cell is replaced by its text, also when it is named twice or has more
    // behind it; the blank after the name goes with it. The cell "1,2" names none and stays as it
    // is.
    write(
        "tables/client_config.json",
        R"([{"u": "script/prices.lua"}, {"u": "1,2"}, {"u": "script/prices.lua script/prices.lua y = 2"}])");
    write("tables/script/prices.lua", "x = \"1\"\n");
    build();
    const std::string server = path("out/download/plix/mirv/encoderesuniversal_en/card/");
    EXPECT_EQ(entriesOf(server + "09.zip").count("09/09.dat1"), 1u);
    EXPECT_EQ(entriesOf(server + "09_big.zip").count("09_big/09_big.dat1"), 1u);
    EXPECT_TRUE(fs::exists(path("out/assets/name/08.png")));
    Json::Value rows;
    ASSERT_TRUE(Json::Reader().parse(readFile(path("out/tables/resmanagement.json")), rows));
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[1]["id"], 29);
    EXPECT_EQ(rows[1]["path"], "card/09.zip");
    EXPECT_EQ(readFile(path("out/tables/client_config.json")),
              R"([{"u":"x = \"1\"\n"},{"u":"1,2"},{"u":"x = \"1\"\nx = \"1\"\ny = 2"}])");
}

TEST_F(ContentTest, NamesFileAndLineOfAMistake) {
    struct Case {
        const char *file, *text, *message;
    };
    const Case cases[] = {
        {"files/fire.plist", "<plist>\n<string>smoke.png</string>", "fire.plist:2: nothing makes smoke.png"},
        {"tables/card.json", "[\n{\"art\":\n\"card/none.jpg\"}]", "card.json:3: nothing makes card/none.jpg"},
        {"tables/resmanagement.json", "[\n{\"path\": \"gone.zip\"}]",
         "resmanagement.json:2: nothing makes gone.zip"},
        {"lists/b.txt", "# coins\na.png 9x9 icon nothing", "b.txt:2: a.png: no drawing nothing"},
        {"lists/b.txt", "a.png 9 icon coin", "b.txt:1: expected a size"},
        {"lists/b.txt", "a.png 9x9 painting", "b.txt:1: no kind is called painting"},
        {"lists/b.txt", "ui/ok.png 9x9 icon coin", "b.txt:1: ui/ok.png is already made by"},
        {"lists/b.txt", "    a.png 9x9 icon coin", "b.txt:1: an indented row belongs below a definition"},
        {"maps/a.txt", "size 16 16\nrivr 3 : 1 1  2 2",
         "a.txt: map/a.zip/a.tmx: line 2: nothing on the land"},
        {"maps/a.txt", "size 15 16", "its width must be a power of two"},
        {"lists/b.txt", "a.mp3 1 sound silence", "b.txt:1: a.mp3: no sound is called silence"},
    };
    for (const Case& wrong : cases) {
        write(wrong.file, wrong.text);
        EXPECT_THAT(failure(), HasSubstr(wrong.message));
        // What is left here would spoil the next case, whose build could stop at the old mistake
        // first.
        fs::remove(in() + "/" + wrong.file);
    }
}

// One picture, font, map and so on of each format that is written here and read in the engine.
TEST_F(ContentTest, GivesTheGameWhatItCanRead) {
    write(
        "lists/b.txt",
        "particle/fire/particle_fire1.png 16x16 glow fire\nmap/path.png 16x8 ground grass\n"
        "font.fnt 20 font gold \"国\"\nrun.sheet/a.png 24x30 figure walk\nrun.sheet/b.png 24x24 figure walk\n"
        "man.sam 60 motion soldier blue weapon=sword\n");
    // These folders are laid over those that SetUp made, so files that are already there must not
    // be an error.
    for (const std::string folder : {"/files/map", "/files/particle", "/files/shaders"})
        fs::copy("content" + folder, in() + folder,
                 fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    fs::create_directory_symlink(fs::absolute("content/motions"), in() + "/motions");
    build();
    const std::string assets = path("out/assets/");

    ASSERT_TRUE(engine::frames().loadSheet(assets + "run.plist"));
    // a.png is 30 high and b.png 24, so this also shows that frames on one sheet keep their own
    // sizes.
    EXPECT_EQ(engine::frames().find("a.png")->originalSize().height, 30);
    // The frames are shared by the whole program, so they are dropped before another test looks
    // for a.png.
    engine::frames().clear();
    // The width takes in the Chinese character; were it missing from the font, the label would be
    // narrower.
    EXPECT_GT(engine::BitmapLabel::create("国 12", assets + "font.fnt")->contentSize().width, 30);
    EXPECT_TRUE(engine::ParticleSystem::create(assets + "particle/fire/particle_fire1.plist"));
    EXPECT_TRUE(engine::TileMap::create(assets + "map/sample.tmx")->layer("path"));
    for (const char* fragment : {"greycolor.fsh", "highlight.fsh", "WaterFlowShader.fsh"})
        EXPECT_TRUE(engine::Shader::createFromFiles(assets + "shaders/texturecolor.vsh",
                                                    assets + "shaders/" + fragment));
    engine::Animation* man = engine::Animation::create(assets + "man.sam");
    ASSERT_TRUE(man && man->playSection("attack1"));
    man->setPosition({100, 75});
    // The pixel is read seven points from where the figure is placed, on his body. Blue is merely
    // compared with red, as shading may change the exact colour.
    const engine::Colour tunic = test::draw(man).at(100, 68);
    EXPECT_GT(tunic.b, tunic.r) << "he wears blue";
}

}  // namespace
