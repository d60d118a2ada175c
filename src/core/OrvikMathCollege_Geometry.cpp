/*
 * Answers questions about segments, boxes, circles, ellipses, curves and moving targets from their
 * arguments alone; no state outlives a call. Queries on the outline of a rectangle or polygon go
 * edge by edge through the segment functions, and Nearest keeps the best candidate. The query for
 * a segment and a circle first solves the whole line and then drops what lies off the segment.
 * Ellipse points and aiming build on DegreesToVector.
 */
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"

namespace {
// NaN equals nothing, not even itself, so a comparison with == can't find this point; the returned
// count tells which results are real.
constexpr Vector2 kNowhere(NAN, NAN);

// The corners of a rectangle, counter-clockwise from the lowest.
struct Corners {
    // Neighbours in this order share an edge, so i and (i + 1) % 4 walk the outline; in another
    // order two edges could turn into diagonals.
    Vector2 corners[4];
    Corners(Vector2 min, Vector2 max) : corners{min, {max.x, min.y}, max, {min.x, max.y}} {}
};

// Keeps the point that is strictly nearest.
struct Nearest {
    Vector2 origin;
    Vector2 point;
    // Infinity also means that nothing was taken yet, which LineSegmentRectangleIntersection
    // tests.
    float sqrDistance = Mathf::Infinity;

    void Take(Vector2 candidate) {
        float distance = (candidate - origin).SqrMagnitude();
        if (distance >= sqrDistance) return;
        sqrDistance = distance;
        point = candidate;
    }
};
}  // namespace

namespace OrvikMathCollege {
// Solves p0 + r * t = q0 + s * u by cross products. For (0, 0)-(4, 4) and (0, 4)-(4, 0) the
// denominator is -32 and both numerators are -16, so t = u = 0.5 and the result is (2, 2).
bool LineSegmentIntersection(Vector2 p0, Vector2 p1, Vector2 q0, Vector2 q1, Vector2& result) {
    result = Vector2::Zero();
    Vector2 r = p1 - p0, s = q1 - q0, offset = p0 - q0;
    float denominator = Cross(r, s);  // 0 for parallel segments, which fail the comparisons below
    float t = Cross(s, offset) / denominator, u = Cross(r, offset) / denominator;
    // Negated as a whole because segments on one line give 0 / 0: NaN fails every comparison,
    // whereas a test for t < 0 or t > 1 would let it pass.
    if (!(t >= 0 && t <= 1 && u >= 0 && u <= 1)) return false;
    result = p0 + r * t;
    return true;
}

// Only edges count, so a segment wholly inside the rectangle crosses nothing and gives false.
bool LineSegmentRectangleIntersection(Vector2 p0, Vector2 p1, Vector2 rectMin, Vector2 rectMax, Vector2& result) {
    Nearest nearest{p0};
    Corners rectangle(rectMin, rectMax);
    for (int i = 0; i < 4; ++i) {
        Vector2 crossing;
        if (LineSegmentIntersection(p0, p1, rectangle.corners[i], rectangle.corners[(i + 1) % 4], crossing))
            nearest.Take(crossing);
    }
    result = nearest.point;
    return nearest.sqrDistance < Mathf::Infinity;
}

Vector2 ClosestPointOnLineSegment(Vector2 p, Vector2 v, Vector2 w) {
    float sqrLength = (w - v).SqrMagnitude();
    if (sqrLength == 0) return v;
    // The share of the way from v to w at which p projects onto the line; beyond 0 to 1 the nearer
    // end is the answer.
    float t = Vector2::Dot(p - v, w - v) / sqrLength;
    return t < 0 ? v : t > 1 ? w : v + (w - v) * t;
}

Vector2 ClosestPointOnRectangle(Vector2 point, Vector2 origin, Vector2 dimensions) {
    return ClosestPointOnPolygon(Corners(origin, origin + dimensions).corners, point);
}

float DistToRectangle(Vector2 point, Vector2 origin, Vector2 dimensions) {
    return Vector2::Distance(point, ClosestPointOnRectangle(point, origin, dimensions));
}

Vector2 ClosestPointOnPolygon(std::span<const Vector2> polygon, Vector2 point) {
    Nearest nearest{point};
    for (size_t i = 0; i < polygon.size(); ++i)
        nearest.Take(ClosestPointOnLineSegment(point, polygon[i], polygon[(i + 1) % polygon.size()]));
    return nearest.point;
}

float DistBetweenRectangles(Vector2 o1, Vector2 d1, Vector2 o2, Vector2 d2) {
    // On each axis, the joint extent less both sizes. Spans 0 to 2 and 5 to 6 leave 6 - 0 - 3 = 3;
    // an overlap comes out negative and is raised to 0 below.
    Vector2 gap = Vector2::Max(o1 + d1, o2 + d2) - Vector2::Min(o1, o2) - (d1 + d2);
    return Vector2::Max(gap, Vector2::Zero()).Magnitude();
}

bool AABBContains(Vector2 min, Vector2 max, Vector2 point) { return IsWithin(point, min, max); }

float AABBDistanceSquared(Vector2 aMin, Vector2 aMax, Vector2 bMin, Vector2 bMax) {
    Vector2 onA = Clamp((bMin + bMax) / 2, aMin, aMax), onB = Clamp((aMin + aMax) / 2, bMin, bMax);
    return (onA - onB).SqrMagnitude();
}

float AABBDistance(Vector2 aMin, Vector2 aMax, Vector2 bMin, Vector2 bMax) {
    return std::sqrt(AABBDistanceSquared(aMin, aMax, bMin, bMax));
}

// Puts p1 + d * t into the circle's equation and solves the quadratic for t. With radius 5 around
// (0, 0) and a line from (-10, 0) to (10, 0), t is 0.75 and 0.25: i1 is (5, 0), the farther along
// the line, and i2 is (-5, 0).
int LineCircleIntersections(Vector2 center, float radius, Vector2 p1, Vector2 p2, Vector2& i1, Vector2& i2) {
    i1 = i2 = kNowhere;
    Vector2 d = p2 - p1;
    float a = d.SqrMagnitude(), b = 2 * Vector2::Dot(p1 - center, d);
    float c = (p1 - center).SqrMagnitude() - radius * radius;
    float discriminant = b * b - 4 * a * c;
    // Points that coincide give no direction, and a would be a divisor of about 0 below.
    if (a <= 1e-7f || discriminant < 0) return 0;
    float root = float(std::sqrt(double(discriminant)));
    i1 = p1 + d * ((-b + root) / (2 * a));
    if (discriminant == 0) return 1;
    i2 = p1 + d * ((-b - root) / (2 * a));
    return 2;
}

int LineSegmentCircleIntersections(Vector2 center, float radius, Vector2 p1, Vector2 p2, Vector2& i1, Vector2& i2) {
    LineCircleIntersections(center, radius, p1, p2, i1, i2);
    Vector2 min = Vector2::Min(p1, p2), max = Vector2::Max(p1, p2);
    // The points already lie on the line, so the box around the segment is enough to tell whether
    // they lie on the segment.
    bool isFirstOn = IsWithin(i1, min, max), isSecondOn = IsWithin(i2, min, max);
    if (!isSecondOn) i2 = kNowhere;
    // Runs after i2 was checked, so a lone hit always ends up in i1, and with no hit both are
    // kNowhere.
    if (!isFirstOn) i1 = std::exchange(i2, kNowhere);
    return isFirstOn + isSecondOn;
}

// Takes the hit nearer to lineStart, but of the whole line: it may lie behind lineStart or beyond
// lineEnd.
Vector2 ClosestLineCircleIntersect(Vector2 center, float radius, Vector2 lineStart, Vector2 lineEnd) {
    Vector2 i1, i2;
    int count = LineCircleIntersections(center, radius, lineStart, lineEnd, i1, i2);
    if (count == 0) return Vector2::Zero();
    if (count == 1) return i1;
    return (i1 - lineStart).SqrMagnitude() < (i2 - lineStart).SqrMagnitude() ? i1 : i2;
}

Vector2 CircleCenterFromThreePoints(Vector2 a, Vector2 b, Vector2 c) {
    // The slopes of ab and bc. The centre is where the perpendicular bisectors of both meet: (0,
    // 0), (1, 1), (2, 0) have slopes 1 and -1 and give (1, 0).
    float ma = (b.y - a.y) / (b.x - a.x), mb = (c.y - b.y) / (c.x - b.x);
    float x = (ma * mb * (a.y - c.y) + mb * (a.x + b.x) - ma * (b.x + c.x)) / (2 * (mb - ma));
    return {x, (a.y + b.y) / 2 - (x - (a.x + b.x) / 2) / ma};
}

Vector2 GetEllipsePoint(Vector2 center, float a, float b, float angle) {
    Vector2 direction = DegreesToVector(angle);
    return center + direction * (a * b / Vector2(b * direction.x, a * direction.y).Magnitude());
}

// For a = 4, b = 2 at 45 degrees this gives about (2.83, 1.41), while GetEllipsePoint gives (1.79,
// 1.79); the two agree on the axes.
Vector2 GetEllipsePointSmooth(Vector2 center, float a, float b, float angle) {
    return center + DegreesToVector(angle) * Vector2(a, b);
}

Vector2 CalculateBezierPoint(float t, Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3) {
    float u = 1 - t;
    return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
}

// Adds up chords, which are never longer than their piece of the curve, so the estimate errs on
// the short side. Without divisions it is 0.
float EstimateBezierPathLength(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, int divisions) {
    float length = 0;
    Vector2 last = p0;
    for (int i = 1; i <= divisions; ++i) {
        Vector2 next = CalculateBezierPoint(float(i) / float(divisions), p0, p1, p2, p3);
        length += Vector2::Distance(last, next);
        last = next;
    }
    return length;
}

Vector3 LShapedMoveTowards(Vector3 current, Vector3 target, float maxDeltaX, float maxDeltaY) {
    IntVector2 from = ToIntVector2(current, VectorConversions::Round);
    IntVector2 to = ToIntVector2(target, VectorConversions::Round);
    // While both cells differ, a rise goes first along y and anything else first along x. So (0,
    // 0) to (3, 2) and the way back both turn at (0, 2).
    if (from.x != to.x && from.y != to.y) {
        if (current.y < target.y) return Vector3::MoveTowards(current, {current.x, target.y, target.z}, maxDeltaY);
        return Vector3::MoveTowards(current, {target.x, current.y, target.z}, maxDeltaX);
    }
    return Vector3::MoveTowards(current, target, from.y != to.y ? maxDeltaY : maxDeltaX);
}

Vector2 GetPredictedPosition(Vector2 targetOrigin, Vector2 targetVelocity, float time) {
    return targetOrigin + targetVelocity * time;
}

Vector2 GetPredictedPosition(Vector2 targetOrigin, Vector2 targetVelocity, Vector2 aimOrigin, float firingSpeed) {
    float speed = targetVelocity.Magnitude();
    if (speed < 1e-5f) return targetOrigin;
    // The triangle of the target, the shooter and the place where the shot meets the target, by its angles.
    float atTarget = ToAngle(targetVelocity) - ToAngle(aimOrigin - targetOrigin);
    float atShooter = Mathf::Asin(speed * Mathf::Sin(atTarget * Mathf::Deg2Rad) / firingSpeed) * Mathf::Rad2Deg;
    if (std::isnan(atShooter)) return targetOrigin;  // too slow to catch up
    float atMeeting = ClampAngle360(180 - atShooter - atTarget);
    // A target that flies straight away leaves an angle of 0 or 360, whose sine would be a divisor
    // below. Where it is now lies on the same line of fire.
    if (atMeeting > 359.9999f || atMeeting < 0.0001f) return targetOrigin;

    float distance = Vector2::Distance(aimOrigin, targetOrigin);
    if (std::abs(atMeeting - 180) < 0.001f)  // the target comes straight at the shooter: there is no triangle
        return targetOrigin + targetVelocity * (distance / (speed + firingSpeed));
    // By the law of sines. A target at (4, 0) moving up at 3, shot at from (0, 0) with speed 5,
    // has angles whose sines are -0.6 and -0.8: 4 * 0.75 / 3 = 1 second, and the aim is (4, 3).
    float time = distance * Mathf::Sin(atShooter * Mathf::Deg2Rad) / Mathf::Sin(atMeeting * Mathf::Deg2Rad) / speed;
    if (time < 0) return targetOrigin;
    float aim = ClampAngle360(ToAngle(targetOrigin - aimOrigin)) - atShooter;
    return aimOrigin + DegreesToVector(aim, time * firingSpeed);
}
}  // namespace OrvikMathCollege
