/*
 * Collects stateless helpers for angles, blending, averages, chance and noise. Templates at the
 * top carry the shared formulas, and the public overloads for floats and vectors only pick the
 * type and the easing. Angles are in degrees unless a name says otherwise and grow
 * counter-clockwise from east, whereas the quadrant, sextant and octant numbers run clockwise.
 * Running averages live with the caller, who passes them in again each time.
 */
#include "core/OrvikMathCollege.h"

#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

namespace {
constexpr float kTwoPi = 2 * Mathf::PI;

float WrapPositive(float angle, float turn) {
    // fmod keeps the sign of the angle, so -450 becomes -90 here and 270 after the next line.
    angle = std::fmod(angle, turn);
    if (angle < 0) angle += turn;
    return angle < turn ? angle : 0;  // a tiny negative angle is rounded up to the whole turn
}

// Brings 270 to -90. Exactly half a turn keeps its sign, so both -180 and 180 can come out.
float WrapSigned(float angle, float turn) {
    angle = std::fmod(angle, turn);
    if (angle < -turn / 2) return angle + turn;
    return angle > turn / 2 ? angle - turn : angle;
}

// Which of the equal parts of the circle holds the angle, counter-clockwise from the one that begins at -offset.
int PartOfCircle(float angle, float offset, float width) {
    // Adding 360 lifts angles down to -360 above zero before the division; lower ones would give a
    // negative part. With an offset of 45 and a width of 90, an angle of 350 becomes 35 and falls
    // into part 0.
    return int(std::floor(std::fmod(std::fmod(angle + 360, 360.0f) + offset, 360.0f) / width));
}

template <class V>
V Blend(V from, V to, float t) {
    return from + (to - from) * t;
}

template <class V>
V BlendOverMiddle(V from, V intermediary, V to, float t, float (*ease)(float)) {
    // Each half of t is spread over 0 to 1 again: 0.25 lies halfway to the intermediary, 0.5 is
    // exactly on it, and 0.75 lies halfway to the end.
    return t < 0.5f ? Blend(from, intermediary, ease(t * 2)) : Blend(intermediary, to, ease(t * 2 - 1));
}

float Smooth(float t) { return Mathf::SmoothStep(0, 1, t); }

template <class V>
V RunningMean(V newValue, V& average, int& count) {
    ++count;
    // Weighs the old mean by the values it stands for, so no sum has to be kept: a mean of 4 over
    // 3 values and a new 8 give 8/4 + 4 * 3/4 = 5. The count must start at 0.
    return average = newValue / float(count) + average * (float(count - 1) / float(count));
}
}  // namespace

namespace OrvikMathCollege {
float ClampAngle360(float angleDeg) { return WrapPositive(angleDeg, 360); }
float ClampAngle180(float angleDeg) { return WrapSigned(angleDeg, 360); }
float ClampAngle2Pi(float angleRad) { return WrapPositive(angleRad, kTwoPi); }
float ClampAnglePi(float angleRad) { return WrapSigned(angleRad, kTwoPi); }
float Atan2Degrees(float y, float x) { return Mathf::Atan2(y, x) * Mathf::Rad2Deg; }
float Atan2Degrees(Vector2 v) { return Atan2Degrees(v.y, v.x); }
// Takes the short way round: 350 and 10 differ by 340, which wraps to -20 and gives 20.
float AbsAngleBetween(float a, float b) { return std::abs(ClampAngle180(a - b)); }

Vector2 DegreesToVector(float angle, float magnitude) {
    float radians = angle * Mathf::Deg2Rad;
    return Vector2(Mathf::Cos(radians), Mathf::Sin(radians)) * magnitude;
}

float GetNearestAngle(float angle, std::span<const float> options) {
    auto distance = [angle](float option) { return AbsAngleBetween(angle, option); };
    // Without options the angle itself comes back; of equally near options the first wins.
    return options.empty() ? angle : *std::ranges::min_element(options, {}, distance);
}

bool IsAngleWithinSweepArea(float testAngle, float startAngle, float sweepAngle) {
    if (std::abs(sweepAngle) > 360) return true;
    float side = Mathf::Sign(sweepAngle);
    float turn = ClampAngle180(testAngle - startAngle);
    // The wrapped turn is the short way, which may run against the sweep. For 200 tested from 0
    // over a sweep of 270 it is -160; a full turn makes it 200, which lies within. The end of the
    // sweep doesn't count as inside.
    if (Mathf::Sign(turn) != side) turn += 360 * side;
    return side > 0 ? turn < sweepAngle : sweepAngle < turn;
}

Vector2 ReflectVectorAcrossNormal(Vector2 vector, Vector2 normal) {
    // Turns the vector to twice the normal's angle minus its own, plus half a turn: one heading
    // for -45 meets a normal of 90 and leaves at 405, that is 45. Being a rotation, it keeps the
    // length.
    return Rotate(vector, 2 * (ToAngle(normal) - ToAngle(vector)) + 180);
}

Vector2 VectorToCone(Vector2 source, float angleVariance) {
    // The variance applies to either side, so the cone is twice as wide.
    return Rotate(source, Random::Range(-angleVariance, angleVariance));
}

// 0 is north, 1 east, 2 south and 3 west, the order of IntVector2::Cardinals. For 90 degrees the
// part is 1, and (5 - 1) % 4 gives 0.
int AngleToQuadrant(float angle) { return (5 - PartOfCircle(angle, 45, 90)) % 4; }
int VectorToQuadrant(Vector2 inVec) { return AngleToQuadrant(ToAngle(inVec)); }
// Numbers clockwise from 0 in the north, like IntVector2::CardinalsAndOrdinals. 472.5 is 360 + 90
// + 22.5: it keeps the difference positive and centres each octant on its direction, so 0 degrees
// gives 10 % 8 = 2, east.
int AngleToOctant(float angle) { return int((472.5f - ClampAngle360(angle)) / 45) % 8; }
int VectorToOctant(Vector2 inVec) { return (10 - PartOfCircle(ToAngle(inVec), 22.5f, 45)) % 8; }
// Sextants begin at their edges, not around a direction: 0 covers 60 to 120 degrees, 1 covers 0 to
// 60.
int VectorToSextant(Vector2 inVec) { return (7 - PartOfCircle(ToAngle(inVec), 0, 60)) % 6; }

// t isn't clamped: 1.5 between 0 and 10 gives 15.
float UnboundedLerp(float from, float to, float t) { return Blend(from, to, t); }
float SmoothLerp(float from, float to, float t) { return Blend(from, to, Smooth(t)); }

float Bilerp(float x0y0, float x1y0, float x0y1, float x1y1, float u, float v) {
    return Mathf::Lerp(Mathf::Lerp(x0y0, x1y0, u), Mathf::Lerp(x0y1, x1y1, u), v);
}

float DoubleLerp(float from, float intermediary, float to, float t) {
    return BlendOverMiddle(from, intermediary, to, t, Mathf::Clamp01);
}
Vector2 DoubleLerp(Vector2 from, Vector2 intermediary, Vector2 to, float t) {
    return BlendOverMiddle(from, intermediary, to, t, Mathf::Clamp01);
}
Vector3 DoubleLerp(Vector3 from, Vector3 intermediary, Vector3 to, float t) {
    return BlendOverMiddle(from, intermediary, to, t, Mathf::Clamp01);
}
float DoubleLerpSmooth(float from, float intermediary, float to, float t) {
    // Smooth flattens out at both ends of each half, so the movement also comes to rest at the
    // intermediary.
    return BlendOverMiddle(from, intermediary, to, t, Smooth);
}
Vector2 DoubleLerpSmooth(Vector2 from, Vector2 intermediary, Vector2 to, float t) {
    return BlendOverMiddle(from, intermediary, to, t, Smooth);
}
Vector3 DoubleLerpSmooth(Vector3 from, Vector3 intermediary, Vector3 to, float t) {
    return BlendOverMiddle(from, intermediary, to, t, Smooth);
}

float LinearToSmoothStepInterpolate(float from, float to, float t) {
    // t is also the weight between the two curves, so the result starts out linear and ends
    // smooth; SmoothStepToLinearStepInterpolate goes the other way.
    return Mathf::Lerp(Mathf::Lerp(from, to, t), Mathf::SmoothStep(from, to, t), t);
}
float LinearToSmoothStepInterpolate(float from, float to, float t, int iterations) {
    // Every result is the next t, which suits a range of 0 to 1. With no iterations t comes back
    // unchanged.
    for (int i = 0; i < iterations; ++i) t = LinearToSmoothStepInterpolate(from, to, t);
    return t;
}
float SmoothStepToLinearStepInterpolate(float from, float to, float t) {
    return Mathf::Lerp(Mathf::SmoothStep(from, to, t), Mathf::Lerp(from, to, t), t);
}
float HermiteInterpolation(float t) { return t * t * (3 - 2 * t); }
// 7.3 in multiples of 2 is 3.65, rounded to 4, and gives 8. The multiple must not be 0.
float QuantizeFloat(float input, float multiplesOf) { return Mathf::Round(input / multiplesOf) * multiplesOf; }

int ActualSign(float f) { return f > 0 ? 1 : f < 0 ? -1 : 0; }
Vector2 ClampToBounds(Vector2 value, Vector2 min, Vector2 max) { return Clamp(value, min, max); }
// NaN fails every comparison and could slip through a clamp. It becomes 0 even when 0 lies outside
// the bounds.
float ClampSafe(float value, float min, float max) { return std::isnan(value) ? 0 : Mathf::Clamp(value, min, max); }
Vector2 ClampSafe(Vector2 value, float min, float max) {
    return {ClampSafe(value.x, min, max), ClampSafe(value.y, min, max)};
}

int GreatestCommonDivisor(int a, int b) {
    while (b != 0) a = std::exchange(b, a % b);
    // The remainders shrink to 0: 12 and 18 go through (18, 12) and (12, 6) to (6, 0), giving 6.
    // If b is 0 from the start, a is returned as it is.
    return a;
}

bool NextPermutation(std::span<int> numList) {
    // Descending order is the last permutation. Leaving here keeps it in place, where
    // next_permutation would start over with the ascending one.
    if (std::ranges::is_sorted(numList, std::ranges::greater())) return false;
    return std::ranges::next_permutation(numList).found;
}

float WeightedAverage(float newValue, float& prevAverage, int& prevCount) {
    return RunningMean(newValue, prevAverage, prevCount);
}
Vector2 WeightedAverage(Vector2 newValue, Vector2& prevAverage, int& prevCount) {
    return RunningMean(newValue, prevAverage, prevCount);
}

// An average of exactly 0 counts as not begun and takes the new value whole. Otherwise 10 moves
// towards 20 by a fifth for n = 5, to 12.
float MovingAverage(float avg, float newValue, float n) { return avg == 0 ? newValue : avg + (newValue - avg) / n; }
Vector2 MovingAverage(Vector2 avg, Vector2 newValue, float n) {
    return avg == Vector2::Zero() ? newValue : avg + (newValue - avg) / n;
}
float MovingAverageSpeed(float movingAverage, float newSpeed, float newDeltaTime, float n) {
    if (newDeltaTime <= 0) return movingAverage;
    // A step as long as the window n replaces the average outright; the formula below would
    // overshoot. With n = 1, a step of 0.25 moves 4 towards 8 only to 5.
    if (movingAverage == 0 || newDeltaTime >= n) return newSpeed;
    return movingAverage + (newSpeed - movingAverage) * newDeltaTime / n;
}
// Makes the chance over a second independent of the tick: 0.75 per second is 0.5 for half a
// second, and two such ticks both miss with 0.25.
float SliceProbability(float chancePerSecond, float tickTime) { return 1 - Mathf::Pow(1 - chancePerSecond, tickTime); }

float GetLowDiscrepancyRandom(int iterator) {
    static constexpr int LowDiscrepancyPseudoRandoms[] = {546, 153, 925, 471, 739, 62,  383, 817, 696, 205,
                                                          554, 847, 75,  639, 261, 938, 617, 183, 304, 795};
    // The sequence repeats after 20 calls with rising numbers: 0 and 20 both give 0.546.
    return float(LowDiscrepancyPseudoRandoms[iterator % std::size(LowDiscrepancyPseudoRandoms)]) / 1000;
}

float GetRandomByNormalDistribution(float mean, float stddev) {
    constexpr float kLeast = 1e-7f;  // where the logarithm ends
    // The Box-Muller method: one random value gives the distance from the mean, a second the
    // direction. The lower bound keeps the logarithm of 0, which is infinite, out of the result.
    float distance = std::sqrt(-2 * Mathf::Log(std::max(Random::Value(), kLeast)));
    return mean + stddev * distance * Mathf::Cos(kTwoPi * Random::Value());
}

float NormalDistributionAtPosition(float x, float mean, float stddev) {
    return NormalDistributionAtPosition(x, 1 / kTwoPi, mean, 2 * stddev);
}
float NormalDistributionAtPosition(float x, float oneOverTwoPi, float mean, float twoTimeStdDev) {
    return Mathf::Exp(-(x - mean) * (x - mean) / (2 * twoTimeStdDev)) * oneOverTwoPi;
}

// The phase is drawn anew on each call, so equal frequencies give different values.
float ANG_NoiseInternal(float freq) { return Mathf::Sin(freq * kTwoPi + Random::Range(0.0f, kTwoPi)); }

float ANG_WeightedSumNoise(std::span<const float> amplitudes, std::span<const float> noises) {
    float sum = 0;
    // The noises set the length; there must be at least as many amplitudes.
    for (size_t i = 0; i < noises.size(); ++i) sum += amplitudes[i] * noises[i];
    return sum;
}

float AdvancedNoiseGenerator(float (*amplitudeLambda)(float frequency)) {
    constexpr int kFrequencies = 30;
    float amplitudes[kFrequencies], noises[kFrequencies];
    for (int i = 0; i < kFrequencies; ++i) {
        // Runs from 1/30 to 1 and never reaches 0, which the amplitudes that divide by the
        // frequency depend on.
        float frequency = float(i + 1) / kFrequencies;
        amplitudes[i] = amplitudeLambda(frequency);
        noises[i] = ANG_NoiseInternal(frequency);
    }
    return ANG_WeightedSumNoise(amplitudes, noises);
}

float GetRedNoise() {
    // Low frequencies dominate: the lowest, 1/30, weighs 900 against 1 for the highest. Violet
    // noise reverses this.
    return AdvancedNoiseGenerator([](float f) { return 1 / (f * f); });
}
float GetPinkNoise() {
    return AdvancedNoiseGenerator([](float f) { return 1 / f; });
}
float GetWhiteNoise() {
    return AdvancedNoiseGenerator([](float) { return 1.0f; });
}
float GetBlueNoise() {
    return AdvancedNoiseGenerator([](float f) { return f; });
}
float GetVioletNoise() {
    return AdvancedNoiseGenerator([](float f) { return f * f; });
}
}  // namespace OrvikMathCollege
