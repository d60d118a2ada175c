/*
 * Does the vector arithmetic that needs the maths library, mostly for each axis by itself; only
 * turning, angles and distances mix x and y.
 */
#include "core/Vector2Extensions.h"

#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"

namespace Vector2Extensions {
bool Approximately(Vector2 vector, Vector2 other) {
    return Mathf::Approximately(vector.x, other.x) && Mathf::Approximately(vector.y, other.y);
}

Vector2 Rotate(Vector2 v, float degrees) {
    // Turning (1, 0) by 90 degrees gives about (0, 1).
    float sine = Mathf::Sin(degrees * Mathf::Deg2Rad), cosine = Mathf::Cos(degrees * Mathf::Deg2Rad);
    return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

float ToAngle(Vector2 v) { return OrvikMathCollege::Atan2Degrees(v); }

IntVector2 ToIntVector2(Vector2 v, VectorConversions convertMethod) {
    // Floor is the default case. It goes down and not toward zero, so that -0.5 becomes -1, where
    // Ceil gives 0.
    switch (convertMethod) {
        case VectorConversions::Ceil: return {Mathf::CeilToInt(v.x), Mathf::CeilToInt(v.y)};
        case VectorConversions::Round: return {Mathf::RoundToInt(v.x), Mathf::RoundToInt(v.y)};
        default: return {Mathf::FloorToInt(v.x), Mathf::FloorToInt(v.y)};
    }
}

Vector2 Clamp(Vector2 v, Vector2 min, Vector2 max) {
    return {Mathf::Clamp(v.x, min.x, max.x), Mathf::Clamp(v.y, min.y, max.y)};
}

// Both axes share t, but each is smoothed between its own ends.
Vector2 SmoothStep(Vector2 from, Vector2 to, float t) {
    return {Mathf::SmoothStep(from.x, to.x, t), Mathf::SmoothStep(from.y, to.y, t)};
}

float SqrDistance(Vector2 a, Vector2 b) {
    // Squares and adds in double and rounds to float at the end. The root isn't taken: (0, 0) and
    // (3, 4) give 25, so compare it with a squared limit.
    double x = a.x - b.x, y = a.y - b.y;
    return float(x * x + y * y);
}
}  // namespace Vector2Extensions
