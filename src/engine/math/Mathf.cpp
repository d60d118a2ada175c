/*
 * Reckons trigonometry and powers in doubles, and wraps, steps and damps floats. The angle
 * functions build on DeltaAngle, which wraps a difference with Repeat, and move by that turn
 * instead of the raw difference. The SmoothDamp functions end in Damp, which is told how to
 * shorten a distance and how to see that the target was passed.
 */
#include "engine/math/Mathf.h"

namespace Mathf {
namespace {
// What a function of doubles gives for these floats, rounded once.
template <double Function(double)>
float Rounded(float v) {
    return static_cast<float>(Function(v));
}
template <double Function(double, double)>
float Rounded(float a, float b) {
    return static_cast<float>(Function(a, b));
}
}  // namespace

float Sin(float angle) { return Rounded<std::sin>(angle); }
float Cos(float angle) { return Rounded<std::cos>(angle); }
float Tan(float angle) { return Rounded<std::tan>(angle); }
float Asin(float sine) { return Rounded<std::asin>(sine); }
float Acos(float cosine) { return Rounded<std::acos>(cosine); }
float Atan(float tangent) { return Rounded<std::atan>(tangent); }
float Atan2(float y, float x) { return Rounded<std::atan2>(y, x); }
float Pow(float base, float exponent) { return Rounded<std::pow>(base, exponent); }
float Exp(float v) { return Rounded<std::exp>(v); }
float Exp2(float v) { return Rounded<std::exp2>(v); }
float Log(float v) { return Rounded<std::log>(v); }
float Log2(float v) { return Rounded<std::log2>(v); }
float Log10(float v) { return Rounded<std::log10>(v); }
float Cbrt(float v) { return Rounded<std::cbrt>(v); }
float Hypot(float x, float y) { return Rounded<std::hypot>(x, y); }

bool Approximately(float a, float b) {
    // The floor of Epsilon * 8 matters near 0: for two zeros the relative tolerance is 0, and 0 <
    // 0 would fail.
    return std::abs(b - a) < Max(1e-6f * Max(std::abs(a), std::abs(b)), Epsilon * 8);
}

float SmoothStep(float from, float to, float t) {
    t = Clamp01(t);
    // Flat at both ends: 0.25 becomes 0.0625 * 2.5 = 0.15625.
    t = t * t * (3 - 2 * t);
    return to * t + from * (1 - t);
}

// Floor goes down for negative t as well: Repeat(-30, 360) is -30 + 360 = 330. The clamp catches
// what rounding pushes out of the range.
float Repeat(float t, float length) { return Clamp(t - std::floor(t / length) * length, 0.0f, length); }

// The distance from the middle of a double length folds the second half back: for length 3, t = 4
// gives 3 - |4 - 3| = 2.
float PingPong(float t, float length) { return length - std::abs(Repeat(t, length * 2) - length); }

float MoveTowards(float from, float to, float maxDelta) {
    return std::abs(to - from) <= maxDelta ? to : from + Sign(to - from) * maxDelta;
}

float DeltaAngle(float from, float to) {
    float turn = Repeat(to - from, 360);
    // From 10 to 350 the wrapped turn is 340, which becomes -20.
    return turn > 180 ? turn - 360 : turn;
}

float LerpAngle(float a, float b, float t) { return a + DeltaAngle(a, b) * Clamp01(t); }

float MoveTowardsAngle(float from, float to, float maxDelta) {
    float turn = DeltaAngle(from, to);
    // Steps are reckoned from from and may leave 0 to 360: from 350 to 10 with 15 gives 365.
    return std::abs(turn) < maxDelta ? to : MoveTowards(from, from + turn, maxDelta);
}

// limit shortens a distance; hasPassed tells whether a result lies beyond the target.
template <class T, class Limit, class HasPassed>
static T Damp(T from, T to, T& velocity, float smoothTime, float deltaTime, Limit limit, HasPassed hasPassed) {
    if (deltaTime <= 0) return from;
    // Keeps the stiffness finite when smoothTime is 0 or less.
    smoothTime = Max(0.0001f, smoothTime);
    float stiffness = 2 / smoothTime;
    float x = stiffness * deltaTime;
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // close to e to the power of -x

    // Cut to maxSpeed * smoothTime, which holds down the speed; the step then nears from - change
    // instead of a distant target.
    T change = limit(from - to, smoothTime);
    T pull = (velocity + change * stiffness) * deltaTime;
    velocity = (velocity - pull * stiffness) * decay;
    T result = from - change + (change + pull) * decay;
    if (!hasPassed(result)) return result;
    // Without this the next call would carry on beyond the target.
    velocity = {};
    return to;
}

float SmoothDamp(float from, float to, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
    return Damp(
        from, to, velocity, smoothTime, deltaTime,
        [&](float change, float time) { return Clamp(change, -maxSpeed * time, maxSpeed * time); },
        [&](float result) { return (to > from) == (result > to); });
}

Vector2 SmoothDamp(Vector2 from, Vector2 to, Vector2& velocity, float smoothTime, float maxSpeed, float deltaTime) {
    return Damp(
        from, to, velocity, smoothTime, deltaTime,
        [&](Vector2 change, float time) { return Vector2::ClampMagnitude(change, maxSpeed * time); },
        [&](Vector2 result) { return Vector2::Dot(to - from, result - to) > 0; });
}

float SmoothDampAngle(float from, float to, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
    // Moves the target by whole turns to where it is nearest to from, so that the shorter way is
    // taken.
    return SmoothDamp(from, from + DeltaAngle(from, to), velocity, smoothTime, maxSpeed, deltaTime);
}
}  // namespace Mathf
