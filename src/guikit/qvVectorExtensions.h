/*
 * Scales vectors and snaps them to a grid, one component at a time. The vector forms of Quantize
 * hand each component to the one for single numbers, and the other helpers are Quantize with a
 * fixed step or conversion.
 */
#pragma once
#include "guikit/qvNumberExtensions.h"

namespace qvVectorExtensions {
using qvNumberExtensions::Quantize;
constexpr Vector2 Scale(Vector2 v, float x, float y) { return {v.x * x, v.y * y}; }
constexpr Vector3 Scale(Vector3 v, float x, float y, float z) { return {v.x * x, v.y * y, v.z * z}; }
// Each component to the nearest multiple of the step, halves to the even one.
inline Vector2 Quantize(Vector2 v, float step, VectorConversions conversionMethod = VectorConversions::Round) {
    // These calls take a float and so reach the overload from qvNumberExtensions, not this one
    // again.
    return {Quantize(v.x, step, conversionMethod), Quantize(v.y, step, conversionMethod)};
}
inline Vector3 Quantize(Vector3 v, float step, VectorConversions conversionMethod = VectorConversions::Round) {
    return {Quantize(v.x, step, conversionMethod), Quantize(v.y, step, conversionMethod),
            Quantize(v.z, step, conversionMethod)};
}
inline Vector3 QuantizeFloor(Vector3 v, float step) { return Quantize(v, step, VectorConversions::Floor); }
template <class V>
V FloorToInt(V v) {
    return Quantize(v, 1, VectorConversions::Floor);
}
template <class V>
V CeilToInt(V v) {
    return Quantize(v, 1, VectorConversions::Ceil);
}
// The result is still a vector of the same type, with whole numbers in it: (2.5, 3.5) becomes (2,
// 4).
template <class V>
V RoundToInt(V v) {
    return Quantize(v, 1);
}
}  // namespace qvVectorExtensions
using namespace qvVectorExtensions;
