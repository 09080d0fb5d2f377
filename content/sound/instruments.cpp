/*
 * Mixes synthesised instruments into a wave that the caller owns, adding to whatever is there
 * already. Each instrument hands a small function to add, which calls it once per sample in time
 * order. Most of these functions carry a phase, a filter or the last values from one call to the
 * next, so they rely on that order. Times are in seconds and pitches in cycles per second. Nothing
 * here limits the sum, which may go beyond 1.
 */
#include <algorithm>
#include <cmath>

#include "content/paint/noise.h"
#include "content/sound/sound.h"

namespace sound {
namespace {

constexpr double kTurn = 2 * M_PI;

// Calls value(t) for each sample of a tone and adds what it gives.
template <typename Value>
void add(Wave& wave, double at, double length, Value value) {
    // A negative start is moved to 0: the tone is shifted, not cut at its front.
    const auto first = static_cast<size_t>(std::max(0.0, at) * kRate);
    // A tone is cut where the wave ends. One that starts past the end has last below first and
    // adds nothing.
    const size_t last = std::min(wave.size(), first + static_cast<size_t>(std::max(0.0, length) * kRate));
    for (size_t i = first; i < last; ++i) wave[i] += static_cast<float>(value((i - first) / double(kRate)));
}

// Rises over attack and falls over release. With length 1, attack 0.05 and release 0.14, it gives
// 0.5 at t = 0.025 and again at t = 0.93. Both times must be above 0.
double swell(double t, double length, double attack, double release) {
    return std::clamp(t / attack, 0.0, 1.0) * std::clamp((length - t) / release, 0.0, 1.0);
}

}  // namespace

// A string plucked near its end: overtones that each ring out at their own pace, the high ones first.
void pluck(Wave& wave, double at, double pitch, double loud, double ring) {
    // Where the string is plucked, as a share of its length. It sets how strong each overtone is:
    // the seventh gets sin(0.98 pi), about 0.06, and almost vanishes.
    constexpr double kPlace = 0.14;
    // Overtones stop at 9000, far below half the sample rate, where they would fold back as false
    // tones.
    for (int k = 1; k <= 14 && pitch * k < 9000; ++k) {
        // Overtones lie slightly above whole multiples; the tenth is 0.8% sharp.
        const double turn = kTurn * pitch * k * (1 + 0.00008 * k * k) / kRate;
        // Loss per sample: after ring seconds the first overtone is down to exp(-5.5), about
        // 0.004.
        const double keep = std::exp(-5.5 * (1 + 0.22 * (k - 1)) / (ring * kRate));
        const double strong = loud * 0.9 * std::sin(M_PI * k * kPlace) / std::pow(k, 0.9);
        // A decaying wave follows from its last two values.
        double last = 0, before = -std::sin(turn) * strong / keep;
        // With these factors and the two starting values, call n gives strong * keep^n * sin(n *
        // turn) without a sine or exponential per sample.
        const double next = 2 * keep * std::cos(turn), fade = keep * keep;
        // Overtones that die quickly are also computed for less time: 1.2 * ring for the first,
        // about 0.52 * ring for the fourteenth.
        const double length = ring * std::min(1.2, 2 / (1 + 0.22 * (k - 1)));
        add(wave, at, length, [&](double t) {
            const double now = next * last - fade * before;
            before = last;
            last = now;
            // Fades over the last 0.05 s, so that the cut makes no click.
            return now * std::min(1.0, (length - t) * 20);
        });
    }
    wind(wave, at, 2600, 1200, 0.018, loud * 0.5, 0.1);
}

void flute(Wave& wave, double at, double pitch, double length, double loud) {
    // The seed comes from the note itself, so the same note at the same time starts from the same
    // seed.
    paint::Dice dice(static_cast<uint32_t>(pitch * 10 + at * 1000));
    double phase = 0, breath = 0;
    add(wave, at, length, [&](double t) {
        const double vibrato = 1 + 0.006 * std::sin(kTurn * 5.2 * t) * std::min(1.0, t * 2.5);
        const double slide = 1 - 0.03 * std::exp(-t * 28);
        // The pitch moves, so the phase is summed up step by step; multiplying the current pitch
        // by t would bend the tone wrongly.
        phase += kTurn * pitch * vibrato * slide / kRate;
        breath += (dice.between(-1, 1) - breath) * 0.25;
        // Double and triple angle formulas give the second and third overtone from one sine and
        // one cosine.
        const double first = std::sin(phase), second = 2 * first * std::cos(phase);
        const double third = first * (3 - 4 * first * first);
        const double tone = first + 0.28 * second + 0.1 * third + breath * 0.12;
        return tone * loud * swell(t, length, 0.05, 0.14);
    });
}

void horn(Wave& wave, double at, double pitch, double length, double loud) {
    double phase = 0;
    add(wave, at, length, [&](double t) {
        phase += kTurn * pitch * (1 + 0.003 * std::sin(kTurn * 5 * t)) / kRate;
        // Ratio of each overtone to the one below: 0.35 at the start, about 0.8 after 0.07 s, then
        // slowly back towards 0.35.
        const double bright = 0.35 + 0.5 * std::min(1.0, t * 14) * std::exp(-t * 1.5);
        // Each overtone follows from the two below it.
        double tone = 0, part = 1, below = 0, now = std::sin(phase);
        // sin((n + 1)x) = 2 cos(x) sin(nx) - sin((n - 1)x), starting from sin(0) = 0.
        const double step = 2 * std::cos(phase);
        for (int i = 1; i <= 7; ++i, part *= bright) {
            tone += now * part;
            const double above = step * now - below;
            below = now;
            now = above;
        }
        return tone * loud * 0.6 * swell(t, length, 0.03, 0.1);
    });
}

void drum(Wave& wave, double at, double pitch, double loud, double ring) {
    paint::Dice dice(7);
    double phase = 0, skin = 0;
    add(wave, at, ring * 2, [&](double t) {
        // The stroke starts at 2.1 times the pitch and drops to within 3% of it in 0.1 s.
        phase += kTurn * pitch * (1 + 1.1 * std::exp(-t * 38)) / kRate;
        skin += (dice.between(-1, 1) - skin) * 0.12;
        const double body = std::sin(phase) * std::exp(-t * 4.5 / ring);
        const double over = std::sin(phase * 1.59) * std::exp(-t * 9 / ring) * 0.35;
        return (body + over + skin * 2.2 * std::exp(-t * 45)) * loud * std::min(1.0, t * 700) *
               std::min(1.0, (ring * 2 - t) * 30);
    });
}

void block(Wave& wave, double at, double pitch, double loud) {
    add(wave, at, 0.16, [&](double t) {
        const double tone = std::sin(kTurn * pitch * t) * std::exp(-t * 60) +
                            0.5 * std::sin(kTurn * pitch * 2.42 * t) * std::exp(-t * 95);
        return tone * loud * std::min(1.0, t * 1800);
    });
}

void bell(Wave& wave, double at, double pitch, double loud, double ring) {
    // For each partial: multiple of the pitch, strength, and share of ring. The last one fades
    // about 4.5 times as fast as the first.
    constexpr double kParts[][3] = {
        {1, 1, 1}, {2.01, 0.55, 0.8}, {2.76, 0.4, 0.55}, {4.1, 0.2, 0.35}, {5.4, 0.12, 0.22}};
    add(wave, at, ring, [&](double t) {
        double tone = 0;
        for (const auto& part : kParts)
            tone += std::sin(kTurn * pitch * part[0] * t) * part[1] * std::exp(-t * 5 / (ring * part[2]));
        return tone * loud * 0.6 * std::min(1.0, t * 500) * std::min(1.0, (ring - t) * 20);
    });
}

void wind(Wave& wave, double at, double from, double to, double length, double loud, double attack) {
    paint::Dice dice(static_cast<uint32_t>(from + to * 3));
    double low = 0, band = 0;
    add(wave, at, length, [&](double t) {
        const double part = t / length;
        // Glides by equal ratios: halfway from 2600 to 1200 it is at about 1766. Both ends must be
        // above 0.
        const double pitch = from * std::pow(to / from, part);
        // The cap keeps step below about 1.2; this kind of filter runs away when its step grows
        // too large.
        const double step = 2 * std::sin(M_PI * std::min(pitch, 9000.0) / kRate);
        low += step * band;
        band += step * (dice.between(-1, 1) - low - 0.7 * band);
        // attack is a share of the length, not seconds: 0.3 of a 2 s wind is 0.6 s.
        const double shape =
            part < attack ? part / attack : std::pow(1 - (part - attack) / (1 - attack), 1.6);
        return band * loud * shape;
    });
}

}  // namespace sound
