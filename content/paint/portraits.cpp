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
    {"red", "cloth", "cloth"},      {"blue", "cloth", "dusk"},     {"green", "cloth", "jade"},
    {"purple", "cloth", "purple"},  {"white", "cloth", "paper"},   {"black", "cloth", "ink"},
    {"yellow", "cloth", "saffron"}, {"old", "hair", "hair.3"},     {"redface", "skin", "skin.red"},
    {"dark", "skin", "skin.4"},     {"pale", "skin", "skin.3"},    {"beardless", "beard", "0"},
    {"moustache", "beard", "1"},    {"goatee", "beard", "2"},      {"bearded", "beard", "3"},
    {"longbeard", "beard", "4"},    {"stubble", "beard", "5"},     {"topknot", "hat", "1"},
    {"helmet", "hat", "2"},         {"wild", "hat", "3"},          {"scholar", "hat", "4"},
    {"crown", "hat", "5"},          {"horned", "hat", "6"},        {"scarf", "hat", "7"},
    {"winged", "hat", "8"},         {"cap", "hat", "9"},           {"pleated", "hat", "10"},
    {"pheasant", "hat", "11"},      {"beads", "hat", "12"},        {"straw", "hat", "13"},
    {"lion", "hat", "14"},          {"hide", "hat", "15"},         {"feathers", "hat", "16"},
    {"tuft", "hat", "17"},          {"coronet", "hat", "18"},      {"band", "hat", "19"},
    {"crest", "hat", "20"},         {"buns", "hat", "1"},          {"pins", "hat", "2"},
    {"veil", "hat", "4"},           {"left", "turn", "-1"},        {"ahead", "turn", "0"},
    {"right", "turn", "1"},         {"orange", "cloth", "orange"}, {"brown", "hair", "hair.2"},
    {"redhair", "hair", "hair.4"},  {"smiling", "mouth", "3"},     {"shouting", "mouth", "4"},
    {"shouting", "eyes", "4"},      {"laughing", "mouth", "5"},    {"laughing", "eyes", "5"},
    {"laughing", "brows", "3"},     {"robe", "dress", "1"},        {"armour", "dress", "2"},
    {"fur", "dress", "3"},          {"fierce", "brows", "4"},      {"fierce", "eyes", "2"},
    {"calm", "brows", "3"},         {"calm", "eyes", "3"},         {"golden", "metal", "gold"},
    {"bronze", "metal", "bronze"},  {"iron", "metal", "steel"},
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
    // The variants beyond these are moods, and need a word.
    is["eyes"] = std::to_string(1 + dice.below(3));
    is["brows"] = any("brows");
    is["mouth"] = std::to_string(1 + dice.below(2));
    is["beard"] = std::to_string(dice.below(art.variants("beard") + 1));
    is["hat"] = any("hat." + sex);
    is["dress"] = any("dress." + sex);
    is["skin"] = sex == "woman" ? pick(dice, {"skin.3", "skin.1", "skin.3"})
                                : pick(dice, {"skin.1", "skin.2", "skin.4"});
    is["hair"] = pick(dice, {"hair.1", "hair.1", "hair.2", "hair.1"});
    is["cloth"] = pick(dice, {"cloth", "dusk", "jade", "purple", "ink", "paper", "orange"});
    is["metal"] = pick(dice, {"steel", "bronze", "steel", "gold"});
    is["gem"] = pick(dice, {"jade", "red", "blue", "purple"});
    is["turn"] = std::to_string(dice.below(3) - 1);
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

// What a turned head shows: the nearer something is to the viewer, the further it moves.
class Head {
  public:
    Head(Brush& brush, const Art& art, const Dress& dress, int turn)
        : brush_(brush), art_(art), dress_(dress), turn_(turn), straight_(brush.matrix()) {
        constexpr double neck = 78, lean = 0.035;
        cairo_matrix_translate(&straight_, 50, neck);
        cairo_matrix_rotate(&straight_, turn * lean);
        cairo_matrix_translate(&straight_, -50, -neck);
    }
    void draw(const std::string& drawing, double nearness) {
        moveBy(nearness);
        brush_.draw(drawing, dress_);
    }
    // What sits above the brow moves with the face, the rest of a hat with the skull.
    void drawHat(const std::string& drawing) {
        constexpr double skull = 0.6, brow = 3.4;
        for (const Shape& shape : art_.drawing(drawing)) {
            moveBy(isInFront(shape) ? brow : skull);
            brush_.draw(shape, dress_);
        }
    }

  private:
    void moveBy(double nearness) {
        cairo_matrix_t matrix = straight_;
        cairo_matrix_translate(&matrix, nearness * turn_, 0);
        brush_.setMatrix(matrix);
    }
    static bool isInFront(const Shape& shape) {
        if (shape.mirror || shape.inside || shape.path.size() > 9) return false;
        return std::all_of(shape.path.begin(), shape.path.end(), [](const Step& step) {
            return step.kind == 'Z' || (step.v[0] > 30 && step.v[0] < 70 && step.v[1] > 4);
        });
    }

    Brush& brush_;
    const Art& art_;
    const Dress& dress_;
    const int turn_;
    cairo_matrix_t straight_;
};

double topOf(const std::vector<Shape>& drawing) {
    double top = 100;
    for (const Shape& shape : drawing)
        for (const Step& step : shape.path)
            if (step.kind != 'Z') top = std::min(top, step.v[1]);
    return top;
}

// The weapon of the battle field, carried behind the shoulder that the face turns away from.
void drawWeapon(Brush& brush, const Art& art, Dress dress, const std::string& weapon, int turn) {
    const std::string drawing = "soldier." + weapon;
    if (weapon.empty() || !art.has(drawing)) return;
    const cairo_matrix_t straight = brush.matrix();
    cairo_matrix_t matrix = straight;
    if (turn > 0) {
        cairo_matrix_translate(&matrix, 100, 0);
        cairo_matrix_scale(&matrix, -1, 1);
    }
    constexpr double size = 1.35, left = -17, head = -22;
    const bool fan = weapon == "fans";
    cairo_matrix_translate(&matrix, fan ? left - 12 : left, fan ? 34 : head);
    cairo_matrix_scale(&matrix, size, size);
    cairo_matrix_translate(&matrix, 0, -topOf(art.drawing(drawing)));
    brush.setMatrix(matrix);
    dress["metal"] = "steel";
    brush.draw(drawing, dress);
    brush.setMatrix(straight);
}

void drawPerson(Brush& brush, const Art& art, const Features& is, const Words& words) {
    const Dress dress = dressOf(is);
    const bool woman = is.at("sex") == "woman";
    const int turn = std::stoi(is.at("turn")), beard = woman ? 0 : std::stoi(is.at("beard"));
    const bool fullBeard = beard == 3 || beard == 4;
    const cairo_matrix_t body = brush.matrix();
    Head head(brush, art, dress, turn);
    auto feature = [&](const std::string& name, double nearness) {
        head.draw(name + "." + (woman ? "woman" : is.at(name)), nearness);
    };
    drawWeapon(brush, art, dress, words.value("weapon"), turn);
    const std::string hat = "hat." + is.at("sex") + "." + is.at("hat");
    head.draw(hat + ".back", -1.5);
    brush.setMatrix(body);
    brush.draw("neck", dress);
    // Robes and coats cover everything below.
    if (is.at("dress") == "2") brush.draw("torso." + is.at("sex"), dress);
    brush.draw("dress." + is.at("sex") + "." + is.at("dress"), dress);
    head.draw("ears." + is.at("sex"), -2.4);
    feature("face", 0);
    head.draw("shading", 0);
    feature("eyes", 4);
    feature("brows", 4);
    head.draw(woman ? "nose.woman" : "nose.1", 6);
    if (!fullBeard) feature("mouth", 4.4);
    if (beard > 0) head.draw("beard." + is.at("beard"), fullBeard ? 1.6 : 4.4);
    if (fullBeard) feature("mouth", 4.4);
    for (const char* mark : {"patch", "scar", "paint"})
        if (words.has(mark)) head.draw(std::string("mark.") + mark, 4);
    head.drawHat(hat);
    brush.setMatrix(body);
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
            // Darker than the clothes, which have the same colour.
            const Colour dim = mix(colour, rgb(0x0c0c14), 0.42);
            canvas.blend(x, y, mix(dim, rgb(0xf0d8a0), 0.3 * std::max(0.0, 1 - far * 2.2)));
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

Dress dressOfPerson(const Request& request, const Art& art) { return dressOf(featuresOf(request, art)); }

void paintPerson(Canvas& canvas, const Request& request, const Art& art, double x, double y, double size) {
    const Features is = featuresOf(request, art);
    Canvas layer(canvas.width(), canvas.height());
    Brush brush(layer, art);
    brush.place(x, y, size);
    drawPerson(brush, art, is, request.words);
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
    const double side = size * (bare ? 0.78 : 0.86);
    paintPerson(canvas, request, art, (w - side) / 2, h - side * (bare ? 1 : 0.92), side);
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
    // Frames with numbers cover the lowest quarter: the face stays well above it.
    const double side = w * 0.8;
    paintPerson(canvas, request, art, (w - side) / 2, h * 0.15, side);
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
