/*
 * Turns the JSON description of a layered animation into the bytes of an animation file, and
 * arranges the drawn images on a common sheet. readParts() lists the images, arrangeSheet() gives
 * the drawn ones their places, and write() then stores the list together with layers and sections.
 * In the bytes, layers and images refer to each other by position in their lists, so the parts
 * handed to write() must include each image that the source names, and their order is the
 * numbering. Errors in a source surface as a runtime_error that begins with its origin.
 */
#include "content/anim/anim_writer.h"

#include <json/json.h>

#include <algorithm>
#include <map>
#include <memory>
#include <stdexcept>

#include "engine/anim/animation_file.h"
#include "engine/base/byte_stream.h"

namespace anim {

namespace {

using engine::ByteWriter;
using engine::KeyCurve;
using engine::Pose;
using engine::PoseProperty;

const std::map<std::string, KeyCurve> curves = {{"straight", KeyCurve::straight},
                                                {"hold", KeyCurve::hold},
                                                {"in", KeyCurve::easeIn},
                                                {"out", KeyCurve::easeOut},
                                                {"smooth", KeyCurve::easeInOut}};

// One name may move several properties: "scale" stands for two, and its keys are written once for
// each. writeSection() has to allow for this when it counts tracks.
const std::map<std::string, std::vector<PoseProperty>> properties = {
    {"x", {PoseProperty::x}},
    {"y", {PoseProperty::y}},
    {"scale", {PoseProperty::scaleX, PoseProperty::scaleY}},
    {"scaleX", {PoseProperty::scaleX}},
    {"scaleY", {PoseProperty::scaleY}},
    {"rotation", {PoseProperty::rotation}},
    {"opacity", {PoseProperty::opacity}},
    {"image", {PoseProperty::image}}};

struct Layer {
    std::string name;
    // Position of the layer that this one hangs on, or -1 for none.
    int parent = -1;
    Pose rest;
};

// The position found is the number that goes into the file. If a name occurs twice, the first
// entry wins.
template <class List>
int numberOf(const List& list, const std::string& name, const std::string& kind) {
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.name == name; });
    if (found == list.end()) throw std::runtime_error("no " + kind + " \"" + name + "\"");
    return static_cast<int>(found - list.begin());
}

// Returns a reference into the map, so the map must outlive its use; split() keeps a pointer to
// such an entry, which is fine for the constant `properties`.
template <class Map>
const auto& lookUp(const Map& map, const std::string& name, const std::string& kind) {
    const auto found = map.find(name);
    if (found == map.end()) throw std::runtime_error("unknown " + kind + " \"" + name + "\"");
    return found->second;
}

Json::Value parseJson(const std::string& text) {
    Json::CharReaderBuilder settings;
    const std::unique_ptr<Json::CharReader> reader(settings.newCharReader());
    Json::Value root;
    std::string errors;
    if (!reader->parse(text.data(), text.data() + text.size(), &root, &errors))
        throw std::runtime_error(errors);
    return root;
}

Part readPart(const std::string& name, const Json::Value& source) {
    Part part;
    part.name = name;
    part.picture = source["picture"].asString();
    part.drawing = source["draw"].asString();
    // The two are equal when both are missing or both are given, and either case is refused.
    if (part.picture.empty() == part.drawing.empty())
        throw std::runtime_error("image \"" + name + "\" needs either a picture or a drawing");
    part.width = source["size"][0].asInt();
    part.height = source["size"][1].asInt();
    // Only a drawing must state its size, since arrangeSheet() reserves room by it. For a picture
    // a missing size reads as 0 by 0.
    if (!part.drawing.empty() && (part.width <= 0 || part.height <= 0))
        throw std::runtime_error("image \"" + name + "\" needs a size");
    if (source.isMember("anchor")) {
        part.anchorX = source["anchor"][0].asDouble();
        part.anchorY = source["anchor"][1].asDouble();
    }
    return part;
}

// Member names come sorted, so images are numbered by name and not by their place in the source:
// "body" before "arm" still gives arm 0 and body 1.
std::vector<Part> partsOf(const Json::Value& root) {
    std::vector<Part> parts;
    for (const std::string& name : root["images"].getMemberNames())
        parts.push_back(readPart(name, root["images"][name]));
    return parts;
}

// A missing or empty name means no image and gives -1. The number is a float because a pose holds
// it beside its other values.
float imageNumber(const Json::Value& name, const std::vector<Part>& parts) {
    return name.asString().empty() ? -1 : static_cast<float>(numberOf(parts, name.asString(), "image"));
}

std::vector<Layer> readLayers(const Json::Value& root, const std::vector<Part>& parts) {
    std::vector<Layer> layers;
    for (const Json::Value& source : root["layers"]) {
        Layer layer;
        layer.name = source["name"].asString();
        // Either one number for both directions or a pair: 2 gives 2 and 2, [1, 3] gives 1 and 3,
        // and a missing scale gives 1 and 1.
        const Json::Value scale = source.get("scale", 1);
        const bool apart = scale.isArray();
        layer.rest = {source["at"][0].asFloat(),
                      source["at"][1].asFloat(),
                      (apart ? scale[0] : scale).asFloat(),
                      (apart ? scale[1] : scale).asFloat(),
                      source["rotation"].asFloat(),
                      source.get("opacity", 1).asFloat(),
                      imageNumber(source["image"], parts)};
        layers.push_back(layer);
    }
    // Parents are looked up in a second pass, when all names are known, so a layer may hang on one
    // that comes later in the source.
    for (Json::ArrayIndex i = 0; i < layers.size(); ++i) {
        const std::string on = root["layers"][i]["on"].asString();
        if (!on.empty()) layers[i].parent = numberOf(layers, on, "layer");
    }
    return layers;
}

// Keys tell how far a layer leaves its rest: places and angles are added, scales multiplied.
float fromRest(PoseProperty property, float rest, float value) {
    // With a rest of 100, an x key of 20 gives 120; with a rest of 0.5, a scale key of 2 gives 1.
    switch (property) {
        case PoseProperty::x:
        case PoseProperty::y:
        case PoseProperty::rotation:
            return rest + value;
        case PoseProperty::scaleX:
        case PoseProperty::scaleY:
            return rest * value;
        // These two replace the rest value instead of building on it: an image number cannot be
        // added to another.
        case PoseProperty::opacity:
        case PoseProperty::image:
            return value;
    }
    return value;
}

// Meant for a single write(), since the bytes gather in out_ and a second call would append to
// them. It keeps references to the source and the parts, so both must outlive it.
class Writer {
  public:
    Writer(const Json::Value& root, const std::vector<Part>& parts)
        : root_(root), parts_(parts), layers_(readLayers(root, parts)) {}

    std::vector<uint8_t> write() {
        // Written letter by letter, without the closing zero.
        for (const char* letter = engine::AnimationFile::mark; *letter; ++letter) out_.number(*letter);
        out_.number(root_["size"][0].asFloat());
        out_.number(root_["size"][1].asFloat());
        count(parts_.size());
        for (const Part& part : parts_) writePart(part);
        count(layers_.size());
        for (const Layer& layer : layers_) writeLayer(layer);
        count(root_["sections"].size());
        for (const std::string& name : root_["sections"].getMemberNames())
            writeSection(name, root_["sections"][name]);
        return out_.bytes();
    }

  private:
    // Refuses what 16 bits cannot hold, instead of cutting it off. writePart() sends its edges
    // through here as well; a negative one becomes a huge size_t and is refused too.
    void count(size_t number) {
        if (number > UINT16_MAX) throw std::runtime_error("too many entries");
        out_.number(static_cast<uint16_t>(number));
    }

    void writePart(const Part& part) {
        out_.text(part.name);
        out_.text(part.picture);
        for (int edge : {part.x, part.y, part.partWidth, part.partHeight}) count(edge);
        out_.number(static_cast<float>(part.anchorX));
        out_.number(static_cast<float>(part.anchorY));
    }

    void writeLayer(const Layer& layer) {
        out_.text(layer.name);
        // Signed, unlike the counts, so that the -1 of a layer without parent can be stored.
        out_.number(static_cast<int16_t>(layer.parent));
        for (float value : layer.rest) out_.number(value);
    }

    void writeSection(const std::string& name, const Json::Value& section) {
        const float length = section["length"].asFloat();
        // A missing length reads as 0 and ends here.
        if (!(length > 0)) throw std::runtime_error("section \"" + name + "\" needs a length");
        out_.text(name);
        out_.number(length);
        const Json::Value& tracks = section["tracks"];
        size_t number = 0;
        // The count stands before the tracks, so it is summed up beforehand, by properties and not
        // by names: "arm.scale" and "arm.x" make three tracks.
        for (const std::string& track : tracks.getMemberNames()) number += split(track).second->size();
        count(number);
        for (const std::string& track : tracks.getMemberNames()) {
            const auto [layer, moved] = split(track);
            for (PoseProperty property : *moved) writeTrack(layer, property, tracks[track], length);
        }
    }

    // "arm.rotation": the layer's number and what moves.
    std::pair<int, const std::vector<PoseProperty>*> split(const std::string& track) const {
        // The last dot separates, so layer names may contain dots: "left.arm.x" is x of the layer
        // "left.arm".
        const size_t dot = track.rfind('.');
        if (dot == std::string::npos) throw std::runtime_error("track \"" + track + "\" names no property");
        return {numberOf(layers_, track.substr(0, dot), "layer"),
                &lookUp(properties, track.substr(dot + 1), "property")};
    }

    void writeTrack(int layer, PoseProperty property, const Json::Value& keys, float length) {
        if (keys.empty()) throw std::runtime_error("a track without keys");
        out_.number(static_cast<uint16_t>(layer));
        out_.number(static_cast<uint8_t>(property));
        count(keys.size());
        float before = 0;
        for (const Json::Value& key : keys) {
            const float time = key[0].asFloat();
            // Times run from 0 to the length of the section and may not go back. Two keys may
            // share a time.
            if (time < before || time > length) throw std::runtime_error("keys out of order or too late");
            before = time;
            const float value =
                property == PoseProperty::image ? imageNumber(key[1], parts_) : key[1].asFloat();
            out_.number(time);
            // The property's value serves as index into the pose, so the order of PoseProperty
            // must match the order of the values that readLayers() fills in.
            out_.number(fromRest(property, layers_[layer].rest[static_cast<size_t>(property)], value));
            // A key without a third entry gets the "smooth" curve.
            out_.number(static_cast<uint8_t>(lookUp(curves, key.get(2, "smooth").asString(), "curve")));
        }
    }

    const Json::Value& root_;
    const std::vector<Part>& parts_;
    const std::vector<Layer> layers_;
    ByteWriter out_;
};

// Runs `work` on the parsed source; every failure names the source.
template <class Work>
auto withSource(const std::string& json, const std::string& origin, Work work) {
    try {
        // The parsed source is a temporary that lives until `work` returns, so a result must not
        // refer to it.
        return work(parseJson(json));
    } catch (const std::exception& error) {
        throw std::runtime_error(origin + ": " + error.what());
    }
}

}  // namespace

std::vector<Part> readParts(const std::string& json, const std::string& origin) {
    return withSource(json, origin, partsOf);
}

// Takes parts that may have been through arrangeSheet(), which changes their places but not their
// order.
std::vector<uint8_t> write(const std::string& json, const std::string& origin,
                           const std::vector<Part>& parts) {
    return withSource(json, origin, [&](const Json::Value& root) { return Writer(root, parts).write(); });
}

// Parses the source twice, once for its parts and once for the rest. Drawn images go out without a
// picture name here, as no sheet has been arranged.
std::vector<uint8_t> write(const std::string& json, const std::string& origin) {
    return write(json, origin, readParts(json, origin));
}

// Fills rows from the left, tallest parts first, and returns the size that holds them with a gap
// all round. Two drawings of 300 by 100 and 300 by 50: the first lies at 2, 2 and moves x to 304;
// the second would reach 606, beyond 512, so it starts a row at 2, 104, and the sheet becomes 304
// by 156. Parts with a picture of their own are left alone.
SheetSize arrangeSheet(std::vector<Part>& parts, const std::string& picture) {
    constexpr int gap = 2;  // or neighbours shine through at the edges
    constexpr int rowWidth = 512;
    // Pointers are sorted instead of the parts, because the order of the parts is the numbering of
    // the images. The sort is stable, so parts of equal height keep that order on the sheet.
    std::vector<Part*> tallestFirst;
    for (Part& part : parts)
        if (!part.drawing.empty()) tallestFirst.push_back(&part);
    std::stable_sort(tallestFirst.begin(), tallestFirst.end(),
                     [](const Part* a, const Part* b) { return a->height > b->height; });
    SheetSize sheet;
    int x = gap, y = gap, rowHeight = 0;
    for (Part* part : tallestFirst) {
        // The first test keeps a part wider than the row from opening one row after another: it is
        // placed at the start of a row, and the sheet grows wider than 512.
        if (x > gap && x + part->width + gap > rowWidth) {
            x = gap;
            y += rowHeight + gap;
            rowHeight = 0;
        }
        part->picture = picture;
        part->x = x;
        part->y = y;
        part->partWidth = part->width;
        part->partHeight = part->height;
        x += part->width + gap;
        rowHeight = std::max(rowHeight, part->height);
        sheet = {std::max(sheet.width, x), std::max(sheet.height, y + rowHeight + gap)};
    }
    return sheet;
}

}  // namespace anim
