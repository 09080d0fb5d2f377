// Decoding and writing picture files; everything in here works without a graphics card.
#include <png.h>

#include <atomic>
#include <csetjmp>
#include <cstdio>
#include <cstring>

// jpeglib.h needs the standard headers before it, and jerror.h needs jpeglib.h.
#include <jpeglib.h>

#include <jerror.h>

#include "engine/base/log.h"
#include "engine/render/texture.h"

namespace engine {
namespace {

// Larger pictures are damaged or hostile: no graphics card of the field takes them.
constexpr uint32_t maxSide = 8192;
// Both limits hold at once: 8192 by 4096 is exactly 1 << 25 pixels and passes, 8192 by 8192 does
// not. At four bytes a pixel the largest buffer is therefore 128 MiB.
constexpr uint64_t maxPixels = 1u << 25;

// Returns the end of a log sentence, or null when the size is fit. Both readers ask before they
// allocate pixels. The 64-bit parameters keep the product from wrapping.
const char* sizeFault(uint64_t width, uint64_t height) {
    if (width == 0 || height == 0) return "has no pixels";
    if (width > maxSide || height > maxSide || width * height > maxPixels) return "is too large";
    return nullptr;
}

// The length is tested first because the comparison reads eight bytes; png_sig_cmp gives 0 for a
// match.
bool isPng(const std::vector<uint8_t>& bytes) {
    return bytes.size() > 8 && png_sig_cmp(bytes.data(), 0, 8) == 0;
}

bool isJpeg(const std::vector<uint8_t>& bytes) {
    return bytes.size() > 3 && bytes[0] == 0xff && bytes[1] == 0xd8 && bytes[2] == 0xff;
}

// What a reader found: a fault leaves the image empty. `pixels` off: only the size is wanted.
struct Reading {
    Image image;
    std::string fault;
};

// The first call parses only the header, which is enough when `pixels` is off. If the later pixel
// step fails, the image is already filled in part, but readPicture drops it because a fault is
// set.
Reading readPng(const std::vector<uint8_t>& bytes, bool pixels) {
    Reading result;
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) {
        if (const char* fault = sizeFault(png.width, png.height)) {
            result.fault = fault;
        } else {
            png.format = PNG_FORMAT_RGBA;
            result.image.width = static_cast<int>(png.width);
            result.image.height = static_cast<int>(png.height);
            if (pixels) {
                // PNG_IMAGE_SIZE depends on the format, so that must be set before: RGBA makes it
                // width times height times 4.
                result.image.rgba.resize(PNG_IMAGE_SIZE(png));
                png_image_finish_read(&png, nullptr, result.image.rgba.data(), 0, nullptr);
            }
        }
    }
    // True for errors only; a mere warning from libpng lets the picture pass.
    if (PNG_IMAGE_FAILED(png)) result.fault = png.message;
    // Needed when reading stopped after the header, as the library still holds its state then;
    // after a finished read it does nothing.
    png_image_free(&png);
    return result;
}

// Derives from the library's struct so that a handler, given only `err`, can cast back to the jump
// target. Empty `words` mean success.
struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf leave;
    char words[JMSG_LENGTH_MAX] = "";
};

// libjpeg does not expect error_exit to return, so this keeps the message and jumps back into
// decodeJpeg.
void leaveJpeg(j_common_ptr info) {
    auto* errors = static_cast<JpegErrors*>(info->err);
    errors->format_message(info, errors->words);
    std::longjmp(errors->leave, 1);
}

// The library fills up a picture that was cut short; a download that broke off must not pass for whole.
void judgeJpegWarning(j_common_ptr info, int level) {
    // Negative levels are warnings, others trace messages. Anything but the two codes for missing
    // data is passed over silently.
    const int code = info->err->msg_code;
    if (level < 0 && (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER)) leaveJpeg(info);
}

// Between setjmp and the end nothing with a destructor may be born, so the buffer comes from outside.
void decodeJpeg(const std::vector<uint8_t>& bytes, bool pixels, Reading& result, JpegErrors& errors) {
    jpeg_decompress_struct jpeg{};
    // Fills in every handler, so the two replacements must follow it.
    jpeg.err = jpeg_std_error(&errors);
    errors.error_exit = leaveJpeg;
    errors.emit_message = judgeJpegWarning;
    // Returns 0 at first and 1 after a jump. It stands before the first call that can fail, and
    // the zeroed struct can be destroyed even if creation failed.
    if (setjmp(errors.leave)) {
        jpeg_destroy_decompress(&jpeg);
        return;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, bytes.data(), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    if (const char* fault = sizeFault(jpeg.image_width, jpeg.image_height)) {
        std::strcpy(errors.words, fault);
    } else {
        result.image.width = static_cast<int>(jpeg.image_width);
        result.image.height = static_cast<int>(jpeg.image_height);
        if (pixels) {
            const size_t stride = size_t{jpeg.image_width} * 4;
            result.image.rgba.resize(stride * jpeg.image_height);
            // Must come after the header, which sets the default, and before the start, which
            // fixes the conversion. Alpha is filled as opaque.
            jpeg.out_color_space = JCS_EXT_RGBA;
            jpeg_start_decompress(&jpeg);
            // Each read advances output_scanline, which also picks the next row's place in the
            // buffer.
            while (jpeg.output_scanline < jpeg.output_height) {
                uint8_t* row = result.image.rgba.data() + stride * jpeg.output_scanline;
                jpeg_read_scanlines(&jpeg, &row, 1);
            }
            jpeg_finish_decompress(&jpeg);
        }
    }
    jpeg_destroy_decompress(&jpeg);
}

Reading readJpeg(const std::vector<uint8_t>& bytes, bool pixels) {
    Reading result;
    JpegErrors errors;
    decodeJpeg(bytes, pixels, result, errors);
    result.fault = errors.words;
    return result;
}

// Atomic because decodeImage also runs in worker jobs while the setting may change on another
// thread.
std::atomic<bool> pixelsWanted = true;

// The leading bytes decide the format, not the name; `origin` serves the log line alone.
Image readPicture(const std::vector<uint8_t>& bytes, const std::string& origin, bool pixels) {
    Reading reading;
    if (isPng(bytes)) {
        reading = readPng(bytes, pixels);
    } else if (isJpeg(bytes)) {
        reading = readJpeg(bytes, pixels);
    } else {
        reading.fault = "is neither PNG nor JPG";
    }
    if (reading.fault.empty()) return std::move(reading.image);
    log("picture " + origin + ": " + reading.fault);
    return {};
}

}  // namespace

void setPixelsWanted(bool wanted) { pixelsWanted = wanted; }
bool arePixelsWanted() { return pixelsWanted; }

Image decodeImage(const std::vector<uint8_t>& bytes, const std::string& origin) {
    return readPicture(bytes, origin, pixelsWanted);
}

Size encodedSize(const std::vector<uint8_t>& bytes, const std::string& origin) {
    const Image header = readPicture(bytes, origin, false);
    return {static_cast<float>(header.width), static_cast<float>(header.height)};
}

// `rgba` must hold width times height times 4 bytes: the row stride of 0 means rows without gaps,
// and the library is told no buffer length.
bool writePng(const std::string& path, const Image& image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<uint32_t>(image.width);
    png.height = static_cast<uint32_t>(image.height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    if (png_image_write_to_file(&png, path.c_str(), 0, image.rgba.data(), 0, nullptr)) return true;
    log("picture " + path + ": " + png.message);
    return false;
}

}  // namespace engine
