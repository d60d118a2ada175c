#include "engine/math/AnimationCurve.h"

#include <algorithm>

#include "engine/core/Class.h"

RECORD(Keyframe, time, value, inTangent, outTangent);
RECORD(AnimationCurve, keys);

float AnimationCurve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    auto next = std::ranges::upper_bound(keys, time, {}, &Keyframe::time);
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;

    const Keyframe &a = next[-1], &b = *next;
    float span = b.time - a.time;
    float t = (time - a.time) / span, rest = 1 - t;
    float rise = b.value - a.value;
    // The cubic with both values and both slopes, written as the straight line and what bends it.
    return a.value + rise * t + t * rest * ((a.outTangent * span - rise) * rest - (b.inTangent * span - rise) * t);
}
