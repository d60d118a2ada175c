/*
 * Makes rotations from angles, axes and directions, blends them and reads them back as Euler
 * angles. Degrees are turned into radians just before Mathf's sines. Rotations are expected to
 * have length 1, so weighted sums pass through Normalized. As q and -q turn alike, the blends and
 * Angle pick the sign that gives the shorter way.
 */
#include "engine/math/Quaternion.h"

#include "engine/core/Class.h"
#include "engine/math/Mathf.h"

RECORD(Quaternion, x, y, z, w);

namespace {
constexpr Quaternion operator+(Quaternion a, Quaternion b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
constexpr Quaternion operator*(Quaternion q, float s) { return {q.x * s, q.y * s, q.z * s, q.w * s}; }
constexpr float Dot(Quaternion a, Quaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

Quaternion Normalized(Quaternion q) {
    float length = std::sqrt(Dot(q, q));
    return length > 0 ? q * (1 / length) : Quaternion();
}

float Positive(float radians) {
    float degrees = radians * Mathf::Rad2Deg;
    if (degrees < 0) degrees += 360;
    // A tiny negative angle plus 360 can round to 360 itself, which becomes 0. Adding 0.0f turns
    // -0 into 0.
    return degrees < 360 ? degrees + 0.0f : 0;
}
}  // namespace

Quaternion Quaternion::Euler(Vector3 degrees) {
    if (degrees.x == 0 && degrees.y == 0) return AroundZ(degrees.z);
    // The rightmost factor acts on a vector first.
    return AngleAxis(degrees.y, Vector3::Up()) * AngleAxis(degrees.x, Vector3::Right()) * AroundZ(degrees.z);
}

Quaternion Quaternion::AroundZ(float degrees) {
    float half = degrees * 0.5f * Mathf::Deg2Rad;
    return {0, 0, Mathf::Sin(half), Mathf::Cos(half)};
}

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
    float half = degrees * 0.5f * Mathf::Deg2Rad;
    Vector3 v = axis.Normalized();
    if (v.SqrMagnitude() == 0) return {};
    v *= Mathf::Sin(half);
    return {v.x, v.y, v.z, Mathf::Cos(half)};
}

Quaternion Quaternion::FromToRotation(Vector3 from, Vector3 to) {
    from = from.Normalized();
    to = to.Normalized();
    if (from.SqrMagnitude() == 0 || to.SqrMagnitude() == 0) return {};
    float w = 1 + Vector3::Dot(from, to);
    if (w < 1e-6f) {  // opposite: half a turn about any axis that stands upright on them
        // An axis almost parallel to from would make the cross product vanish, so Right steps in
        // once from.z reaches 0.9.
        Vector3 axis = Vector3::Cross(from, std::abs(from.z) < 0.9f ? Vector3::Forward() : Vector3::Right());
        return AngleAxis(180, axis);
    }
    Vector3 v = Vector3::Cross(from, to);
    // The sine and 1 + cosine of the whole angle stand to each other as sine and cosine of its
    // half: for 90 degrees, 1 and 1 become 0.7071 each.
    return Normalized({v.x, v.y, v.z, w});
}

Quaternion Quaternion::LookRotation(Vector3 forward, Vector3 up) {
    Vector3 z = forward.Normalized();
    Vector3 x = Vector3::Cross(up, z).Normalized();
    // With up along forward there is no sideways direction to keep.
    if (x.SqrMagnitude() == 0) return FromToRotation(Vector3::Forward(), forward);
    // Turns z to where it belongs, then x about it.
    Quaternion aim = FromToRotation(Vector3::Forward(), z);
    Vector3 right = aim * Vector3::Right();
    // The cross product runs along z or against it, which tells the side. Sign gives 1 for 0, so a
    // half turn isn't lost.
    float twist = Vector3::Angle(right, x) * Mathf::Sign(Vector3::Dot(Vector3::Cross(right, x), z));
    return AngleAxis(twist, z) * aim;
}

Quaternion Quaternion::Lerp(Quaternion a, Quaternion b, float t) {
    t = Mathf::Clamp01(t);
    return Normalized(a * (1 - t) + b * (Dot(a, b) < 0 ? -t : t));
}

Quaternion Quaternion::Slerp(Quaternion a, Quaternion b, float t) {
    // The quaternions lie half as far apart as the rotations they stand for.
    float angle = Angle(a, b) * 0.5f * Mathf::Deg2Rad;
    // Near 0 both sines vanish and leave Normalized little to work with.
    if (angle < 0.001f) return Lerp(a, b, t);
    t = Mathf::Clamp01(t);
    float toB = Mathf::Sin(t * angle);
    // The usual division by the sine of angle scales both weights alike, so Normalized makes up
    // for it.
    return Normalized(a * Mathf::Sin((1 - t) * angle) + b * (Dot(a, b) < 0 ? -toB : toB));
}

Quaternion Quaternion::RotateTowards(Quaternion from, Quaternion to, float maxDegrees) {
    float angle = Angle(from, to);
    // With maxDegrees of 0 or more, equal rotations return before the division by 0.
    return angle <= maxDegrees ? to : Slerp(from, to, maxDegrees / angle);
}

float Quaternion::Angle(Quaternion a, Quaternion b) {
    Quaternion turn = a.Inverse() * b;
    // Dropping the sign of w keeps the result within 0 to 180. Atan2 stays exact for small turns,
    // where an arc cosine of w loses digits.
    return 2 * Mathf::Atan2(Vector3(turn.x, turn.y, turn.z).Magnitude(), std::abs(turn.w)) * Mathf::Rad2Deg;
}

Vector3 Quaternion::EulerAngles() const {
    if (x == 0 && y == 0) return {0, 0, Positive(2 * Mathf::Atan2(z, w))};
    float sinX = 2 * (w * x - y * z);
    if (std::abs(sinX) > 0.999999f) {  // y and z turn about the same axis here; all of it is given to y
        float turnY = Mathf::Atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z));
        return {sinX > 0 ? 90.0f : 270.0f, Positive(turnY), 0};
    }
    return {Positive(Mathf::Asin(sinX)), Positive(Mathf::Atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y))),
            Positive(Mathf::Atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z)))};
}
