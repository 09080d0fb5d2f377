// What each word of a sound row is heard as. Kept low and short: most are heard hundreds of times.
#include <map>
#include <stdexcept>

#include "content/sound/sound.h"

namespace sound {
namespace {

using Effect = void (*)(Wave&, double);

// Notes of the five-note scale on D, counted from d'.
constexpr double kNotes[] = {293.66, 329.63, 369.99, 440.0, 493.88, 587.33, 659.26, 739.99, 880.0, 987.77};

// Recipes that name their second parameter s stretch with the requested seconds; the others keep
// fixed times and ignore it. The lambdas must capture nothing, since Effect is a plain function
// pointer. The map is filled during static initialisation, so another file's static initialiser
// must not count on it being ready.
const std::map<std::string, Effect> kEffects = {
    {"click",
     [](Wave& w, double) {
         block(w, 0, 620, 0.5);
         drum(w, 0, 170, 0.25, 0.05);
     }},
    {"tap", [](Wave& w, double) { block(w, 0, 880, 0.35); }},
    {"munch",
     [](Wave& w, double) {
         block(w, 0, 330, 0.35);
         wind(w, 0, 900, 2600, 0.05, 0.5, 0.1);
         wind(w, 0.07, 1400, 500, 0.06, 0.45, 0.1);
     }},
    {"clang",
     [](Wave& w, double) {
         bell(w, 0, 740, 0.3, 0.5);
         bell(w, 0.004, 1130, 0.16, 0.35);
         wind(w, 0, 3200, 1800, 0.06, 0.3, 0.05);
     }},
    {"slash",
     [](Wave& w, double) {
         wind(w, 0, 900, 4200, 0.22, 0.7, 0.6);
         wind(w, 0.13, 3000, 700, 0.12, 0.4, 0.1);
     }},
    {"hit",
     [](Wave& w, double) {
         drum(w, 0, 92, 0.7, 0.12);
         wind(w, 0, 1500, 300, 0.1, 0.7, 0.04);
     }},
    {"drum", [](Wave& w, double) { drum(w, 0, 72, 0.85, 0.5); }},
    {"drums",
     [](Wave& w, double s) {
         // No stroke starts in the last 0.4 seconds: s = 1 gives four, at 0, 0.18, 0.36 and 0.54.
         // Every third one, from the first, takes 68 and 0.75; the rest take 96 and 0.4.
         for (int i = 0; i * 0.18 < s - 0.4; ++i)
             drum(w, i * 0.18, i % 3 ? 96 : 68, i % 3 ? 0.4 : 0.75, 0.35);
     }},
    {"gong",
     [](Wave& w, double s) {
         bell(w, 0, 118, 0.5, s);
         bell(w, 0.01, 176, 0.25, s * 0.8);
         wind(w, 0, 500, 1400, s * 0.6, 0.14, 0.3);
     }},
    {"bell", [](Wave& w, double s) { bell(w, 0, kNotes[5], 0.4, s); }},
    {"chime",
     [](Wave& w, double s) {
         // Climbs through indexes 4 to 7, 493.88 to 739.99; a longer run must stay inside the ten
         // notes.
         for (int i = 0; i < 4; ++i) bell(w, i * 0.07, kNotes[4 + i], 0.25, s * 0.7);
     }},
    {"coin",
     [](Wave& w, double) {
         bell(w, 0, 1480, 0.2, 0.25);
         bell(w, 0.06, 1975, 0.2, 0.35);
     }},
    {"fanfare",
     [](Wave& w, double s) {
         constexpr int kTune[] = {0, 0, 3, 5};
         for (int i = 0; i < 4; ++i) {
             // The last note starts at 0.48, so s - 0.6 ends it 0.12 before the end; s has to be
             // above 0.6 to give it any length.
             const double length = i == 3 ? s - 0.6 : 0.16;
             horn(w, i * 0.16, kNotes[kTune[i]], length, 0.22);
             // Half the frequency doubles the tune an octave lower.
             horn(w, i * 0.16, kNotes[kTune[i]] / 2, length, 0.16);
         }
         // 0.48 is 3 * 0.16, which lands the drum on the last note; change both together.
         drum(w, 0.48, 70, 0.6, 0.5);
     }},
    {"horn_call",
     [](Wave& w, double s) {
         horn(w, 0, kNotes[0] / 2, 0.22, 0.3);
         // Starts 0.02 before the first note's 0.22 runs out, so no gap is heard, and ends 0.05
         // before s.
         horn(w, 0.2, kNotes[3] / 2, s - 0.25, 0.3);
         horn(w, 0.2, kNotes[0] / 2, s - 0.25, 0.18);
     }},
    {"groan",
     [](Wave& w, double) {
         wind(w, 0.03, 520, 240, 0.34, 0.6, 0.2);
         horn(w, 0.03, 118, 0.24, 0.1);
     }},
    {"growl",
     [](Wave& w, double s) {
         // Beats 0.034 apart blur into a rumble that creeps upward: for s = 1 there are 24, going
         // from 74 to about 88.
         for (double t = 0; t < s - 0.2; t += 0.034) drum(w, t, 74 + 18 * t, 0.3, 0.03);
         wind(w, 0, 380, 200, s, 0.7, 0.35);
     }},
    {"lament",
     [](Wave& w, double s) {
         constexpr int kTune[] = {4, 3, 1, 0};
         // The tune steps down from 493.88 to 293.66. The first three notes overlap the next by
         // 0.02; the last starts at 0.96 and takes what remains, so s must exceed 1.
         for (int i = 0; i < 4; ++i) flute(w, i * 0.32, kNotes[kTune[i]], i == 3 ? s - 1 : 0.34, 0.25);
         drum(w, 0.96, 58, 0.5, 0.6);
     }},
    {"horse",
     [](Wave& w, double s) {
         // Three beats 0.09 apart, then a pause of twice that, make the gallop. The 0.3 margin
         // keeps a round's last beat, at t + 0.18, inside the sound.
         for (double t = 0; t < s - 0.3; t += 0.36) {
             block(w, t, 260, 0.6);
             block(w, t + 0.09, 300, 0.5);
             block(w, t + 0.18, 230, 0.6);
             drum(w, t + 0.18, 110, 0.25, 0.06);
         }
     }},
    {"whoosh", [](Wave& w, double s) { wind(w, 0, 350, 1900, s, 0.8, 0.55); }},
    {"arrow",
     [](Wave& w, double) {
         pluck(w, 0, 130, 0.5, 0.15);
         wind(w, 0.03, 2600, 900, 0.3, 0.5, 0.15);
     }},
    {"blast",
     [](Wave& w, double s) {
         drum(w, 0, 48, 0.9, 0.4);
         wind(w, 0, 1400, 90, s, 1.3, 0.03);
     }},
    {"fire",
     [](Wave& w, double s) {
         wind(w, 0, 240, 900, s, 0.7, 0.3);
         wind(w, 0.05, 1200, 2200, s * 0.8, 0.25, 0.4);
     }},
    {"thunder",
     [](Wave& w, double s) {
         wind(w, 0, 2500, 120, 0.3, 0.9, 0.03);
         // Taking the 0.12 start off the length makes the rumble end exactly at s.
         wind(w, 0.12, 240, 60, s - 0.12, 1.6, 0.12);
     }},
    {"crowd",
     [](Wave& w, double s) {
         // Five overlapping layers, each starting 0.05 later and pitched higher; the last starts
         // at 0.2 and ends at s - 0.1.
         for (int i = 0; i < 5; ++i) wind(w, i * 0.05, 420 + 90 * i, 600 + 70 * i, s - 0.3, 0.35, 0.35);
     }},
    {"pluck", [](Wave& w, double) { pluck(w, 0, kNotes[3], 0.7, 0.9); }},
    {"rise",
     [](Wave& w, double) {
         for (int i = 0; i < 6; ++i) pluck(w, i * 0.06, kNotes[i + 1], 0.55, 0.9);
     }},
    {"refuse",
     [](Wave& w, double) {
         pluck(w, 0, 147, 0.6, 0.3);
         pluck(w, 0.1, 123, 0.6, 0.4);
     }},
    {"page",
     [](Wave& w, double) {
         wind(w, 0, 1800, 3600, 0.16, 0.35, 0.4);
         wind(w, 0.1, 2500, 1200, 0.12, 0.3, 0.2);
     }},
    {"build",
     [](Wave& w, double) {
         for (const double t : {0.0, 0.16, 0.32}) {
             block(w, t, 340, 0.6);
             drum(w, t, 130, 0.35, 0.08);
         }
     }},
};

}  // namespace

Wave effect(const std::string& word, double seconds) {
    const auto found = kEffects.find(word);
    // An unknown word stops here with its name in the message, before a wave is made.
    if (found == kEffects.end()) throw std::runtime_error("no sound is called " + word);
    // The wave is sized first, dropping any fraction of a sample, and the recipe then gets the
    // same seconds to fit its timings to.
    Wave wave(static_cast<size_t>(seconds * kRate));
    found->second(wave, seconds);
    return wave;
}

}  // namespace sound
