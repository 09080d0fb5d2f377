// Landscapes in the old blue-green manner, halls and map ground: painted pixel by pixel.
#include <algorithm>
#include <cmath>

#include "content/paint/noise.h"
#include "content/paint/painter.h"

namespace paint {
namespace {

// The light of an hour or a season.
struct Mood {
    const char* word;
    Colour sky[3];  // top, middle, horizon
    Colour mist;    // what far things fade into
    Colour peak;    // mineral colour of the summits
    Colour foot;    // warm colour of the slopes
    Colour sun;
    Colour water;
};

constexpr Mood kMoods[] = {
    {"day",
     {rgb(0x7fa9b4), rgb(0xc9d6c2), rgb(0xf6e8c2)},
     rgb(0xf1e6c8),
     rgb(0x2d7f78),
     rgb(0xb58d52),
     rgb(0xfff6d8),
     rgb(0x7eb0ac)},
    {"dusk",
     {rgb(0x27365c), rgb(0x9c5a5c), rgb(0xf6b66c)},
     rgb(0xefb27a),
     rgb(0x30486e),
     rgb(0x84463c),
     rgb(0xffe6a8),
     rgb(0xb5736a)},
    {"night",
     {rgb(0x070b1a), rgb(0x182747), rgb(0x486288)},
     rgb(0x4e6a8e),
     rgb(0x14263f),
     rgb(0x25324a),
     rgb(0xf4f1dc),
     rgb(0x2c4566)},
    {"snow",
     {rgb(0x7c90a8), rgb(0xb8c6d2), rgb(0xe9ecec)},
     rgb(0xe6ecf0),
     rgb(0xf4f8fa),
     rgb(0x6b7c90),
     rgb(0xffffff),
     rgb(0x8fabc0)},
    {"war",
     {rgb(0x1b1016), rgb(0x6c211a), rgb(0xf0853a)},
     rgb(0xc4603a),
     rgb(0x2a2530),
     rgb(0x5a2a24),
     rgb(0xffd890),
     rgb(0x7c3328)},
};

const Mood& moodOf(const Words& words) {
    for (const Mood& mood : kMoods)
        if (words.has(mood.word)) return mood;
    return kMoods[0];
}

// Sky with drifting bands of cloud round a sun that stands off the middle.
void paintSky(Canvas& canvas, const Mood& mood, uint32_t seed, double sunX, double sunY) {
    const int w = canvas.width(), h = canvas.height();
    const double radius = 0.055;
    for (int y = 0; y < h; ++y) {
        const double v = static_cast<double>(y) / h;
        const Colour base = v < 0.32 ? mix(mood.sky[0], mood.sky[1], ease(0, 0.32, v))
                                     : mix(mood.sky[1], mood.sky[2], ease(0.32, 0.66, v));
        for (int x = 0; x < w; ++x) {
            const double u = static_cast<double>(x) / h;
            Colour colour = base;
            const double far = std::hypot(u - sunX, v - sunY);
            colour = mix(colour, mood.sun, 0.55 * std::exp(-far * 4.5));
            colour = mix(colour, mood.sun, ease(radius + 0.002, radius - 0.002, far));
            const double cloud = roughNoise(u * 2.2 + 3, v * 9 + noise(u * 3, v * 3, seed) * 1.5, 5, seed);
            colour =
                mix(colour, mix(mood.mist, mood.sun, 0.35), ease(0.5, 0.78, cloud) * 0.72 * (1 - v * 0.4));
            canvas.blend(x, y, colour);
        }
    }
    canvas.touched();
}

struct Range {
    double base;  // height of the foot, 0 top to 1 bottom
    double rise;  // of the highest summit
    double fade;  // how much mist lies before it
    int peaks;
};

// Steep summits side by side; the highest at a place makes the ridge.
std::vector<double> ridgeOf(const Canvas& canvas, const Range& range, uint32_t seed, double calm) {
    Dice dice(seed);
    const double w = canvas.width(), h = canvas.height();
    std::vector<double> ridge(canvas.width(), range.base);
    for (int i = 0; i < range.peaks; ++i) {
        const double middle = (i + dice.between(0.1, 0.9)) / range.peaks * w;
        const double aside = std::abs(middle / w - 0.5) * 2;
        const double tall = range.rise * dice.between(0.45, 1) * (1 - calm * (1 - aside) * 0.75);
        const double broad = tall * h * dice.between(0.34, 0.62);
        const double lean = dice.between(0.7, 1.4);
        for (int x = 0; x < canvas.width(); ++x) {
            const double d = (x - middle) / broad * (x < middle ? lean : 1 / lean);
            const double top = range.base - tall * std::exp(-std::pow(std::abs(d), 1.7));
            ridge[x] = std::min(ridge[x], top);
        }
    }
    for (int x = 0; x < canvas.width(); ++x)
        ridge[x] +=
            (roughNoise(x / h * 14, 0, 5, seed) - 0.5) * 0.05 * (range.base - ridge[x] + 0.04) * 8 * 0.4;
    return ridge;
}

// Down to the ridge before it, if there is one.
void paintRange(Canvas& canvas, const Mood& mood, const Range& range, const std::vector<double>& ridge,
                uint32_t seed, const std::vector<double>* before = nullptr) {
    const int h = canvas.height();
    const double reach = std::max(range.rise, 0.1);
    for (int x = 0; x < canvas.width(); ++x) {
        const double u = static_cast<double>(x) / h;
        const int first = std::max(0, static_cast<int>(ridge[x] * h));
        const int last = before ? std::min(h, static_cast<int>((*before)[x] * h) + 2) : h;
        for (int y = first; y < last; ++y) {
            const double v = static_cast<double>(y) / h, depth = v - ridge[x];
            // Folds run down from the summits and lean outwards; light falls on their left sides.
            const double warp = roughNoise(u * 5, v * 5, 3, seed + 7) * 0.22;
            const double fold = roughNoise((u + warp) * 16, depth * 4 + v * 2, 4, seed + 3);
            const double next = roughNoise((u + warp + 0.006) * 16, depth * 4 + v * 2, 4, seed + 3);
            const double lit = std::clamp(0.5 + (next - fold) * 5, 0.0, 1.0);
            Colour rock = mix(mood.peak, mood.foot, ease(0.02, reach * 0.8, depth + (fold - 0.5) * 0.14));
            rock = mix(rock, rgb(0x0c1420), (1 - lit) * 0.42);
            rock = mix(rock, mood.sun, lit * 0.2);
            rock = mix(rock, mood.sun, 0.4 * std::exp(-depth * h / 1.6));
            const double mist = range.fade + (1 - range.fade) * ease(0.25, 1.0, depth / reach) * 0.95;
            rock = mix(rock, mood.mist, std::clamp(mist, 0.0, 1.0));
            rock.a = std::clamp(y + 1 - ridge[x] * h, 0.0, 1.0);
            canvas.blend(x, y, rock);
        }
    }
    canvas.touched();
}

// Still water that mirrors the sky, with long bright ripples.
void paintWater(Canvas& canvas, const Mood& mood, double from, uint32_t seed, double sunX) {
    const int h = canvas.height();
    for (int y = static_cast<int>(from * h); y < h; ++y) {
        const double v = (static_cast<double>(y) / h - from) / (1 - from);
        for (int x = 0; x < canvas.width(); ++x) {
            const double u = static_cast<double>(x) / h;
            const double squash = 6 + 60 * (1 - v);
            const double ripple = roughNoise(u * (5 + 6 * (1 - v)), v * squash, 4, seed);
            Colour colour = mix(mood.mist, mood.water, ease(0, 0.5, v));
            colour = mix(colour, mix(mood.peak, rgb(0x0a1424), 0.4), v * 0.6);
            colour = mix(colour, mood.sun,
                         ease(0.56, 0.74, ripple) * (0.3 + 0.4 * std::exp(-std::abs(u - sunX) * 4)));
            colour.a = ease(0, 0.04, v);
            canvas.blend(x, y, colour);
        }
    }
    canvas.touched();
}

void paintMist(Canvas& canvas, const Mood& mood, double at, double thick, uint32_t seed, double strength) {
    const int h = canvas.height();
    for (int y = 0; y < h; ++y) {
        const double v = (static_cast<double>(y) / h - at) / thick;
        if (std::abs(v) > 1) continue;
        for (int x = 0; x < canvas.width(); ++x) {
            const double u = static_cast<double>(x) / h;
            const double puff = roughNoise(u * 2.4, y * 7.0 / h, 5, seed);
            Colour colour = mix(mood.mist, mood.sun, 0.25);
            colour.a = ease(0.34, 0.7, puff) * (1 - v * v) * strength;
            canvas.blend(x, y, colour);
        }
    }
    canvas.touched();
}

// Far things take the colour of the mist.
void veil(Canvas& layer, const Colour& mist, double fade) {
    cairo_set_operator(layer.pen(), CAIRO_OPERATOR_ATOP);
    cairo_set_source_rgba(layer.pen(), mist.r, mist.g, mist.b, fade);
    cairo_paint(layer.pen());
}

// Pines and pavilions stand on the ridge, tinted by the mist of their range.
void plant(Canvas& canvas, const Art& art, const Mood& mood, const std::vector<double>& ridge, uint32_t seed,
           double size, double fade, int count, double open, const std::string& drawing) {
    Dice dice(seed);
    Canvas layer(canvas.width(), canvas.height());
    Brush brush(layer, art);
    const double pixels = size * canvas.height();
    double grove = 0;
    for (int i = 0; i < count; ++i) {
        // Groves of three; the middle stays open for what matters.
        if (i % 3 == 0)
            grove = canvas.width() * (0.5 + (dice.roll() < 0.5 ? -1 : 1) * dice.between(open, 0.5));
        const int x =
            std::clamp(static_cast<int>(grove + dice.between(-0.6, 0.6) * pixels), 0, canvas.width() - 1);
        const double side = pixels * dice.between(0.65, 1.2);
        brush.place(x - side / 2, ridge[x] * canvas.height() - side * 0.9, side);
        brush.draw(drawing);
    }
    veil(layer, mood.mist, fade);
    canvas.draw(layer, 0, 0);
}

// One thing with its foot at x, y; all in shares of the picture, the size of its height.
void stand(Canvas& canvas, const Art& art, const Mood& mood, const std::string& drawing, double x, double y,
           double size, double fade) {
    const double side = size * canvas.height();
    Canvas layer(canvas.width(), canvas.height());
    Brush brush(layer, art);
    brush.fitDrawing(drawing, x * canvas.width() - 3 * side, y * canvas.height() - side, side * 6, side,
                     true);
    brush.draw(drawing);
    veil(layer, mood.mist, fade);
    canvas.draw(layer, 0, 0);
}

struct House {
    const char* drawing;
    double x, y, size, fade;
};

// A walled city between the mountains, far houses first.
constexpr House kCity[] = {
    {"pagoda", 0.25, 0.70, 0.24, 0.35},    {"pagoda", 0.77, 0.71, 0.20, 0.4},
    {"palace", 0.5, 0.70, 0.32, 0.16},     {"barracks", 0.33, 0.745, 0.13, 0.2},
    {"barracks", 0.67, 0.745, 0.13, 0.2},  {"tree", 0.23, 0.76, 0.1, 0.2},
    {"tree", 0.41, 0.76, 0.08, 0.2},       {"tree", 0.60, 0.76, 0.09, 0.2},
    {"tree", 0.78, 0.76, 0.11, 0.2},       {"rampart", 0.32, 0.80, 0.09, 0.1},
    {"rampart", 0.68, 0.80, 0.09, 0.1},    {"gate", 0.5, 0.80, 0.17, 0.05},
    {"watchtower", 0.14, 0.80, 0.15, 0.1}, {"watchtower", 0.86, 0.80, 0.15, 0.1},
};

void paintCity(Canvas& canvas, const Art& art, const Mood& mood, uint32_t seed) {
    for (const House& house : kCity)
        stand(canvas, art, mood, house.drawing, house.x, house.y, house.size, house.fade);
    paintMist(canvas, mood, 0.81, 0.04, seed + 41, 0.7);
}

// Ground is a soft wash of three colours with strokes of the brush on it.
struct Soil {
    const char* word;
    Colour low, mid, high;
    double strokeWidth, strokeHeight;  // pixels; blades stand, ripples lie
    double strokes;                    // per thousand pixels
    bool things;                       // pebbles and tufts
};

constexpr Soil kSoils[] = {
    {"grass", rgb(0x4f6e3a), rgb(0x728c48), rgb(0x98a75e), 1.5, 6, 14, true},
    {"earth", rgb(0x80603f), rgb(0x9f7d52), rgb(0xbd9d6e), 4, 1.5, 7, true},
    {"sand", rgb(0xb4935f), rgb(0xcfb27c), rgb(0xe5cf9d), 9, 1, 4, false},
    {"snow", rgb(0xb4c5d2), rgb(0xd6e1e8), rgb(0xf3f8f9), 7, 1.5, 3, false},
    {"stone", rgb(0x62605d), rgb(0x827f78), rgb(0xa19e94), 4, 3, 7, true},
    {"water", rgb(0x235a6e), rgb(0x357a8c), rgb(0x5fa0a8), 22, 1, 4, false},
};

const Soil& soilOf(const Words& words) {
    for (const Soil& soil : kSoils)
        if (words.has(soil.word)) return soil;
    return kSoils[0];
}

Colour washOf(const Soil& soil, double value) {
    return value < 0.5 ? mix(soil.low, soil.mid, ease(0.1, 0.5, value))
                       : mix(soil.mid, soil.high, ease(0.5, 0.9, value));
}

// Open ground before the mountains: strokes grow towards whoever looks.
void paintPlain(Canvas& canvas, const Art& art, const Mood& mood, const Soil& soil, double from,
                uint32_t seed) {
    const int h = canvas.height();
    const auto depthAt = [&](double y) { return std::max(0.0, y / h - from) / (1 - from); };
    for (int y = static_cast<int>(from * h); y < h; ++y) {
        const double depth = depthAt(y), near = 0.3 + 0.7 * depth;
        for (int x = 0; x < canvas.width(); ++x) {
            const double across = (x - canvas.width() / 2.0) / near / 170, along = std::sqrt(depth) * 11;
            const double patch = roughNoise(across + 40, along, 5, seed);
            Colour colour = washOf(soil, patch + (noise(x / 1.6, y / 1.6, seed + 1) - 0.5) * 0.14);
            colour = mix(colour, mood.foot, 0.22);
            colour = mix(colour, mood.mist, 0.75 * std::exp(-depth * 9));
            colour.a = ease(0, 0.03, depth + (patch - 0.5) * 0.02);
            canvas.blend(x, y, colour);
        }
    }
    canvas.touched();
    Brush brush(canvas, art);
    Dice dice(seed + 3);
    for (int i = 0; i < canvas.width() / 14; ++i) {
        const double y = h * (from + (1 - from) * dice.between(0.08, 1)), x = dice.between(0, canvas.width());
        const double size = h * 0.035 * (0.3 + depthAt(y)) * dice.between(0.7, 1.2);
        brush.place(x - size / 2, y - size, size);
        brush.draw(soil.things && dice.roll() < 0.7 ? "tuft" : "pebble");
    }
}

void darkenEdges(Canvas& canvas, double strength) {
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const double u = (x + 0.5) / canvas.width() * 2 - 1, v = (y + 0.5) / canvas.height() * 2 - 1;
            canvas.blend(x, y, rgb(0x0a0608, strength * ease(0.55, 1.5, std::hypot(u, v))));
        }
    canvas.touched();
}

}  // namespace

void paintLandscape(Canvas& canvas, const Request& request, const Art& art) {
    const Words& words = request.words;
    const Mood& mood = moodOf(words);
    const uint32_t seed = seedOf(words.value("seed", request.name));
    const double width = static_cast<double>(canvas.width()) / canvas.height();
    const double sunX = width * words.number("sun", 0.2 + 0.6 * (seed % 97) / 97),
                 sunY = 0.13 + 0.1 * (seed % 13) / 13;
    const bool river = words.has("river");
    paintSky(canvas, mood, seed, sunX, sunY);
    const int wide = std::max(1, static_cast<int>(std::lround(width * 3)));
    // An open field lifts the mountains to its far end.
    const double field = words.number("field", 0), lift = field > 0 ? 0.72 - field : 0;
    const Range ranges[] = {{0.62 - lift, 0.30, 0.62, wide + 2},
                            {0.70 - lift, 0.36, 0.36, wide + 1},
                            {0.80 - lift, 0.40, 0.12, wide}};
    std::vector<double> ridges[3];
    for (int i = 0; i < 3; ++i) ridges[i] = ridgeOf(canvas, ranges[i], seed + i * 31, i == 2 ? 1 : 0.4);
    for (int i = 0; i < 3; ++i) {
        const std::vector<double>& ridge = ridges[i];
        paintRange(canvas, mood, ranges[i], ridge, seed + i * 17, i < 2 ? &ridges[i + 1] : nullptr);
        if (i > 0)
            plant(canvas, art, mood, ridge, seed + i, 0.028 * i + 0.006, ranges[i].fade, 9 * wide, 0.05,
                  "pine");
        if (i == 1) plant(canvas, art, mood, ridge, seed + 5, 0.12, 0.3, 1, 0.15, "pagoda");
        paintMist(canvas, mood, ranges[i].base - 0.02, 0.12, seed + i * 5, 0.85);
    }
    if (words.has("city")) paintCity(canvas, art, mood, seed);
    if (river) paintWater(canvas, mood, 0.78, seed, sunX);
    if (river) paintMist(canvas, mood, 0.79, 0.06, seed + 77, 0.8);
    if (field > 0) {
        paintPlain(canvas, art, mood, soilOf(words), field, seed);
        paintMist(canvas, mood, field, 0.05, seed + 21, 0.6);
        if (words.has("camp"))
            for (const double at : {0.2, 0.27, 0.73, 0.8})
                stand(canvas, art, mood, "tent", at, field + 0.015, 0.07, 0.25);
        darkenEdges(canvas, 0.4);
        return;
    }
    const Range near{1.02, river ? 0.16 : 0.26, 0, wide + 1};
    const std::vector<double> bank = ridgeOf(canvas, near, seed + 99, 1);
    paintRange(canvas, mood, {1.02, 0.5, 0, wide}, bank, seed + 98);
    plant(canvas, art, mood, bank, seed + 13, 0.17, 0, 3 * wide, 0.3, "pine");
    if (river) stand(canvas, art, mood, "boat", 0.62, 0.81, 0.055, 0.2);
    if (words.has("camp"))
        for (const double at : {0.12, 0.32, 0.66, 0.84})
            stand(canvas, art, mood, "tent", at, 0.88 + 0.05 * std::abs(at - 0.5), 0.2, 0.05);
    darkenEdges(canvas, 0.5);
    // For screens whose texts lie on it.
    cairo_set_source_rgba(canvas.pen(), 0.024, 0.031, 0.078, words.number("dim", 0));
    cairo_paint(canvas.pen());
}

// A hall of lacquered columns: the quiet backdrop of menus.
void paintHall(Canvas& canvas, const Request& request, const Art& art) {
    const double w = canvas.width(), h = canvas.height();
    const std::string wall = materialOf(request.words, "darkwood");
    const Material& boards = art.material(wall);
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const double u = x / h, v = y / h;
            const double grain = roughNoise(u * 3, v * 46, 4, 5) * 0.7 + noise(u * 90, v * 300) * 0.16;
            const double lamp = std::exp(-std::hypot((u - w / h / 2) * 1.1, v - 0.42) * 2.2);
            const double seam = std::abs(std::fmod(v * 9, 1.0) - 0.5) > 0.485 ? 0.5 : 1;
            const double value = (0.2 + grain * 0.5 + lamp * 0.75) * seam;
            const Colour colour = value < 0.6 ? mix(boards.ramp[0], boards.ramp[1], value / 0.6)
                                              : mix(boards.ramp[1], boards.ramp[2], (value - 0.6) * 0.8);
            canvas.blend(x, y, colour);
        }
    canvas.touched();
    Brush brush(canvas, art);
    const double unit = h / 100;
    cairo_matrix_t left;
    for (int side = 0; side < 2; ++side) {
        cairo_matrix_init(&left, side ? -unit : unit, 0, 0, unit, side ? w : 0, 0);
        brush.setMatrix(left);
        brush.draw("hall.side");
    }
    brush.stretch(0, 0, w, h);
    brush.draw("hall.beam");
    darkenEdges(canvas, 0.6);
}

namespace {

// How far a place lies off the beaten track: below 1 on it.
double offTrack(const Canvas& canvas, double x, double y, uint32_t seed) {
    const double middle = canvas.height() * (0.5 + 0.12 * std::sin(x / 210.0 + seed % 7));
    const double rough = roughNoise(x / 60.0, y / 60.0, 4, seed) - 0.5;
    return std::abs(y - middle) / (canvas.height() * 0.11) + rough * 0.9;
}

void strokeSoil(Canvas& canvas, const Soil& soil, uint32_t seed, bool road) {
    Dice dice(seed);
    cairo_t* pen = canvas.pen();
    cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_width(pen, std::min(soil.strokeWidth, soil.strokeHeight));
    const int count = static_cast<int>(canvas.width() * canvas.height() / 1000.0 * soil.strokes);
    for (int i = 0; i < count; ++i) {
        const double x = dice.between(0, canvas.width()), y = dice.between(0, canvas.height());
        const double value = roughNoise(x / 150, y / 110, 4, seed) + dice.between(-0.3, 0.36);
        const double grown = dice.between(0.5, 1.2);
        const bool upright = soil.strokeHeight > soil.strokeWidth;
        if (road && offTrack(canvas, x, y, seed) < 1.12) continue;
        const Colour colour = washOf(soil, value);
        cairo_set_source_rgba(pen, colour.r, colour.g, colour.b, 0.5);
        cairo_move_to(pen, x, y);
        cairo_rel_line_to(pen, upright ? dice.between(-2, 2) : soil.strokeWidth * grown,
                          upright ? -soil.strokeHeight * grown : dice.between(-0.6, 0.6));
        cairo_stroke(pen);
    }
}

}  // namespace

// Seen from above; "road" lets a beaten track cross it.
void paintGround(Canvas& canvas, const Request& request, const Art& art) {
    const Soil& soil = soilOf(request.words);
    const Soil& track = kSoils[1];
    const uint32_t seed = seedOf(request.name);
    const bool road = request.words.has("road");
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const double patch = roughNoise(x / 150.0, y / 110.0, 5, seed);
            const double grain = (noise(x / 1.6, y / 1.6, seed + 1) - 0.5) * 0.12;
            Colour colour = washOf(soil, patch + grain);
            if (road) {
                const double off = offTrack(canvas, x, y, seed);
                const Colour beaten = washOf(track, 0.35 + patch * 0.5 + grain * 2);
                colour =
                    mix(colour, mix(beaten, track.low, ease(0.55, 1.0, off) * 0.8), ease(1.12, 0.92, off));
            }
            canvas.blend(x, y, colour);
        }
    canvas.touched();
    strokeSoil(canvas, soil, seed, road);
    if (!soil.things) return;
    Brush brush(canvas, art);
    Dice dice(seed);
    const int things = canvas.width() * canvas.height() / 9000;
    for (int i = 0; i < things; ++i) {
        const double size = dice.between(10, 24), x = dice.between(0, canvas.width()),
                     y = dice.between(0, canvas.height());
        const bool tuft = dice.roll() < 0.6;
        if (tuft && road && offTrack(canvas, x, y, seed) < 1.3) continue;
        brush.place(x - size / 2, y - size / 2, size);
        brush.draw(tuft ? "tuft" : "pebble");
    }
}

namespace {

// Burnt out: the roof has fallen in along a ragged line, and soot hangs below it.
void ruin(Canvas& canvas, uint32_t seed) {
    const int h = canvas.height(), w = canvas.width();
    for (int x = 0; x < w; ++x) {
        int first = 0;
        while (first < h && canvas.row(first)[x] >> 24 < 128) ++first;
        const double gap = roughNoise(x / 22.0, 3, 2, seed), teeth = noise(x / 3.5, 1, seed);
        const int top =
            first + static_cast<int>((h - first) * std::clamp(gap * 1.3 - 0.32, 0.0, 0.5) + teeth * 5);
        for (int y = 0; y < h; ++y) {
            uint32_t& pixel = canvas.row(y)[x];
            if (y < top) {
                pixel = 0;
                continue;
            }
            const double soot =
                std::exp((top - y) * 5.0 / h) * (0.5 + 0.5 * noise(x / 7.0, y / 9.0, seed + 1));
            const double keep = y < top + 2 ? 0.12 : 0.8 - 0.6 * soot;
            uint32_t result = pixel & 0xff000000u;
            for (const int shift : {0, 8, 16})
                result |= static_cast<uint32_t>((pixel >> shift & 255) * keep) << shift;
            pixel = result;
        }
    }
    canvas.touched();
}

}  // namespace

void paintBuilding(Canvas& canvas, const Request& request, const Art& art) {
    Words words = request.words;
    const std::string drawing = words.shift();
    Canvas house(canvas.width(), canvas.height());
    Brush brush(house, art);
    brush.fitDrawing(drawing, canvas.width() * 0.03, canvas.height() * 0.03, canvas.width() * 0.94,
                     canvas.height() * 0.92, true);
    brush.draw(drawing, {{"banner", materialOf(words, "lacquer")}});
    if (words.has("ruined")) ruin(house, seedOf(drawing));
    if (!words.has("bare")) {
        Brush ground(canvas, art);
        const double size = std::min(canvas.width(), canvas.height());
        ground.place((canvas.width() - size) / 2, canvas.height() - size, size);
        ground.draw("ground.shadow");
    }
    canvas.draw(house, 0, 0);
}

}  // namespace paint
