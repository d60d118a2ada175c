/*
 * Holds the shared steps of attacks in which a companion gives up its path and moves by a set
 * velocity. Prepare or Crouch begins the charge, Leap turns a way and a time into a velocity, and
 * EndContinuousUpdate returns movement, facing and passable tiles to normal, so an attack that
 * used these steps has to end through it.
 */
#include "ai/CompanionLeapBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(CompanionLeapBehavior, AttackBehaviorBase);

Vector2 CompanionLeapBehavior::Center() const { return m_aiActor->specRigidbody()->UnitCenter(); }

Vector2 CompanionLeapBehavior::GetTargetPoint(const SpeculativeRigidbody& target) const {
    const PixelCollider& hitbox = *target.HitboxPixelCollider();
    return OrvikMathCollege::ClosestPointOnRectangle(Center(), hitbox.UnitBottomLeft(), hitbox.UnitDimensions());
}

void CompanionLeapBehavior::SetVelocity(Vector2 velocity) const {
    m_aiActor->ClearPath();
    m_aiActor->BehaviorOverridesVelocity = true;
    m_aiActor->BehaviorVelocity = velocity;
}

void CompanionLeapBehavior::Prepare() {
    m_state = State::Charging;
    m_elapsed = 0;
    m_updateEveryFrame = true;
}

void CompanionLeapBehavior::Crouch() {
    Prepare();
    SetVelocity({});
}

void CompanionLeapBehavior::Leap(Vector2 way, float seconds) {
    m_state = State::Leaping;
    // A way of (2, 0) in 0.25 seconds gives a velocity of (8, 0); seconds must not be 0.
    SetVelocity(way / seconds);
    m_aiAnimator->LockFacingDirection = true;
    m_aiAnimator->SetFacingDirection(ToAngle(way));
}

void CompanionLeapBehavior::LeapOverPits() {
    m_isOverPits = true;
    m_aiActor->PathableTiles = CellTypes::FLOOR | CellTypes::PIT;
    m_aiActor->DoDustUps = false;
}

void CompanionLeapBehavior::EndContinuousUpdate() {
    AttackBehaviorBase::EndContinuousUpdate();
    m_state = State::Idle;
    // Tiles and dust are put back only if LeapOverPits changed them, and a flyer keeps pits among
    // its passable tiles.
    if (std::exchange(m_isOverPits, false)) {
        if (!m_aiActor->IsFlying()) m_aiActor->PathableTiles = CellTypes::FLOOR;
        m_aiActor->DoDustUps = true;
    }
    m_aiActor->BehaviorOverridesVelocity = false;
    m_aiAnimator->LockFacingDirection = false;
    m_updateEveryFrame = false;
}
