// Noise that looks the same on every machine: clouds, paper fibres, wood grain, and plain dice from a seed.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>

namespace paint {

inline uint32_t scatter(uint32_t value) {
    value = (value ^ (value >> 16)) * 0x7feb352du;
    value = (value ^ (value >> 15)) * 0x846ca68bu;
    return value ^ (value >> 16);
}

inline uint32_t seedOf(const std::string& text) {
    uint32_t seed = 2166136261u;
    for (unsigned char c : text) seed = (seed ^ c) * 16777619u;
    return scatter(seed);
}

// Smooth values from 0 to 1 with one bump a unit.
inline double noise(double x, double y, uint32_t seed = 0) {
    // std::floor() would be a call.
    auto wholeX = static_cast<int64_t>(x), wholeY = static_cast<int64_t>(y);
    if (x < static_cast<double>(wholeX)) --wholeX;
    if (y < static_cast<double>(wholeY)) --wholeY;
    auto corner = [&](int dx, int dy) {
        const auto cx = static_cast<uint32_t>(wholeX + dx), cy = static_cast<uint32_t>(wholeY + dy);
        return scatter(cx * 0x9e3779b9u ^ scatter(cy + seed * 0x85ebca6bu)) / 4294967295.0;
    };
    double u = x - static_cast<double>(wholeX), v = y - static_cast<double>(wholeY);
    u = u * u * (3 - 2 * u);
    v = v * v * (3 - 2 * v);
    const double top = corner(0, 0) + (corner(1, 0) - corner(0, 0)) * u;
    const double bottom = corner(0, 1) + (corner(1, 1) - corner(0, 1)) * u;
    return top + (bottom - top) * v;
}

// Noise with finer noise on top: mountains, clouds, stone.
inline double roughNoise(double x, double y, int octaves, uint32_t seed = 0) {
    double sum = 0, weight = 0.5, total = 0;
    for (int i = 0; i < octaves; ++i) {
        sum += noise(x, y, seed + i) * weight;
        total += weight;
        weight *= 0.5;
        x *= 2.03;
        y *= 2.03;
    }
    return sum / total;
}

// From 0 at `low` to 1 at `high`, without a kink at either.
inline double ease(double low, double high, double value) {
    const double t = std::clamp((value - low) / (high - low), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

class Dice {
  public:
    explicit Dice(uint32_t seed) : state_(seed) {}
    double roll() { return (state_ = scatter(state_ + 0x9e3779b9u)) / 4294967296.0; }
    double between(double low, double high) { return low + (high - low) * roll(); }
    int below(int count) { return static_cast<int>(roll() * count); }

  private:
    uint32_t state_;
};

}  // namespace paint
