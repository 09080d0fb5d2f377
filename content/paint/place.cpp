// A building that one can enter, with its name on a board before it.
#include <algorithm>

#include "content/paint/lettering.h"
#include "content/paint/painter.h"

namespace paint {
namespace {

void paintBoard(Canvas& canvas, const Art& art, const std::string& name, double height) {
    const double size = fittingSize(name, canvas.width() * 0.84, height * 0.66);
    const double width = std::min(canvas.width() - 2.0, measure(name, size).width + height * 1.1);
    const double x = (canvas.width() - width) / 2, y = canvas.height() - height - 1;
    const struct {
        const char* material;
        double inset, bevel;
    } layers[] = {{"gold", 0, 2}, {"lacquer", 2, 3}};
    Brush brush(canvas, art);
    for (const auto& [material, inset, bevel] : layers) {
        Shape board{material, roundedBox(x + inset, y + inset, width - 2 * inset, height - 2 * inset, 5)};
        board.bevel = bevel;
        board.line = 1;
        brush.draw(board);
    }
    brush.write(name, canvas.width() / 2.0, y + height / 2, size, "cream", 1.2);
}

}  // namespace

void paintPlace(Canvas& canvas, const Request& request, const Art& art) {
    Words words = request.words;
    const std::string drawing = words.shift();
    const double board = words.text().empty() ? 0 : words.number("board", 28);
    const double width = canvas.width(), floor = canvas.height() - board * 0.72;
    Canvas building(canvas.width(), canvas.height());
    Brush brush(building, art);
    brush.fitDrawing(drawing, width * 0.04, 3, width * 0.92, floor - 6, true);
    brush.draw(drawing, {{"banner", materialOf(words, "lacquer")}});
    castShadow(canvas, building, width * 0.02, 5, 6, rgb(0x1a1408, 0.55));
    canvas.draw(building, 0, 0);
    if (board > 0) paintBoard(canvas, art, words.text(), board);
}

}  // namespace paint
