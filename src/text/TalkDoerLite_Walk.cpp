/*
 * Finds a path and turns it into a velocity. PathfindToPosition sets CurrentPath and the optional
 * end point; GetPathVelocityContribution uses up the nodes from the front, then heads for that
 * point. Both measure from specRigidbody, which must exist.
 */
#include "ai/Path.h"
#include "ai/Pathfinder.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "text/TalkDoerLite.h"

IntVector2 TalkDoerLite::PathTile() const { return ToIntVector2(specRigidbody()->UnitBottomLeft()); }

IntVector2 TalkDoerLite::Clearance() {
    // Rounded up, so a body 1.2 units wide needs 2 cells. The result is kept, and later changes of
    // size go unnoticed.
    if (!m_clearance) m_clearance = ToIntVector2(specRigidbody()->UnitDimensions(), VectorConversions::Ceil);
    return *m_clearance;
}

void TalkDoerLite::PathfindToPosition(Vector2 targetPosition, std::optional<Vector2> overridePathEnd,
                                      const std::function<bool(IntVector2 cell)>& cellValidator) {
    Ref<Path> path;
    Pathfinder* finder = Pathfinder::Instance();
    // On failure the earlier path and end point stay in force.
    if (!finder ||
        !finder->GetPath(PathTile(), ToIntVector2(targetPosition), path, Clearance(), PathableTiles, cellValidator))
        return;
    CurrentPath = path;
    m_overridePathEnd = overridePathEnd;
    const SpeculativeRigidbody* body = specRigidbody();
    if (path->Count() == 0)
        CurrentPath = nullptr;
    else
        path->Smooth(body->UnitCenter(), body->UnitDimensions() / 2, PathableTiles, false, Clearance());
}

Vector2 TalkDoerLite::GetPathVelocityContribution(Vector2 lastPosition, int distanceThresholdPixels) {
    const int nodes = CurrentPath ? CurrentPath->Count() : 0;
    if (nodes == 0 && !m_overridePathEnd) return {};
    const Vector2 center = specRigidbody()->UnitCenter();
    const Vector2 target = nodes > 0 ? CurrentPath->GetFirstCenterVector2() : *m_overridePathEnd;
    // One node plus an end point makes 2, so that node isn't final and must be met within one
    // pixel.
    const bool isFinal = nodes + (m_overridePathEnd ? 1 : 0) == 1;
    const float threshold = PhysicsEngine::PixelToUnit(isFinal ? distanceThresholdPixels : 1);
    bool isReached = Vector2::Distance(center, target) <= threshold;
    if (!isReached && !isFinal)  // it may have run past
        isReached = Vector2::Distance(OrvikMathCollege::ClosestPointOnLineSegment(target, lastPosition, center),
                                      target) <= threshold;
    if (isReached && nodes > 0) {
        CurrentPath->RemoveFirst();
        // Stands still for this call; an end point is taken up in the next.
        if (CurrentPath->Count() == 0) {
            CurrentPath = nullptr;
            return {};
        }
    } else if (isReached) {
        m_overridePathEnd.reset();
    }
    const Vector2 way = target - center;
    // At speed 3 with 1.5 units left the velocity is 1.5, so the last stretch slows down.
    return isFinal && way.Magnitude() < MovementSpeed ? way : way.Normalized() * MovementSpeed;
}
