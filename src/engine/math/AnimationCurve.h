#pragma once
#include <vector>

// The tangents are the slopes with which the curve reaches and leaves the key.
struct Keyframe {
    float time = 0, value = 0, inTangent = 0, outTangent = 0;
};

// A smooth function of time through its keys, which stand in order of time. Before the first and after the last key it
// holds their values; without keys it is 0.
struct AnimationCurve {
    std::vector<Keyframe> keys;

    float Evaluate(float time) const;
    // The time of the last key.
    float Duration() const { return keys.empty() ? 0 : keys.back().time; }
};
