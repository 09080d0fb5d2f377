/*
 * Decodes the tiles of a map layer from the forms a TMX file may use: child elements, comma
 * separated text, or base64 with or without compression. The base64 path runs in steps, from text
 * to bytes, then through zlib if packed, then to numbers; a failed step gives an empty list. Only
 * the compressed form is held to the expected count here, so the caller must compare the number of
 * tiles.
 */
#include "engine/map/tile_data.h"

#include <zlib.h>

#include <algorithm>
#include <charconv>
#include <optional>
#include <string_view>

namespace engine {
namespace {

using Bytes = std::vector<uint8_t>;
using Tiles = std::vector<uint32_t>;

std::optional<Bytes> fromBase64(std::string_view text) {
    constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    constexpr std::string_view ignored = "= \t\r\n";
    Bytes bytes;
    uint32_t collected = 0;
    int bits = 0;
    for (const char c : text) {
        if (ignored.find(c) != std::string_view::npos) continue;
        const size_t digit = digits.find(c);
        if (digit == std::string_view::npos) return {};
        // Each digit adds 6 bits, and a byte is taken once 8 are there. "AQ" is 0 and 16: 12 bits,
        // of which the upper 8 give the byte 1 and the last 4 are dropped.
        collected = collected << 6 | static_cast<uint32_t>(digit);
        bits += 6;
        if (bits < 8) continue;
        bits -= 8;
        bytes.push_back(static_cast<uint8_t>(collected >> bits));
    }
    return bytes;
}

// Nothing unless the result has exactly the size that the map needs.
std::optional<Bytes> inflated(Bytes packed, size_t size) {
    // 15 allows the largest window, and 32 more lets zlib tell from the header whether the data is
    // zlib or gzip.
    constexpr int zlibOrGzip = 15 + 32;
    Bytes bytes(size);
    z_stream stream{};
    if (inflateInit2(&stream, zlibOrGzip) != Z_OK) return {};
    stream.next_in = packed.data();
    stream.avail_in = static_cast<uInt>(packed.size());
    stream.next_out = bytes.data();
    stream.avail_out = static_cast<uInt>(size);
    // The buffer never grows. Data that is too long does not reach its end, and data that is too
    // short leaves room; both are refused.
    const bool whole = inflate(&stream, Z_FINISH) == Z_STREAM_END && stream.avail_out == 0;
    inflateEnd(&stream);
    if (!whole) return {};
    return bytes;
}

Tiles fromBytes(const Bytes& bytes) {
    Tiles tiles;
    tiles.reserve(bytes.size() / 4);
    for (size_t i = 0; i + 4 <= bytes.size(); i += 4) {
        // Lowest byte first, whatever the machine's own order: 1, 1, 0, 0 gives 257.
        tiles.push_back(uint32_t{bytes[i]} | uint32_t{bytes[i + 1]} << 8 | uint32_t{bytes[i + 2]} << 16 |
                        uint32_t{bytes[i + 3]} << 24);
    }
    return tiles;
}

Tiles fromCommaSeparated(std::string_view text) {
    Tiles tiles;
    const char* const end = text.data() + text.size();
    for (const char* at = text.data(); at < end;) {
        uint32_t tile = 0;
        const auto [rest, error] = std::from_chars(at, end, tile);
        if (error == std::errc()) tiles.push_back(tile);
        // Moves on by at least one character, as from_chars stays put at a comma or line break. A
        // number too big for 32 bits is skipped whole, which leaves the list one short.
        at = std::max(rest, at + 1);
    }
    return tiles;
}

Tiles fromElements(const tinyxml2::XMLElement& data) {
    Tiles tiles;
    for (auto* tile = data.FirstChildElement("tile"); tile; tile = tile->NextSiblingElement("tile")) {
        tiles.push_back(tile->UnsignedAttribute("gid"));
    }
    return tiles;
}

}  // namespace

Tiles readTileData(const tinyxml2::XMLElement& data, size_t expectedCount) {
    const auto textOr = [](const char* text) { return std::string_view(text ? text : ""); };
    const std::string_view encoding = textOr(data.Attribute("encoding"));
    const std::string_view compression = textOr(data.Attribute("compression"));
    const std::string_view text = textOr(data.GetText());
    if (encoding.empty()) return fromElements(data);
    if (encoding == "csv") return fromCommaSeparated(text);
    if (encoding != "base64") return {};

    std::optional<Bytes> bytes = fromBase64(text);
    const bool packed = compression == "zlib" || compression == "gzip";
    if (!packed && !compression.empty()) return {};
    if (bytes && packed) bytes = inflated(std::move(*bytes), expectedCount * sizeof(uint32_t));
    return bytes ? fromBytes(*bytes) : Tiles();
}

}  // namespace engine
