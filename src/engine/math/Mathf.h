#pragma once
#include <cmath>
#include <cstdint>
#include "engine/math/Vector.h"

// Numbers and angles; all angles are degrees.
namespace Mathf {
constexpr float PI = 3.14159274f;
constexpr float Deg2Rad = 0.017453292f;
constexpr float Rad2Deg = 57.29578f;
constexpr float Infinity = __builtin_inff();
// The smallest number above 0.
constexpr float Epsilon = 1.401298e-45f;

constexpr float Min(float a, float b) { return a < b ? a : b; }
constexpr float Max(float a, float b) { return a > b ? a : b; }
constexpr int Min(int a, int b) { return a < b ? a : b; }
constexpr int Max(int a, int b) { return a > b ? a : b; }
constexpr float Clamp(float v, float min, float max) { return v < min ? min : v > max ? max : v; }
constexpr int Clamp(int v, int min, int max) { return v < min ? min : v > max ? max : v; }
constexpr float Clamp01(float v) { return Clamp(v, 0.0f, 1.0f); }

// 1 for 0.
constexpr float Sign(float v) { return v >= 0 ? 1.0f : -1.0f; }
// Halves go to the even neighbour.
inline float Round(float v) { return std::nearbyint(v); }
// Without the part behind the point. What doesn't fit into an int becomes the nearest one that does.
constexpr int TruncateToInt(float v) {
    if (v >= 2147483648.0f) return INT32_MAX;
    return v >= -2147483648.0f ? static_cast<int>(v) : INT32_MIN;
}
inline int RoundToInt(float v) {
    constexpr float kNoFractions = 12582912;  // numbers of this size have none, so the sum is rounded
    return std::abs(v) < 4194304 ? static_cast<int>(v + kNoFractions) - 12582912 : TruncateToInt(Round(v));
}
constexpr int FloorToInt(float v) {
    int whole = TruncateToInt(v);
    return static_cast<float>(whole) > v && whole != INT32_MIN ? whole - 1 : whole;
}
constexpr int CeilToInt(float v) {
    int whole = TruncateToInt(v);
    return static_cast<float>(whole) < v && whole != INT32_MAX ? whole + 1 : whole;
}
// Equal up to a millionth of the larger one.
bool Approximately(float a, float b);

// t is held within 0 to 1.
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
constexpr float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
// Where v lies between a and b, 0 to 1; 0 when a equals b.
constexpr float InverseLerp(float a, float b, float v) { return a != b ? Clamp01((v - a) / (b - a)) : 0; }
float SmoothStep(float from, float to, float t);

// t wrapped into 0 to length.
float Repeat(float t, float length);
// t running up to length and back to 0, again and again.
float PingPong(float t, float length);

float MoveTowards(float from, float to, float maxDelta);
// The shortest turn from one angle to the other, -180 to 180.
float DeltaAngle(float from, float to);
float LerpAngle(float a, float b, float t);
float MoveTowardsAngle(float from, float to, float maxDelta);

// Nears the target like a critically damped spring, in about smoothTime seconds and without passing it. The caller
// keeps the velocity from call to call.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float maxSpeed, float deltaTime);
Vector2 SmoothDamp(Vector2 from, Vector2 to, Vector2& velocity, float smoothTime, float maxSpeed, float deltaTime);
float SmoothDampAngle(float from, float to, float& velocity, float smoothTime, float maxSpeed, float deltaTime);

// Angles here are radians. The standard library's own functions of floats round otherwise from system to system, and a
// fight with them. These reckon with doubles and round once, which is the same everywhere.
float Sin(float angle);
float Cos(float angle);
float Tan(float angle);
float Asin(float sine);
float Acos(float cosine);
float Atan(float tangent);
float Atan2(float y, float x);
float Pow(float base, float exponent);
float Exp(float v);
float Exp2(float v);
float Log(float v);
float Log2(float v);
float Log10(float v);
float Cbrt(float v);
float Hypot(float x, float y);
}  // namespace Mathf
