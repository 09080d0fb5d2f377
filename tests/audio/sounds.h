/*
 * Makes a test tone as 16-bit mono samples at 44100 a second and packs such samples into a
 * complete WAV or MP3 file held in a string. The samples from tone go into wav or mp3. Both
 * packers assume that rate and a single channel, so a change of rate in one function has to be
 * made in all three.
 */
#pragma once
// Short tones as files, for tests.

#include <lame/lame.h>

#include <cmath>
#include <cstdint>
#include <string>
#include <vector>

inline std::vector<int16_t> tone(float seconds) {
    std::vector<int16_t> samples(static_cast<size_t>(seconds * 44100));
    // At 0.06 radians a sample the pitch is 0.06 * 44100 / 6.283, about 421 Hz, with a peak of
    // 3000 out of 32767.
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = static_cast<int16_t>(3000 * std::sin(i * 0.06));
    return samples;
}

inline std::string wav(const std::vector<int16_t>& samples) {
    // Takes the low bytes in the machine's own order, which fits the little-endian fields of WAV
    // on a little-endian machine.
    const auto number = [](uint32_t value, int bytes) {
        return std::string(reinterpret_cast<const char*>(&value), static_cast<size_t>(bytes));
    };
    const auto size = static_cast<uint32_t>(samples.size() * 2);
    // The 36 is what follows the first eight bytes besides the samples: 4 for WAVE, 24 for the
    // format chunk and 8 for the data header. One second gives 88200 bytes of samples and 88236
    // here.
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
           number(44100, 4) + number(88200, 4) + number(2, 2) + number(16, 2) + "data" + number(size, 4) +
           std::string(reinterpret_cast<const char*>(samples.data()), size);
}

inline std::string mp3(const std::vector<int16_t>& samples) {
    lame_t encoder = lame_init();
    lame_set_in_samplerate(encoder, 44100);
    lame_set_num_channels(encoder, 1);
    lame_init_params(encoder);
    // LAME's worst case is 1.25 bytes a sample plus 7200, so this leaves room for the flush too.
    std::string bytes(samples.size() * 2 + 8192, '\0');
    auto* out = reinterpret_cast<unsigned char*>(bytes.data());
    const int room = static_cast<int>(bytes.size());
    const int body = lame_encode_buffer(encoder, samples.data(), samples.data(),
                                        static_cast<int>(samples.size()), out, room);
    // The encoder holds back its last frames until it is flushed; they go right behind the body.
    const int tail = lame_encode_flush(encoder, out + body, room - body);
    lame_close(encoder);
    bytes.resize(static_cast<size_t>(body + tail));
    return bytes;
}
