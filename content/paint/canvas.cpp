/*
 * Wraps a cairo image surface together with its pen, and works on it in two ways: through cairo
 * calls, and through the pixel words that cairo shares with row(). Code that writes words directly
 * must call touched() before cairo reads the surface again, as castShadow() does. The encoders
 * turn the finished pixels into bytes held in a string. The blur works on plain floats and knows
 * nothing of surfaces.
 */
#include "content/paint/canvas.h"

#include <jpeglib.h>
#include <cstdio>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

namespace paint {

// A pen made on a failed surface carries the error too, so one check covers both. The destructor
// does not run when a constructor throws, so both are released here first.
Canvas::Canvas(int width, int height)
    : width_(width),
      height_(height),
      surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)),
      pen_(cairo_create(surface_)) {
    if (cairo_status(pen_) != CAIRO_STATUS_SUCCESS) {
        cairo_destroy(pen_);
        cairo_surface_destroy(surface_);
        throw std::runtime_error("no picture of " + std::to_string(width) + "x" + std::to_string(height));
    }
    pixels_ = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface_));
    // Cairo gives the stride in bytes and may pad rows, so row() steps by this and not by the
    // width.
    stride_ = cairo_image_surface_get_stride(surface_) / 4;
}

Canvas::~Canvas() {
    cairo_destroy(pen_);
    cairo_surface_destroy(surface_);
}

void Canvas::touched() { cairo_surface_mark_dirty(surface_); }

void Canvas::drawPart(const Canvas& other, const Edges& part, int x, int y) {
    cairo_save(pen_);
    cairo_rectangle(pen_, x, y, part.width(), part.height());
    cairo_clip(pen_);
    // Shifts the whole other picture so that the part's corner lands on x, y: with part.left 30
    // and x 100 it is drawn at 70. The clip hides the rest.
    draw(other, x - part.left, y - part.top);
    cairo_restore(pen_);
}

Edges Canvas::edges() {
    // Starts inside out, so that the first pixel that is not clear sets all four sides.
    Edges edges{width_, height_, 0, 0};
    for (int y = 0; y < height_; ++y)
        for (int x = 0; x < width_; ++x) {
            if (row(y)[x] >> 24 == 0) continue;
            edges = {std::min(edges.left, x), std::min(edges.top, y), std::max(edges.right, x + 1),
                     std::max(edges.bottom, y + 1)};
        }
    // Any pixel found makes right at least 1, so 0 means that none was.
    return edges.right == 0 ? Edges{0, 0, 1, 1} : edges;
}

void Canvas::draw(const Canvas& other, double x, double y, double alpha) {
    cairo_set_source_surface(pen_, other.surface_, x, y);
    cairo_paint_with_alpha(pen_, alpha);
}

std::string Canvas::png() const {
    std::string bytes;
    // Captures nothing, so that it converts to the plain function pointer cairo wants; the string
    // travels through the void pointer.
    auto append = [](void* out, const unsigned char* data, unsigned int length) {
        static_cast<std::string*>(out)->append(reinterpret_cast<const char*>(data), length);
        return CAIRO_STATUS_SUCCESS;
    };
    cairo_surface_write_to_png_stream(surface_, append, &bytes);
    return bytes;
}

std::string Canvas::jpg(int quality) const {
    jpeg_compress_struct encoder;
    jpeg_error_mgr errors;
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    // With no buffer given, libjpeg allocates one itself and leaves it to the caller to free.
    unsigned char* buffer = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&encoder, &buffer, &size);
    encoder.image_width = static_cast<JDIMENSION>(width_);
    encoder.image_height = static_cast<JDIMENSION>(height_);
    encoder.input_components = 3;
    encoder.in_color_space = JCS_RGB;
    jpeg_set_defaults(&encoder);
    // Must follow jpeg_set_defaults(), which sets a quality of its own.
    jpeg_set_quality(&encoder, quality, TRUE);
    jpeg_start_compress(&encoder, TRUE);
    std::vector<JSAMPLE> line(static_cast<size_t>(width_) * 3);
    JSAMPROW lines[] = {line.data()};
    for (int y = 0; y < height_; ++y) {
        const uint32_t* pixels = const_cast<Canvas*>(this)->row(y);
        for (int x = 0; x < width_; ++x) {
            // Alpha is dropped. The colours are premultiplied, so clear parts come out black.
            line[x * 3] = pixels[x] >> 16 & 255;
            line[x * 3 + 1] = pixels[x] >> 8 & 255;
            line[x * 3 + 2] = pixels[x] & 255;
        }
        jpeg_write_scanlines(&encoder, lines, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    // Size and buffer are final only after jpeg_finish_compress(); destroying the encoder does not
    // free the buffer.
    std::string bytes(reinterpret_cast<char*>(buffer), size);
    std::free(buffer);
    return bytes;
}

namespace {

// Averages over 2 * radius + 1 neighbours along one line, with a running sum.
void blurLine(const float* from, float* to, int count, int step, int radius) {
    const float share = 1.0f / (2 * radius + 1);
    auto at = [&](int i) { return from[std::clamp(i, 0, count - 1) * step]; };
    float sum = 0;
    for (int i = -radius; i <= radius; ++i) sum += at(i);
    for (int i = 0; i < count; ++i) {
        to[i * step] = sum * share;
        // Slides the window on by one. Radius 1 over 0 0 3 0 0 gives 0 1 1 1 0. `to` must not be
        // `from`, as the value that leaves is read after its place was written.
        sum += at(i + radius + 1) - at(i - radius);
    }
}

}  // namespace

void blur(std::vector<float>& values, int width, int height, int radius) {
    if (radius < 1) return;
    std::vector<float> other(values.size());
    for (int pass = 0; pass < 3; ++pass) {
        // Rows go into `other` and columns come back, so each pass ends in `values`. A column's
        // neighbours lie `width` apart.
        for (int y = 0; y < height; ++y) blurLine(&values[y * width], &other[y * width], width, 1, radius);
        for (int x = 0; x < width; ++x) blurLine(&other[x], &values[x], height, width, radius);
    }
}

void castShadow(Canvas& target, const Canvas& shape, double dx, double dy, int radius, const Colour& colour) {
    const int width = shape.width(), height = shape.height();
    std::vector<float> cover(static_cast<size_t>(width) * height);
    for (int y = 0; y < height; ++y) {
        const uint32_t* pixels = const_cast<Canvas&>(shape).row(y);
        for (int x = 0; x < width; ++x) cover[y * width + x] = (pixels[x] >> 24) / 255.0f;
    }
    blur(cover, width, height, radius);
    // Starts clear and is as large as the shape, so the softness ends at the shape's own canvas.
    // Cover 0.5 under a colour of alpha 0.5 gives alpha 0.25.
    Canvas shadow(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            shadow.blend(x, y, {colour.r, colour.g, colour.b, colour.a * cover[y * width + x]});
    shadow.touched();
    target.draw(shadow, dx, dy);
}

}  // namespace paint
