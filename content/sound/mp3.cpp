/*
 * Turns a request into mp3 bytes: make collects the samples, level lowers them if they are too
 * loud, and encode passes them to LAME. Music comes with two different sides, while effects are
 * summed into one wave that is copied to both. encode compares the sides and stores equal ones as
 * mono at a lower bit rate.
 */
#include <lame/lame.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>
#include <tuple>

#include "content/sound/sound.h"

namespace sound {
namespace {

// Brings the loudest point to `peak`; quiet sounds stay quiet.
void level(Wave& left, Wave& right, float peak) {
    float loudest = 0;
    for (const Wave* wave : {&left, &right})
        for (const float sample : *wave) loudest = std::max(loudest, std::abs(sample));
    // Silence leaves here too, so the division below never meets 0.
    if (loudest <= peak) return;
    // Both sides get the same factor, which keeps their balance: a loudest point of 1.6 with peak
    // 0.8 halves everything.
    for (Wave* wave : {&left, &right})
        for (float& sample : *wave) sample *= peak / loudest;
}

}  // namespace

std::string encode(const Wave& left, const Wave& right) {
    // lame_close also runs when one of the errors below is thrown.
    std::unique_ptr<lame_global_flags, int (*)(lame_t)> encoder(lame_init(), lame_close);
    lame_set_in_samplerate(encoder.get(), kRate);
    lame_set_num_channels(encoder.get(), 2);
    lame_set_mode(encoder.get(), left == right ? MONO : JOINT_STEREO);
    lame_set_brate(encoder.get(), left == right ? 64 : 112);
    lame_set_quality(encoder.get(), 7);
    if (lame_init_params(encoder.get()) < 0) throw std::runtime_error("the mp3 encoder refuses its settings");
    // LAME's worst case is 1.25 bytes per sample plus 7200: 44100 samples need room for 62325
    // bytes.
    std::string bytes(left.size() * 5 / 4 + 7200, '\0');
    auto* out = reinterpret_cast<unsigned char*>(&bytes[0]);
    // Only the length of left is passed on, so right must be at least as long.
    const int body =
        lame_encode_buffer_ieee_float(encoder.get(), left.data(), right.data(), static_cast<int>(left.size()),
                                      out, static_cast<int>(bytes.size()));
    if (body < 0) throw std::runtime_error("mp3 encoding failed");
    // LAME holds back samples until a frame is full; the flush writes the rest behind the body.
    const int tail = lame_encode_flush(encoder.get(), out + body, static_cast<int>(bytes.size()) - body);
    bytes.resize(body + std::max(0, tail));
    return bytes;
}

std::string make(const std::string& kind, double seconds, const Words& words) {
    Wave left, right;
    if (kind == "music") {
        std::tie(left, right) = music(seconds, words);
    } else {
        left.resize(static_cast<size_t>(seconds * kRate));
        for (const std::string& word : words.plain()) {
            const Wave wave = effect(word, seconds);
            // effect must give at least as many samples as left holds.
            for (size_t i = 0; i < left.size(); ++i) left[i] += wave[i];
        }
        right = left;
    }
    level(left, right, 0.8f);
    return encode(left, right);
}

}  // namespace sound
