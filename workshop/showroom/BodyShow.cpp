/*
 * Moves a rigidbody by hooking into its physics events. WhenStarted reads the settings once and
 * subscribes just the handlers they call for, so changing manner later subscribes nothing new.
 * From then on the physics sets the pace: Steer runs before movement, Bounce on a collision,
 * GoToNextPlace when a path target is reached. Turning and carrying combine with every manner.
 */
#include "showroom/BodyShow.h"

#include "core/OrvikMathCollege.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(BodyShow, OrvikBehaviour, manner, speed, places, turn, carries);

void BodyShow::WhenStarted() {
    SpeculativeRigidbody* body = specRigidbody();
    // Must come before GoToNextPlace, which adds each place to it.
    m_start = transform()->Position();
    if (manner == Manner::Wander || turn != 0) body->OnPreMovement.Add<&BodyShow::Steer>(this);
    if (manner == Manner::Bounce) body->OnCollision.Add<&BodyShow::Bounce>(this);
    if (manner == Manner::Patrol && !places.empty()) {
        body->OnPathTargetReached.Add<&BodyShow::GoToNextPlace>(this);
        body->PathMode = true;
        body->PathSpeed = speed;
        GoToNextPlace();
    }
    if (carries) {
        body->OnEnterTrigger.Add<&BodyShow::TakeAlong>(this);
        body->OnExitTrigger.Add<&BodyShow::LetGo>(this);
    }
}

void BodyShow::Steer(SpeculativeRigidbody* body) {
    // A body that is blocked along one axis has a 0 there, and so has one that hasn't set out yet.
    if (manner == Manner::Wander && (body->Velocity.x == 0 || body->Velocity.y == 0))
        body->Velocity = OrvikMathCollege::DegreesToVector(Random::Range(0.0f, 360.0f), speed);
    // Taken from the clock, not added up: at 90 degrees a second the angle is 180 when the clock
    // shows 2 seconds.
    if (turn != 0) transform()->SetEulerAngles({0, 0, turn * Time::GameTime()});
}

void BodyShow::Bounce(CollisionData* collision) {
    SpeculativeRigidbody* body = specRigidbody();
    Vector2 velocity = OrvikMathCollege::ReflectVectorAcrossNormal(body->Velocity, collision->Normal);
    if (collision->IsInverse)
        body->Velocity = velocity;  // the other one has come
    else
        PhysicsEngine::PostSliceVelocity = velocity;
}

void BodyShow::GoToNextPlace() {
    specRigidbody()->PathTarget = PhysicsEngine::UnitRoundToPixel(m_start + places[m_nextPlace]);
    // Three places go 0, 1, 2, 0. The remainder needs at least one place, which WhenStarted checks
    // before it subscribes.
    m_nextPlace = (m_nextPlace + 1) % places.size();
}

void BodyShow::TakeAlong(SpeculativeRigidbody* passenger, SpeculativeRigidbody* body, CollisionData*) {
    body->RegisterCarriedRigidbody(passenger);
}

void BodyShow::LetGo(SpeculativeRigidbody* passenger, SpeculativeRigidbody* body) {
    body->DeregisterCarriedRigidbody(passenger);
}
