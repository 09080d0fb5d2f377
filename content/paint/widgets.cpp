// What windows are made of: panels, boxes, buttons, bars, lettering.
#include <algorithm>
#include <cmath>
#include <sstream>

#include "content/paint/lettering.h"
#include "content/paint/noise.h"
#include "content/paint/painter.h"

namespace paint {
namespace {

struct Box {
    double x, y, width, height;
    // A negative value lets the box grow on all sides. Nothing is clamped, so more than half the
    // width or height gives a negative size.
    Box inset(double by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
};

Box wholeOf(const Canvas& canvas) { return {0, 0, double(canvas.width()), double(canvas.height())}; }

Shape boxShape(const std::string& material, const Box& box, double corner, double bevel, double line) {
    Shape shape;
    shape.material = material;
    shape.path = roundedBox(box.x, box.y, box.width, box.height, corner);
    shape.bevel = bevel;
    shape.line = line;
    return shape;
}

// The line runs along the edge of the box, half of its width to either side. The bevel is half the
// width, so it rises to a ridge in the middle.
Shape lineShape(const std::string& material, const Box& box, double corner, double width) {
    Shape shape = boxShape(material, box, corner, width / 2, 0);
    shape.stroke = width;
    return shape;
}

// The shadow that a raised border throws on the field it surrounds.
void sink(Brush& brush, const Box& field, double corner, double depth, double strength) {
    // Lowered by 0.3 of its depth, as if the light came from above: before it is softened, a
    // shadow 10 deep reaches 8 into the field at the top and 2 at the bottom. Draw it after the
    // field, or the field covers it.
    Shape shadow =
        lineShape("black", {field.x, field.y + depth * 0.3, field.width, field.height}, corner, depth);
    shadow.soft = depth;
    shadow.alpha = strength;
    shadow.inside = true;
    brush.draw(shadow);
}

// Leaves a path for the caller to fill or stroke. Cairo joins each arc to the next with a straight
// line, which makes the sides.
void traceRounded(cairo_t* pen, const Box& box, double r) {
    cairo_new_path(pen);
    cairo_arc(pen, box.x + r, box.y + r, r, M_PI, 1.5 * M_PI);
    cairo_arc(pen, box.x + box.width - r, box.y + r, r, 1.5 * M_PI, 2 * M_PI);
    cairo_arc(pen, box.x + box.width - r, box.y + box.height - r, r, 0, M_PI / 2);
    cairo_arc(pen, box.x + r, box.y + box.height - r, r, M_PI / 2, M_PI);
    cairo_close_path(pen);
}

// A box whose corners are cut out by quarters of circles.
void traceNotched(cairo_t* pen, const Box& box, double r) {
    const double right = box.x + box.width, bottom = box.y + box.height;
    cairo_new_path(pen);
    // The centres are the corners themselves and the arcs run the negative way round, so they
    // bulge into the box. The path still goes round clockwise, from below the upper left corner.
    cairo_arc_negative(pen, box.x, box.y, r, M_PI / 2, 0);
    cairo_arc_negative(pen, right, box.y, r, M_PI, M_PI / 2);
    cairo_arc_negative(pen, right, bottom, r, 1.5 * M_PI, M_PI);
    cairo_arc_negative(pen, box.x, bottom, r, 2 * M_PI, 1.5 * M_PI);
    cairo_close_path(pen);
}

void shadowUnder(Canvas& canvas, const Box& box, double corner, double depth) {
    // The shadow is cast from a shape on a canvas of its own. Call this before the box is drawn,
    // so that the box covers the middle of the shadow.
    Canvas shape(canvas.width(), canvas.height());
    cairo_t* pen = shape.pen();
    traceRounded(pen, box, corner);
    cairo_fill(pen);
    castShadow(canvas, shape, 0, depth * 0.6, static_cast<int>(std::ceil(depth / 2)), rgb(0x080406, 0.6));
}

// One drawing in all four corners, turned to face the middle.
void corners(Brush& brush, const Box& box, double size, const std::string& drawing) {
    for (int i = 0; i < 4; ++i) {
        // The lowest bit of i means right, the next one bottom. Negative scales mirror the
        // drawing, which is therefore made for the upper left corner, and its 100 units become
        // size pixels towards the middle.
        const double x = i % 2 ? box.x + box.width : box.x, y = i / 2 ? box.y + box.height : box.y;
        const double sx = i % 2 ? -size / 100 : size / 100, sy = i / 2 ? -size / 100 : size / 100;
        cairo_matrix_t matrix;
        cairo_matrix_init(&matrix, sx, 0, 0, sy, x, y);
        brush.setMatrix(matrix);
        brush.draw(drawing);
    }
    // Back to pixels: the matrix of the last corner would otherwise distort whatever is drawn
    // next.
    brush.pixels();
}

// Light lettering on dark ground, dark on light.
std::string letteringOn(const std::string& material) {
    // The answer "ink" also tells paintPane that its ground is light, so a material added here
    // changes the colours and lines of panes too.
    return material == "parchment" || material == "paper" || material == "cream" || material == "white" ||
                   material == "gold"
               ? "ink"
               : "cream";
}

void label(Brush& brush, const Box& box, const Words& words, const std::string& ground, double height) {
    // Callers may pass requests without text and need not ask first.
    if (words.text().empty()) return;
    const std::string material = words.value("letters", letteringOn(ground));
    // The height is the size wished for; long text is made smaller to stay within 82 percent of
    // the box.
    const double size = fittingSize(words.text(), box.width * 0.82, height);
    // Light lettering gets an outline of 7 percent of its size but at least 1, so 2.1 at size 30.
    // Ink gets none.
    brush.write(words.text(), box.x + box.width / 2, box.y + box.height / 2, size, material,
                material == "ink" ? 0 : std::max(1.0, size * 0.07));
}

// A lacquered plate with a gold line, for a title or a caption.
void plaque(Brush& brush, const Box& plate, const Words& words) {
    brush.draw(boxShape("lacquer", plate, plate.height * 0.3, plate.height * 0.2, 1.5));
    brush.draw(lineShape("gold", plate.inset(plate.height * 0.09), plate.height * 0.24, plate.height * 0.05));
    label(brush, plate, words, "lacquer", plate.height * 0.56);
}

// Border of lacquered wood with a gold line, round a field of the asked material.
void bordered(Canvas& canvas, Brush& brush, const Request& request, double border, bool filled) {
    const std::string field = materialOf(request.words, "parchment");
    // A lacquer field gets a dark wooden rim, as a rim of the same material would not stand out
    // from it.
    const std::string rim = request.words.value("rim", field == "lacquer" ? "darkwood" : "lacquer");
    const double depth = border * 0.5, corner = border * 0.9;
    Box box = wholeOf(canvas).inset(depth);
    // The box ends a little higher to leave room for its shadow. With a border of 18 there are 9
    // pixels free above and 13.5 below.
    box.height -= depth * 0.5;
    if (filled) {
        shadowUnder(canvas, box, corner, depth);
        brush.draw(boxShape(rim, box, corner, border * 0.45, std::max(1.0, border * 0.12)));
        // The field covers the middle of the rim's box, which leaves a rim 0.8 of the border wide.
        // The order is shadow, rim, field and then the shadow on the field.
        const Box inner = box.inset(border * 0.8);
        brush.draw(boxShape(field, inner, corner * 0.5, 2, std::max(1.0, border * 0.1)));
        sink(brush, inner, corner * 0.5, border, 0.55);
    } else {
        Shape edge = lineShape(rim, box.inset(border * 0.4), corner, border * 0.8);
        edge.line = std::max(1.0, border * 0.1);
        brush.draw(edge);
    }
    // Runs close to the middle of the rim, 0.42 of the border from the outside where the rim is
    // 0.8 wide. It comes last so that neither rim nor shadow covers it.
    Shape gold = lineShape("gold", box.inset(border * 0.42), corner * 0.7, std::max(1.5, border * 0.2));
    gold.line = std::max(0.6, border * 0.06);
    brush.draw(gold);
}

double borderOf(const Canvas& canvas, const Words& words, double share, double most) {
    // A border given in the words is taken as it is. Otherwise it is a share of the shorter side,
    // kept between 3 and most: a panel of 600 by 400 would get 24 and is held to 18.
    return words.number("border", std::clamp(std::min(canvas.width(), canvas.height()) * share, 3.0, most));
}

}  // namespace

void paintPanel(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const double border = borderOf(canvas, request.words, 0.06, 18);
    bordered(canvas, brush, request, border, true);
    // The corner drawings start a third of the border inside the edge, so they lie over the rim
    // and must be drawn after it.
    const Box box = wholeOf(canvas).inset(border * 0.35);
    if (!request.words.has("plain")) corners(brush, box, border * 3.4, "corner");
    const std::string& title = request.words.text();
    if (title.empty()) return;
    const double height = std::min(canvas.height() * 0.16, 54.0);
    // The same 0.56 of the height that plaque uses for its lettering, so that the plate is
    // measured for the size that will be written.
    const double size = height * 0.56;
    // The plate grows with the title up to 80 percent of the canvas. Beyond that the plate stays,
    // and label makes the lettering smaller.
    const double width = std::min(canvas.width() * 0.8, measure(title, size).width + height * 2.2);
    plaque(brush, {(canvas.width() - width) / 2, border * 0.4, width, height}, request.words);
}

// A page that explains something: its title, and below it a line for each part of the text between bars.
void paintLeaflet(Canvas& canvas, const Request& request, const Art& art) {
    constexpr double topShare = 0.2, widest = 0.86, largest = 28;
    std::istringstream text(request.words.text());
    std::string title;
    std::getline(text, title, '|');
    std::vector<std::string> lines;
    // "Title|one||two" gives the lines "one", an empty one and "two"; the empty one keeps its
    // place as a gap. A bar at the very end adds no line.
    for (std::string line; std::getline(text, line, '|');) lines.push_back(line);

    Request panel = request;
    // The panel gets new words, with nothing but the material and the title. Otherwise it would
    // write the whole text, bars included, on its plate. Other words, such as "border" or "rim",
    // do not reach it.
    panel.words = Words(materialOf(request.words, "parchment") + " \"" + title + '"');
    paintPanel(canvas, panel, art);
    Brush brush(canvas, art);
    const double top = canvas.height() * topShare;
    // The lines share the space from 20 to 94 percent of the height. On a canvas 500 high that is
    // 100 to 470, so five lines get 74 each.
    const double each = (canvas.height() * 0.94 - top) / static_cast<double>(lines.size());
    // All lines are written in one size: the line that needs the smallest sets it, and short texts
    // stop at the largest.
    double size = largest;
    for (const std::string& line : lines)
        size = std::min(size, fittingSize(line, canvas.width() * widest, each * 0.7));
    // Text is placed by its middle, so the first line lies half a row below the top.
    double y = top + each / 2;
    for (const std::string& line : lines) {
        brush.write(line, canvas.width() / 2.0, y, size, "ink", 0);
        y += each;
    }
}

// Fit to be stretched in thirds: nothing but even colour outside the corners.
void paintBox(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const double border = borderOf(canvas, request.words, 0.07, 12);
    bordered(canvas, brush, request, border, true);
    // A corner drawing reaches 3.1 borders in from the edge, about 37 pixels for a border of 12.
    // The outer thirds must be at least that large, or stretching would distort it.
    if (request.words.has("rich"))
        corners(brush, wholeOf(canvas).inset(border * 0.3), border * 2.8, "corner");
}

// The quiet ground of lists and texts: smooth, with one fine line whose corners turn inwards. Nothing but
// even colour outside the corners, so that it can be stretched in thirds.
void paintPane(Canvas& canvas, const Request& request, const Art& art) {
    constexpr double edge = 3, corner = 5, notch = 7;
    const std::string ground = materialOf(request.words, "night");
    const bool light = letteringOn(ground) == "ink";
    const Material& stuff = art.material(ground);
    Box box = wholeOf(canvas).inset(edge);
    // One pixel up, which leaves 2 above and 4 below, where the shadow falls.
    box.y -= 1;
    shadowUnder(canvas, box, corner, edge);

    // The shading is worked out pixel by pixel on a canvas of its own and then used as the colour
    // of a cairo fill, so that the rounded edge comes out smooth.
    Canvas field(canvas.width(), canvas.height());
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            // Distance to the nearest side. It is negative outside the box, where the clamp below
            // makes the depth 0.
            const double rim =
                std::min({x - box.x, box.x + box.width - x, y - box.y, box.y + box.height - y});
            // Reaches 1 at a quarter of the canvas width from the side, which is 50 pixels on a
            // pane 200 wide.
            const double depth = std::clamp(rim * 4 / canvas.width(), 0.0, 1.0);
            field.blend(x, y,
                        light ? mix(stuff.ramp[1], stuff.ramp[2], 0.55 + 0.35 * depth)
                              : mix(stuff.ramp[0], stuff.ramp[1], 1.0 - 0.25 * depth));
        }
    // The pixels were written by hand, so this must come before cairo reads the surface.
    field.touched();
    cairo_t* pen = canvas.pen();
    traceRounded(pen, box, corner);
    cairo_set_source_surface(pen, field.surface(), 0, 0);
    // Keeps the path, so that the first stroke follows the very edge that was filled. The stroke
    // then clears it, and the notched line starts a new one.
    cairo_fill_preserve(pen);
    const auto stroke = [pen](const Colour& colour) {
        cairo_set_source_rgba(pen, colour.r, colour.g, colour.b, colour.a);
        cairo_set_line_width(pen, 1.3);
        cairo_stroke(pen);
    };
    stroke(light ? rgb(0x4a2c14, 0.9) : rgb(0x05060a, 0.9));
    traceNotched(pen, box.inset(edge * 1.5), notch);
    stroke(light ? rgb(0x8a4a24, 0.55) : rgb(0xe0b464, 0.5));
    canvas.touched();
}

void paintFrame(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const double border = borderOf(canvas, request.words, 0.09, 16);
    const std::string rim = materialOf(request.words, "gold");
    const double corner = request.words.number("corner", border * 1.2);
    // The line is 0.8 of the border wide round this box, so it covers 0.22 to 1.02 of the border.
    // With a border of 16 that is about 3.5 to 16.3 pixels from the edge, and the middle stays
    // open.
    const Box box = wholeOf(canvas).inset(border * 0.62);
    Shape edge = lineShape(rim, box, corner, border * 0.8);
    edge.line = std::max(1.0, border * 0.16);
    edge.bevel = border * 0.5;
    brush.draw(edge);
    // A thin light just outside the middle of the rim, drawn over it.
    Shape shine = lineShape("white", box.inset(-border * 0.08), corner, border * 0.12);
    shine.alpha = 0.4;
    brush.draw(shine);
    if (request.words.has("rich")) corners(brush, wholeOf(canvas), border * 2.8, "corner");
}

// A frame with places for a general's numbers: his level under his flag; name, damage and hit points below.
void paintCardFrame(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    // Measures are given for a card 300 wide and scale with the width, so a card of 150 has a unit
    // of 0.5. The height merely decides where the lower parts sit.
    const double unit = canvas.width() / 300.0, height = canvas.height();
    Shape plate =
        boxShape("night", {10 * unit, height - 116 * unit, 280 * unit, 106 * unit}, 8 * unit, 3 * unit, 0);
    plate.alpha = 0.86;
    brush.draw(plate);
    const std::string rim = materialOf(request.words, "gold");
    brush.draw(
        boxShape(rim, {14 * unit, height - 118 * unit, 272 * unit, 4 * unit}, 2 * unit, 2 * unit, unit));
    // Centres both signs 40 units above the lower edge. The room to the right of each is left for
    // its number.
    const double size = 32 * unit, top = height - 40 * unit - size / 2;
    for (const auto& [drawing, left] : {std::pair{"sword", 22.0}, std::pair{"heart", 146.0}}) {
        // Each drawing is fitted by changing the brush's matrix, so pixels must follow before the
        // next shape is given in pixels.
        brush.fitDrawing(drawing, left * unit, top, size, size);
        brush.draw(drawing);
        brush.pixels();
    }
    // Drawn over the ends of the plate and under the badge, so it has to stay between them.
    paintFrame(canvas, request, art);
    // The level hangs over the frame's edge.
    brush.draw(boxShape(rim, {8 * unit, 60 * unit, 58 * unit, 58 * unit}, 29 * unit, 5 * unit, 2 * unit));
    brush.draw(boxShape("night", {13 * unit, 65 * unit, 48 * unit, 48 * unit}, 24 * unit, 3 * unit, unit));
}

// The left half of an open scroll.
void paintScroll(Canvas& canvas, const Request&, const Art& art) {
    Brush brush(canvas, art);
    const double w = canvas.width(), h = canvas.height(), rod = w * 0.11;
    // Sheet and line are twice as wide as the canvas, so their right ends fall outside and the
    // picture is cut open there, ready for the other half.
    brush.draw(boxShape("parchment", {rod * 0.5, h * 0.05, w * 2, h * 0.9}, 2, 1, 1.5));
    brush.draw(lineShape("lacquer", {rod * 1.3, h * 0.08, w * 2, h * 0.84}, 4, 3));
    brush.draw(boxShape("darkwood", {rod * 0.15, h * 0.02, rod * 0.7, h * 0.96}, rod * 0.3, rod * 0.3, 1.5));
    for (const double y : {0.0, h * 0.95})
        brush.draw(boxShape("gold", {0, y, rod, h * 0.05}, rod * 0.2, rod * 0.2, 1.5));
}

void paintButton(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const std::string face = materialOf(request.words, "lacquer");
    const std::string icon = request.words.value("icon");
    // A captioned icon needs the room, and stands among many like it.
    const bool captioned = !icon.empty() && !request.words.text().empty();
    // On a button 60 high the rim is 4.5, or 2.4 with a captioned icon, which leaves the icon more
    // room.
    const double height = canvas.height(), rim = std::clamp(height * (captioned ? 0.04 : 0.075), 2.0, 7.0);
    Box box = wholeOf(canvas).inset(rim * 0.7);
    // Room below for the shadow, as in bordered.
    box.height -= rim * 0.7;
    const double corner = request.words.has("round") ? std::min(box.width, box.height) / 2
                                                     : std::min(box.width, box.height) * 0.26;
    const bool quiet = request.words.has("light");
    shadowUnder(canvas, box, corner, rim);
    // A "light" button has no metal rim, and its face takes the whole box instead.
    if (!quiet)
        brush.draw(boxShape(face == "grey" ? "steel" : "gold", box, corner, rim, std::max(1.0, rim * 0.3)));
    const Box inner = quiet ? box : box.inset(rim);
    // Smaller than the outer corner by the rim, so that both curves run side by side and the rim
    // is equally wide all round.
    const double innerCorner = std::max(1.0, corner - (quiet ? 0 : rim));
    brush.draw(boxShape(face, inner, innerCorner, height * 0.16, std::max(0.8, rim * 0.25)));
    // A faint light on the upper part of the face, weaker when the button is pressed.
    Shape gloss =
        boxShape("white", {inner.x + rim, inner.y + rim * 0.6, inner.width - 2 * rim, inner.height * 0.36},
                 innerCorner * 0.8, 1, 0);
    gloss.alpha = request.words.has("pressed") ? 0.04 : 0.15;
    gloss.inside = true;
    gloss.soft = 1.2;
    brush.draw(gloss);
    if (request.words.has("heavy")) {
        // The bosses are centred 0.34 of the height from either end and are as wide as that, so
        // they reach about half the height inwards. The box for the text starts there.
        for (const double x : {inner.x + inner.height * 0.34, inner.x + inner.width - inner.height * 0.34}) {
            brush.place(x - inner.height * 0.17, inner.y + inner.height * 0.33, inner.height * 0.34);
            brush.draw("boss");
        }
        brush.pixels();
    }
    if (!icon.empty()) {
        const double size = std::min(inner.width, inner.height) * (captioned ? 0.54 : 0.62);
        // With a caption the icon moves up to 9 percent of the height; alone it is centred.
        const double y = inner.y + (captioned ? inner.height * 0.09 : (inner.height - size) / 2);
        brush.fitDrawing(icon, inner.x + (inner.width - size) / 2, y, size, size);
        brush.draw(icon);
        brush.pixels();
    }
    Box text = inner;
    // The box starts a third down but is as high as the face, so its middle, where the text goes,
    // lies at 0.83 of the height, below the icon. It is wider than the face because label fills 82
    // percent of it: 1.16 becomes 0.95.
    if (captioned)
        text = {inner.x - inner.width * 0.08, inner.y + inner.height * 0.33, inner.width * 1.16,
                inner.height};
    // Comes after the caption's box and replaces it when a button is both.
    if (request.words.has("heavy"))
        text = {inner.x + inner.height * 0.5, inner.y, inner.width - inner.height, inner.height};
    // One letter height for all captions: the longest sets it.
    label(brush, text, request.words, face, inner.height * (captioned ? 0.212 : 0.56));
    if (!request.words.has("pressed")) return;
    // Laid over rim, face, icon and lettering alike, so it must stay the last thing drawn.
    Shape dark = boxShape("black", box, corner, 1, 0);
    dark.alpha = 0.3;
    brush.draw(dark);
}

void paintTab(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const bool on = request.words.has("on");
    const std::string face = materialOf(request.words, on ? "lacquer" : "night");
    const double w = canvas.width(), h = canvas.height(), rim = std::clamp(h * 0.06, 1.5, 5.0);
    // Reaches below the canvas, so that the lower edge and its corners are cut off and the tab
    // seems to grow out of what lies under it. On a tab 50 high the rim is 3 and the body ends at
    // 65.
    Shape body = boxShape(on ? "gold" : "bronze", {rim, rim, w - 2 * rim, h + rim * 4}, h * 0.22, rim, 1);
    brush.draw(body);
    brush.draw(boxShape(face, {2 * rim, 2 * rim, w - 4 * rim, h + rim * 4}, h * 0.18, h * 0.15, 0.8));
    label(brush, wholeOf(canvas), request.words, face, h * 0.5);
}

void paintBar(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const double h = canvas.height();
    const std::string material = materialOf(request.words, "fire");
    // Corners of half the height make the ends round.
    brush.draw(boxShape(material, wholeOf(canvas).inset(0.5), h * 0.5, h * 0.4, 0));
    // A soft light along the upper part that stops 0.4 of the height before either end, clear of
    // the round ends.
    Shape shine = boxShape("white", {h * 0.4, h * 0.16, canvas.width() - h * 0.8, h * 0.2}, h * 0.1, 1, 0);
    shine.alpha = 0.5;
    shine.soft = 1;
    brush.draw(shine);
}

// The trough may be given, so that a bar of another picture lies right inside; a caption stands left of it.
void paintBarFrame(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const Words& words = request.words;
    const double h = canvas.height(), w = canvas.width(), bar = words.number("bar", h * 0.5);
    // The right margin follows the left unless it is given. A frame of 300 by 40 without words has
    // a trough 20 high that runs from 20 to 280.
    const double left = words.number("left", h * 0.5), right = words.number("right", left);
    const Box trough{left, (h - bar) / 2, w - left - right, bar};
    const double rim = std::clamp(bar * 0.28, 1.5, 6.0);
    // Negative, so the rail is larger than the trough by the rim on all sides.
    const Box rail = trough.inset(-rim);
    brush.draw(boxShape("gold", rail, rail.height / 2, rim, std::max(1.0, rim * 0.3)));
    brush.draw(boxShape("night", trough, bar / 2, 2, 1));
    sink(brush, trough, bar / 2, bar * 0.3, 0.7);
    if (words.has("rich")) {
        // The knots are centred on the ends of the trough. Twice the right margin is the most that
        // fits there before the picture ends.
        const double size = std::min(h, right * 2);
        for (const double x : {left, w - right}) {
            brush.place(x - size / 2, (h - size) / 2, size);
            brush.draw("knot");
        }
        brush.pixels();
    }
    // The plate is left - bar - 6 wide, so a caption needs a left margin well above the bar's
    // height: 120 with a bar of 20 gives 94.
    if (!words.text().empty()) plaque(brush, {3, h * 0.2, left - bar - 6, h * 0.6}, words);
}

void paintText(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    // The size follows from the canvas: at most 94 percent of its width and 72 of its height.
    const double size = fittingSize(request.words.text(), canvas.width() * 0.94, canvas.height() * 0.72);
    brush.write(request.words.text(), canvas.width() / 2.0, canvas.height() / 2.0, size,
                materialOf(request.words, "gold"),
                request.words.has("bare") ? 0 : std::max(1.0, size * 0.07));
}

// To the edges, so that it can be a picture without transparency.
void paintStrip(Canvas& canvas, const Request& request, const Art& art) {
    constexpr double line = 3;
    Brush brush(canvas, art);
    const std::string ground = materialOf(request.words, "lacquer");
    const Box whole = wholeOf(canvas);
    // Larger than the canvas by 3 on each side, so the bevel and the smoothed edge of the box fall
    // outside and the ground is opaque up to the last pixel.
    brush.draw(boxShape(ground, whole.inset(-line), 0, 1, 0));
    // Half a line inwards, so that the stroke covers exactly the outer 3 pixels.
    brush.draw(lineShape("gold", whole.inset(line / 2), 0, line));
    label(brush, whole, request.words, ground, whole.height * 0.6);
}

// Ten equal cells, or those of the quoted text: number labels cut them by width.
void paintDigits(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const std::string signs = request.words.text().empty() ? "0123456789" : request.words.text();
    // A picture 300 wide gives ten cells of 30. Each byte of the text gets a cell, so the signs
    // must be single-byte characters.
    const double cell = static_cast<double>(canvas.width()) / signs.size();
    // The cell's width limits the size as well as the height does, so that a sign does not run
    // into its neighbour: 43.5 at most for a cell of 30.
    const double size = std::min(canvas.height() * 1.05, cell * 1.45);
    for (size_t i = 0; i < signs.size(); ++i)
        brush.write(signs.substr(i, 1), cell * (i + 0.5), canvas.height() / 2.0, size,
                    materialOf(request.words, "gold"), std::max(1.0, size * 0.06));
}

// A drawing as it is, as large as the picture allows: a piece of something that moves.
// How far a moving picture has come, from 0 to 1.
static double partOfRow(const Words& words) {
    // Frame 3 of 4 gives 0.75. Frames counted from 0 do not reach 1, where a looping movement
    // would repeat its first picture. A missing or zero count is taken as 1.
    return words.number("frame", 0) / std::max(1.0, words.number("frames", 1));
}

void paintDrawing(Canvas& canvas, const Request& request, const Art& art) {
    Words words = request.words;
    const std::string drawing = words.shift();
    Brush brush(canvas, art);
    // One pixel stays free on each side for smoothed edges.
    brush.fitDrawing(drawing, 1, 1, canvas.width() - 2, canvas.height() - 2);
    // One dye colours all three materials; without it each stands for itself.
    brush.draw(drawing, {{"gem", words.value("dye", "gem")},
                         {"body", words.value("dye", "body")},
                         {"cloth", words.value("dye", "cloth")}});
}

// An icon by its word, alone or on a tile; a colour word dyes gems and potions.
void paintIcon(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const double w = canvas.width(), h = canvas.height(), size = std::min(w, h);
    // The first word names the drawing and is taken off, so that the search for the tile's
    // material sees just the rest.
    Words words = request.words;
    const std::string drawing = words.shift();
    Dress dress;
    const std::string dye = words.value("dye");
    if (!dye.empty()) dress = {{"gem", dye}, {"body", dye}};
    const std::string tile = materialOf(words, "");
    double share = 0.9;
    if (!tile.empty()) {
        const Box box = wholeOf(canvas).inset(size * 0.03);
        brush.draw(
            boxShape(words.value("rim", "gold"), box, size * 0.14, size * 0.05, std::max(1.0, size * 0.018)));
        const Box inner = box.inset(size * 0.055);
        brush.draw(boxShape(tile, inner, size * 0.1, size * 0.05, std::max(0.8, size * 0.012)));
        // A tiny box with a very wide, soft line gives a round patch of light, a little above the
        // middle of the tile.
        Shape glow = lineShape("white", {w / 2 - 1, h * 0.42, 2, 2}, 1, size * 0.3);
        glow.soft = size * 0.3;
        glow.alpha = 0.5;
        glow.inside = true;
        brush.draw(glow);
        sink(brush, inner, size * 0.1, size * 0.08, 0.6);
        // The icon gets smaller to stay inside the rim: on a tile of 100 the inner field starts at
        // 8.5 and the icon at 16.
        share = 0.68;
    }
    // Shrinks to 80 percent in the middle of the row and is back at full size at its end, so the
    // beat can repeat without a jump.
    if (words.has("beats")) share *= 1 - 0.2 * std::abs(std::sin(M_PI * partOfRow(words)));
    // The icon is painted apart, so that its shadow can be cast from its outline alone and be on
    // the canvas before the icon covers it.
    Canvas layer(canvas.width(), canvas.height());
    Brush icon(layer, art);
    const double side = size * share;
    icon.fitDrawing(drawing, (w - side) / 2, (h - side) / 2, side, side);
    icon.draw(drawing, dress);
    castShadow(canvas, layer, 0, size * 0.025, std::max(1, static_cast<int>(size * 0.02)),
               rgb(0x080406, 0.6));
    canvas.draw(layer, 0, 0);
}

// Round badges: the red dot of news, page dots, medallions with a sign.
void paintDot(Canvas& canvas, const Request& request, const Art& art) {
    Brush brush(canvas, art);
    const double side = std::min(canvas.width(), canvas.height());
    brush.place((canvas.width() - side) / 2, (canvas.height() - side) / 2, side);
    const std::string face = materialOf(request.words, "red");
    Shape shape;
    shape.material = request.words.has("bare") ? face : "gold";
    // A circle round the middle of a square of 100 units, which place has fitted to the shorter
    // side.
    shape.path = {{'O', {50, 50, 45, 45, 0, 0}}};
    shape.line = 3;
    shape.bevel = 14;
    brush.draw(shape);
    if (!request.words.has("bare")) {
        // The same shape again, smaller: radius 36 on 45 leaves a gold ring 9 units wide. A "bare"
        // dot is the one disc in its own colour.
        shape.material = face;
        shape.path = {{'O', {50, 50, 36, 36, 0, 0}}};
        brush.draw(shape);
    }
    if (!request.words.text().empty())
        brush.write(request.words.text(), 50, 50, fittingSize(request.words.text(), 56, 56),
                    letteringOn(face), 3);
}

// An even veil; "rising" fades out its upper third, "band" its upper and lower edge, "ends" its left and
// right one, "round" every edge.
void paintShade(Canvas& canvas, const Request& request, const Art& art) {
    const std::string material = materialOf(request.words, "black");
    // Veils that the game draws itself are black without a tint, and lie beside these.
    const Colour colour = material == "black" ? Colour{} : art.material(material).ramp[1];
    const double strength = request.words.number("alpha", 0.6);
    const bool band = request.words.has("band"), rising = request.words.has("rising"),
               round = request.words.has("round"), ends = request.words.has("ends");
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const double v = std::abs((y + 0.5) / canvas.height() * 2 - 1);
            const double u = std::abs((x + 0.5) / canvas.width() * 2 - 1);
            double cover = 1;
            // Full strength from a third of the height downwards.
            if (rising) cover = std::min(1.0, (y + 0.5) / canvas.height() * 3);
            // The order of these tests matters: "band" replaces what "rising" gave, "ends" is
            // multiplied with what came before, and "round" replaces them all. A band is full an
            // eighth of the height from either edge, "ends" a sixth of the width.
            if (band) cover = std::clamp((1 - v) * 4, 0.0, 1.0);
            if (ends) cover *= std::min(1.0, (1 - u) * 3);
            if (round) cover = std::clamp(1 - std::hypot(u, v), 0.0, 1.0);
            canvas.blend(x, y, {colour.r, colour.g, colour.b, strength * cover});
        }
    canvas.touched();
}

// A soft light for particles and halos; "star" gives it rays, "smoke" makes it a puff.
void paintGlow(Canvas& canvas, const Request& request, const Art& art) {
    const bool inRow = request.words.has("burst") || request.words.has("drift");
    // Pictures of one row share their kind but not their name. With a seed from the name the smoke
    // would change its pattern with each frame.
    const uint32_t seed = seedOf(inRow ? request.kind : request.name);
    const std::string material = materialOf(request.words, "white");
    const Material& colours = art.material(material);
    const bool star = request.words.has("star"), smoke = request.words.has("smoke");
    const double time = partOfRow(request.words);
    const bool bursts = request.words.has("burst"), drifts = request.words.has("drift");
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const double u = (x + 0.5) / canvas.width() * 2 - 1, v = (y + 0.5) / canvas.height() * 2 - 1;
            // A burst grows from a quarter of its full radius, quickly at first: at a quarter of
            // the time it has reached 0.625. Since the divisor is at least 0.25, time 0 needs no
            // special case.
            const double far = std::hypot(u, v) / (bursts ? 0.25 + 0.75 * std::sqrt(time) : 1),
                         rest = std::clamp(1 - far, 0.0, 1.0);
            double power = std::pow(rest, 1.8);
            // On the two axes u * v is 0 and the second term is the full rest; at a product of 0.1
            // it is down to 8 percent of that. This leaves four thin rays.
            if (star) power = std::min(1.0, power * 0.6 + rest * 0.05 / (std::abs(u * v) * 6 + 0.05));
            // A row of pictures that drift ends where it begins.
            const double round = drifts ? time * 2 * M_PI : 0;
            // The place where the noise is read goes round a circle of radius 0.6, so the end of
            // the row meets its beginning. The 9 keeps the coordinates positive, between 5.9 and
            // 12.1.
            if (smoke)
                power *= 0.4 + 0.9 * roughNoise(u * 2.5 + 9 + std::cos(round) * 0.6,
                                                v * 2.5 + 9 + std::sin(round) * 0.6, 4, seed);
            Colour colour = mix(colours.ramp[2], colours.ramp[3], rest);
            if (bursts) {
                // Turns from fire to grey smoke, the rim first: it starts almost at once there, in
                // the centre at 0.3, which is wholly grey at about 0.86.
                colour =
                    mix(colour, rgb(0x3a3230), std::clamp((time - 0.3) * 1.8 + (1 - rest) * 0.5, 0.0, 1.0));
                // Much brighter than a plain glow until about 0.44 of the time, then it fades to
                // nothing at 1.
                power = std::min(1.0, power * 2.6) * std::clamp((1 - time) * 1.8, 0.0, 1.0);
            }
            canvas.blend(x, y, {colour.r, colour.g, colour.b, std::min(1.0, power)});
        }
    canvas.touched();
}

}  // namespace paint
