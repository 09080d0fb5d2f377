/*
 * Feeds small maps, written as strings, to TileMap::parse and checks the tiles, cells and objects
 * that come out. mapOf and layerOf supply the frame of a map with 3 by 2 tiles, so that a test
 * spells out only the part it is about. Broken input must give null and not a map read halfway.
 * The tests delete no map themselves: releaseFrameObjects() does it, so layers and objects taken
 * from a map must be used before that call.
 */
#include "engine/map/tile_map.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Three columns, two rows of 8 by 8 points.
std::string mapOf(const std::string& parts) {
    // The tileset points to a file that does not exist, so a map must be readable without its
    // tilesets.
    return R"(<?xml version="1.0"?><map orientation="orthogonal" width="3" height="2" tilewidth="8" tileheight="8">
<tileset firstgid="1" source="no/such.tsx"/>)" +
           parts + "</map>";
}

std::string layerOf(const std::string& data) {
    return R"(<layer name="path" width="3" height="2">)" + data + "</layer>";
}

TEST(TileMapTest, ReadsTilesHoweverTheyArePacked) {
    // 1 0 2 / 0 0 300, where the 2 is a turned tile.
    for (
        const char* data :
        {R"(<data encoding="csv">
1,0,2147483650,
0,0,300
</data>)",
         R"(<data encoding="base64"> AQAAAAAAAAACAACAAAAAAAAAAAAsAQAA </data>)",
         R"(<data encoding="base64" compression="zlib">eJxjZIAAJgaGBiiTQYeRgQEAB4MAsQ==</data>)",
         R"(<data encoding="base64" compression="gzip">H4sIAAAAAAACA2NkgAAmBoYGKJNBh5GBAQDC1QjuGAAAAA==</data>)",
         R"(<data><tile gid="1"/><tile/><tile gid="2"/><tile gid="0"/><tile/><tile gid="300"/></data>)"}) {
        const TileMap* map = TileMap::parse(mapOf(layerOf(data)), "map");
        ASSERT_TRUE(map) << data;
        const TileLayer* path = map->layer("path");
        ASSERT_TRUE(path);
        EXPECT_FALSE(map->layer("other"));
        EXPECT_EQ(path->tile({0, 0}), 1u);
        // In the packed forms this tile is 2147483650, which is 2^31 + 2. The top bits of a tile
        // number only say how it is turned, and tile() leaves them out.
        EXPECT_EQ(path->tile({2, 0}), 2u);
        EXPECT_EQ(path->tile({2, 1}), 300u) << data;
        EXPECT_EQ(path->tile({0, 1}), 0u);
        for (const TileCell outside : {TileCell{-1, 0}, {3, 0}, {0, -1}, {0, 2}})
            EXPECT_EQ(path->tile(outside), 0u);
        releaseFrameObjects();
    }
}

TEST(TileMapTest, PointsAndCellsCountFromOppositeEdges) {
    const TileMap* map = TileMap::parse(mapOf(""), "map");
    ASSERT_TRUE(map);
    // Points count from the bottom and rows from the top, so with two rows of 8 the row is 1 -
    // floor(y / 8): 7.9 gives 1 and 16 gives -1. Cells outside are not clamped, and rounding goes
    // down, not towards zero, or -0.5 would land in column 0.
    const struct {
        Vec2 point;
        int column, row;
    } cases[] = {{{0, 0}, 0, 1},
                 {{23.9f, 15.9f}, 2, 0},
                 {{8, 7.9f}, 1, 1},
                 {{-0.5f, -0.5f}, -1, 2},
                 {{24, 16}, 3, -1}};
    for (const auto& expected : cases) {
        const TileCell cell = map->cellAt(expected.point);
        EXPECT_EQ(cell.column, expected.column) << expected.point.x;
        EXPECT_EQ(cell.row, expected.row) << expected.point.y;
    }
    releaseFrameObjects();
}

TEST(TileMapTest, ObjectsMergeAttributesAndProperties) {
    const TileMap* map = TileMap::parse(mapOf(R"(<objectgroup name="build">
<object id="9" type="city" x="4" y="2" width="8" height="6"><properties>
  <property name="type" value="3"/><property name="hero" value="1,2"/><property name="note">two
lines</property></properties></object>
<object id="10" x="1.5" y="16"/>
<object id="11" gid="1" x="0" y="16" width="8" height="8"/>
</objectgroup>)"),
                                        "map");
    ASSERT_TRUE(map);
    EXPECT_FALSE(map->objects("other"));
    const std::vector<Value>* objects = map->objects("build");
    ASSERT_TRUE(objects);
    ASSERT_EQ(objects->size(), 3u);
    const Value& city = objects->at(0);
    EXPECT_EQ(city["id"].integer(), 9);
    EXPECT_EQ(city["type"].text(), "3");
    EXPECT_EQ(city["hero"].text(), "1,2");
    EXPECT_EQ(city["note"].text(), "two\nlines");
    // The file measures y from the top to the object's upper edge, the result from the bottom to
    // its lower one: 16 - 2 - 6 = 8.
    EXPECT_EQ(city["y"].text(), "8");
    EXPECT_EQ(city["belong"].integer(), 0);
    EXPECT_EQ(objects->at(1)["x"].text(), "1.5");
    EXPECT_EQ(objects->at(1)["y"].integer(), 0);
    // An object with a gid is placed by its lower edge, so its height is not taken off again: 16 -
    // 16 = 0, where the rule for the city would give -8.
    EXPECT_EQ(objects->at(2)["y"].integer(), 0);
    releaseFrameObjects();
}

TEST(TileMapTest, BrokenMapsGiveNothing) {
    const std::string cases[] = {
        "",
        "<map",
        "<plist/>",
        R"(<map width="0" height="2" tilewidth="8" tileheight="8"/>)",
        R"(<map width="99999999" height="99999999" tilewidth="8" tileheight="8"/>)",
        mapOf(layerOf("")),
        mapOf(layerOf(R"(<data encoding="csv">1,2,3</data>)")),
        mapOf(layerOf(R"(<data encoding="base64">!!!!</data>)")),
        mapOf(layerOf(R"(<data encoding="base64" compression="zlib">eJxjZIAAJgaGBiiT</data>)")),
        mapOf(layerOf(R"(<data encoding="base64" compression="zstd">AQAAAA==</data>)"))};
    for (const std::string& xml : cases) EXPECT_FALSE(TileMap::parse(xml, "broken")) << xml;
    EXPECT_FALSE(TileMap::create("no/such.tmx"));
    releaseFrameObjects();
}

// One layer holds 4096 * 2049 = 8392704 tiles and passes. Two hold 16785408 and do not, though
// each alone would be accepted, so the tiles are added up over the whole map.
TEST(TileMapTest, LayersShareOneLimit) {
    std::string layer = R"(<layer name="a"><data encoding="csv">)";
    for (int i = 0; i < 4096 * 2049; ++i) layer += "0,";
    layer += "</data></layer>";
    const std::string head = R"(<map width="4096" height="2049" tilewidth="8" tileheight="8">)";
    EXPECT_TRUE(TileMap::parse(head + layer + "</map>", "large"));
    EXPECT_FALSE(TileMap::parse(head + layer + layer + "</map>", "too large"));
    releaseFrameObjects();
}

}  // namespace
}  // namespace engine
