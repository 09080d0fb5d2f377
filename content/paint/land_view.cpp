// The picture of a country, as an old painter would see it from a high hill: ground first, then whatever
// stands on it, far things before near ones.
#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <memory>

#include "content/paint/land.h"
#include "content/paint/noise.h"
#include "content/paint/painter.h"

namespace paint {
namespace {

Colour ramp(const Colour (&colours)[3], double value) {
    return value < 0.5 ? mix(colours[0], colours[1], value * 2) : mix(colours[1], colours[2], value * 2 - 1);
}

// The player's land is green, the enemy's has gone dry.
struct Season {
    Colour grass[3], earth[3], crops[4];
    Colour peak, slope, foot;
    const char* leaves;
    const char* pines;
};
constexpr Season kGreen = {{rgb(0x66803f), rgb(0x86a050), rgb(0xa9bb69)},
                           {rgb(0x9c8052), rgb(0xbea06b), rgb(0xdcc48e)},
                           {rgb(0x7f9c3e), rgb(0xb7b458), rgb(0x94ab4b), rgb(0xcdb967)},
                           rgb(0xc3cbb4),
                           rgb(0x5f7a56),
                           rgb(0x8a9a58),
                           "leaf",
                           "pine"};
constexpr Season kDry = {{rgb(0x7d6039), rgb(0x9e7c4b), rgb(0xb99760)},
                         {rgb(0xa78961), rgb(0xc9ad80), rgb(0xe2cda4)},
                         {rgb(0x9a7440), rgb(0xb08a50), rgb(0x8c6a42), rgb(0xbc975c)},
                         rgb(0xd0c3ae),
                         rgb(0x8a6c55),
                         rgb(0xa88558),
                         "maple",
                         "dryleaf"};
// In winter it thaws where the player rules.
constexpr Season kThaw = {{rgb(0x8c9562), rgb(0xc3c69c), rgb(0xeeecdc)},
                          {rgb(0x8f7a58), rgb(0xb39c76), rgb(0xd6c5a2)},
                          {rgb(0x9fa468), rgb(0xc8c690), rgb(0xb1b27c), rgb(0xdcd8b2)},
                          rgb(0xf6f4ec),
                          rgb(0x77826c),
                          rgb(0xb4b48e),
                          "leaf",
                          "pine"};
constexpr Season kSnow = {{rgb(0xb9b7b3), rgb(0xd9d6d1), rgb(0xf6f4f0)},
                          {rgb(0x8a7a6c), rgb(0xa99a8a), rgb(0xc9bcab)},
                          {rgb(0xc4bfb4), rgb(0xdad5ca), rgb(0xcec8bc), rgb(0xe8e3d8)},
                          rgb(0xfaf8f4),
                          rgb(0x7c7874),
                          rgb(0xc2beb6),
                          "frost",
                          "frost"};
constexpr Colour kWater[3] = {rgb(0x245f74), rgb(0x3b8494), rgb(0x74b4b4)};
constexpr Colour kMapInk = rgb(0x2b211a);

class View {
  public:
    View(const Land& land, const Season& season, const Art& art)
        : land_(land), season_(season), art_(art), canvas_(land.width(), land.height()), seed_(land.seed()) {}

    const Canvas& paint() {
        paintGround();
        paintStrokes();
        for (const Trait& trait : land_.traits())
            if (trait.feature == bridge) paintBridge(trait);
        for (const Trait& trait : land_.traits())
            if (trait.feature == ford) layStones(trait);
        plant();
        for (const Trait& trait : land_.traits()) {
            if (trait.feature == wall) build(trait);
            if (trait.feature == houses) settle(trait);
        }
        std::stable_sort(things_.begin(), things_.end(),
                         [](const Thing& a, const Thing& b) { return a.y < b.y; });
        for (const Thing& thing : things_) thing.draw();
        calmDryLand();
        return canvas_;
    }

    // A battle draws them itself.
    const Canvas& paintWithCities() {
        paint();
        const std::map<int, const char*> drawings = {
            {1, "palace"}, {2, "barracks"}, {3, "watchtower"}, {10, "gate"}};
        constexpr double size = 120;
        for (const Place& place : land_.places()) {
            const auto found = drawings.find(place.type);
            if (found == drawings.end()) continue;
            Brush brush(canvas_, art_);
            brush.fitDrawing(found->second, place.at.x - size / 2, place.at.y + 20 - size, size, size, true);
            brush.draw(found->second, {{"banner", "lacquer"}});
        }
        return canvas_;
    }

  private:
    struct Thing {
        double y;
        std::function<void()> draw;
    };
    struct Stamp {
        std::unique_ptr<Canvas> picture;
        double size;
    };

    // Fields lie askew, each with its own crop and furrows; whoever sowed one sowed all of it.
    Colour sown(const Colour& ground, double x, double y) const {
        constexpr double kLong = 46, kBroad = 34;
        const double turn = 0.35 + seed_ % 5 * 0.1, cosine = std::cos(turn), sine = std::sin(turn);
        const double u = x * cosine + y * sine, v = y * cosine - x * sine;
        const double column = std::floor(u / kLong), shift = noise(column * 7.3, 3, seed_) * 30;
        const double row = std::floor((v + shift) / kBroad);
        const double left = column * kLong, top = row * kBroad - shift;
        const double middleU = left + kLong / 2, middleV = top + kBroad / 2;
        if (land_.distance(crops, middleU * cosine - middleV * sine, middleU * sine + middleV * cosine) > 0)
            return ground;
        const auto field =
            scatter(static_cast<uint32_t>(static_cast<int>(column) * 131 + static_cast<int>(row)));
        const double edge = std::min({u - left, left + kLong - u, v - top, top + kBroad - v});
        const double furrow =
            0.5 + 0.5 * std::sin((field & 4 ? u : v) * 1.35 + noise(x / 9, y / 9, seed_) * 1.5);
        const Colour crop = mix(season_.crops[field & 3], season_.earth[0], furrow * 0.3);
        return mix(ground, mix(season_.grass[0], crop, ease(0.8, 3, edge)), 0.92);
    }

    Colour dryGround(double x, double y, double patch, double grain) const {
        Colour colour = ramp(season_.grass, std::clamp(ease(0.22, 0.78, patch) + grain, 0.0, 1.0));
        const double meadow = ease(0.56, 0.75, roughNoise(x / 210, y / 160, 3, seed_ + 5));
        colour = mix(colour, season_.earth[2], meadow * 0.35);
        colour = sown(colour, x, y);
        const double hill = land_.distance(hills, x, y), trees = land_.distance(forest, x, y);
        colour = mix(colour, season_.foot, 0.8 * ease(26, -6, hill));
        colour = mix(colour, mix(season_.grass[0], kMapInk, 0.3), 0.75 * ease(12, -8, trees));
        const Colour beaten = ramp(season_.earth, std::clamp(0.25 + patch * 0.6 + grain * 2, 0.0, 1.0));
        double worn = ease(5, -3, land_.distance(road, x, y) + (patch - 0.5) * 14 + grain * 30);
        for (const Place& place : land_.places()) {
            const double room = isCity(place) ? 62 : place.belong > 0 ? 26 : 0;
            const double off = std::hypot(place.at.x - x, (place.at.y - y) * 1.35) + (patch - 0.5) * 50;
            if (room > 0) worn = std::max(worn, 0.85 * ease(room, room * 0.55, off));
        }
        return mix(colour, beaten, worn);
    }

    Colour wetGround(double x, double y, double depth) const {
        const double ripple = roughNoise(x / 26, y / 5, 3, seed_ + 3);
        const Colour deep = ramp(kWater, std::clamp(0.62 - depth / 52 + (ripple - 0.5) * 0.75, 0.0, 1.0));
        const double shoal = ease(14, -12, land_.distance(ford, x, y) + (ripple - 0.5) * 34);
        const Colour shallow = mix(rgb(0x8fb9a2), rgb(0xc4cba2), ripple);
        const Colour colour = mix(deep, shallow, shoal * 0.72);
        return mix(colour, rgb(0xe6efdf), 0.75 * ease(3.2, 0.6, depth) * ease(0.3, 0.6, ripple));
    }

    void paintGround() {
        for (int y = 0; y < canvas_.height(); ++y)
            for (int x = 0; x < canvas_.width(); ++x) {
                const double patch = roughNoise(x / 130.0, y / 95.0, 5, seed_);
                const double grain = (noise(x / 1.7, y / 1.7, seed_ + 1) - 0.5) * 0.14;
                const double shore = land_.distance(water, x, y) + grain * 12;
                Colour colour = shore < 1 ? wetGround(x, y, -shore) : dryGround(x, y, patch, grain);
                if (shore >= 1) {
                    colour = mix(colour, rgb(0xd8c595), 0.8 * ease(15, 3, shore + (patch - 0.5) * 22));
                    colour = mix(colour, kMapInk, 0.45 * ease(3.4, 1, shore));
                }
                canvas_.blend(x, y, colour);
            }
        canvas_.touched();
    }

    // Nothing but grass, and nothing in the way of those who march.
    bool isMeadow(double x, double y) const {
        return land_.distance(water, x, y) > 8 && land_.distance(road, x, y) > 7 &&
               land_.distance(crops, x, y) > 3 && land_.distance(hills, x, y) > 0 &&
               land_.distance(wall, x, y) > 4;
    }

    void paintStrokes() {
        Dice dice(seed_);
        cairo_t* pen = canvas_.pen();
        cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
        cairo_set_line_width(pen, 1.2);
        const int count = land_.width() * land_.height() / 90;
        for (int i = 0; i < count; ++i) {
            const double x = dice.between(0, land_.width()), y = dice.between(0, land_.height());
            const double value = roughNoise(x / 130, y / 95, 4, seed_) + dice.between(-0.35, 0.4);
            const double lean = dice.between(-2, 2), length = dice.between(3, 6.5);
            if (!isMeadow(x, y)) continue;
            const Colour blade = ramp(season_.grass, std::clamp(value, 0.0, 1.0));
            cairo_set_source_rgba(pen, blade.r, blade.g, blade.b, 0.55);
            cairo_move_to(pen, x, y);
            cairo_rel_line_to(pen, lean, -length);
            cairo_stroke(pen);
        }
    }

    // Rows of flat stones from bank to bank: here one can cross.
    void layStones(const Trait& trait) {
        constexpr double step = 15, rows = 21;
        Dice dice(seed_ + static_cast<uint32_t>(trait.line[0].x));
        const Point a = trait.line.front(), b = trait.line.back();
        const double length = std::hypot(b.x - a.x, b.y - a.y);
        const double alongX = (b.x - a.x) / length, alongY = (b.y - a.y) / length;
        const int side = std::max(0, static_cast<int>((trait.width / 2 - 8) / rows));
        for (int row = -side; row <= side; ++row)
            for (double at = row & 1 ? step / 2 : 0; at < length; at += step) {
                const double aside = row * rows + dice.between(-2.5, 2.5), on = at + dice.between(-2, 2);
                const double size = dice.between(4.4, 6.2);
                const double x = a.x + alongX * on - alongY * aside, y = a.y + alongY * on + alongX * aside;
                if (land_.distance(water, x, y) < -3) layStone(x, y, size);
            }
    }

    void layStone(double x, double y, double size) {
        const struct {
            double below, wide, high;
            Colour colour;
        } layers[] = {{2.6, 1.5, 0.95, rgb(0xe9f2e4, 0.5)},
                      {2.2, 1.12, 0.74, rgb(0x17333a, 0.75)},
                      {0.6, 1, 0.66, rgb(0x7d7464)},
                      {-0.7, 0.92, 0.56, rgb(0xcfc4a8)},
                      {-1.4, 0.6, 0.3, rgb(0xeee6cf)}};
        cairo_t* pen = canvas_.pen();
        for (const auto& layer : layers) {
            cairo_save(pen);
            cairo_translate(pen, x, y + layer.below);
            cairo_scale(pen, size * layer.wide, size * layer.high);
            cairo_new_path(pen);
            cairo_arc(pen, 0, 0, 1, 0, 2 * M_PI);
            cairo_restore(pen);
            cairo_set_source_rgba(pen, layer.colour.r, layer.colour.g, layer.colour.b, layer.colour.a);
            cairo_fill(pen);
        }
    }

    void paintBridge(const Trait& trait) {
        const Point a = trait.line.front(), b = trait.line.back();
        const double length = std::hypot(b.x - a.x, b.y - a.y), half = trait.width / 2;
        cairo_t* pen = canvas_.pen();
        cairo_save(pen);
        cairo_translate(pen, a.x, a.y);
        cairo_rotate(pen, std::atan2(b.y - a.y, b.x - a.x));
        cairo_set_source_rgba(pen, 0.05, 0.1, 0.12, 0.4);
        cairo_rectangle(pen, 4, -half + 8, length - 8, trait.width);
        cairo_fill(pen);
        Brush brush(canvas_, art_);
        cairo_matrix_t matrix;
        cairo_get_matrix(pen, &matrix);
        cairo_restore(pen);
        brush.setMatrix(matrix);
        for (double at = 0; at < length; at += 7) {
            Shape plank{"wood", roundedBox(at, -half, 6.6, trait.width, 1)};
            plank.bevel = 2;
            plank.line = 0.8;
            brush.draw(plank);
        }
        for (const double side : {-half - 1, half - 3}) {
            Shape rail{"lacquer", roundedBox(-3, side, length + 6, 4, 2)};
            rail.bevel = 3;
            rail.line = 1;
            brush.draw(rail);
        }
    }

    // Mountains and trees stand where their ground is, and never lean over a way.
    void plant() {
        Dice dice(seed_ + 1);
        for (double y = 12; y < land_.height() + 60; y += 25)
            for (double x = -10; x < land_.width() + 40; x += 44) {
                const double px = x + dice.between(-18, 18), py = y + dice.between(-9, 9),
                             height = dice.between(44, 92), spread = dice.between(0.9, 1.3);
                const uint32_t seed = scatter(static_cast<uint32_t>(px * 91 + py * 7));
                const double room = -land_.distance(hills, px, std::min(py, land_.height() - 1.0));
                if (room < 10) continue;
                const double tall = std::min(height, 14 + room * 0.8);
                things_.push_back({py, [=] { paintPeak(px, py, tall * spread, tall, seed); }});
            }
        grow();
        for (double y = 6; y < land_.height() + 16; y += 11)
            for (double x = 0; x < land_.width() + 10; x += 15) {
                const double px = x + dice.between(-6, 6), py = y + dice.between(-4, 4);
                const int kind = dice.below(static_cast<int>(stamps_.size()));
                const double inside = -land_.distance(forest, px, std::min(py, land_.height() - 1.0));
                const bool lone = dice.roll() < 0.012 && land_.distance(hills, px, py) > -30 &&
                                  land_.distance(hills, px, py) < 20;
                if ((inside < 2 && !lone) || land_.distance(road, px, py) < 8) continue;
                const Stamp& tree = stamps_[static_cast<size_t>(kind)];
                things_.push_back({py, [this, &tree, px, py] {
                                       canvas_.draw(*tree.picture, std::round(px - tree.size / 2),
                                                    std::round(py - tree.size * 0.92));
                                   }});
            }
    }

    void grow() {
        const Dress dress = {{"leaf", season_.leaves}, {"pine", season_.pines}};
        for (const auto& [drawing, size] : {std::pair{"tree", 26.0},
                                            {"tree", 31.0},
                                            {"pine", 34.0},
                                            {"tree", 23.0},
                                            {"pine", 29.0},
                                            {"tree", 28.0}}) {
            Stamp stamp{std::make_unique<Canvas>(static_cast<int>(size) + 2, static_cast<int>(size) + 2),
                        size};
            Brush brush(*stamp.picture, art_);
            brush.place(1, 1, size);
            brush.draw("ground.shadow");
            brush.draw(drawing, dress);
            stamps_.push_back(std::move(stamp));
        }
    }

    // Sunlit on the left, folded by ridges that run down from the summit, lost in the meadow at its foot.
    void paintPeak(double middle, double base, double halfWidth, double height, uint32_t seed) {
        const int left = std::max(0, static_cast<int>(middle - halfWidth)),
                  right = std::min(canvas_.width(), static_cast<int>(middle + halfWidth));
        for (int x = left; x < right; ++x) {
            const double u = (x - middle) / halfWidth;
            const double rough = roughNoise(x / 13.0, 0.5, 3, seed);
            const double top = height * (1 - std::pow(std::abs(u), 1.25)) * (0.72 + 0.5 * rough);
            for (int y = std::max(0, static_cast<int>(base - top));
                 y < std::min<double>(canvas_.height(), base); ++y) {
                const double up = (base - y) / height, below = y - (base - top);
                const double crest = (roughNoise(up * 3, 2, 2, seed) - 0.5) * 0.8;
                const double fold = std::abs(roughNoise(u * 2.6 + up * 1.4, up * 1.5, 3, seed + 3) - 0.5) * 2;
                const double light = ease(0.22, -0.16, u - crest) * 0.55 + 0.45 * ease(0, 0.3, fold);
                Colour colour = mix(season_.foot, season_.slope, ease(0.05, 0.4, up));
                colour = mix(colour, season_.peak, ease(0.5, 1.0, up) * (0.3 + 0.6 * light));
                colour = mix(mix(colour, kMapInk, 0.5), mix(colour, rgb(0xfff4d6), 0.22), light);
                colour = mix(colour, kMapInk, 0.6 * ease(2.4, 0.4, below));
                colour.a = ease(0, 0.26, up + (rough - 0.5) * 0.1);
                canvas_.blend(x, y, colour);
            }
        }
        canvas_.touched();
    }

    // A rampart: the stone face below, the walk with its merlons above. Towers guard its ends.
    void build(const Trait& trait) {
        constexpr double kHeight = 20;
        for (size_t i = 1; i < trait.line.size(); ++i) {
            const Point a = trait.line[i - 1], b = trait.line[i];
            things_.push_back({std::max(a.y, b.y), [=] { paintWall(a, b, trait.width, kHeight); }});
        }
        double last = 0;
        for (const Point& end : trait.line) last = std::max(last, end.y);
        for (const Point& end : trait.line) {
            const double size = trait.width * 3.4;
            things_.push_back({last + 1, [=] {
                                   Brush brush(canvas_, art_);
                                   brush.fitDrawing("wall.tower", end.x - size / 2, end.y + 12 - size, size,
                                                    size, true);
                                   brush.draw("wall.tower");
                               }});
        }
    }

    void paintWall(Point a, Point b, double width, double height) {
        cairo_t* pen = canvas_.pen();
        cairo_save(pen);
        cairo_set_line_cap(pen, CAIRO_LINE_CAP_BUTT);
        auto stroke = [&](double lift, double thick, const Colour& colour, Point aside = {0, 0}) {
            cairo_set_source_rgba(pen, colour.r, colour.g, colour.b, colour.a);
            cairo_set_line_width(pen, thick);
            cairo_move_to(pen, a.x + aside.x, a.y + aside.y - lift);
            cairo_line_to(pen, b.x + aside.x, b.y + aside.y - lift);
            cairo_stroke(pen);
        };
        stroke(-7, width + 4, rgb(0x1a1210, 0.28));
        for (double lift = 0; lift < height; ++lift) {
            const bool joint = static_cast<int>(lift) % 5 == 0;
            stroke(lift, width, mix(rgb(0x57504a), rgb(0x8c8378), lift / height * (joint ? 0.5 : 1)));
        }
        stroke(height, width + 2, rgb(0x3a332e));
        stroke(height, width - 1, rgb(0xb9ad98));
        const double merlons[] = {5, 4};
        cairo_set_dash(pen, merlons, 2, 0);
        const double edge = (width - 2) / 2 / std::hypot(b.x - a.x, b.y - a.y);
        for (const double side : {-edge, edge})
            stroke(height + 1.5, 4, rgb(0x6b6154), {(a.y - b.y) * side, (b.x - a.x) * side});
        cairo_restore(pen);
    }

    void settle(const Trait& trait) {
        Dice dice(seed_ + static_cast<uint32_t>(trait.line[0].x));
        for (const Point& place : trait.line) {
            const double size = trait.width * dice.between(0.85, 1.05);
            things_.push_back({place.y, [=] {
                                   Brush brush(canvas_, art_);
                                   brush.place(place.x - size / 2, place.y - size * 0.72, size);
                                   brush.draw("ground.shadow");
                                   brush.draw("cottage");
                               }});
        }
    }

    // The game lets everything that is bluer than red flow.
    void calmDryLand() {
        for (int y = 0; y < canvas_.height(); ++y) {
            uint32_t* row = canvas_.row(y);
            for (int x = 0; x < canvas_.width(); ++x) {
                if (land_.distance(water, x, y) < 2) continue;
                const uint32_t red = row[x] >> 16 & 255, cold = std::min(row[x] >> 8 & 255, row[x] & 255);
                if (cold > red + 2) row[x] = (row[x] & 0xff00ffff) | (cold - 2) << 16;
            }
        }
        canvas_.touched();
    }

    const Land& land_;
    const Season& season_;
    const Art& art_;
    Canvas canvas_;
    uint32_t seed_;
    std::vector<Stamp> stamps_;
    std::vector<Thing> things_;
};

const Season& seasonOf(const Land& land, bool players) {
    return land.isWinter() ? (players ? kThaw : kSnow) : players ? kGreen : kDry;
}

}  // namespace

std::string paintLand(const Land& land, bool players, const Art& art) {
    return View(land, seasonOf(land, players), art).paint().jpg(92);
}

// From the middle of the land; the pictures beside the screen go on where that one ends.
void paintView(Canvas& canvas, const Request& request, const Land& land, const Art& art) {
    constexpr int kScreen = 1024;
    const Words& words = request.words;
    View view(land, seasonOf(land, !words.has("dry")), art);
    if (request.kind == "battlefield") {
        const double scale =
            std::min(1.0 * canvas.width() / land.width(), 1.0 * canvas.height() / land.height());
        cairo_translate(canvas.pen(), canvas.width() / 2.0, canvas.height() / 2.0);
        cairo_scale(canvas.pen(), scale, scale);
        return canvas.draw(view.paintWithCities(), -land.width() / 2.0, -land.height() / 2.0);
    }
    const double part = words.number("part", 0), middle = (land.width() - kScreen) / 2.0;
    const double left = part == 1 ? middle - canvas.width() : part == 2 ? middle + kScreen : middle;
    canvas.draw(view.paint(), -left, 0);
    cairo_set_source_rgba(canvas.pen(), 0.024, 0.031, 0.078, words.number("dim", 0));
    cairo_paint(canvas.pen());
}

std::string paintMask(const Land& land, const Place& city) {
    Canvas mask(land.width(), land.height());
    for (int y = 0; y < mask.height(); ++y)
        for (int x = 0; x < mask.width(); ++x)
            mask.row(y)[x] = static_cast<uint32_t>(land.belongs(city, x, y) * 255 + 0.5) * 0x01010101u;
    mask.touched();
    return mask.png();
}

}  // namespace paint
