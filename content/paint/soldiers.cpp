// Soldiers in parts that can be moved.
#include <algorithm>
#include <cmath>

#include "content/paint/painter.h"

namespace paint {
namespace {

// A part, the point it turns round, and how far it swings.
struct Limb {
    const char* name;
    double x, y;
    double walk;    // degrees to either side
    double strike;  // degrees at the height of a blow
};

// From back to front.
constexpr Limb kSoldier[] = {
    {"leg.back", 46, 66, -30, -14}, {"arm.back", 42, 48, 26, 20},  {"cape", 42, 46, 5, 12},
    {"leg.front", 54, 66, 30, 18},  {"torso", 50, 64, 0, 8},       {"head", 50, 42, 1.5, 6},
    {"weapon", 58, 50, -8, 62},     {"arm.front", 58, 50, -8, 62},
};

constexpr Limb kHorse[] = {
    {"horse.leg.2", 30, 70, 32, 8},  {"horse.leg.4", 68, 70, -32, -8}, {"horse.tail", 18, 56, 10, 6},
    {"horse.leg.1", 24, 70, -32, 8}, {"horse.leg.3", 62, 70, 32, -8},  {"horse.body", 46, 62, 1, 4},
};

Dress uniformOf(const Words& words) {
    const std::string cloth = materialOf(words, "lacquer");
    return {{"cloth", cloth == "lacquer" ? "cloth" : cloth},
            {"plume", cloth == "lacquer" ? "red" : cloth},
            {"skin", words.value("skin", "skin.1")},
            {"metal", words.value("metal", "steel")},
            {"body", words.value("coat", "body")}};
}

std::string limbDrawing(const Art& art, const Words& words, const std::string& limb) {
    if (limb == "weapon") return "soldier." + words.value("weapon", "spear");
    const std::string behind = "soldier." + limb + ".away";
    if (words.has("away") && art.has(behind)) return behind;
    const std::string own = "soldier." + limb + "." + words.value("rank", "foot");
    return art.has(own) ? own : "soldier." + limb;
}

// Plumes and weapons reach beyond the square of the drawings, so that is kept smaller than the picture.
void placeWhole(Brush& brush, const Canvas& canvas) {
    const double size = std::min(canvas.width(), canvas.height()), share = 0.78;
    brush.place((canvas.width() - size * share) / 2, canvas.height() - size * (share + 0.01), size * share);
}

// How far a blow has come: drawn back, then struck, then at rest again. From -1 to 1.
double blowAt(double time) {
    if (time < 0.4) return -time / 0.4;
    if (time < 0.6) return (time - 0.4) / 0.1 - 1;
    return (1 - time) / 0.4;
}

struct Pose {
    double walk = 0, strike = 0;
};

template <size_t N>
void drawLimbs(Brush& brush, const Art& art, const Words& words, const Limb (&limbs)[N], const Pose& pose,
               const cairo_matrix_t& whole) {
    const bool riding = words.has("rider");
    for (const Limb& limb : limbs) {
        const std::string name = limb.name;
        if (riding && name == "leg.back") continue;
        const double angle = limb.walk * pose.walk + limb.strike * pose.strike;
        cairo_matrix_t matrix = whole;
        cairo_matrix_translate(&matrix, limb.x, limb.y);
        cairo_matrix_rotate(&matrix, angle * M_PI / 180);
        cairo_matrix_translate(&matrix, -limb.x, -limb.y);
        brush.setMatrix(matrix);
        brush.draw(limbDrawing(art, words, name), uniformOf(words));
    }
}

}  // namespace

// One part of a soldier, where it is in the whole figure: parts of one size lie on each other in place.
void paintPart(Canvas& canvas, const Request& request, const Art& art) {
    Words words = request.words;
    const std::string limb = words.shift();
    Brush brush(canvas, art);
    placeWhole(brush, canvas);
    brush.draw(limbDrawing(art, words, limb), uniformOf(words));
}

// A whole soldier, facing right; "walk", "strike" and "fall" with frame and frames move him.
void paintFigure(Canvas& canvas, const Request& request, const Art& art) {
    const Words& words = request.words;
    const double time = words.number("frame", 0) / std::max(1.0, words.number("frames", 1));
    const bool walks = words.has("walk");
    Brush brush(canvas, art);
    placeWhole(brush, canvas);
    brush.draw("soldier.shadow");
    const Pose pose{walks ? std::sin(time * 2 * M_PI) : 0, words.has("strike") ? blowAt(time) : 0};
    cairo_matrix_t whole = brush.matrix();
    if (walks) cairo_matrix_translate(&whole, 0, -std::abs(std::cos(time * 2 * M_PI)) * 2.2);
    if (words.has("fall")) {
        cairo_matrix_translate(&whole, 46 + 40 * time, 92);
        cairo_matrix_rotate(&whole, -time * 1.6);
        cairo_matrix_translate(&whole, -46, -92);
    }
    if (words.has("rider")) {
        drawLimbs(brush, art, words, kHorse, pose, whole);
        cairo_matrix_translate(&whole, 8, -14);
        cairo_matrix_scale(&whole, 0.76, 0.76);
        drawLimbs(brush, art, words, kSoldier, {0, pose.strike}, whole);
    } else {
        drawLimbs(brush, art, words, kSoldier, pose, whole);
    }
}

}  // namespace paint
