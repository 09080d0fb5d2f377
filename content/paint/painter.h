// Paints game art from a name, a size and a few words: the kinds are listed in README.md.
#pragma once

#include <string>

#include "content/paint/brush.h"
#include "content/paint/words.h"

namespace paint {

struct Request {
    std::string name;  // seeds whatever the words leave open, so that equal words still give different faces
    std::string kind;
    int width = 0, height = 0;
    Words words;
};

bool isPictureKind(const std::string& kind);
void paintPicture(Canvas& canvas, const Request& request, const Art& art);

// The families of kinds, each in its own source file.
void paintPanel(Canvas& canvas, const Request& request, const Art& art);
void paintLeaflet(Canvas& canvas, const Request& request, const Art& art);
void paintBox(Canvas& canvas, const Request& request, const Art& art);
void paintPane(Canvas& canvas, const Request& request, const Art& art);
void paintFrame(Canvas& canvas, const Request& request, const Art& art);
void paintCardFrame(Canvas& canvas, const Request& request, const Art& art);
void paintScroll(Canvas& canvas, const Request& request, const Art& art);
void paintButton(Canvas& canvas, const Request& request, const Art& art);
void paintTab(Canvas& canvas, const Request& request, const Art& art);
void paintBar(Canvas& canvas, const Request& request, const Art& art);
void paintBarFrame(Canvas& canvas, const Request& request, const Art& art);
void paintText(Canvas& canvas, const Request& request, const Art& art);
void paintDigits(Canvas& canvas, const Request& request, const Art& art);
void paintIcon(Canvas& canvas, const Request& request, const Art& art);
void paintDrawing(Canvas& canvas, const Request& request, const Art& art);
void paintDot(Canvas& canvas, const Request& request, const Art& art);
void paintShade(Canvas& canvas, const Request& request, const Art& art);
void paintGlow(Canvas& canvas, const Request& request, const Art& art);
void paintPortrait(Canvas& canvas, const Request& request, const Art& art);
void paintCard(Canvas& canvas, const Request& request, const Art& art);
void paintFigure(Canvas& canvas, const Request& request, const Art& art);
void paintPart(Canvas& canvas, const Request& request, const Art& art);
void paintBuilding(Canvas& canvas, const Request& request, const Art& art);
void paintPlace(Canvas& canvas, const Request& request, const Art& art);
void paintLandscape(Canvas& canvas, const Request& request, const Art& art);
void paintHall(Canvas& canvas, const Request& request, const Art& art);
void paintGround(Canvas& canvas, const Request& request, const Art& art);
void paintPoster(Canvas& canvas, const Request& request, const Art& art);
void paintSign(Canvas& canvas, const Request& request, const Art& art);
void paintStrip(Canvas& canvas, const Request& request, const Art& art);

// Head and shoulders of the person whom the request's words describe; the chest goes on below the square.
void paintPerson(Canvas& canvas, const Request& request, const Art& art, double x, double y, double size);

// What that person wears, and how he looks: the same on card and field.
Dress dressOfPerson(const Request& request, const Art& art);

// The material that a colour word stands for: "red" is lacquer, "paper" is parchment.
std::string materialOf(const Words& words, const std::string& otherwise);
// The largest lettering of the text that fits a box.
double fittingSize(const std::string& text, double width, double height);

}  // namespace paint
