#pragma once
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"

// To multiples of a step. Without a step, values stay as they are.
namespace qvNumberExtensions {
inline float Quantize(float value, float stepSize, VectorConversions conversionMethod = VectorConversions::Floor) {
    if (!(stepSize > 0)) return value;
    float steps = value / stepSize;
    switch (conversionMethod) {
        case VectorConversions::Floor: return std::floor(steps) * stepSize;
        case VectorConversions::Ceil: return std::ceil(steps) * stepSize;
        default: return Mathf::Round(steps) * stepSize;  // halves to the even number
    }
}
constexpr int Quantize(int value, int stepSize) { return stepSize < 1 ? value : value / stepSize * stepSize; }
// Halves go up.
inline float RoundToNearest(float value, float stepSize) {
    float below = Quantize(value, stepSize);
    return stepSize > 0 && value - below >= stepSize / 2 ? below + stepSize : below;
}
constexpr int RoundToNearest(int value, int stepSize) {
    int below = Quantize(value, stepSize);
    return stepSize < 1 || value - below < stepSize / 2 ? below : below + stepSize;
}
}  // namespace qvNumberExtensions
using namespace qvNumberExtensions;
