/*
 * Moves the actor along a swinging path by velocity alone: Upkeep clears OverridePathVelocity and
 * Update sets it anew. Both axes read the same m_timer but swing with their own periods, and
 * VelocityTo turns the resulting goal into a capped velocity.
 */
#include "bosses/common/SwayBehavior.h"

#include "actors/AIActor.h"
#include "core/OrvikTime.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(SwayBehavior, MovementBehaviorBase, minPoint, maxPoint, period, MaxSpeed);

void SwayBehavior::Start() {
    MovementBehaviorBase::Start();
    m_updateEveryFrame = true;
}

void SwayBehavior::Upkeep() {
    MovementBehaviorBase::Upkeep();
    m_aiActor->OverridePathVelocity.reset();
}

BehaviorResult SwayBehavior::Update() {
    m_timer += m_deltaTime;
    const Vector2 onPath(Swing(minPoint.x, maxPoint.x, period.x), Swing(minPoint.y, maxPoint.y, period.y));
    m_aiActor->OverridePathVelocity = VelocityTo(PlaceFor(m_aiActor->parentRoom->area->UnitBottomLeft() + onPath));
    return BehaviorResult::Continue;
}

float SwayBehavior::Swing(float from, float to, float time) const {
    // A period of 0 or less holds the axis at its start. Swinging from 0 to 10 in 2 seconds, a
    // timer of 3 gives a PingPong of 1, a part of 0.5 and so the value 5.
    return time > 0 ? Mathf::SmoothStep(from, to, Mathf::PingPong(m_timer, time) / time) : from;
}

// So that it would be there in one frame, if it may fly so fast.
Vector2 SwayBehavior::VelocityTo(Vector2 goal) const {
    // Guards the division below; while no time passes, the velocity is zero.
    if (m_deltaTime <= 0 || OrvikTime::DeltaTime() <= 0) return {};
    const Vector2 velocity = (goal - m_aiActor->specRigidbody()->UnitCenter()) / OrvikTime::DeltaTime();
    const float most = TopSpeed();
    return most >= 0 && velocity.Magnitude() > most ? velocity.Normalized() * most : velocity;
}
