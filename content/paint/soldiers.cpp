// Soldiers in parts that can be moved.
#include <algorithm>
#include <cmath>
#include <vector>

#include "content/paint/painter.h"

namespace paint {
namespace {

// A part, the point it turns round, and how it moves.
struct Limb {
    // Completed to the name of a drawing: drawLimbs ends up with "soldier." before it, drawMachine
    // with the name of the machine or beast.
    const char* name;
    // In the coordinates of the drawing, before the matrix of the whole figure is applied.
    double x, y;
    // Multiplied by Phase::walk, so limbs with opposite signs swing against each other. Positive
    // angles turn clockwise as long as the figure is not mirrored.
    double walk;        // degrees to either side
    double strike;      // degrees at the height of a blow
    // Multiplied by Phase::strike, so it also goes backwards while the blow is drawn back.
    // drawLimbs passes 0 instead and leaves this to drawMachine.
    double thrust = 0;  // forwards then
    double roll = 0;    // degrees in one round of steps
};

// From back to front.
constexpr Limb kSoldier[] = {
    {"leg.back", 46, 66, -30, -14}, {"arm.back", 42, 48, 26, 20}, {"cape", 42, 46, 5, 12},
    {"leg.front", 54, 66, 30, 18},  {"torso", 50, 64, 0, 8},      {"shield", 44, 52, 5, -14},
    {"head", 50, 42, 1.5, 6},       {"weapon", 58, 50, -8, 62},   {"arm.front", 58, 50, -8, 62},
};

constexpr Limb kHorse[] = {
    {"horse.leg.2", 30, 70, 32, 8},  {"horse.leg.4", 68, 70, -32, -8}, {"horse.tail", 18, 56, 10, 6},
    {"horse.leg.1", 24, 70, -32, 8}, {"horse.leg.3", 62, 70, 32, -8},  {"horse.body", 46, 62, 1, 4},
};

constexpr Limb kTiger[] = {
    {"leg.1", 22, 60, 30, 24},   {"leg.3", 63, 60, -30, -46}, {"tail", 14, 54, 14, -30},
    {"body", 44, 60, 2, -6},     {"leg.2", 32, 62, -30, 30},  {"leg.4", 72, 62, 30, -60},
    {"head", 78, 42, 3, -12, 3},
};

// Stone and arm share their pivot and their angles, so the stone rides on the arm until
// drawMachine leaves it out. Change both together.
constexpr Limb kCatapult[] = {
    {"wheel.1", 22, 82, 0, 0, 0, 90}, {"frame", 50, 78, 1, 2}, {"stone", 46, 42, 1, 96},
    {"arm", 46, 42, 1, 96},           {"pin", 46, 42, 0, 0},   {"wheel.2", 76, 82, 0, 0, 0, 90},
};

constexpr Limb kRam[] = {
    {"log", 50, 20, 1, 0, 20},        {"frame", 50, 80, 1, 0},          {"roof", 50, 80, 1, 0},
    {"wheel.1", 24, 84, 0, 0, 0, 90}, {"wheel.2", 76, 84, 0, 0, 0, 90},
};

// Maps the materials named in the drawings to those this soldier wears. "lacquer" stands for cloth
// that was not chosen: the cloth then keeps its own material and the plume turns red, while the
// banner is lacquer.
Dress uniformOf(const Art& art, const Words& words) {
    const std::string cloth = materialOf(words, "lacquer");
    if (words.value("rank") == "general") {
        Dress own = dressOfPerson({"", "", 0, 0, words}, art);
        own["banner"] = own["cloth"];
        own["body"] = words.value("coat", "body");
        return own;
    }
    // The first match wins: a woman has the pale skin unless she is also "redface" or "dark".
    const char* skin = words.has("redface")                      ? "skin.red"
                       : words.has("dark")                       ? "skin.4"
                       : words.has("pale") || words.has("woman") ? "skin.3"
                                                                 : "skin.1";
    return {{"cloth", cloth == "lacquer" ? "cloth" : cloth},
            {"banner", cloth},
            {"plume", cloth == "lacquer" ? "red" : cloth},
            {"skin", skin},
            {"hair", words.has("old") ? "hair.3" : "hair.1"},
            {"metal", words.value("metal", "steel")},
            {"body", words.value("coat", "body")}};
}

// The first of the words that names such a drawing.
std::string chosen(const Art& art, const Words& words, const std::string& start, const char* otherwise) {
    // The order of the words decides when several of them name a drawing. The fallback is returned
    // without asking whether it exists.
    for (const std::string& word : words.plain())
        if (art.has(start + word)) return start + word;
    return otherwise;
}

struct Phase {
    // Strike is negative while the blow is drawn back and positive once it lands; blowAt gives its
    // course.
    double walk = 0, strike = 0;  // from -1 to 1
    double round = 0, fall = 0;   // from 0 to 1
};

// What is drawn for a limb, one upon the other.
std::vector<std::string> drawingsOf(const Art& art, const Words& words, const std::string& limb,
                                    const Phase& phase) {
    const bool away = words.has("away");
    if (limb == "head") {
        const std::string hat =
            chosen(art, words, "soldier.hat.", words.has("woman") ? "soldier.hat.bun" : "soldier.hat.helmet");
        // From behind, beards and marks are left out, and a hat without a drawing of its back is
        // shown as from the front.
        if (away) return {"soldier.face.away", art.has(hat + ".away") ? hat + ".away" : hat};
        std::vector<std::string> head{"soldier.face"};
        for (const char* family : {"soldier.beard.", "soldier.mark."}) {
            const std::string own = chosen(art, words, family, "");
            if (!own.empty()) head.push_back(own);
        }
        head.push_back(hat);
        return head;
    }
    if (limb == "weapon") {
        const std::string weapon = words.value("weapon", "spear");
        // The javelin has left the hand: with blowAt this lasts from about 0.53 to 0.88 of the
        // time, after which it is back for the next throw.
        if (weapon == "javelin" && phase.strike > 0.3) return {};
        return {"soldier." + weapon + (weapon == "bow" && phase.strike < -0.3 ? ".drawn" : "")};
    }
    const std::string plain = "soldier." + limb;
    const std::string ranked = plain + "." + words.value("rank", "foot");
    // A drawing named by a word comes first, then the one for the rank, then the plain one:
    // "soldier.torso.foot" before "soldier.torso" if no rank is given.
    const std::string own = chosen(art, words, plain + ".", art.has(ranked) ? ranked.c_str() : plain.c_str());
    return {own};
}

void drawLimb(Brush& brush, const Art& art, const Words& words, const std::string& limb, const Phase& phase) {
    Dress dress = uniformOf(art, words);
    // The metal chosen for the armour must not colour the weapon.
    if (limb == "weapon") dress["metal"] = "steel";
    for (const std::string& drawing : drawingsOf(art, words, limb, phase)) brush.draw(drawing, dress);
}

// Plumes and weapons reach beyond the square of the drawings, so that is kept smaller than the picture.
void placeWhole(Brush& brush, const Canvas& canvas, const Words& words) {
    // On a canvas of 100 by 100 the square is 78 wide and starts at 11 across and 21 down, which
    // leaves 1 below the feet and 21 above the head.
    constexpr double share = 0.78;
    const double size = std::min(canvas.width(), canvas.height()) * words.number("size", 1);
    brush.place((canvas.width() - size * share) / 2, canvas.height() - size * (share + 0.01), size * share);
}

// How far a blow has come: drawn back, then struck, then at rest again. From -1 to 1.
double blowAt(double time) {
    // The three pieces meet at -1 when time is 0.4 and at 1 when it is 0.6, so nothing jumps if a
    // bound is moved together with its neighbour. The blow itself takes a fifth of the time.
    if (time < 0.4) return -time / 0.4;
    if (time < 0.6) return (time - 0.4) / 0.1 - 1;
    return (1 - time) / 0.4;
}

// Cairo applies the last call to the points first: the pivot goes to the origin, the limb turns
// there, then it goes back, shifted by forwards. The matrix is a copy, so the caller can start
// each limb from the same one.
cairo_matrix_t moved(cairo_matrix_t matrix, const Limb& limb, double angle, double forwards) {
    cairo_matrix_translate(&matrix, limb.x + forwards, limb.y);
    cairo_matrix_rotate(&matrix, angle * M_PI / 180);
    cairo_matrix_translate(&matrix, -limb.x, -limb.y);
    return matrix;
}

template <size_t N>
void drawLimbs(Brush& brush, const Art& art, const Words& words, const Limb (&limbs)[N], const Phase& phase,
               const cairo_matrix_t& whole) {
    const bool riding = words.has("rider"), shoots = words.value("weapon", "") == "bow";
    for (const Limb& limb : limbs) {
        const std::string name = limb.name;
        // The rider's far leg is hidden by the horse. The horse's own legs have other names and
        // pass this test.
        if (riding && name == "leg.back") continue;
        // A bow is held out, not swung.
        const bool holds = shoots && (name == "weapon" || name == "arm.front");
        // The absolute value tilts bow and arm the same way while drawing and loosing, by at most
        // 14 degrees.
        const double strike = holds ? -14 * std::abs(phase.strike) : limb.strike * phase.strike;
        brush.setMatrix(moved(whole, limb, limb.walk * phase.walk + strike, 0));
        drawLimb(brush, art, words, name, phase);
    }
}

// What has no clothes to choose. Engines fall to pieces.
template <size_t N>
void drawMachine(Brush& brush, const Art& art, const Words& words, const std::string& name,
                 const Limb (&limbs)[N], const Phase& phase, cairo_matrix_t whole) {
    const bool beast = name == "tiger";
    int side = 1;
    for (const Limb& limb : limbs) {
        const std::string drawing = name + "." + limb.name;
        if (drawing == "catapult.stone" && phase.strike > 0.2) continue;
        // An engine is drawn back by no more than 0.12 of its blow, so the catapult's arm goes
        // back 11.5 degrees before it swings 96. A tiger draws back fully.
        double angle = limb.walk * phase.walk + limb.strike * std::max(phase.strike, beast ? -1 : -0.12) +
                       limb.roll * phase.round;
        cairo_matrix_t matrix = whole;
        if (!beast) {
            // The pieces go to either side by turns, in the order of the table. One with its pivot
            // at 42 ends 10 aside, 25 lower and turned by 34 degrees, as higher pieces have
            // further to fall.
            angle += side * 34 * phase.fall;
            cairo_matrix_translate(&matrix, side * 10 * phase.fall, (92 - limb.y) * 0.5 * phase.fall);
            side = -side;
        }
        brush.setMatrix(moved(matrix, limb, angle, limb.thrust * phase.strike));
        brush.draw(drawing, uniformOf(art, words));
    }
}

}  // namespace

// One part of a soldier, where it is in the whole figure: parts of one size lie on each other in place.
void paintPart(Canvas& canvas, const Request& request, const Art& art) {
    // A copy, because shift takes the name of the part away and leaves the words that describe the
    // soldier.
    Words words = request.words;
    const std::string limb = words.shift();
    Brush brush(canvas, art);
    placeWhole(brush, canvas, words);
    drawLimb(brush, art, words, limb, {});
}

// Whoever fights, facing right, or left when he goes "away"; "walk", "strike" and "fall" with frame and
// frames move him.
void paintFigure(Canvas& canvas, const Request& request, const Art& art) {
    const Words& words = request.words;
    // With 8 frames counted from 0, time runs from 0 to 0.875, so a round does not show its first
    // picture twice.
    const double time = words.number("frame", 0) / std::max(1.0, words.number("frames", 1));
    const bool walks = words.has("walk"), machine = words.has("catapult") || words.has("ram");
    Brush brush(canvas, art);
    placeWhole(brush, canvas, words);
    if (words.has("away")) {
        const cairo_matrix_t mirror{-1, 0, 0, 1, static_cast<double>(canvas.width()), 0};
        cairo_matrix_t whole = brush.matrix();
        // The figure is placed first and then flipped in canvas pixels, where x becomes width - x.
        // In the other order the mirror would work in the units of the drawing.
        cairo_matrix_multiply(&whole, &whole, &mirror);
        brush.setMatrix(whole);
    }
    // Drawn before any movement is added, so the shadow stays on the ground while the figure bobs,
    // leaps or falls.
    brush.draw("soldier.shadow");
    Phase phase;
    phase.strike = words.has("strike") ? blowAt(time) : 0;
    phase.fall = words.has("fall") ? time : 0;
    if (walks) phase.walk = std::sin(time * 2 * M_PI);
    if (walks) phase.round = time;
    cairo_matrix_t whole = brush.matrix();
    // Highest when the legs pass each other, at 0 and 0.5, and lowest when they are spread, at
    // 0.25 and 0.75. Engines roll, so they do not bob.
    if (walks && !machine) cairo_matrix_translate(&whole, 0, -std::abs(std::cos(time * 2 * M_PI)) * 2.2);
    if (phase.fall > 0 && !machine) {
        // Tips the figure backwards round a point at its feet, 46 across and 92 down, which slides
        // forwards meanwhile. At half time it has moved 20 and turned 0.8 radians, about 46
        // degrees. Engines break up in drawMachine instead.
        cairo_matrix_translate(&whole, 46 + 40 * time, 92);
        cairo_matrix_rotate(&whole, -time * 1.6);
        cairo_matrix_translate(&whole, -46, -92);
    }
    if (words.has("tiger")) {
        // He leaps at them.
        const double leap = std::max(phase.strike, 0.0);
        cairo_matrix_translate(&whole, 12 * leap, -8 * leap);
        drawMachine(brush, art, words, "tiger", kTiger, phase, whole);
    } else if (words.has("catapult")) {
        drawMachine(brush, art, words, "catapult", kCatapult, phase, whole);
    } else if (words.has("ram")) {
        drawMachine(brush, art, words, "ram", kRam, phase, whole);
    } else if (words.has("rider")) {
        drawLimbs(brush, art, words, kHorse, phase, whole);
        // Builds on the horse's matrix, so the rider shares its bobbing and falling. Points are
        // scaled before they are shifted: the head's pivot at 50, 42 comes to 46, 17.9. His walk
        // is 0, since the horse does the walking.
        cairo_matrix_translate(&whole, 8, -14);
        cairo_matrix_scale(&whole, 0.76, 0.76);
        drawLimbs(brush, art, words, kSoldier, {0, phase.strike}, whole);
    } else {
        drawLimbs(brush, art, words, kSoldier, phase, whole);
    }
}

}  // namespace paint
