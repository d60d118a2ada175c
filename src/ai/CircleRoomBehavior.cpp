/*
 * Steers the actor round the room's center by giving the path finder a new goal a little further
 * along the circle whenever the repath timer runs out.
 */
#include "ai/CircleRoomBehavior.h"

#include "actors/AIActor.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(CircleRoomBehavior, MovementBehaviorBase, PathInterval, Radius, Direction);

void CircleRoomBehavior::Start() {
    MovementBehaviorBase::Start();
    m_center = m_aiActor->parentRoom->area->UnitCenter();
}

void CircleRoomBehavior::Upkeep() {
    MovementBehaviorBase::Upkeep();
    DecrementTimer(m_repathTimer);
}

BehaviorResult CircleRoomBehavior::Update() {
    if (m_repathTimer > 0) return BehaviorResult::SkipRemainingClassBehaviors;
    // As far as it gets in two intervals.
    float step = Direction * 2 * PathInterval * m_aiActor->MovementSpeed / Radius * Mathf::Rad2Deg;
    // At speed 3 with the default values the step is 0.5 radians, about 28.6 degrees. Measuring
    // from where the body is now brings an actor that was pushed aside back to the circle.
    float angle = ToAngle(m_aiActor->specRigidbody()->UnitCenter() - m_center) + step;
    Vector2 goal = m_center + OrvikMathCollege::DegreesToVector(angle, Radius);
    m_aiActor->PathfindToPosition(goal, goal);
    m_repathTimer = PathInterval;
    return BehaviorResult::SkipRemainingClassBehaviors;
}
