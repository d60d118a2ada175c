/*
 * Looks up a colour by binary search over the keys' times.
 */
#include "engine/math/Gradient.h"

#include <algorithm>

#include "engine/core/Class.h"

RECORD(GradientKey, time, color);
RECORD(Gradient, keys);

Color Gradient::Evaluate(float time) const {
    if (keys.empty()) return Color::White();
    // The first key later than time, so b.time exceeds a.time and the division never meets 0.
    auto next = std::ranges::upper_bound(keys, time, {}, &GradientKey::time);
    if (next == keys.begin()) return keys.front().color;
    if (next == keys.end()) return keys.back().color;
    const GradientKey &a = next[-1], &b = *next;
    return Color::Lerp(a.color, b.color, (time - a.time) / (b.time - a.time));
}
