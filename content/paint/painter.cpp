#include "content/paint/painter.h"

#include "content/paint/lettering.h"

#include <algorithm>
#include <stdexcept>

namespace paint {
namespace {

using Painter = void (*)(Canvas&, const Request&, const Art&);

const std::map<std::string, Painter> kPainters = {
    {"panel", paintPanel},       {"box", paintBox},
    {"frame", paintFrame},       {"button", paintButton},
    {"tab", paintTab},           {"bar", paintBar},
    {"barframe", paintBarFrame}, {"text", paintText},
    {"digits", paintDigits},     {"icon", paintIcon},
    {"drawing", paintDrawing},   {"dot", paintDot},
    {"shade", paintShade},       {"glow", paintGlow},
    {"portrait", paintPortrait}, {"card", paintCard},
    {"figure", paintFigure},     {"part", paintPart},
    {"building", paintBuilding}, {"landscape", paintLandscape},
    {"hall", paintHall},         {"ground", paintGround},
    {"poster", paintPoster},     {"sign", paintSign},
    {"scroll", paintScroll},     {"cardframe", paintCardFrame},
    {"strip", paintStrip},       {"place", paintPlace},
    {"pane", paintPane},         {"leaflet", paintLeaflet},
};

// Words for colours and stuffs, and the material painted for them.
const std::map<std::string, std::string> kMaterials = {
    {"red", "lacquer"},         {"lacquer", "lacquer"}, {"ink", "ink"},     {"dark", "night"},
    {"parchment", "parchment"}, {"paper", "paper"},     {"jade", "jade"},   {"green", "jade"},
    {"gold", "gold"},           {"yellow", "gold"},     {"dusk", "dusk"},   {"blue", "dusk"},
    {"grey", "grey"},           {"wood", "darkwood"},   {"stone", "stone"}, {"purple", "purple"},
    {"orange", "orange"},       {"white", "white"},     {"steel", "steel"}, {"bronze", "bronze"},
    {"black", "black"},         {"cream", "cream"},     {"fire", "fire"},   {"silver", "silver"},
    {"chalk", "chalk"},
};

// As wide as the game with the pictures beside it, at the height of all three.
constexpr int kViewWidth = 1360;

}  // namespace

bool isPictureKind(const std::string& kind) { return kPainters.count(kind) > 0; }

void paintPicture(Canvas& canvas, const Request& request, const Art& art) {
    const auto painter = kPainters.find(request.kind);
    if (painter == kPainters.end()) throw std::runtime_error("no kind of picture is called " + request.kind);
    const double part = request.words.number("part", -1);
    if (part < 0) return painter->second(canvas, request, art);
    // Each picture cuts its own part out of the whole, so that nobody sees where they meet.
    Canvas view(kViewWidth, canvas.height());
    painter->second(view, request, art);
    const int hidden = kViewWidth - canvas.width();
    canvas.draw(view, part == 1 ? 0 : part == 2 ? -hidden : -hidden / 2, 0);
}

std::string materialOf(const Words& words, const std::string& otherwise) {
    for (const std::string& word : words.plain()) {
        const auto found = kMaterials.find(word);
        if (found != kMaterials.end()) return found->second;
    }
    return otherwise;
}

double fittingSize(const std::string& text, double width, double height) {
    constexpr double kSample = 100;
    const TextBox box = measure(text, kSample);
    return std::min(height, kSample * width / std::max(1.0, box.width));
}

}  // namespace paint
