// Pictures that greet the player: a landscape, the game's heroes before it, and its name above them.

#include "content/paint/painter.h"

namespace paint {
namespace {

// In shares of the picture's height, from its middle; the first stands behind the others.
struct Hero {
    const char* words;
    double x, size;
};

constexpr Hero kThree[] = {
    {"seed=fox helmet armour fierce bearded green bronze", -0.4, 0.42},
    {"seed=crane woman armour blue iron", 0.4, 0.42},
    {"seed=tiger helmet armour longbeard fierce red golden", 0, 0.52},
};
constexpr Hero kTwo[] = {
    {"seed=tiger helmet armour longbeard fierce red golden", -0.435, 0.37},
    {"seed=crane woman armour blue iron", 0.435, 0.36},
};

void paintHeroes(Canvas& canvas, const Art& art, const Hero* heroes, int count) {
    for (const Hero* hero = heroes; hero != heroes + count; ++hero) {
        const double size = hero->size * canvas.height();
        paintPerson(canvas, {"hero", "", 0, 0, Words(hero->words)}, art,
                    canvas.width() / 2.0 + hero->x * canvas.height() - size / 2, canvas.height() - size * 1.1,
                    size);
    }
}

// Gold with a broad dark edge: readable over anything.
void writeName(Brush& brush, const std::string& text, double x, double y, double size) {
    brush.write(text, x, y, size, "ink", size * 0.13);
    brush.write(text, x, y, size, "gold", size * 0.03);
}

}  // namespace

// "three" or "two" heroes; the quoted text is the game's name.
void paintPoster(Canvas& canvas, const Request& request, const Art& art) {
    paintLandscape(canvas, request, art);
    if (request.words.has("three")) paintHeroes(canvas, art, kThree, 3);
    if (request.words.has("two")) paintHeroes(canvas, art, kTwo, 2);
    if (request.words.text().empty()) return;
    // On a canvas as large as the picture, so that its shadow has room.
    Canvas name(canvas.width(), canvas.height());
    const double high = canvas.height() * request.words.number("name", 0.3), wide = high * 2.4;
    Brush brush(name, art);
    brush.fitDrawing("crest", (canvas.width() - wide) / 2, canvas.height() * 0.03, wide, high);
    brush.draw("crest");
    brush.pixels();
    writeName(brush, request.words.text(), canvas.width() / 2.0, canvas.height() * 0.03 + high / 2,
              high * 0.6);
    castShadow(canvas, name, 0, 6, 9, rgb(0x080406, 0.7));
    canvas.draw(name, 0, 0);
}

// A drawing that carries a text.
void paintSign(Canvas& canvas, const Request& request, const Art& art) {
    Words words = request.words;
    const std::string drawing = words.shift();
    Brush brush(canvas, art);
    brush.fitDrawing(drawing, 2, 2, canvas.width() - 4, canvas.height() - 4);
    brush.draw(drawing, {{"banner", words.value("dye", "banner")}});
    brush.pixels();
    const double height = canvas.height() * words.number("letters", 0.4);
    const double size = fittingSize(words.text(), canvas.width() * words.number("width", 0.72), height);
    brush.write(words.text(), canvas.width() * words.number("x", 0.5),
                canvas.height() * words.number("at", 0.5), size, materialOf(words, "gold"),
                std::max(1.0, size * 0.08));
}

}  // namespace paint
