/*
 * Paints the parts of an animation, trims them and gathers them on one sheet, then returns the
 * animation together with that sheet. makeAnimation keeps parts and pictures side by side under
 * the same index. Its order matters: painting changes the sizes, the sheet is arranged from those,
 * and the animation is written from the arranged parts. fitMotion stands apart and only rewrites
 * the JSON text of a source for another height.
 */
#include "content/tool/animation.h"

#include <json/json.h>

#include <cmath>
#include <memory>
#include <sstream>

#include "content/anim/anim_writer.h"
#include "content/paint/painter.h"

namespace {

// The canvas keeps its full size and edges marks the part in use. It stays null for a part without
// a drawing.
struct Painted {
    std::unique_ptr<paint::Canvas> canvas;
    paint::Edges edges{};
};

// Paints a part and cuts off its empty border; the point it is held by stays where it was.
Painted paintPart(anim::Part& part, const std::string& path, const paint::Art& art) {
    Words words(part.drawing);
    const std::string kind = words.shift();
    Painted painted{std::make_unique<paint::Canvas>(part.width, part.height)};
    paint::paintPicture(*painted.canvas, {path + part.name, kind, part.width, part.height, words}, art);
    painted.edges = painted.canvas->edges();
    const paint::Edges& edges = painted.edges;
    // The anchor is a share of the size, so it is turned into pixels before the size changes.
    // Width 100, anchor 0.5 and edges 20 to 60 give 30 pixels of the new 40, an anchor of 0.75.
    const double holdX = part.anchorX * part.width - edges.left;
    // The vertical anchor counts from the bottom, so what was cut off below is taken away.
    const double holdY = part.anchorY * part.height - (part.height - edges.bottom);
    part.width = edges.right - edges.left;
    part.height = edges.bottom - edges.top;
    part.anchorX = holdX / part.width;
    part.anchorY = holdY / part.height;
    return painted;
}

void stretch(Json::Value& numbers, double scale) {
    for (Json::Value& number : numbers) number = number.asDouble() * scale;
}

bool movesPlace(const std::string& track) {
    // Without a dot rfind gives npos, and npos + 1 is 0, so the whole name is compared.
    const std::string property = track.substr(track.rfind('.') + 1);
    return property == "x" || property == "y";
}

}  // namespace

std::vector<File> makeAnimation(const std::string& path, const std::string& source, const paint::Art& art) {
    std::vector<anim::Part> parts = anim::readParts(source, "animation");
    std::vector<Painted> pictures(parts.size());
    for (size_t i = 0; i < parts.size(); ++i)
        if (!parts[i].drawing.empty()) pictures[i] = paintPart(parts[i], path, art);
    // "ui/hero.json" gives "ui/hero_parts.png"; the sheet is arranged under the bare name
    // "hero_parts.png".
    const std::string picture = path.substr(0, path.rfind('.')) + "_parts.png";
    const anim::SheetSize size = anim::arrangeSheet(parts, picture.substr(picture.rfind('/') + 1));
    const std::vector<uint8_t> bytes = anim::write(source, "animation", parts);
    std::vector<File> files{{path, std::string(bytes.begin(), bytes.end())}};
    // There is no sheet to paint, so the animation goes out alone.
    if (size.width == 0) return files;
    paint::Canvas sheet(size.width, size.height);
    for (size_t i = 0; i < parts.size(); ++i)
        if (pictures[i].canvas)
            sheet.drawPart(*pictures[i].canvas, pictures[i].edges, parts[i].x, parts[i].y);
    files.push_back({picture, sheet.png()});
    return files;
}

std::string fitMotion(const std::string& source, double height, const std::string& words) {
    Json::Value root;
    std::istringstream in(source);
    in >> root;
    const double scale = height / 100;
    stretch(root["size"], scale);
    for (Json::Value& image : root["images"]) {
        // Images need whole pixels: 33 at scale 2.5 is 82.5 and becomes 83. The other lengths keep
        // their fractions.
        for (Json::Value& edge : image["size"]) edge = static_cast<int>(std::lround(edge.asDouble() * scale));
        std::string draw = image["draw"].asString();
        // Only the first "@" of a drawing is replaced.
        const auto at = draw.find('@');
        if (at != std::string::npos) draw.replace(at, 1, words);
        image["draw"] = draw;
    }
    for (Json::Value& layer : root["layers"]) stretch(layer["at"], scale);
    for (Json::Value& section : root["sections"])
        for (const std::string& track : section["tracks"].getMemberNames())
            if (movesPlace(track))
                for (Json::Value& key : section["tracks"][track]) key[1] = key[1].asDouble() * scale;
    return Json::writeString(Json::StreamWriterBuilder(), root);
}
