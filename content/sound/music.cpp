// Composes loops on the five-note scale: zither and flute, with drums where there is war.
#include <algorithm>
#include <cmath>

#include "content/paint/noise.h"
#include "content/sound/sound.h"

namespace sound {
namespace {

// Semitones above the root. Degrees count on through the octaves, so degree 5 is the root one
// octave up.
constexpr int kScale[] = {0, 2, 4, 7, 9};

// Degree 7 is octave 1 and entry 2: root * 2^(1 + 4/12). Degree -1 needs the rounding down: octave
// -1 and entry 4, where a plain integer division would give entry -1.
double pitchOf(int degree, double root) {
    const int octave = static_cast<int>(std::floor(degree / 5.0));
    return root * std::pow(2, octave + kScale[degree - octave * 5] / 12.0);
}

// Start and length are counted in beats from the start of the phrase; music turns them into
// seconds.
struct Note {
    double beat, length;
    int degree;
};

// Four bars that wander by small steps and come home to the root or the fifth.
std::vector<Note> phraseOf(paint::Dice& dice, int home) {
    // Each row fills the four beats of a bar, and a 0 ends it early. The last row is kept for the
    // closing bar.
    constexpr double kRhythms[][5] = {
        {1.5, 0.5, 1, 1, 0}, {1, 1, 2, 0, 0}, {0.5, 0.5, 1, 2, 0}, {1, 0.5, 0.5, 1, 1}, {3, 1, 0, 0, 0}};
    std::vector<Note> phrase;
    int degree = 4 + dice.below(3);
    for (int bar = 0; bar < 4; ++bar) {
        double beat = bar * 4;
        const auto& rhythm = kRhythms[bar == 3 ? 4 : dice.below(4)];
        for (const double length : rhythm) {
            if (length == 0) break;
            phrase.push_back({beat, length, degree});
            beat += length;
            const int step = dice.below(5) - 2;
            // A step of 0 becomes 1, so a note repeats only when the clamp holds it at the edge of
            // 2 to 8.
            degree = std::clamp(degree + (step == 0 ? 1 : step), 2, 8);
        }
    }
    // The closing bar always has two notes, so these are its long and its short one. Home 3 ends
    // on 3 and 5, the fifth and then the root; home 5 ends on 5 twice.
    phrase[phrase.size() - 2].degree = home;
    phrase.back().degree = home + (home == 5 ? 0 : 2);
    return phrase;
}

// What accompany and beat need to know of the piece. Here beat is how long one beat lasts, whereas
// in Note it is a position.
struct Score {
    double beat;  // seconds
    double root;
    bool war;
};

void accompany(Wave& zither, const Score& score, double start, int bar, paint::Dice& dice) {
    constexpr int kChords[][4] = {{0, 3, 5, 7}, {-1, 2, 4, 6}, {1, 3, 6, 8}, {0, 3, 5, 8}};
    const auto& chord = kChords[bar % 4];
    const int steps = score.war ? 8 : 4;
    for (int i = 0; i < steps; ++i) {
        // Picks the chord's notes in the order 0, 3, 2, 1 and, with eight steps, 1, 0, 3, 2.
        // Without the added 1 the second half would repeat the first.
        const int degree = chord[(i * 3 + (i > 3)) % 4];
        // The steps share four beats evenly; the small random delay makes them less rigid.
        const double at = start + i * 4.0 / steps * score.beat + dice.between(0, 0.012);
        pluck(zither, at, pitchOf(degree, score.root / 2), i == 0 ? 0.5 : 0.3, 2.2);
    }
}

void beat(Wave& drums, const Score& score, double start, int bar) {
    if (!score.war) {
        if (bar % 2 == 0) drum(drums, start, 62, 0.35, 0.7);
        if (bar % 4 == 3) block(drums, start + 3 * score.beat, 520, 0.12);
        return;
    }
    // Beat within the bar and strength. The strokes on beats 0 and 2 are above 0.6 and get the
    // deeper drum.
    constexpr double kStrokes[][2] = {{0, 0.8},   {0.75, 0.35}, {1, 0.5},    {1.5, 0.35}, {2, 0.75},
                                      {2.5, 0.4}, {3, 0.5},     {3.25, 0.3}, {3.5, 0.45}};
    for (const auto& stroke : kStrokes)
        drum(drums, start + stroke[0] * score.beat, stroke[1] > 0.6 ? 58 : 92, stroke[1] * 0.7, 0.4);
    if (bar % 4 == 0) bell(drums, start, 140, 0.2, 2.5);
}

void lay(Wave& wave, const Wave& part, double at) {
    const auto first = static_cast<size_t>(at * kRate);
    for (size_t i = 0; i < part.size() && first + i < wave.size(); ++i) wave[first + i] += part[i];
}

// One wall of a hall: gives back what it heard a moment ago, duller each time.
class Wall {
  public:
    // The delay is the length of the buffer: 0.0297 s gives 1309 samples. It must be at least one
    // sample, as answer divides by the size.
    explicit Wall(double seconds) : heard_(static_cast<size_t>(seconds * kRate)) {}
    float answer(float sound) {
        // The slot holds the sound from one round ago, so it must be read before the next line
        // overwrites it.
        dull_ += (heard_[at_] - dull_) * 0.45f;
        // Feeding back less than the whole, 0.72, is what lets the echo die away.
        heard_[at_] = sound + dull_ * 0.72f;
        at_ = (at_ + 1) % heard_.size();
        return dull_;
    }

  private:
    Wave heard_;
    size_t at_ = 0;
    float dull_ = 0;
};

// What rings on past the end is laid under the beginning, so that the loop has no seam.
void resound(Wave& wave, size_t loop, float wet, std::vector<Wall> walls) {
    for (float& sample : wave) {
        const float dry = sample;
        // Each wall hears the dry sound and not the echoes of the others.
        for (Wall& wall : walls) sample += wall.answer(dry) * wet;
    }
    for (size_t i = loop; i < wave.size(); ++i) wave[i - loop] += wave[i];
    wave.resize(loop);
}

}  // namespace

std::pair<Wave, Wave> music(double seconds, const Words& words) {
    paint::Dice dice(paint::seedOf(words.value("seed", "1")));
    const bool war = words.has("war");
    const Score score{war ? 0.42 : 0.72, war ? 261.63 : 293.66, war};
    // Rounds to whole groups of four bars, 16 beats each, and at least one. In war 60 s gives 60 /
    // 0.42 / 16 = 8.9, so 9 groups or 36 bars, which last 60.48 s.
    const int bars = std::max(4, static_cast<int>(std::lround(seconds / score.beat / 16)) * 4);
    const double bar = 4 * score.beat;
    const auto loop = static_cast<size_t>(bars * bar * kRate);
    // Four seconds more give the last notes and echoes room to ring; resound folds them back to
    // the start.
    const size_t whole = loop + 4 * kRate;
    Wave melody(whole), zither(whole), drums(whole);
    // All three phrases and then the accompaniment draw from the same dice, so another order gives
    // another piece for the same seed.
    const std::vector<Note> verse = phraseOf(dice, 3), answer = phraseOf(dice, 5), bridge = phraseOf(dice, 5);
    const std::vector<Note>* form[] = {&verse, &answer, &bridge, &answer};
    // Four bars come again and again below the melody.
    Wave ground(static_cast<size_t>((4 * bar + 3) * kRate)), strokes(ground.size());
    for (int i = 0; i < 4; ++i) {
        accompany(ground, score, i * bar, i, dice);
        beat(strokes, score, i * bar, i);
    }
    for (int i = 0; i < bars; i += 4) {
        // ground and strokes are 3 s longer than four bars, so the ringing of one group overlaps
        // the next.
        lay(zither, ground, i * bar);
        lay(drums, strokes, i * bar);
    }
    for (int part = 0; part * 4 < bars; ++part)
        for (const Note& note : *form[part % 4]) {
            const double at = part * 4 * bar + note.beat * score.beat;
            const double pitch = pitchOf(note.degree, score.root);
            // The zither sings the first time, the flute answers.
            if (part % 2 == 0) pluck(zither, at, pitch, 0.62, 2.4);
            if (part % 2 == 1 || war) flute(melody, at, pitch, note.length * score.beat * 0.97, 0.15);
            if (war && part % 4 == 2) horn(melody, at, pitch / 2, note.length * score.beat * 0.9, 0.09);
        }
    Wave left(whole), right(whole);
    for (size_t i = 0; i < whole; ++i) {
        // The melody leans to the right, the zither to the left, and the drums stay in the middle.
        left[i] = melody[i] * 0.6f + zither[i] * 0.95f + drums[i] * 0.8f;
        right[i] = melody[i] * 0.85f + zither[i] * 0.6f + drums[i] * 0.8f;
    }
    // The two sides get different delays, so their echoes don't coincide and the hall sounds wide.
    resound(left, loop, 0.11f, {Wall(0.0297), Wall(0.0371), Wall(0.0411), Wall(0.0637)});
    resound(right, loop, 0.11f, {Wall(0.0313), Wall(0.0353), Wall(0.0437), Wall(0.0671)});
    return {left, right};
}

}  // namespace sound
