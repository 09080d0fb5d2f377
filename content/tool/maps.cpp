// Reads the descriptions of battlefields: each becomes an archive with the map and its pictures.
#include <cstdio>
#include <filesystem>
#include <sstream>

#include "content/pack/scramble.h"
#include "content/paint/land.h"
#include "content/tool/source.h"

namespace {

// Writes the cells row by row as the CSV data of a Tiled layer. A comma follows each cell but the
// very last, also at the end of a row: two by two cells a, b, c, d give "a,b," and then "c,d".
void writeGround(std::ostream& out, const paint::Land& land) {
    out << " <layer name=\"path\" width=\"" << land.columns() << "\" height=\"" << land.rows()
        << "\">\n  <data encoding=\"csv\">\n";
    for (int row = 0; row < land.rows(); ++row)
        for (int column = 0; column < land.columns(); ++column) {
            const bool last = row + 1 == land.rows() && column + 1 == land.columns();
            out << land.isWalkable(column, row) << (last ? "\n" : column + 1 == land.columns() ? ",\n" : ",");
        }
    out << "  </data>\n </layer>\n";
}

// Writes one place as a map object, its position cut to whole pixels. A city gets "near" and
// "hero"; another place gets "belong", and only if the number is above zero.
void writePlace(std::ostream& out, const paint::Place& place) {
    constexpr int cell = paint::Land::cell;
    auto property = [&](const char* name, const auto& value) {
        out << "   <property name=\"" << name << "\" value=\"" << value << "\"/>\n";
    };
    out << "  <object type=\"" << place.type << "\" x=\"" << static_cast<int>(place.at.x) << "\" y=\""
        << static_cast<int>(place.at.y) << "\">\n  <properties>\n";
    property("id", place.id);
    if (isCity(place)) {
        property("near", 1);
        // The door is given in cells, not pixels: integer division drops the rest, so a door two
        // and a half cells from the left lies in column 2.
        property("hero", std::to_string(static_cast<int>(place.door.x) / cell) + ',' +
                             std::to_string(static_cast<int>(place.door.y) / cell));
    } else if (place.belong > 0) {
        property("belong", place.belong);
    }
    out << "  </properties>\n  </object>\n";
}

// Puts the map together in the TMX format of the Tiled editor: the ground layer first, then the
// object group "build" with the places in the order in which the land lists them.
std::string writeMap(const paint::Land& land) {
    constexpr int cell = paint::Land::cell;
    std::ostringstream out;
    out << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<map version=\"1.0\" orientation=\"orthogonal\" "
           "width=\""
        << land.columns() << "\" height=\"" << land.rows() << "\" tilewidth=\"" << cell << "\" tileheight=\""
        << cell << "\">\n";
    writeGround(out, land);
    out << " <objectgroup name=\"build\">\n";
    for (const paint::Place& place : land.places()) writePlace(out, place);
    out << " </objectgroup>\n</map>\n";
    return out.str();
}

// Makes all files of one battlefield from a single parsed land, so that map, pictures and masks
// agree. The two big pictures come from the same painter, told apart by its flag, and each city
// adds a mask of its own.
std::vector<File> makeMap(const std::string& stem, const std::string& description, const Workshop& shop) {
    const paint::Land land(description);
    // Battles read their maps through the same mask as the stored tables.
    std::vector<File> files = {{stem + ".tmx", scramble(writeMap(land), shop.mapMask)},
                               {stem + "_under.jpg", paintLand(land, false, shop.art)},
                               {stem + "_up.jpg", paintLand(land, true, shop.art)}};
    for (const paint::Place& place : land.places()) {
        if (!isCity(place)) continue;
        // City 7 gives "_mask_07.png". Sixteen bytes hold the fixed ten characters, an id of up to
        // five and the closing zero; snprintf would cut a longer name.
        char mask[16];
        std::snprintf(mask, sizeof(mask), "_mask_%02d.png", place.id);
        files.push_back({stem + mask, paintMask(land, place)});
    }
    return files;
}

}  // namespace

std::vector<Source> readMaps(const std::string& folder, const Workshop& shop) {
    std::vector<Source> sources;
    // A content folder without battlefields is no mistake: it yields no sources.
    if (!std::filesystem::exists(folder)) return sources;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        // A description "a.txt" gives the stem "map/a.zip/a". The source is listed under
        // "map/a.zip/a.tmx", although its maker returns the pictures too.
        const std::string name = entry.path().stem().string(), stem = "map/" + name + ".zip/" + name;
        const std::string text = readFile(entry.path().string());
        // The text is read now and copied into the closure, so the recipe and the map come from
        // the same bytes. The shop is only referred to.
        sources.push_back({stem + ".tmx", entry.path().string(), fingerprint(text),
                           [=, &shop] { return makeMap(stem, text, shop); }});
    }
    return sources;
}
