/*
 * Vector arithmetic on values alone: nothing here keeps state, so calls may come in any order. The
 * axis functions share one comparison and differ in how they write the sign, while the cell
 * versions convert to float vectors first. The intersection tests hand their work to
 * OrvikMathCollege, which also fills in the point.
 */
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "engine/math/Mathf.h"

namespace OrvikUtility {

// Strict, so a tie counts as tall: (2, -2) has the major axis (0, -1) and the minor axis (1, 0).
static bool IsWide(Vector2 v) { return std::abs(v.x) > std::abs(v.y); }

// Zero counts as positive here, and as nothing where the result is a cell.
static Vector2 AlongAxis(Vector2 v, bool isX) {
    return isX ? Vector2(Mathf::Sign(v.x), 0) : Vector2(0, Mathf::Sign(v.y));
}
static IntVector2 AlongIntAxis(Vector2 v, bool isX) {
    return isX ? IntVector2(OrvikMathCollege::ActualSign(v.x), 0) : IntVector2(0, OrvikMathCollege::ActualSign(v.y));
}

Vector2 GetMajorAxis(Vector2 v) { return AlongAxis(v, IsWide(v)); }
Vector2 GetMinorAxis(Vector2 v) { return AlongAxis(v, !IsWide(v)); }
IntVector2 GetIntMajorAxis(Vector2 v) { return AlongIntAxis(v, IsWide(v)); }
IntVector2 GetIntMinorAxis(Vector2 v) { return AlongIntAxis(v, !IsWide(v)); }
IntVector2 GetMajorAxis(IntVector2 v) { return GetIntMajorAxis(Vector2(v)); }
IntVector2 GetMinorAxis(IntVector2 v) { return GetIntMinorAxis(Vector2(v)); }

Vector2 GetPerp(Vector2 v) { return {-v.y, v.x}; }

// The sign of the axis counts too: along (-3, 1) the major axis is (-1, 0), so x = 1 is greater
// than x = 2. Equal positions give false.
bool GreaterThanAlongMajorAxis(Vector2 lhs, Vector2 rhs, Vector2 axis) {
    Vector2 major = GetMajorAxis(axis);
    return Vector2::Dot(lhs, major) > Vector2::Dot(rhs, major);
}

Vector2 QuantizeVector(Vector2 vec, float unitsPerUnit) {
    // With 16 parts, 0.3 becomes 4.8, then 5, then 0.3125. unitsPerUnit must not be 0.
    return Vector2(Mathf::Round(vec.x * unitsPerUnit), Mathf::Round(vec.y * unitsPerUnit)) / unitsPerUnit;
}

Vector3 QuantizeVector(Vector3 vec, float unitsPerUnit) {
    Vector3 scaled = vec * unitsPerUnit;
    return Vector3(Mathf::Round(scaled.x), Mathf::Round(scaled.y), Mathf::Round(scaled.z)) / unitsPerUnit;
}

Vector2 GetClosestPoint(Vector2 a, Vector2 b, Vector2 p) {
    Vector2 line = b - a;
    // The fraction isn't clamped: from (0, 0) to (4, 0), the point (6, 3) gives 24 / 16 = 1.5 and
    // so (6, 0), beyond b. a and b must differ, or this divides by zero.
    return a + line * (Vector2::Dot(line, p - a) / line.SqrMagnitude());
}

bool LineIntersectsLine(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, Vector2& intersection) {
    return OrvikMathCollege::LineSegmentIntersection(a1, a2, b1, b2, intersection);
}

bool LineIntersectsAABB(Vector2 l1, Vector2 l2, Vector2 bOrigin, Vector2 bSize, Vector2& intersection) {
    // bOrigin is a corner, not the centre: adding the size must give the opposite one.
    return OrvikMathCollege::LineSegmentRectangleIntersection(l1, l2, bOrigin, bOrigin + bSize, intersection);
}

}  // namespace OrvikUtility
