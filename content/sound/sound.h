// Effects and music from a few words, as mp3.
#pragma once

#include <string>
#include <vector>

#include "content/paint/words.h"

namespace sound {

constexpr int kRate = 44100;
using Wave = std::vector<float>;

// kind "sound": every word is heard, all from the start; kind "music": one loop of about that length.
std::string make(const std::string& kind, double seconds, const Words& words);

Wave effect(const std::string& word, double seconds);
// Left and right.
std::pair<Wave, Wave> music(double seconds, const Words& words);

std::string encode(const Wave& left, const Wave& right);

// Instruments, added onto a wave at a time in seconds.
void pluck(Wave& wave, double at, double pitch, double loud, double ring = 1.6);
void flute(Wave& wave, double at, double pitch, double length, double loud);
void horn(Wave& wave, double at, double pitch, double length, double loud);
void drum(Wave& wave, double at, double pitch, double loud, double ring = 0.5);
void block(Wave& wave, double at, double pitch, double loud);
void bell(Wave& wave, double at, double pitch, double loud, double ring);
// Filtered noise that swells and fades while its colour moves from one pitch to another.
void wind(Wave& wave, double at, double from, double to, double length, double loud, double attack = 0.3);

}  // namespace sound
