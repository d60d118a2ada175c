/*
 * Keeps a rotation as four numbers whose common length is 1, and joins, reverses and applies
 * rotations by plain products, without trigonometry. Nothing here normalizes, so the length is the
 * caller's to keep. In a * b * v, b turns v first.
 */
#pragma once
#include "engine/math/Vector.h"

// A rotation in space. Euler angles are degrees, turned about z, then x, then y, and read back as 0 to 360.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr Quaternion() = default;
    constexpr Quaternion(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}

    static constexpr Quaternion Identity() { return {}; }
    static Quaternion Euler(Vector3 degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }
    // Counter-clockwise in the plane of the game; the cheap form of Euler(0, 0, degrees).
    static Quaternion AroundZ(float degrees);
    static Quaternion AngleAxis(float degrees, Vector3 axis);
    static Quaternion FromToRotation(Vector3 from, Vector3 to);
    static Quaternion LookRotation(Vector3 forward, Vector3 up = Vector3::Up());
    static Quaternion Slerp(Quaternion a, Quaternion b, float t);
    static Quaternion Lerp(Quaternion a, Quaternion b, float t);
    static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees);
    static float Angle(Quaternion a, Quaternion b);

    Vector3 EulerAngles() const;
    // Flipping the axis is enough only at length 1.
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    // w may be 1 or -1; both turn nothing.
    constexpr bool IsIdentity() const { return x == 0 && y == 0 && z == 0; }

    constexpr Quaternion operator*(const Quaternion& o) const {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
                w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    constexpr Vector3 operator*(Vector3 v) const {
        Vector3 u(x, y, z);
        // For 90 degrees about z and v = (1, 0, 0), t is (0, 1.414, 0); v + (0, 1, 0) + (-1, 0, 0)
        // gives (0, 1, 0).
        Vector3 t = Vector3::Cross(u, v) * 2.0f;
        return v + t * w + Vector3::Cross(u, t);
    }
    // Nearly equal counts as equal. q and -q differ here, as their dot is -1.
    constexpr bool operator==(const Quaternion& o) const {
        float dot = x * o.x + y * o.y + z * o.z + w * o.w;
        return dot > 1.0f - 1e-6f;
    }
};
