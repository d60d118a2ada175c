/*
 * Adds to 3D vectors what the 2D header has for flat ones: replacing one part, picking two, and
 * tests in the plane. Some of it drops z and goes on with the 2D functions.
 */
#pragma once
#include "core/Vector2Extensions.h"
#include "engine/math/Color.h"
#include "engine/math/Quaternion.h"

namespace Vector3Extensions {
constexpr Vector3 WithX(Vector3 v, float x) { return {x, v.y, v.z}; }
constexpr Vector3 WithY(Vector3 v, float y) { return {v.x, y, v.z}; }
constexpr Vector3 WithZ(Vector3 v, float z) { return {v.x, v.y, z}; }
constexpr Vector2 XY(Vector3 v) { return {v.x, v.y}; }
constexpr Vector2 YZ(Vector3 v) { return {v.y, v.z}; }
// The second part lands in y of the result: (1, 2, 3) gives (1, 3).
constexpr Vector2 XZ(Vector3 v) { return {v.x, v.z}; }
constexpr Vector4 ToVector4(Vector3 v) { return {v.x, v.y, v.z}; }
constexpr Vector3 RotateBy(Vector3 v, Quaternion rotation) { return rotation * v; }
inline IntVector2 IntXY(Vector3 v, VectorConversions convert = VectorConversions::Floor) {
    return ToIntVector2(v, convert);
}
// In the plane of the game: z doesn't matter.
constexpr bool IsWithin(Vector3 v, Vector3 min, Vector3 max) {
    // The namespace is named because this function hides the 2D one of the same name. (1, 1, 9) is
    // within (0, 0, 0) and (2, 2, 2).
    return Vector2Extensions::IsWithin(XY(v), XY(min), XY(max));
}
// Replaces the alpha and doesn't multiply it with the old one.
constexpr Color WithAlpha(Color color, float alpha) { return {color.r, color.g, color.b, alpha}; }
}  // namespace Vector3Extensions
using namespace Vector3Extensions;
