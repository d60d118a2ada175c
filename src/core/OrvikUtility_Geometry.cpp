#include "core/OrvikUtility.h"
#include "engine/math/Mathf.h"

namespace OrvikUtility {

// Zero counts as positive for vectors, and as nothing for cells.
static float Sign(float f) { return f < 0 ? -1.0f : 1.0f; }
static int Sign(int i) { return (i > 0) - (i < 0); }

Vector2 GetMajorAxis(Vector2 v) {
    return std::abs(v.x) > std::abs(v.y) ? Vector2(Sign(v.x), 0) : Vector2(0, Sign(v.y));
}

IntVector2 GetMajorAxis(IntVector2 v) {
    return std::abs(v.x) > std::abs(v.y) ? IntVector2(Sign(v.x), 0) : IntVector2(0, Sign(v.y));
}

Vector2 GetMinorAxis(Vector2 v) {
    return std::abs(v.x) <= std::abs(v.y) ? Vector2(Sign(v.x), 0) : Vector2(0, Sign(v.y));
}

IntVector2 GetMinorAxis(IntVector2 v) {
    return std::abs(v.x) <= std::abs(v.y) ? IntVector2(Sign(v.x), 0) : IntVector2(0, Sign(v.y));
}

static int ThreeValuedSign(float f) { return (f > 0) - (f < 0); }

IntVector2 GetIntMajorAxis(Vector2 v) {
    return std::abs(v.x) > std::abs(v.y) ? IntVector2(ThreeValuedSign(v.x), 0) : IntVector2(0, ThreeValuedSign(v.y));
}

IntVector2 GetIntMinorAxis(Vector2 v) {
    return std::abs(v.x) <= std::abs(v.y) ? IntVector2(ThreeValuedSign(v.x), 0) : IntVector2(0, ThreeValuedSign(v.y));
}

Vector2 GetPerp(Vector2 v) { return {-v.y, v.x}; }

bool GreaterThanAlongMajorAxis(Vector2 lhs, Vector2 rhs, Vector2 axis) {
    Vector2 major = GetMajorAxis(axis);
    return Vector2::Dot(lhs, major) > Vector2::Dot(rhs, major);
}

Vector2 QuantizeVector(Vector2 vec, float unitsPerUnit) {
    return Vector2(Mathf::Round(vec.x * unitsPerUnit), Mathf::Round(vec.y * unitsPerUnit)) / unitsPerUnit;
}

Vector3 QuantizeVector(Vector3 vec, float unitsPerUnit) {
    Vector3 scaled = vec * unitsPerUnit;
    return Vector3(Mathf::Round(scaled.x), Mathf::Round(scaled.y), Mathf::Round(scaled.z)) / unitsPerUnit;
}

Vector2 GetClosestPoint(Vector2 a, Vector2 b, Vector2 p) {
    Vector2 line = b - a;
    return a + line * (Vector2::Dot(line, p - a) / line.SqrMagnitude());
}

bool LineIntersectsLine(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, Vector2& intersection) {
    intersection = {};
    Vector2 a = a2 - a1, b = b2 - b1, between = b1 - a1;
    float cross = a.x * b.y - a.y * b.x;
    if (cross == 0) return false;
    float alongA = (between.x * b.y - between.y * b.x) / cross;
    float alongB = (a.y * between.x - a.x * between.y) / cross;
    if (alongA < 0 || alongA > 1 || alongB < 0 || alongB > 1) return false;
    intersection = a1 + a * alongA;
    return true;
}

bool LineIntersectsAABB(Vector2 l1, Vector2 l2, Vector2 bOrigin, Vector2 bSize, Vector2& intersection) {
    intersection = {};
    const Vector2 corners[] = {bOrigin, bOrigin + Vector2(0, bSize.y), bOrigin + bSize, bOrigin + Vector2(bSize.x, 0),
                               bOrigin};
    float nearest = INFINITY;
    for (int i = 0; i < 4; ++i) {
        Vector2 hit;
        if (!LineIntersectsLine(l1, l2, corners[i], corners[i + 1], hit)) continue;
        float distance = (hit - l1).SqrMagnitude();
        if (distance >= nearest) continue;
        nearest = distance;
        intersection = hit;
    }
    return nearest < INFINITY;
}

}  // namespace OrvikUtility
