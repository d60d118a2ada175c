#pragma once
#include <span>

#include "engine/math/Vector.h"

// The game's mathematics. Angles are degrees, 0 along +x and growing counter-clockwise, unless a name says radians.
namespace OrvikMathCollege {
// Angles

// 0 to 360, without 360.
float ClampAngle360(float angleDeg);
// -180 to 180.
float ClampAngle180(float angleDeg);
float ClampAngle2Pi(float angleRad);
float ClampAnglePi(float angleRad);
float Atan2Degrees(float y, float x);
float Atan2Degrees(Vector2 v);
float AbsAngleBetween(float a, float b);
Vector2 DegreesToVector(float angle, float magnitude = 1);
// The first of the nearest options; the angle itself when there are none.
float GetNearestAngle(float angle, std::span<const float> options);
// A sweep holds its start but not its end.
bool IsAngleWithinSweepArea(float testAngle, float startAngle, float sweepAngle);
// How something that flies along the vector leaves a surface with this normal.
Vector2 ReflectVectorAcrossNormal(Vector2 vector, Vector2 normal);
// Turned by up to the variance to either side.
Vector2 VectorToCone(Vector2 source, float angleVariance);

// Directions as numbers, clockwise from straight up

int AngleToQuadrant(float angle);
int VectorToQuadrant(Vector2 inVec);
int AngleToOctant(float angle);
int VectorToOctant(Vector2 inVec);
int VectorToSextant(Vector2 inVec);

// Interpolation

float UnboundedLerp(float from, float to, float t);
float SmoothLerp(float from, float to, float t);
float Bilerp(float x0y0, float x1y0, float x0y1, float x1y1, float u, float v);
// Reaches the intermediary at half time.
float DoubleLerp(float from, float intermediary, float to, float t);
Vector2 DoubleLerp(Vector2 from, Vector2 intermediary, Vector2 to, float t);
Vector3 DoubleLerp(Vector3 from, Vector3 intermediary, Vector3 to, float t);
float DoubleLerpSmooth(float from, float intermediary, float to, float t);
Vector2 DoubleLerpSmooth(Vector2 from, Vector2 intermediary, Vector2 to, float t);
Vector3 DoubleLerpSmooth(Vector3 from, Vector3 intermediary, Vector3 to, float t);
float LinearToSmoothStepInterpolate(float from, float to, float t);
// Again and again with the last result as t; for 0 to 1.
float LinearToSmoothStepInterpolate(float from, float to, float t, int iterations);
float SmoothStepToLinearStepInterpolate(float from, float to, float t);
float HermiteInterpolation(float t);
float QuantizeFloat(float input, float multiplesOf);

// Numbers

// 0 for 0.
int ActualSign(float f);
Vector2 ClampToBounds(Vector2 value, Vector2 min, Vector2 max);
// 0 for what isn't a number.
float ClampSafe(float value, float min, float max);
Vector2 ClampSafe(Vector2 value, float min, float max);
int GreatestCommonDivisor(int a, int b);
// False for the last permutation, which stays.
bool NextPermutation(std::span<int> numList);
// Takes the new value into the average and counts it.
float WeightedAverage(float newValue, float& prevAverage, int& prevCount);
Vector2 WeightedAverage(Vector2 newValue, Vector2& prevAverage, int& prevCount);
float MovingAverage(float avg, float newValue, float n);
Vector2 MovingAverage(Vector2 avg, Vector2 newValue, float n);
// n is the span of the average in seconds.
float MovingAverageSpeed(float movingAverage, float newSpeed, float newDeltaTime, float n);
// The chance within one tick of what has this chance in a second.
float SliceProbability(float chancePerSecond, float tickTime);

// Chance

// Walks a short table whose neighbours lie far apart.
float GetLowDiscrepancyRandom(int iterator);
// From a generator of its own, which no seed reaches.
float GetRandomByNormalDistribution(float mean, float stddev);
float NormalDistributionAtPosition(float x, float mean, float stddev);
float NormalDistributionAtPosition(float x, float oneOverTwoPi, float mean, float twoTimeStdDev);
float ANG_NoiseInternal(float freq);
float ANG_WeightedSumNoise(std::span<const float> amplitudes, std::span<const float> noises);
float AdvancedNoiseGenerator(float (*amplitudeLambda)(float frequency));
float GetRedNoise();
float GetPinkNoise();
float GetWhiteNoise();
float GetBlueNoise();
float GetVioletNoise();

// Segments and rectangles; a result is (0, 0) where there is none

bool LineSegmentIntersection(Vector2 p0, Vector2 p1, Vector2 q0, Vector2 q1, Vector2& result);
// The crossing of the outline that is nearest to p0.
bool LineSegmentRectangleIntersection(Vector2 p0, Vector2 p1, Vector2 rectMin, Vector2 rectMax, Vector2& result);
Vector2 ClosestPointOnLineSegment(Vector2 p, Vector2 v, Vector2 w);
// On the outline, also for points inside.
Vector2 ClosestPointOnRectangle(Vector2 point, Vector2 origin, Vector2 dimensions);
float DistToRectangle(Vector2 point, Vector2 origin, Vector2 dimensions);
Vector2 ClosestPointOnPolygon(std::span<const Vector2> polygon, Vector2 point);
float DistBetweenRectangles(Vector2 o1, Vector2 d1, Vector2 o2, Vector2 d2);
bool AABBContains(Vector2 min, Vector2 max, Vector2 point);
float AABBDistanceSquared(Vector2 aMin, Vector2 aMax, Vector2 bMin, Vector2 bMax);
float AABBDistance(Vector2 aMin, Vector2 aMax, Vector2 bMin, Vector2 bMax);

// Circles, ellipses and curves

// How many points the line through p1 and p2 shares with the circle; those that there aren't are NaN.
int LineCircleIntersections(Vector2 center, float radius, Vector2 p1, Vector2 p2, Vector2& i1, Vector2& i2);
int LineSegmentCircleIntersections(Vector2 center, float radius, Vector2 p1, Vector2 p2, Vector2& i1, Vector2& i2);
Vector2 ClosestLineCircleIntersect(Vector2 center, float radius, Vector2 lineStart, Vector2 lineEnd);
// No two of the points may stand above each other, nor all three on a line.
Vector2 CircleCenterFromThreePoints(Vector2 a, Vector2 b, Vector2 c);
// The point of the ellipse that is seen from its centre at this angle.
Vector2 GetEllipsePoint(Vector2 center, float a, float b, float angle);
// The point at this angle of a circle, stretched into the ellipse.
Vector2 GetEllipsePointSmooth(Vector2 center, float a, float b, float angle);
Vector2 CalculateBezierPoint(float t, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3);
float EstimateBezierPathLength(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, int divisions);

// Movement

// One axis at a time.
Vector3 LShapedMoveTowards(Vector3 current, Vector3 target, float maxDeltaX, float maxDeltaY);
Vector2 GetPredictedPosition(Vector2 targetOrigin, Vector2 targetVelocity, float time);
// Where to aim so that the shot meets the target; at the target itself when the shot can't catch it.
Vector2 GetPredictedPosition(Vector2 targetOrigin, Vector2 targetVelocity, Vector2 aimOrigin, float firingSpeed);
}  // namespace OrvikMathCollege
