/*
 * Provides small value types of two, three and four floats with their arithmetic. Operators return
 * new vectors, and the assigning ones go through them, so each formula stands once per type.
 * Comparison, length and normalizing all build on SqrMagnitude. What takes a root isn't constexpr,
 * and what needs Mathf is defined in Vector.cpp.
 */
#pragma once
#include <cmath>
#include <cstdint>

// Vectors compare equal when they are closer than 0.00001.
struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2() = default;
    constexpr Vector2(float x, float y) : x(x), y(y) {}

    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    // Component by component, not the dot product. Vector3 has Scale for this.
    constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vector2 operator*(float s) const { return {x * s, y * s}; }
    // Nothing checks for 0, which gives infinities or NaN; Normalized looks at the length before
    // it divides.
    constexpr Vector2 operator/(float s) const { return {x / s, y / s}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    constexpr Vector2& operator*=(float s) { return *this = *this * s; }
    constexpr Vector2& operator/=(float s) { return *this = *this / s; }
    // 1e-10 is the square of 0.00001, which saves the root. Being equal doesn't carry over: x of 0
    // equals 0.000008, and that equals 0.000016, but the first doesn't equal the last. So this
    // can't serve for hashing or sorting. A vector with NaN doesn't even equal itself.
    constexpr bool operator==(Vector2 o) const { return (*this - o).SqrMagnitude() < 1e-10f; }

    constexpr float SqrMagnitude() const { return x * x + y * y; }
    float Magnitude() const { return std::sqrt(SqrMagnitude()); }
    // The vector of length 1, or zero for one that is too short to have a direction.
    Vector2 Normalized() const {
        float length = Magnitude();
        // The bound is that of the comparison, so that what counts as zero becomes zero, and not a
        // direction made of rounding errors.
        return length > 1e-5f ? *this / length : Vector2();
    }

    static constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
    static float Distance(Vector2 a, Vector2 b) { return (a - b).Magnitude(); }
    // The unsigned angle between the two, in degrees.
    static float Angle(Vector2 a, Vector2 b);
    // In degrees from -180 to 180, positive where b lies counterclockwise of a with y pointing up.
    // Swapping the two turns the sign, except for opposite ones.
    static float SignedAngle(Vector2 a, Vector2 b);
    // t is held between 0 and 1, so the result doesn't go beyond a or b.
    static Vector2 Lerp(Vector2 a, Vector2 b, float t);
    // Gives back to itself once it is within maxDelta, so repeated steps end exactly there. A
    // negative maxDelta leads away from it.
    static Vector2 MoveTowards(Vector2 from, Vector2 to, float maxDelta);
    // maxLength must not be negative: only its square is compared, and then the vector would be
    // turned round.
    static Vector2 ClampMagnitude(Vector2 v, float maxLength);
    // The normal must have length 1, or the result gets another length than the direction.
    static Vector2 Reflect(Vector2 direction, Vector2 normal);
    // Each component for itself, so the result may be neither of the two: (1, 5) and (3, 2) give
    // (1, 2).
    static Vector2 Min(Vector2 a, Vector2 b);
    static Vector2 Max(Vector2 a, Vector2 b);

    static constexpr Vector2 Zero() { return {0, 0}; }
    static constexpr Vector2 One() { return {1, 1}; }
    static constexpr Vector2 Up() { return {0, 1}; }
    static constexpr Vector2 Down() { return {0, -1}; }
    static constexpr Vector2 Left() { return {-1, 0}; }
    static constexpr Vector2 Right() { return {1, 0}; }
};
constexpr Vector2 operator*(float s, Vector2 v) { return v * s; }

// Follows the rules of Vector2 for comparing, normalizing and dividing.
struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v) : x(v.x), y(v.y) {}
    // Both conversions happen unasked. A Vector2 gets a z of 0, and a Vector3 handed to something
    // that takes a Vector2 loses its z without a word.
    constexpr operator Vector2() const { return {x, y}; }

    constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator*(float s) const { return {x * s, y * s, z * s}; }
    constexpr Vector3 operator/(float s) const { return {x / s, y / s, z / s}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    constexpr Vector3& operator-=(Vector3 o) { return *this = *this - o; }
    constexpr Vector3& operator*=(float s) { return *this = *this * s; }
    constexpr Vector3& operator/=(float s) { return *this = *this / s; }
    constexpr bool operator==(const Vector3& o) const { return (*this - o).SqrMagnitude() < 1e-10f; }

    constexpr float SqrMagnitude() const { return x * x + y * y + z * z; }
    float Magnitude() const { return std::sqrt(SqrMagnitude()); }
    Vector3 Normalized() const {
        float length = Magnitude();
        return length > 1e-5f ? *this / length : Vector3();
    }

    static constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    // Stands at right angles to both. The order matters: Right with Up gives Forward, Up with
    // Right gives Back.
    static constexpr Vector3 Cross(Vector3 a, Vector3 b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }
    // Each component times the other's.
    static constexpr Vector3 Scale(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    static float Distance(Vector3 a, Vector3 b) { return (a - b).Magnitude(); }
    // Unsigned, from 0 to 180 degrees, as there is no side to measure from in space.
    static float Angle(Vector3 a, Vector3 b);
    static Vector3 Lerp(Vector3 a, Vector3 b, float t);
    static Vector3 MoveTowards(Vector3 from, Vector3 to, float maxDelta);
    static Vector3 ClampMagnitude(Vector3 v, float maxLength);
    static Vector3 Min(Vector3 a, Vector3 b);
    static Vector3 Max(Vector3 a, Vector3 b);

    static constexpr Vector3 Zero() { return {0, 0, 0}; }
    static constexpr Vector3 One() { return {1, 1, 1}; }
    static constexpr Vector3 Up() { return {0, 1, 0}; }
    static constexpr Vector3 Down() { return {0, -1, 0}; }
    static constexpr Vector3 Left() { return {-1, 0, 0}; }
    static constexpr Vector3 Right() { return {1, 0, 0}; }
    static constexpr Vector3 Forward() { return {0, 0, 1}; }
    static constexpr Vector3 Back() { return {0, 0, -1}; }
};
constexpr Vector3 operator*(float s, Vector3 v) { return v * s; }

// Has only the basic arithmetic and the comparison by distance, without lengths or directions.
struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    constexpr Vector4() = default;
    constexpr Vector4(float x, float y, float z = 0, float w = 0) : x(x), y(y), z(z), w(w) {}

    constexpr Vector4 operator+(const Vector4& o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
    constexpr Vector4 operator-(const Vector4& o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
    constexpr Vector4 operator*(float s) const { return {x * s, y * s, z * s, w * s}; }
    constexpr Vector4 operator/(float s) const { return {x / s, y / s, z / s, w / s}; }
    constexpr float SqrMagnitude() const { return x * x + y * y + z * z + w * w; }
    constexpr bool operator==(const Vector4& o) const { return (*this - o).SqrMagnitude() < 1e-10f; }
};
