/*
 * Turns circles, rings, lines, rectangles and sets of points into calls of AddGoopedPosition, one
 * for each covered cell. The shapes come in world units and are compared in cells, with a fraction
 * that tells how near the rim a cell lies. The first group lays everything within the call. The
 * Timed methods start routines that lay the growing part of a shape step by step, mostly through
 * the methods of the first group.
 */
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/BitArray2D.h"
#include "run/GameManager.h"
#include "world/goop/GoopGrid.h"

using GoopGrid::ForEachCell, GoopGrid::ForEachCellAround;
static constexpr float kCell = DeadlyDeadlyGoopManager::GOOP_GRID_SIZE;

// How far a cell lies towards the rim, where goop lives shorter. Both in cells.
static float RadiusFraction(float distance, float radius) {
    return OrvikMathCollege::SmoothStepToLinearStepInterpolate(0, 1, distance < 0.5f ? 0 : distance / radius);
}

// --- At once ---

void DeadlyDeadlyGoopManager::AddGoopCircle(Vector2 center, float radius, int sourceID, bool suppressSplashes,
                                            int sourceFrameCount) {
    float radiusInCells = radius / kCell;
    // The radius is still in world units here. Circles smaller than 1 make no splashes, whatever
    // the caller asked for.
    suppressSplashes |= radius < 1;
    // The distance arrives in cells, and the cells visited may lie outside the circle, hence the
    // test.
    ForEachCellAround(center, radius, [&](IntVector2 cell, float distance) {
        if (distance < radiusInCells)
            AddGoopedPosition(cell, RadiusFraction(distance, radiusInCells), suppressSplashes, sourceID,
                              sourceFrameCount);
    });
}

void DeadlyDeadlyGoopManager::AddGoopRing(Vector2 center, float minRadius, float maxRadius, int sourceID,
                                          bool suppressSplashes, int sourceFrameCount) {
    float min = minRadius / kCell, max = maxRadius / kCell;
    suppressSplashes |= max < 1;
    ForEachCellAround(center, maxRadius, [&](IntVector2 cell, float distance) {
        // The fraction is measured against the outer radius, so a ring gets the same values as
        // that part of a full circle. Both edges belong to the ring.
        if (distance >= min && distance <= max)
            AddGoopedPosition(cell, RadiusFraction(distance, max), suppressSplashes, sourceID, sourceFrameCount);
    });
}

// Projects the point on the segment and clamps to its ends. From (0, 0) to (4, 0), the point (5,
// 3) gives 20 / 16, clamped to 1, and so the end (4, 0). Note that length is the squared length;
// for a segment without any, the start is the answer.
static Vector2 NearestOnSegment(Vector2 point, Vector2 p1, Vector2 p2) {
    Vector2 way = p2 - p1;
    float length = way.SqrMagnitude();
    return length == 0 ? p1 : p1 + way * Mathf::Clamp01(Vector2::Dot(point - p1, way) / length);
}

void DeadlyDeadlyGoopManager::AddGoopLine(Vector2 p1, Vector2 p2, float radius) {
    const Vector2 reach(radius, radius);
    // The box around both ends, widened by the radius, holds all cells that can be near enough.
    // Since the nearest point stops at the ends, the line gets round caps.
    ForEachCell(Vector2::Min(p1, p2) - reach, Vector2::Max(p1, p2) + reach, [&](IntVector2 cell) {
        Vector2 corner = GoopGrid::CornerOf(cell);
        float distance = Vector2::Distance(corner, NearestOnSegment(corner, p1, p2));
        if (distance < radius) AddGoopedPosition(cell, RadiusFraction(distance / kCell, radius / kCell));
    });
}

void DeadlyDeadlyGoopManager::AddGoopRect(Vector2 min, Vector2 max) {
    ForEachCell(min, max, [&](IntVector2 cell) { AddGoopedPosition(cell); });
}

// Merges the circles around all points before laying anything, so that a cell under several of
// them is added once, with the fraction of the nearest centre.
void DeadlyDeadlyGoopManager::AddGoopPoints(const std::vector<Vector2>& points, float radius, Vector2 excludeCenter,
                                            float excludeRadius) {
    static BitArray2D s_covered(true);  // with the cells' parts of the way to the rim
    if (points.empty()) return;
    Vector2 min = points[0], max = points[0];
    for (Vector2 point : points) {
        min = Vector2::Min(min, point);
        max = Vector2::Max(max, point);
    }
    const Vector2 reach(radius, radius);
    IntVector2 first = GoopGrid::CellAt(min - reach);
    IntVector2 last = ToIntVector2((max + reach) / kCell, VectorConversions::Ceil);
    // Both ends are included, hence the + 1. The fractions start at 1, the rim, so that the
    // minimum below can only lower them.
    s_covered.ReinitializeWithDefault(last.x - first.x + 1, last.y - first.y + 1, false, 1);

    IntVector2 center;
    float radiusInCells = radius / kCell;
    // Reads center by reference, so it has to be set before each SetCircle. Cells that the rounded
    // circle takes in beyond the true radius keep the fraction they had.
    BitArray2D::SetBackingFloatFunc nearer = [&](int x, int y, bool, float fraction) {
        float distance = IntVector2::Distance(center, x, y);
        return distance < radiusInCells ? std::min(fraction, RadiusFraction(distance, radiusInCells)) : fraction;
    };
    auto toLocal = [&](Vector2 point) { return IntVector2(point / kCell) - first; };
    for (Vector2 point : points) {
        center = toLocal(point);
        s_covered.SetCircle(center.x, center.y, Mathf::RoundToInt(radiusInCells), true, nearer);
    }
    // Cut out after all circles are in; earlier, a later circle could fill the hole again.
    IntVector2 excluded = toLocal(excludeCenter);
    s_covered.SetCircle(excluded.x, excluded.y, Mathf::RoundToInt(excludeRadius / kCell), false);
    for (int x = 0; x < s_covered.Width(); ++x)
        for (int y = 0; y < s_covered.Height(); ++y)
            if (s_covered.Get(x, y)) AddGoopedPosition(first + IntVector2(x, y), s_covered.GetFloat(x, y));
}

// --- Little by little ---

void DeadlyDeadlyGoopManager::TimedAddGoopCircle(Vector2 center, float radius, float duration, bool suppressSplashes) {
    StartRoutine(TimedAddGoopCircle_CR(center, radius, duration, suppressSplashes));
}
void DeadlyDeadlyGoopManager::TimedAddGoopLine(Vector2 p1, Vector2 p2, float radius, float duration) {
    StartRoutine(TimedAddGoopLine_CR(p1, p2, radius, duration));
}
void DeadlyDeadlyGoopManager::TimedAddGoopRect(Vector2 min, Vector2 max, float duration) {
    StartRoutine(TimedAddGoopRect_CR(min, max, duration));
}
void DeadlyDeadlyGoopManager::TimedAddGoopArc(Vector2 origin, float radius, float arcDegrees, Vector2 direction,
                                              float duration, const AnimationCurve& goopCurve) {
    // The routine takes the curve by value, as it goes on after this call has returned and the
    // caller's curve may be gone.
    StartRoutine(TimedAddGoopArc_CR(origin, radius, arcDegrees, direction, duration, goopCurve));
}

// Fast at first, slow at last.
static float EaseOut(float progress) { return 1 - (progress - 1) * (progress - 1); }

// Between 0.5 and the full radius, in whole cells.
static float GrownRadius(float radius, float progress) {
    // Whole cells keep the radius still between steps, so that callers can skip frames without
    // growth. If cells were 0.25 wide, a radius of 3 would give 1.75 at progress 0.5 and at 0.55
    // alike.
    return std::floor(Mathf::Lerp(0.5f, radius, progress) / kCell) * kCell;
}

static bool IsLoadingLevel() { return GameManager::Instance()->IsLoadingLevel(); }

Routine DeadlyDeadlyGoopManager::TimedAddGoopCircle_CR(Vector2 center, float radius, float duration,
                                                       bool suppressSplashes) {
    // All rings of this circle pass on the same source and starting frame, not those of the frame
    // in which they are laid.
    int sourceID = Random::Range(1, 1000), sourceFrame = Time::FrameCount();
    float laidRadius = 0, lastRadius = 0;
    co_await Over(duration, [&](float part) {
        if (IsLoadingLevel()) return false;
        float grown = GrownRadius(radius, EaseOut(part));
        if (grown != lastRadius) AddGoopRing(center, laidRadius, grown, sourceID, suppressSplashes, sourceFrame);
        lastRadius = grown;
        // The next ring starts 1 unit inside this one: after 3 it covers 2 to its new radius. The
        // cells in that overlap are added again with fractions for the larger circle.
        laidRadius = std::max(0.0f, grown - 1);
        return true;
    });
}

Routine DeadlyDeadlyGoopManager::TimedAddGoopLine_CR(Vector2 p1, Vector2 p2, float radius, float duration) {
    Vector2 lastEnd = p1;
    co_await Over(duration, [&](float part) {
        Vector2 end = Vector2::Lerp(p1, p2, part);
        // Circles stand no more than a radius apart: a way of 2.5 with radius 1 gives 3 of them.
        // Without movement the count is 0 and the loop, with its division, is skipped. The radius
        // has to be above 0.
        int count = Mathf::CeilToInt(Vector2::Distance(lastEnd, end) / radius);
        // Each circle grows in a routine of its own, so the last ones are still spreading when
        // this routine ends.
        for (int i = 1; i <= count; ++i)
            TimedAddGoopCircle(Vector2::Lerp(lastEnd, end, static_cast<float>(i) / static_cast<float>(count)), radius,
                               0.5f);
        lastEnd = end;
    });
}

Routine DeadlyDeadlyGoopManager::TimedAddGoopRect_CR(Vector2 min, Vector2 max, float duration) {
    Vector2 first = GoopGrid::CellAt(min).ToVector2();
    Vector2 end = ToIntVector2(max / kCell, VectorConversions::Ceil).ToVector2();
    // In cells, like first and end; the corner up to which the rectangle is already filled.
    Vector2 laid = first;
    co_await Over(duration, [&](float part) {
        if (IsLoadingLevel()) return false;
        Vector2 grown = Vector2::Lerp(first, end, EaseOut(part));
        ForEachCell(first * kCell, grown * kCell, [&](IntVector2 cell) {
            // Beyond the old corner in either direction is enough, which gives an L-shaped strip.
            // With laid at (4, 4), cell (5, 1) is added and (2, 2) is not.
            if (cell.x >= laid.x || cell.y >= laid.y) AddGoopedPosition(cell);
        });
        laid = grown;
        return true;
    });
}

Routine DeadlyDeadlyGoopManager::TimedAddGoopArc_CR(Vector2 origin, float radius, float arcDegrees, Vector2 direction,
                                                    float duration, AnimationCurve goopCurve) {
    int sourceFrame = Time::FrameCount();
    float lastRadius = 0;
    co_await Over(duration, [&](float part) {
        // A curve without keys leaves the growth even.
        if (!goopCurve.keys.empty()) part = Mathf::Clamp01(goopCurve.Evaluate(part));
        float grown = GrownRadius(radius, part);
        // About one step for each unit of arc: radius 3 and 90 degrees make 4.71, so 5 steps and 6
        // circles. No growth gives 0 steps, which the loop has to rule out before it divides.
        int steps = grown == lastRadius ? 0 : Mathf::CeilToInt(2 * grown * Mathf::PI * arcDegrees / 360);
        for (int i = 0; i <= steps && steps > 0; ++i) {
            float angle = arcDegrees * static_cast<float>(i) / static_cast<float>(steps) - arcDegrees / 2;
            // The angles are centred on direction, which should have length 1, as it is scaled by
            // the radius. Splashes stay off in spite of the false, because AddGoopCircle
            // suppresses them for so small a radius.
            AddGoopCircle(origin + Rotate(direction * grown, angle), 0.5f, -1, false, sourceFrame);
        }
        lastRadius = grown;
    });
}
