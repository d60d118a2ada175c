/*
 * Finds the first pixel at which a moving collider or a ray meets a shape. Both casts compare
 * rectangles before they read pixels, and they read m_bestPixels, so the current turn and scale
 * count. LinearCast tries one step after another through FindSharedPixel, which Overlaps uses too,
 * while Raycast lets a PixelRay walk the grid. Each cast first gives the caller's old result back
 * to its pool.
 */
#include <bit>

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/LinearCastResult.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"

using namespace OrvikMathCollege;

bool PixelCollider::FindSharedPixel(const PixelCollider* otherCollider, IntVector2 position, IntVector2& pixel) const {
    const BitArray2D &mine = *m_bestPixels, &other = *otherCollider->m_bestPixels;
    // Takes the place of the other grid as seen from this one. With this one 10 wide and the other
    // 8 wide at x = 6, only columns 6 to 9 are compared, which are the other's 0 to 3. Grids that
    // lie apart give empty ranges and so false.
    IntVector2 offset = otherCollider->m_position - position;
    int lowX = std::max(0, offset.x), highX = std::min(mine.Width(), offset.x + other.Width());
    int lowY = std::max(0, offset.y), highY = std::min(mine.Height(), offset.y + other.Height());
    for (int x = lowX; x < highX; ++x)
        for (int y = lowY; y < highY; y += 64) {
            uint64_t shared = mine.GetColumn(x, y) & other.GetColumn(x - offset.x, y - offset.y);
            if (shared == 0) continue;
            // Compares 64 rows at once, the lowest bit being row y. If y is 64 and the lowest
            // shared bit is bit 3, the pixel's row is 67.
            pixel = {x, y + std::countr_zero(shared)};
            return true;
        }
    return false;
}

bool PixelCollider::Overlaps(const PixelCollider* otherCollider, IntVector2 otherColliderOffset) const {
    IntVector2 pixel;
    // Moving the other collider one way is the same as moving this one the opposite way.
    return FindSharedPixel(otherCollider, m_position - otherColliderOffset, pixel);
}

bool PixelCollider::LinearCast(const PixelCollider* otherCollider, IntVector2 pixelsToMove,
                               std::unique_ptr<LinearCastResult>& result) const {
    // All calls share this buffer, so its steps last only until the next call.
    static std::vector<StepData> s_steps;
    PhysicsEngine::PixelMovementGenerator(pixelsToMove, s_steps);
    return LinearCast(otherCollider, pixelsToMove, s_steps, result);
}

bool PixelCollider::LinearCast(const PixelCollider* otherCollider, IntVector2 pixelsToMove,
                               std::span<const StepData> stepList, std::unique_ptr<LinearCastResult>& result,
                               bool traverseSlopes, float currentSlope) const {
    LinearCastResult::Pool.Free(result);
    if (!Enabled) return false;
    if (otherCollider->DirectionIgnorer && otherCollider->DirectionIgnorer(pixelsToMove)) return false;
    bool isOnSlope = traverseSlopes && otherCollider->IsSlope && otherCollider->Slope == currentSlope;

    // Allocated before the steps, so a cast that hits nothing still reports the whole move in
    // NewPixelsToMove. The returns above leave no new result.
    result = LinearCastResult::Pool.Allocate();
    result->MyPixelCollider = const_cast<PixelCollider*>(this);
    float time = 0;
    for (const StepData& step : stepList) {
        // The step is tried before it is added to NewPixelsToMove. If the third step of (1, 0)
        // hits, the move stays at (2, 0), but TimeUsed includes the third step and the normal is
        // (-1, 0) before any modifier.
        IntVector2 moved = result->NewPixelsToMove + step.deltaPos, position = m_position + moved, pixel;
        time += step.deltaTime;
        if (!isOnSlope && otherCollider->AABBOverlaps(position, m_dimensions) &&
            FindSharedPixel(otherCollider, position, pixel)) {
            result->OtherPixelCollider = const_cast<PixelCollider*>(otherCollider);
            result->TimeUsed = time;
            result->CollidedX = step.deltaPos.x != 0;
            result->CollidedY = step.deltaPos.y != 0;
            result->Contact = PhysicsEngine::PixelToUnitMidpoint(position + pixel);
            result->Normal = otherCollider->ModifiedNormal((-step.deltaPos).ToVector2());
            return true;
        }
        result->NewPixelsToMove = moved;
    }
    return false;
}

namespace {
// Follows a ray from pixel to pixel.
struct PixelRay {
    Vector2 direction;
    Vector2 point;        // where it is, in pixels
    IntVector2 pixel;     // the last one that it went through
    IntVector2 step;      // from there into the next one
    float travelled = 0;  // in units

    // Begins where the ray enters a box; false when it only grazes it.
    bool Enter(const PixelCollider& box) {
        // The end is the far border, one past the last pixel that Max gives.
        IntVector2 min = box.Min(), end = min + box.Dimensions();
        float left = std::abs(point.x - min.x), right = std::abs(point.x - end.x);
        float bottom = std::abs(point.y - min.y), top = std::abs(point.y - end.y);
        float nearest = std::min({left, right, bottom, top});
        if (direction.x > 0 && left == nearest) return EnterColumn(min.x, 1);
        if (direction.x < 0 && right == nearest) return EnterColumn(end.x, -1);
        if (direction.y > 0 && bottom == nearest) return EnterRow(min.y, 1);
        if (direction.y < 0 && top == nearest) return EnterRow(end.y, -1);
        return false;
    }

    // Goes into the next pixel and on to its far border.
    void Advance() {
        pixel += step;
        float x = ToBorder(direction.x, pixel.x, point.x), y = ToBorder(direction.y, pixel.y, point.y);
        // An axis along which the ray doesn't move gets an infinite time, so the other one is
        // chosen. With direction (0.6, 0.8), point (5, 2.5) and pixel (5, 2), the times are 1 /
        // 0.6 and 0.5 / 0.8 = 0.625; the ray goes to (5.375, 3) and steps up next.
        float timeX = direction.x != 0 ? x / direction.x : Mathf::Infinity;
        float timeY = direction.y != 0 ? y / direction.y : Mathf::Infinity;
        Vector2 way = timeX < timeY ? Vector2(x, timeX * direction.y) : Vector2(timeY * direction.x, y);
        step = timeX < timeY ? IntVector2(ActualSign(direction.x), 0) : IntVector2(0, ActualSign(direction.y));
        point += way;
        travelled += way.Magnitude() * 0.0625f;
    }

private:
    bool EnterColumn(int edge, int sign) {
        point.x = edge;
        // Stays just outside the box so that the first step leads into it: going right over edge
        // 32 it is pixel 31, going left over edge 48 it is pixel 48.
        pixel.x = sign > 0 ? edge - 1 : edge;
        step = {sign, 0};
        return true;
    }
    bool EnterRow(int edge, int sign) {
        point.y = edge;
        pixel.y = sign > 0 ? edge - 1 : edge;
        step = {0, sign};
        return true;
    }
    static float ToBorder(float direction, int pixel, float point) {
        return (direction > 0 ? pixel + 1 : pixel) - point;
    }
};
}  // namespace

bool PixelCollider::Raycast(Vector2 origin, Vector2 direction, float distance,
                            std::unique_ptr<RaycastResult>& result) const {
    RaycastResult::Pool.Free(result);
    if (!Enabled) return false;
    // Unit length makes the distance and the ray's travelled length comparable.
    direction = direction.Normalized();
    IntVector2 start = PhysicsEngine::UnitToPixel(origin), move = PhysicsEngine::UnitToPixel(direction * distance);
    IntVector2 end = start + move + IntVector2(direction.x < 0 ? -1 : 1, direction.y < 0 ? -1 : 1);
    IntVector2 first = IntVector2::Min(start, end), last = IntVector2::Max(start, end);
    if (!AABBOverlaps(first, last - first + IntVector2::One())) return false;

    Vector2 low = UnitBottomLeft(), high = low + UnitDimensions(), entry = origin;
    bool isInside = IsWithin(origin, low, high);
    if (!isInside && !LineSegmentRectangleIntersection(origin, origin + direction * distance, low, high, entry))
        return false;
    if (DirectionIgnorer && DirectionIgnorer(move)) return false;

    // Travelled begins with the gap up to the box, so distances count from the origin. From
    // inside, the step is zero and the first pixel tested is the starting one; a hit there has a
    // zero normal before any modifier.
    PixelRay ray{direction, entry * 16, PhysicsEngine::UnitToPixel(entry), {}, Vector2::Distance(origin, entry)};
    if (!isInside && !ray.Enter(*this)) return false;
    bool wasInside = false;
    // A straight ray can't come back into a rectangle that it has left, so the walk ends there
    // even if distance remains.
    while (ray.travelled < distance && (!wasInside || AABBContainsPixel(ray.pixel))) {
        IntVector2 next = ray.pixel + ray.step;
        if (ContainsPixel(next)) {
            result = RaycastResult::Pool.Allocate();
            result->Contact = ray.point * 0.0625f;
            result->HitPixel = next;
            result->LastRayPixel = ray.pixel;
            result->Distance = ray.travelled;
            result->Normal = ModifiedNormal((-ray.step).ToVector2());
            result->OtherPixelCollider = const_cast<PixelCollider*>(this);
            return true;
        }
        wasInside = wasInside || AABBContainsPixel(next);
        ray.Advance();
    }
    return false;
}
