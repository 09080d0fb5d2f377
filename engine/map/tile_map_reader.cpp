/*
 * Reads a TMX map from XML into a TileMap. The text goes through parse() to TileMapReader, which
 * checks the map's measures first, since layers and objects are computed from them, and then takes
 * the parts in file order. Heights are turned round, from the file's downward count to one from
 * the lower edge. The first fault ends the reading, and the caller gets null instead of a
 * half-filled map.
 */
#include <tinyxml2.h>

#include <charconv>
#include <string_view>

#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"
#include "engine/map/tile_data.h"
#include "engine/map/tile_map.h"

namespace engine {
namespace {

using tinyxml2::XMLElement;

constexpr int longestSide = 4096;
// 16,777,216 tiles: one layer of the largest size, or 256 layers of 256 by 256.
constexpr size_t mostTiles = size_t{longestSide} * longestSide;  // of all layers together
// The highest bits of a tile's number say how its picture is turned.
constexpr uint32_t numberBits = 0x1FFFFFFFu;

std::string nameOf(const XMLElement& element) {
    const char* name = element.Attribute("name");
    return name ? name : "";
}

std::string numberText(float number) {
    char text[32];
    // Kept as text like the other attributes. to_chars writes the shortest form that reads back as
    // the same float, and 32 characters are enough for it.
    return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

Value readObject(const XMLElement& object, float mapHeight) {
    Value::Dictionary entries;
    for (auto* item = object.FirstAttribute(); item; item = item->Next()) {
        entries[item->Name()] = std::string(item->Value());
    }
    // The file counts downwards to the object's upper edge, but to the lower one where it is a tile.
    const Value attributes = entries;
    const float height = attributes.has("gid") ? 0 : attributes["height"].number();
    // In a map 320 high, an object with y 64 and height 32 gets 320 - 64 - 32 = 224; a tile object
    // with the same y gets 256.
    entries["y"] = numberText(mapHeight - attributes["y"].number() - height);

    // Read last, so a property named "y" replaces even the value computed above.
    const XMLElement* properties = object.FirstChildElement("properties");
    for (auto* item = properties ? properties->FirstChildElement("property") : nullptr; item;
         item = item->NextSiblingElement("property")) {
        const char* value = item->Attribute("value");
        if (!value) value = item->GetText();  // texts of several lines stand there
        entries[nameOf(*item)] = std::string(value ? value : "");
    }
    return entries;
}

}  // namespace

class TileMapReader {
  public:
    // What is wrong with the map; null when nothing is.
    static const char* read(const XMLElement* root, TileMap& map) {
        if (!root) return "no map in it";
        map.columns_ = root->IntAttribute("width");
        map.rows_ = root->IntAttribute("height");
        const int tileWidth = root->IntAttribute("tilewidth"), tileHeight = root->IntAttribute("tileheight");
        for (const int side : {map.columns_, map.rows_, tileWidth, tileHeight}) {
            // A missing or unreadable attribute counts as 0 and is refused here too. Later code
            // relies on this when it multiplies the sides.
            if (side <= 0 || side > longestSide) return "impossible size";
        }
        map.tileSize_ = {static_cast<float>(tileWidth), static_cast<float>(tileHeight)};
        for (auto* part = root->FirstChildElement(); part; part = part->NextSiblingElement()) {
            const std::string_view kind = part->Name();
            if (kind == "layer" && !readLayer(*part, map)) return "a layer's tiles are damaged or too many";
            if (kind == "objectgroup") readGroup(*part, map);
        }
        return nullptr;
    }

  private:
    static bool readLayer(const XMLElement& layer, TileMap& map) {
        const XMLElement* data = layer.FirstChildElement("data");
        const size_t count = static_cast<size_t>(map.columns_) * map.rows_;
        std::vector<uint32_t> tiles;
        // Every layer has the same count, so this is the total with the new layer included. It is
        // checked before any tiles are unpacked.
        if (count * (map.layers_.size() + 1) > mostTiles) return false;
        if (data) tiles = readTileData(*data, count);
        // TileLayer::tile() indexes by column and row without looking at the list's length, so the
        // count must match exactly. A layer without data fails here as well.
        if (tiles.size() != count) return false;
        // Drops the turning bits, so 0x80000005 becomes tile 5.
        for (uint32_t& tile : tiles) tile &= numberBits;
        map.layers_.emplace_back(nameOf(layer), map.columns_, map.rows_, std::move(tiles));
        return true;
    }

    static void readGroup(const XMLElement& group, TileMap& map) {
        const float mapHeight = map.rows_ * map.tileSize_.height;
        // Creates the entry even for a group without objects; groups of the same name are joined
        // into one list.
        std::vector<Value>& objects = map.groups_[nameOf(group)];
        for (auto* object = group.FirstChildElement("object"); object;
             object = object->NextSiblingElement("object")) {
            objects.push_back(readObject(*object, mapHeight));
        }
    }
};

TileMap* TileMap::create(const std::string& path) {
    const std::string xml = files().readText(path);
    TileMap* map = xml.empty() ? nullptr : parse(xml, path);
    // Posted for a map that was read but is broken, as well as for a missing or empty file.
    if (!map) notices().post(fileUnreadable, path);
    return map;
}

TileMap* TileMap::parse(const std::string& xml, const std::string& name) {
    tinyxml2::XMLDocument document;
    const bool wellFormed = document.Parse(xml.data(), xml.size()) == tinyxml2::XML_SUCCESS;
    auto* map = new TileMap;
    // Handed to the pool at once, so a map given up below is released without further care. A
    // caller that wants to keep the map must hold a reference.
    map->autorelease();
    const char* fault =
        wellFormed ? TileMapReader::read(document.FirstChildElement("map"), *map) : document.ErrorStr();
    if (!fault) return map;
    log("map " + name + ": " + fault);
    return nullptr;
}

}  // namespace engine
