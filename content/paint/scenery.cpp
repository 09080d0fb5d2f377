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

double ease(double low, double high, double value) {
    const double t = std::clamp((value - low) / (high - low), 0.0, 1.0);
    return t * t * (3 - 2 * t);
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

void paintRange(Canvas& canvas, const Mood& mood, const Range& range, const std::vector<double>& ridge,
                uint32_t seed) {
    const int h = canvas.height();
    const double reach = std::max(range.rise, 0.1);
    for (int x = 0; x < canvas.width(); ++x) {
        const double u = static_cast<double>(x) / h;
        const int first = std::max(0, static_cast<int>(ridge[x] * h));
        for (int y = first; y < h; ++y) {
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

// Pines and pavilions stand on the ridge, tinted by the mist of their range.
void plant(Canvas& canvas, const Art& art, const Mood& mood, const std::vector<double>& ridge, uint32_t seed,
           double size, double fade, int count, const std::string& drawing) {
    Dice dice(seed);
    Canvas layer(canvas.width(), canvas.height());
    Brush brush(layer, art);
    const double pixels = size * canvas.height();
    for (int i = 0; i < count; ++i) {
        const int x = dice.below(canvas.width());
        const double side = pixels * dice.between(0.7, 1.2);
        brush.place(x - side / 2, ridge[x] * canvas.height() - side * 0.9, side);
        brush.draw(drawing);
    }
    cairo_set_operator(layer.pen(), CAIRO_OPERATOR_ATOP);
    cairo_set_source_rgba(layer.pen(), mood.mist.r, mood.mist.g, mood.mist.b, fade);
    cairo_paint(layer.pen());
    canvas.draw(layer, 0, 0);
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
    const double sunX = width * words.number("sun", 0.66), sunY = 0.2;
    const bool river = words.has("river");
    paintSky(canvas, mood, seed, sunX, sunY);
    const int wide = std::max(1, static_cast<int>(std::lround(width * 3)));
    const Range ranges[] = {
        {0.62, 0.30, 0.62, wide + 2}, {0.70, 0.36, 0.36, wide + 1}, {0.80, 0.40, 0.12, wide}};
    for (int i = 0; i < 3; ++i) {
        const std::vector<double> ridge = ridgeOf(canvas, ranges[i], seed + i * 31, i == 2 ? 1 : 0.4);
        paintRange(canvas, mood, ranges[i], ridge, seed + i * 17);
        if (i > 0)
            plant(canvas, art, mood, ridge, seed + i, 0.035 * i + 0.01, ranges[i].fade, 7 * wide, "pine");
        if (i == 1) plant(canvas, art, mood, ridge, seed + 5, 0.11, 0.25, 2, "pagoda");
        paintMist(canvas, mood, ranges[i].base - 0.02, 0.12, seed + i * 5, 0.85);
    }
    if (river) paintWater(canvas, mood, 0.78, seed, sunX);
    if (river) paintMist(canvas, mood, 0.79, 0.06, seed + 77, 0.8);
    const Range near{1.02, river ? 0.16 : 0.26, 0, wide + 1};
    const std::vector<double> bank = ridgeOf(canvas, near, seed + 99, 1);
    paintRange(canvas, mood, {1.02, 0.5, 0, wide}, bank, seed + 98);
    plant(canvas, art, mood, bank, seed + 13, 0.15, 0, 4 * wide, "pine");
    Brush brush(canvas, art);
    const double h = canvas.height();
    if (river) {
        brush.place(canvas.width() * 0.36, h * 0.80, h * 0.10);
        brush.draw("boat");
    }
    if (words.has("city")) {
        brush.place(canvas.width() / 2.0 - h * 0.30, h * 0.36, h * 0.60);
        brush.draw("palace");
    }
    if (words.has("camp"))
        for (const double at : {0.12, 0.32, 0.66, 0.84}) {
            brush.place(canvas.width() * at - h * 0.1, h * (0.68 + 0.05 * std::abs(at - 0.5)), h * 0.20);
            brush.draw("tent");
        }
    darkenEdges(canvas, 0.5);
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

struct Soil {
    const char* word;
    Colour low, mid, high;
    double coarse;
};

constexpr Soil kSoils[] = {
    {"grass", rgb(0x4c6a34), rgb(0x6f8a43), rgb(0x9aa95a), 1},
    {"earth", rgb(0x7a5a3a), rgb(0x9c7a4e), rgb(0xc0a070), 1},
    {"sand", rgb(0xb08f5c), rgb(0xcfb27c), rgb(0xe8d3a2), 0.6},
    {"snow", rgb(0xa9bccb), rgb(0xd3dfe6), rgb(0xf5f9fa), 0.5},
    {"stone", rgb(0x5b5a58), rgb(0x7f7d76), rgb(0xa7a499), 1.4},
    {"water", rgb(0x1c4a5e), rgb(0x327288), rgb(0x6fb0b6), 0.8},
};

const Soil& soilOf(const Words& words) {
    for (const Soil& soil : kSoils)
        if (words.has(soil.word)) return soil;
    return kSoils[0];
}

}  // namespace

// Seen from above: soil with patches, blades and pebbles; "road" lets a beaten track cross it.
void paintGround(Canvas& canvas, const Request& request, const Art& art) {
    const Soil& soil = soilOf(request.words);
    const Soil& track = kSoils[1];
    const uint32_t seed = seedOf(request.name);
    const bool road = request.words.has("road");
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const double patch = roughNoise(x / 130.0, y / 90.0, 5, seed);
            const double blades =
                noise(x / 1.7, y / 4.5, seed + 1) * 0.6 + noise(x / 5.0, y / 3.0, seed + 2) * 0.4;
            double value = patch * 0.8 + (blades - 0.5) * 0.42 * soil.coarse + 0.1;
            Colour colour = value < 0.5 ? mix(soil.low, soil.mid, ease(0.2, 0.5, value))
                                        : mix(soil.mid, soil.high, ease(0.5, 0.85, value));
            if (road) {
                const double middle = canvas.height() * (0.5 + 0.12 * std::sin(x / 210.0 + seed % 7));
                const double off = std::abs(y - middle) / (canvas.height() * 0.11) + (patch - 0.5) * 1.2;
                const Colour beaten = mix(track.low, track.high, 0.3 + (blades - 0.5) * 0.4 + patch * 0.3);
                colour = mix(colour, mix(beaten, track.low, ease(0.6, 1.05, off)), ease(1.15, 0.85, off));
            }
            canvas.blend(x, y, colour);
        }
    canvas.touched();
    if (soil.coarse < 0.9) return;
    Brush brush(canvas, art);
    Dice dice(seed);
    const int things = canvas.width() * canvas.height() / 16000;
    for (int i = 0; i < things; ++i) {
        const double size = dice.between(8, 22);
        brush.place(dice.between(0, canvas.width()), dice.between(0, canvas.height()), size);
        brush.draw(dice.roll() < 0.5 ? "pebble" : "tuft");
    }
}

void paintBuilding(Canvas& canvas, const Request& request, const Art& art) {
    Words words = request.words;
    const std::string drawing = words.shift();
    Brush brush(canvas, art);
    const double size = std::min(canvas.width(), canvas.height());
    brush.place((canvas.width() - size) / 2, canvas.height() - size, size);
    brush.draw("ground.shadow");
    brush.draw(drawing, {{"banner", materialOf(words, "lacquer")}});
}

}  // namespace paint
