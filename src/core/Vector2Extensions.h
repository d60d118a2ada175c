/*
 * Adds small functions on 2D vectors that return a new value and leave their argument alone. The
 * using line at the end opens them to whoever includes the header, and with them the constants min
 * and max.
 */
#pragma once
#include "core/IntVector2.h"

enum class VectorConversions { Floor, Ceil, Round };

namespace Vector2Extensions {
// The lowest and highest finite values of a float, so that every finite vector lies between the
// two. Parameters named min and max below hide them.
constexpr Vector2 min(-3.4028235e38f, -3.4028235e38f);
constexpr Vector2 max(3.4028235e38f, 3.4028235e38f);

bool Approximately(Vector2 vector, Vector2 other);
constexpr float ComponentProduct(Vector2 v) { return v.x * v.y; }
inline Vector2 Abs(Vector2 v) { return {std::abs(v.x), std::abs(v.y)}; }
constexpr Vector2 WithX(Vector2 v, float x) { return {x, v.y}; }
constexpr Vector2 WithY(Vector2 v, float y) { return {v.x, y}; }

// Counter-clockwise.
Vector2 Rotate(Vector2 v, float degrees);
// Degrees, counter-clockwise from +x.
float ToAngle(Vector2 v);
// Compares exactly: (1, 0.001) isn't horizontal, and neither is the zero vector.
constexpr bool IsHorizontal(Vector2 v) { return v.y == 0 && v.x != 0; }

IntVector2 ToIntVector2(Vector2 v, VectorConversions convertMethod = VectorConversions::Floor);
constexpr Vector4 ToVector4(Vector2 v) { return {v.x, v.y}; }
// The letter before Up is the axis that takes the extra value, and x and y fill the others in
// order. (1, 2) with 5 gives (1, 2, 5) here, (5, 1, 2) for X and (1, 5, 2) for Y.
constexpr Vector3 ToVector3ZUp(Vector2 v, float z = 0) { return {v.x, v.y, z}; }
constexpr Vector3 ToVector3XUp(Vector2 v, float x = 0) { return {x, v.x, v.y}; }
constexpr Vector3 ToVector3YUp(Vector2 v, float y = 0) { return {v.x, y, v.y}; }
// The place in the world whose depth follows its height on the screen.
constexpr Vector3 ToVector3ZisY(Vector2 v, float offset = 0) { return {v.x, v.y, v.y + offset}; }

// The edges belong to it. If min is greater than max on an axis, nothing is within.
constexpr bool IsWithin(Vector2 v, Vector2 min, Vector2 max) {
    return v.x >= min.x && v.x <= max.x && v.y >= min.y && v.y <= max.y;
}
Vector2 Clamp(Vector2 v, Vector2 min, Vector2 max);

// Positive when b lies counter-clockwise from a: (1, 0) and (0, 1) give 1.
constexpr float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
// A quarter turn clockwise, times s: (1, 0) with 1 gives (0, -1). With the number first it turns
// the other way, to (0, 1), so the order of the arguments matters.
constexpr Vector2 Cross(Vector2 a, float s) { return {s * a.y, -s * a.x}; }
constexpr Vector2 Cross(float s, Vector2 a) { return {-s * a.y, s * a.x}; }
Vector2 SmoothStep(Vector2 from, Vector2 to, float t);
float SqrDistance(Vector2 a, Vector2 b);
}  // namespace Vector2Extensions
using namespace Vector2Extensions;
