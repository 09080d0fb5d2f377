// Generals that can be told apart: a face follows from the name, and words overrule it.
#include <algorithm>
#include <cmath>

#include "content/paint/noise.h"
#include "content/paint/painter.h"

namespace paint {
namespace {

// A word that settles a feature, and what it settles it to.
struct Trait {
    const char* word;
    const char* feature;
    const char* value;
};

constexpr Trait kTraits[] = {
    {"red", "cloth", "cloth"},     {"blue", "cloth", "dusk"},   {"green", "cloth", "jade"},
    {"purple", "cloth", "purple"}, {"white", "cloth", "paper"}, {"black", "cloth", "ink"},
    {"yellow", "cloth", "orange"}, {"old", "hair", "hair.3"},   {"redface", "skin", "skin.red"},
    {"dark", "skin", "skin.4"},    {"pale", "skin", "skin.3"},  {"beardless", "beard", "0"},
    {"moustache", "beard", "1"},   {"goatee", "beard", "2"},    {"bearded", "beard", "3"},
    {"longbeard", "beard", "4"},   {"stubble", "beard", "5"},   {"topknot", "hat", "1"},
    {"helmet", "hat", "2"},        {"wild", "hat", "3"},        {"scholar", "hat", "4"},
    {"crown", "hat", "5"},         {"horned", "hat", "6"},      {"scarf", "hat", "7"},
    {"winged", "hat", "8"},        {"robe", "dress", "1"},      {"armour", "dress", "2"},
    {"fur", "dress", "3"},         {"fierce", "brows", "4"},    {"fierce", "eyes", "2"},
    {"calm", "brows", "3"},        {"calm", "eyes", "3"},       {"golden", "metal", "gold"},
    {"bronze", "metal", "bronze"}, {"iron", "metal", "steel"},
};

using Features = std::map<std::string, std::string>;

std::string pick(Dice& dice, std::initializer_list<const char*> from) {
    return from.begin()[dice.below(static_cast<int>(from.size()))];
}

// Everything about a person follows from the name; words overrule it.
Features featuresOf(const Request& request, const Art& art) {
    const Words& words = request.words;
    Dice dice(seedOf(words.value("seed", request.name)));
    const std::string sex = words.has("woman") ? "woman" : "man";
    Features is{{"sex", sex}};
    auto any = [&](const std::string& family) {
        return std::to_string(1 + dice.below(art.variants(family)));
    };
    is["face"] = any("face");
    is["eyes"] = any("eyes");
    is["brows"] = any("brows");
    is["mouth"] = any("mouth");
    is["beard"] = std::to_string(dice.below(art.variants("beard") + 1));
    is["hat"] = any("hat." + sex);
    is["dress"] = any("dress." + sex);
    is["skin"] = sex == "woman" ? pick(dice, {"skin.3", "skin.1", "skin.3"})
                                : pick(dice, {"skin.1", "skin.2", "skin.4"});
    is["hair"] = pick(dice, {"hair.1", "hair.1", "hair.2", "hair.1"});
    is["cloth"] = pick(dice, {"cloth", "dusk", "jade", "purple", "ink", "paper", "orange"});
    is["metal"] = pick(dice, {"steel", "bronze", "steel", "gold"});
    is["gem"] = pick(dice, {"jade", "red", "blue", "purple"});
    for (const Trait& trait : kTraits)
        if (words.has(trait.word)) is[trait.feature] = trait.value;
    return is;
}

Dress dressOf(const Features& is) {
    Dress dress;
    for (const char* stuff : {"skin", "hair", "cloth", "metal", "gem"}) dress[stuff] = is.at(stuff);
    dress["brow"] = is.at("hair");
    dress["mouth"] = is.at("sex") == "woman" ? "lip.woman" : "lip.man";
    dress["trim"] = is.at("metal") == "gold" ? "silver" : "gold";
    dress["plume"] = is.at("cloth") == "cloth" ? "red" : is.at("cloth");
    return dress;
}

void drawPerson(Brush& brush, const Features& is) {
    const Dress dress = dressOf(is);
    const bool woman = is.at("sex") == "woman";
    auto part = [&](const std::string& name) { brush.draw(name, dress); };
    auto feature = [&](const std::string& name) { part(name + "." + (woman ? "woman" : is.at(name))); };
    const std::string hat = "hat." + is.at("sex") + "." + is.at("hat");
    part(hat + ".back");
    part("neck");
    part("torso." + is.at("sex"));
    part("dress." + is.at("sex") + "." + is.at("dress"));
    feature("face");
    part("shading");
    feature("eyes");
    feature("brows");
    part(woman ? "nose.woman" : "nose.1");
    feature("mouth");
    if (!woman && is.at("beard") != "0") part("beard." + is.at("beard"));
    part(hat);
}

// Rays and drifting ink in the colour of the dress, bright behind the head.
void backdrop(Canvas& canvas, const Art& art, const std::string& cloth, uint32_t seed) {
    const Material& stuff = art.material(cloth == "paper" ? "dusk" : cloth == "ink" ? "bronze" : cloth);
    const double w = canvas.width(), h = canvas.height();
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const double u = (x - w / 2) / w, v = (y - h * 0.36) / w;
            const double far = std::hypot(u, v), angle = std::atan2(v, u);
            const double cloud = roughNoise(u * 5 + 9, v * 5 + 9, 4, seed);
            const double ray =
                noise(std::cos(angle) * 4 + 9, std::sin(angle) * 4 + 9, seed) * std::min(1.0, far * 3);
            const double value = 1.1 - far * 1.25 + (cloud - 0.5) * 0.7 + (ray - 0.4) * 0.35;
            const double t = std::clamp(value, 0.0, 1.0) * 2;
            const Colour colour =
                t < 1 ? mix(stuff.ramp[0], stuff.ramp[1], t) : mix(stuff.ramp[1], stuff.ramp[2], t - 1);
            canvas.blend(x, y, mix(colour, rgb(0xf0d8a0), 0.25 * std::max(0.0, 1 - far * 2.4)));
        }
    canvas.touched();
}

constexpr const char* kQualities[] = {"grey", "green", "blue", "purple", "orange", "red"};

std::string qualityOf(const Words& words) {
    const int quality = static_cast<int>(words.number("quality", 4));
    return kQualities[std::clamp(quality, 1, 6) - 1];
}

void rim(Canvas& canvas, const Art& art, const std::string& material, double width, double inset) {
    Brush brush(canvas, art);
    Shape edge;
    edge.material = material;
    edge.path = roundedBox(inset, inset, canvas.width() - 2 * inset, canvas.height() - 2 * inset, width);
    edge.stroke = width;
    edge.bevel = width * 0.6;
    edge.line = std::max(0.7, width * 0.14);
    brush.draw(edge);
}

// Nothing shows beyond the corners of the frame.
void roundOff(Canvas& canvas, double corner, double inset = 0) {
    Canvas shape(canvas.width(), canvas.height());
    cairo_t* pen = shape.pen();
    cairo_set_line_join(pen, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_width(pen, corner * 2);
    const double room = corner + inset;
    cairo_rectangle(pen, room, room, canvas.width() - 2 * room, canvas.height() - 2 * room);
    cairo_fill_preserve(pen);
    cairo_stroke(pen);
    cairo_set_operator(canvas.pen(), CAIRO_OPERATOR_DEST_IN);
    canvas.draw(shape, 0, 0);
    cairo_set_operator(canvas.pen(), CAIRO_OPERATOR_OVER);
}

}  // namespace

void paintPerson(Canvas& canvas, const Request& request, const Art& art, double x, double y, double size) {
    const Features is = featuresOf(request, art);
    Canvas layer(canvas.width(), canvas.height());
    Brush brush(layer, art);
    brush.place(x, y, size);
    drawPerson(brush, is);
    castShadow(canvas, layer, size * 0.02, size * 0.03, std::max(1, static_cast<int>(size * 0.03)),
               rgb(0x080406, 0.7));
    canvas.draw(layer, 0, 0);
}

// Head and shoulders; "bare" leaves out ground and frame, "bust" has the chest below it, down to the edge.
void paintPortrait(Canvas& canvas, const Request& request, const Art& art) {
    const double w = canvas.width(), h = canvas.height(), size = std::min(w, h);
    if (request.words.has("bust")) {
        const double side = w / 1.34;
        return paintPerson(canvas, request, art, (w - side) / 2, h / 2 - side * 0.4, side);
    }
    const bool bare = request.words.has("bare");
    if (!bare) backdrop(canvas, art, featuresOf(request, art).at("cloth"), seedOf(request.name));
    const double side = size * 0.78;
    paintPerson(canvas, request, art, (w - side) / 2, h - side, side);
    if (bare) return;
    const double width = std::max(2.0, size * 0.05);
    rim(canvas, art, request.words.value("quality").empty() ? "gold" : qualityOf(request.words), width,
        width * 0.55);
    roundOff(canvas, width * 1.5);
}

// A general's card: art, frame in the colour of its quality, stars, and a plate with the name.
void paintCard(Canvas& canvas, const Request& request, const Art& art) {
    const double w = canvas.width(), h = canvas.height();
    backdrop(canvas, art, featuresOf(request, art).at("cloth"), seedOf(request.name));
    const bool whole = request.words.has("art");
    const double side = w * (whole ? 0.86 : 0.78);
    paintPerson(canvas, request, art, (w - side) / 2, h * (whole ? 1 : 0.86) - side * 1.16, side);
    if (whole) return roundOff(canvas, w * 0.06, w * 0.02);
    Brush brush(canvas, art);
    const std::string quality = qualityOf(request.words);
    const double width = w * 0.045;
    const double plate = h * 0.13;
    Shape name;
    name.material = "night";
    name.path = roundedBox(width, h - width - plate, w - 2 * width, plate, width * 0.5);
    name.bevel = width * 0.4;
    name.line = width * 0.15;
    brush.draw(name);
    rim(canvas, art, quality, width, width * 0.6);
    rim(canvas, art, "gold", width * 0.25, width * 1.15);
    if (!request.words.text().empty())
        brush.write(request.words.text(), w / 2, h - width - plate / 2,
                    fittingSize(request.words.text(), w * 0.76, plate * 0.62), "cream", 1);
    const int stars = static_cast<int>(request.words.number("stars", 0));
    const double star = w * std::min(0.14, 0.84 / std::max(1, stars));
    for (int i = 0; i < stars; ++i) {
        brush.place(w / 2 + (i - stars / 2.0) * star, h - width - plate - star * 0.75, star);
        brush.draw("star");
    }
    roundOff(canvas, width * 1.5);
}

}  // namespace paint
