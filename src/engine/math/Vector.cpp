/*
 * Computes the vector operations that need Mathf or follow one rule in two and three dimensions.
 * Both types get their angles through AngleOf, and MoveTowards and ClampMagnitude through one
 * template each, so a change there reaches both.
 */
#include "engine/math/Vector.h"

#include "engine/core/Class.h"
#include "engine/math/Mathf.h"

RECORD(Vector2, x, y);
RECORD(Vector3, x, y, z);
RECORD(Vector4, x, y, z, w);

namespace {
// Adding 0 turns -0 into 0, so that vectors without a length make an angle of 0 and opposite ones +180.
float AngleOf(float cross, float dot) { return Mathf::Atan2(cross + 0.0f, dot + 0.0f) * Mathf::Rad2Deg; }

template <class V>
V StepTowards(V from, V to, float maxDelta) {
    V way = to - from;
    float distance = way.Magnitude();
    // The test for 0 keeps a negative maxDelta from dividing by it. From (0, 0) to (10, 0) with 4,
    // the way is scaled by 0.4, to (4, 0).
    return distance == 0 || distance <= maxDelta ? to : from + way * (maxDelta / distance);
}

template <class V>
V Shorten(V v, float maxLength) {
    // Comparing squares spares short vectors the root. (3, 4) with 2.5: 25 > 6.25, so it becomes
    // (1.5, 2).
    return v.SqrMagnitude() > maxLength * maxLength ? v.Normalized() * maxLength : v;
}
}  // namespace

float Vector2::Angle(Vector2 a, Vector2 b) { return std::abs(SignedAngle(a, b)); }
// From (1, 0) to (0, 1) the cross product is 1 and the dot product 0: +90.
float Vector2::SignedAngle(Vector2 a, Vector2 b) { return AngleOf(a.x * b.y - a.y * b.x, Dot(a, b)); }
Vector2 Vector2::Lerp(Vector2 a, Vector2 b, float t) { return a + (b - a) * Mathf::Clamp01(t); }
Vector2 Vector2::MoveTowards(Vector2 from, Vector2 to, float maxDelta) { return StepTowards(from, to, maxDelta); }
Vector2 Vector2::ClampMagnitude(Vector2 v, float maxLength) { return Shorten(v, maxLength); }
Vector2 Vector2::Reflect(Vector2 direction, Vector2 normal) {
    // (1, -1) on the normal (0, 1): the dot product is -1, which gives (1, 1).
    return direction - normal * (2 * Dot(direction, normal));
}
Vector2 Vector2::Min(Vector2 a, Vector2 b) { return {Mathf::Min(a.x, b.x), Mathf::Min(a.y, b.y)}; }
Vector2 Vector2::Max(Vector2 a, Vector2 b) { return {Mathf::Max(a.x, b.x), Mathf::Max(a.y, b.y)}; }

// A length has no sign, so this stays between 0 and 180.
float Vector3::Angle(Vector3 a, Vector3 b) { return AngleOf(Cross(a, b).Magnitude(), Dot(a, b)); }
Vector3 Vector3::Lerp(Vector3 a, Vector3 b, float t) { return a + (b - a) * Mathf::Clamp01(t); }
Vector3 Vector3::MoveTowards(Vector3 from, Vector3 to, float maxDelta) { return StepTowards(from, to, maxDelta); }
Vector3 Vector3::ClampMagnitude(Vector3 v, float maxLength) { return Shorten(v, maxLength); }
Vector3 Vector3::Min(Vector3 a, Vector3 b) {
    return {Mathf::Min(a.x, b.x), Mathf::Min(a.y, b.y), Mathf::Min(a.z, b.z)};
}
Vector3 Vector3::Max(Vector3 a, Vector3 b) {
    return {Mathf::Max(a.x, b.x), Mathf::Max(a.y, b.y), Mathf::Max(a.z, b.z)};
}
