/*
 * Paints shapes onto a canvas as an ink outline with a lit surface over it. place(), stretch(),
 * fitDrawing() and pixels() set matrix_, which maps drawing units to pixels and holds until the
 * next such call. draw() and write() both end in paint(), which measures the shape, renders its
 * coverage mask with cairo, lays the ink and then has light() colour the mask. silhouette_ carries
 * a mask from one shape to later ones marked inside, so the order of shapes matters.
 */
#include "content/paint/brush.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "content/paint/lettering.h"
#include "content/paint/noise.h"

namespace paint {
namespace {

constexpr Colour kInk = rgb(0x1d1210);

void addStep(cairo_t* pen, const Step& step) {
    const double* v = step.v;
    switch (step.kind) {
        case 'M':
            cairo_move_to(pen, v[0], v[1]);
            break;
        case 'L':
            cairo_line_to(pen, v[0], v[1]);
            break;
        case 'C':
            cairo_curve_to(pen, v[0], v[1], v[2], v[3], v[4], v[5]);
            break;
        case 'Z':
            cairo_close_path(pen);
            break;
        case 'O':
            // A unit circle under a scaled matrix becomes the ellipse. The matrix is restored
            // before anything is stroked, so the radii don't distort line widths; the path itself
            // survives cairo_restore().
            cairo_save(pen);
            cairo_translate(pen, v[0], v[1]);
            cairo_scale(pen, v[2], v[3]);
            cairo_new_sub_path(pen);
            cairo_arc(pen, 0, 0, 1, 0, 2 * M_PI);
            cairo_close_path(pen);
            cairo_restore(pen);
            break;
        case 'R': {
            // A corner can't exceed half the shorter side: 40 by 10 with corner 8 gets 5.
            // cairo_arc() joins each arc to the one before with a straight line, which makes the
            // sides.
            const double r = std::min({v[4], v[2] / 2, v[3] / 2});
            const double right = v[0] + v[2], bottom = v[1] + v[3];
            cairo_new_sub_path(pen);
            cairo_arc(pen, right - r, v[1] + r, r, -M_PI / 2, 0);
            cairo_arc(pen, right - r, bottom - r, r, 0, M_PI / 2);
            cairo_arc(pen, v[0] + r, bottom - r, r, M_PI / 2, M_PI);
            cairo_arc(pen, v[0] + r, v[1] + r, r, M_PI, 1.5 * M_PI);
            cairo_close_path(pen);
            break;
        }
    }
}

// Four ramp colours leave three gaps: light 0.5 gives 1.5, halfway between ramp[1] and ramp[2].
// The step stops at 2 because light 1 would otherwise read past ramp[3].
Colour shade(const Material& material, double light) {
    const double at = std::clamp(light, 0.0, 1.0) * 3;
    const int step = std::min(2, static_cast<int>(at));
    return mix(material.ramp[step], material.ramp[step + 1], at - step);
}

double smooth(double low, double high, double value) {
    const double t = std::clamp((value - low) / (high - low), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

// Coverage of what `fill` paints, as one number a pixel of the area.
template <typename Fill>
std::vector<float> coverage(const Area& area, Fill fill) {
    std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_A8, area.width, area.height), cairo_surface_destroy);
    std::unique_ptr<cairo_t, void (*)(cairo_t*)> pen(cairo_create(surface.get()), cairo_destroy);
    // Shifts the pen so that `fill` can go on using canvas coordinates on a surface no bigger than
    // the area.
    cairo_translate(pen.get(), -area.x, -area.y);
    fill(pen.get());
    cairo_surface_flush(surface.get());
    const unsigned char* data = cairo_image_surface_get_data(surface.get());
    // Rows may be padded, so data is stepped by stride and cover by width.
    const int stride = cairo_image_surface_get_stride(surface.get());
    std::vector<float> cover(static_cast<size_t>(area.width) * area.height);
    for (int y = 0; y < area.height; ++y)
        for (int x = 0; x < area.width; ++x) cover[y * area.width + x] = data[y * stride + x] / 255.0f;
    return cover;
}

void stain(Canvas& canvas, const Area& area, const std::vector<float>& cover, const Colour& colour) {
    for (int y = 0; y < area.height; ++y)
        for (int x = 0; x < area.width; ++x) {
            const double alpha = cover[y * area.width + x] * colour.a;
            if (alpha > 0.002) canvas.blend(area.x + x, area.y + y, {colour.r, colour.g, colour.b, alpha});
        }
}

// The blurred silhouette is taken for a height map; its slope gives the light from above left.
void light(Canvas& canvas, const Area& area, const std::vector<float>& cover, const Material& material,
           int bevel, double scale, double alpha) {
    std::vector<float> height = cover;
    blur(height, area.width, area.height, std::max(1, bevel / 2));
    int top = area.height, bottom = 0;
    for (int i = 0; i < area.width * area.height; ++i)
        if (cover[i] > 0.1) {
            top = std::min(top, i / area.width);
            bottom = std::max(bottom, i / area.width);
        }
    const double span = std::max(1, bottom - top);
    auto at = [&](int x, int y) {
        return height[std::clamp(y, 0, area.height - 1) * area.width + std::clamp(x, 0, area.width - 1)];
    };
    for (int y = 0; y < area.height; ++y)
        for (int x = 0; x < area.width; ++x) {
            const float here = cover[y * area.width + x];
            if (here < 0.004f) continue;
            // A wider bevel is blurred more and gets flatter slopes; the factor makes up for it.
            const double slope = std::max(1, bevel) * 0.62;
            const double dx = (at(x + 1, y) - at(x - 1, y)) * slope;
            const double dy = (at(x, y + 1) - at(x, y - 1)) * slope;
            // y runs downwards, so height grows with y at an upper edge and facing is positive
            // there; at a lower or right edge it turns negative.
            const double facing = dx * 0.42 + dy * 0.9;
            const double grain =
                material.grain == 0
                    ? 0
                    : roughNoise(x / scale / material.grainWidth, y / scale / material.grainHeight, 3) - 0.5;
            const double fall = 0.5 - (y - top) / span;
            // Halfway down a flat surface without grain only 0.52 is left, a little above the
            // middle of the ramp. fall adds 0.13 at the top row and takes 0.13 away at the bottom.
            const double value = 0.52 + facing * 0.52 + fall * 0.26 + grain * material.grain;
            Colour colour = shade(material, value);
            colour = mix(colour, rgb(0xffffff), material.gloss * smooth(0.3, 0.75, facing));
            colour.a = here * alpha;
            canvas.blend(area.x + x, area.y + y, colour);
        }
}

// A big picture isn't a magnified small one: its outlines stay fine.
double inkWidth(double pixels) { return pixels < 1.6 ? pixels : 1.6 + (pixels - 1.6) * 0.25; }

// Lays the outline into the pen, on both sides when mirrored, and hands each side to `use`.
template <typename Use>
void trace(cairo_t* pen, const cairo_matrix_t& matrix, const Shape& shape, Use use) {
    for (int side = 0; side < (shape.mirror ? 2 : 1); ++side) {
        cairo_save(pen);
        cairo_transform(pen, &matrix);
        // x becomes 100 - x, so 30 lands on 70. The turn below reaches the points before this
        // does, so the two sides lean opposite ways.
        if (side == 1) {
            cairo_translate(pen, 100, 0);
            cairo_scale(pen, -1, 1);
        }
        cairo_translate(pen, 50, 50);
        cairo_rotate(pen, shape.turn * M_PI / 180);
        cairo_translate(pen, -50, -50);
        cairo_new_path(pen);
        for (const Step& step : shape.path) addStep(pen, step);
        cairo_set_line_join(pen, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
        use();
        cairo_restore(pen);
    }
}

std::vector<float> strokeCover(const Area& area, const cairo_matrix_t& matrix, const Shape& shape,
                               double width) {
    return coverage(area, [&](cairo_t* pen) {
        trace(pen, matrix, shape, [&] {
            cairo_set_line_width(pen, width);
            cairo_stroke(pen);
        });
    });
}

// Both sides go onto one mask, where overlaps stay at full cover, so a see-through mirrored shape
// isn't denser in the middle.
std::vector<float> fillCover(const Area& area, const cairo_matrix_t& matrix, const Shape& shape) {
    return coverage(area, [&](cairo_t* pen) { trace(pen, matrix, shape, [&] { cairo_fill(pen); }); });
}

struct Extents {
    double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;

    void add(const Extents& other, double room) {
        left = std::min(left, other.left - room);
        top = std::min(top, other.top - room);
        right = std::max(right, other.right + room);
        bottom = std::max(bottom, other.bottom + room);
    }
};

Extents extentsOf(cairo_t* pen, const cairo_matrix_t& matrix, const Shape& shape) {
    Extents all;
    trace(pen, matrix, shape, [&] {
        Extents one;
        // A cairo path is kept in pixels, so under the identity matrix its extents come out in
        // pixels too. They ignore line widths; callers add room for those.
        cairo_identity_matrix(pen);
        cairo_path_extents(pen, &one.left, &one.top, &one.right, &one.bottom);
        cairo_new_path(pen);
        all.add(one, 0);
    });
    return all;
}

}  // namespace

Brush::Brush(Canvas& canvas, const Art& art) : canvas_(canvas), art_(art) { pixels(); }

// Maps the 100 by 100 square to one of `size` at x, y, turned round its middle. The calls reach a
// point from last to first: with x 10, size 200 and no turn, 0 goes to -50, then -100, then 10.
void Brush::place(double x, double y, double size, double turn) {
    cairo_matrix_init_translate(&matrix_, x + size / 2, y + size / 2);
    cairo_matrix_rotate(&matrix_, turn * M_PI / 180);
    cairo_matrix_scale(&matrix_, size / 100, size / 100);
    cairo_matrix_translate(&matrix_, -50, -50);
}

void Brush::stretch(double x, double y, double width, double height) {
    cairo_matrix_init(&matrix_, width / 100, 0, 0, height / 100, x, y);
}

// Scales the drawing's real bounds, not its square, into the box. Bounds of 80 by 40 in a box of
// 160 by 160 get scale 2 and leave 80 pixels of height: standing puts them all above, otherwise
// 40. Soft shapes don't count, so a glow may reach out of the box.
void Brush::fitDrawing(const std::string& drawing, double x, double y, double width, double height,
                       bool standing) {
    pixels();
    Extents all;
    for (const Shape& shape : art_.drawing(drawing))
        if (shape.soft == 0) all.add(extentsOf(canvas_.pen(), matrix_, shape), shape.line + shape.stroke / 2);
    const double wide = all.right - all.left, tall = all.bottom - all.top;
    const double scale = std::min(width / wide, height / tall);
    const double above = (height - tall * scale) * (standing ? 1 : 0.5);
    cairo_matrix_init(&matrix_, scale, 0, 0, scale, x + (width - wide * scale) / 2 - all.left * scale,
                      y + above - all.top * scale);
}

void Brush::pixels() { cairo_matrix_init_identity(&matrix_); }

void Brush::draw(const std::string& drawing, const Dress& dress) {
    for (const Shape& shape : art_.drawing(drawing)) draw(shape, dress);
}

// The name is replaced once only: a material that dress puts in is not looked up in dress again.
void Brush::draw(const Shape& shape, const Dress& dress) {
    const auto worn = dress.find(shape.material);
    paint(shape, art_.material(worn == dress.end() ? shape.material : worn->second));
}

void Brush::write(const std::string& text, double x, double y, double size, const std::string& material,
                  double line) {
    const TextBox box = measure(text, size);
    Shape shape;
    // Letters sit on a common line whatever their height, so that neighbouring buttons agree.
    shape.path = letterPath(text, x - box.left - box.width / 2, y + size * 0.36, size);
    shape.bevel = size * 0.09;
    shape.line = line;
    paint(shape, art_.material(material));
}

// The casts cut fractions off, hence the 1 at the far side: edges at 10.4 and 20.6 with room 3
// give pixels 7 to 23. Clipping to the canvas can leave a width or height of zero or less, which
// paint() checks.
Area Brush::areaOf(const Shape& shape, double room) const {
    const Extents box = extentsOf(canvas_.pen(), matrix_, shape);
    const int x = std::max(0, static_cast<int>(box.left - room)),
              y = std::max(0, static_cast<int>(box.top - room));
    return {x, y, std::min(canvas_.width(), static_cast<int>(box.right + room) + 1) - x,
            std::min(canvas_.height(), static_cast<int>(box.bottom + room) + 1) - y};
}

// Multiplies instead of cutting, so the soft edge of the base shape carries over. Each mask has
// its own corner, so positions go through canvas coordinates.
void Brush::keepInside(const Area& area, std::vector<float>& cover) const {
    const Area& base = silhouette_.area;
    for (int y = 0; y < area.height; ++y)
        for (int x = 0; x < area.width; ++x) {
            const int bx = area.x + x - base.x, by = area.y + y - base.y;
            const bool outside = bx < 0 || by < 0 || bx >= base.width || by >= base.height;
            cover[y * area.width + x] *= outside ? 0 : silhouette_.cover[by * base.width + bx];
        }
}

void Brush::paint(const Shape& shape, const Material& material) {
    // One factor even for a stretched matrix, the root of its area: 4 by 1 gives 2.
    const double scale = std::sqrt(std::abs(matrix_.xx * matrix_.yy - matrix_.xy * matrix_.yx));
    const double line = inkWidth(shape.line * scale);
    const Area area = areaOf(shape, line + (shape.stroke + shape.soft * 3) * scale + 3);
    if (area.width <= 0 || area.height <= 0) return;

    std::vector<float> cover =
        shape.stroke > 0 ? strokeCover(area, matrix_, shape, shape.stroke) : fillCover(area, matrix_, shape);
    if (shape.soft > 0)
        blur(cover, area.width, area.height, std::max(1, static_cast<int>(shape.soft * scale / 2)));
    if (line > 0 && shape.soft == 0) {
        // A stroke lies half on each side of the outline, so twice the line is needed; light()
        // later covers the inner half. At scale 2 a line of 1.6 becomes 3.2 pixels, thinned to 2
        // by inkWidth(), and adds 2 units here.
        std::vector<float> ink = strokeCover(area, matrix_, shape, shape.stroke + line / scale * 2);
        if (shape.inside) keepInside(area, ink);
        stain(canvas_, area, ink, {kInk.r, kInk.g, kInk.b, shape.alpha * 0.92});
    }
    if (shape.inside) keepInside(area, cover);
    const int bevel = std::max(1, static_cast<int>(std::lround(shape.bevel * scale)));
    light(canvas_, area, cover, material, bevel, scale, shape.alpha);
    canvas_.touched();
    // Inside shapes leave the silhouette alone, so several in a row are cut to the same base.
    // cover is moved away, so this must come after its last use.
    if (!shape.inside) silhouette_ = {area, std::move(cover)};
}

}  // namespace paint
