#pragma once
// Vector work of the fight, in single precision and the written order: a replay must give the same places.

#include <algorithm>

#include "engine/base/geometry.h"

using engine::Vec2;

// Hit points of the strongest come near the limit of an int: what is beyond counts as the limit.
template <class Number>
int wholeNumber(Number value) {
    constexpr auto most = static_cast<Number>(2147483000);
    return static_cast<int>(std::clamp(value, -most, most));
}

inline float dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float lengthSquared(Vec2 v) { return dot(v, v); }
inline float distanceSquared(Vec2 a, Vec2 b) { return lengthSquared(b - a); }
// Cut to a whole number, as most of the fight compares distances.
inline int wholeDistanceSquared(Vec2 a, Vec2 b) { return static_cast<int>(distanceSquared(a, b)); }
inline Vec2 normalized(Vec2 v) {
    const float length = v.length();
    return length > 0 ? Vec2{v.x / length, v.y / length} : v;
}
inline Vec2 shortenedTo(Vec2 v, float most) {
    return lengthSquared(v) > most * most ? normalized(v) * most : v;
}
// A quarter turn anticlockwise.
inline Vec2 turned(Vec2 v) { return {-v.y, v.x}; }
// With what hastens or hinders who walks so; the worst hindrance stops him, but never turns him back.
inline Vec2 hastened(Vec2 velocity, float factor, int more) {
    const Vec2 changed = velocity * factor + normalized(velocity) * static_cast<float>(more);
    return dot(changed, velocity) < 0 ? Vec2() : changed;
}
